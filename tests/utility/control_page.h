#pragma once

#include "control_center.h"
#include "listener_log.h"
#include "product_stub.h"
#include "utility/function_controls/control_table.h"

#include <QWidget>

// A product page as small as can be: shows one control and hears what it tells.
class control_page : public QWidget
{
public:
    explicit control_page(int id)
    {
        for (const component_row &row : function_control_components())
            center.registry().register_factory(row.factory, row.id);
        m_control = create_component<ctrl_funcs_i>(id);
        m_control->init(&product, &product);
        as<listener_mgr_i>()->attach_listener(&log);
        resize(490, 300);
    }

    ctrl_funcs_i *control() const { return m_control.get(); }
    template <class Interface> Interface *as() const { return query<Interface>(m_control.get()); }
    void release_control() { m_control.reset(); }

    void open()
    {
        m_control->create_panel(this);
        show();
        activateWindow();
    }
    // In the panel; the frame around it has buttons of its own.
    template <class Widget = QWidget> Widget *find(const QString &name) const
    {
        return findChild<QWidget *>("wg_content")->findChild<Widget *>(name);
    }

    control_center center;
    product_stub product;
    listener_log log;

private:
    component_ptr<ctrl_funcs_i> m_control;
};
