#pragma once

#include "contracts/function_controls.h"
#include "contracts/product_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "kit/host.h"
#include "utility/function_controls/control_table.h"

#include <QWidget>

// A product page as small as can be: shows one control.
class control_page : public QWidget
{
public:
    explicit control_page(component::id id)
    {
        set_component_registry(&m_registry);
        register_function_controls(&m_registry);
        m_control = create_component<ctrl_funcs_i>(id);
        resize(490, 200);
    }
    ~control_page() override
    {
        m_control.reset();
        set_component_registry(nullptr);
    }

    ctrl_funcs_i *control() const { return m_control.get(); }
    template <class Interface> Interface *as() const { return query<Interface>(m_control.get()); }
    void listen(listener_i *listener) { as<listener_mgr_i>()->attach_listener(listener); }

    void open()
    {
        m_control->create_panel(this);
        show();
    }
    template <class Widget> Widget *find(const char *name) const { return findChild<Widget *>(name); }

private:
    comp_creator_c m_registry;
    component_ptr<ctrl_funcs_i> m_control;
};
