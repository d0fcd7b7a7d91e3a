#include "foundation/component_registry.h"

void *comp_creator_c::create_component(int id, const guid &iid)
{
    if (!has_factory(id) && m_load_late_module)
        std::exchange(m_load_late_module, nullptr)();
    const auto factory = m_factories.find(id);
    if (factory == m_factories.end())
        return nullptr;
    interface_i *component = factory->second();
    if (!component)
        return nullptr;
    void *face = component->query_interface(iid);
    if (!face)
        component->release(); // nobody else could
    return face;
}
