#pragma once

#include "foundation/interface.h"

#include <functional>
#include <map>
#include <memory>

using component_factory_fn = interface_i *(*)();

// Where the configuration program and its modules find each other's components. A module registers
// factories by number; whoever holds the registry creates components from them and owns the result.
class comp_creator_i : public interface_i
{
public:
    static constexpr guid iid{"{5B2F00DA-A843-49DD-ABD9-C106AE1931DC}"};

    virtual void set_host(interface_i *host) = 0;
    virtual interface_i *get_host() = 0; // the control centre's kernel
    virtual void register_factory(component_factory_fn factory, int id) = 0;
    virtual void unregister_factory(int id) = 0;
    virtual void *create_component(int id, const guid &iid) = 0;
};

class comp_creator_c final : public comp_creator_i
{
public:
    void *query_interface(const guid &id) override { return find_interface<comp_creator_i>(this, id); }
    void release() override { delete this; }
    void set_host(interface_i *host) override { m_host = host; }
    interface_i *get_host() override { return m_host; }
    void register_factory(component_factory_fn factory, int id) override { m_factories[id] = factory; }
    void unregister_factory(int id) override { m_factories.erase(id); }
    void *create_component(int id, const guid &iid) override;

    // Called once, when somebody first asks for a component that nobody offers.
    void set_late_module(std::function<void()> load) { m_load_late_module = std::move(load); }
    bool has_factory(int id) const { return m_factories.contains(id); }

private:
    interface_i *m_host = nullptr;
    std::map<int, component_factory_fn> m_factories;
    std::function<void()> m_load_late_module;
};

// A component of one's own: released with its pointer. Empty when nobody offers it.
struct release_component {
    template <class Interface> void operator()(Interface *component) const { component->release(); }
};
template <class Interface> using component_ptr = std::unique_ptr<Interface, release_component>;

template <class Interface> component_ptr<Interface> create_component(comp_creator_i *registry, int id)
{
    return component_ptr<Interface>(
        registry ? static_cast<Interface *>(registry->create_component(id, Interface::iid)) : nullptr);
}
