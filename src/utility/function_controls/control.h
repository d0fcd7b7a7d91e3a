#pragma once

#include "contracts/function_controls.h"
#include "foundation/listener.h"
#include "utility/function_controls/setting.h"

class control_panel;
struct control_row;

// What all function controls have in common. A control adds its settings and says in build() how its
// panel edits them; title, icon and frame come from its row in control_table.cpp.
class ctrl_funcs_c : public ctrl_funcs_i, public listener_mgr_i, public ctrl_funcs_box_fm_client_i
{
public:
    explicit ctrl_funcs_c(const control_row &row)
        : m_row(row)
    {
    }
    ~ctrl_funcs_c() override { m_listeners.release(this); }

    void *query_interface(const guid &id) override
    {
        return find_interface<ctrl_funcs_i, listener_mgr_i, ctrl_funcs_box_fm_client_i>(this, id);
    }
    void release() override;

    void init(product_kernel_i *product, product_function_page_i *page) override;
    void create_panel(QWidget *parent) override;
    void destroy_panel() override;
    int get_type() override;
    bool is_favorite() override { return m_favorite; }
    void set_favorite(bool favorite) override;
    int get_category() override { return 1; }
    void on_favorite_changed() override;

    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }
    void request_reset() override;

protected:
    virtual void build(control_panel &panel) = 0;
    void rebuild(); // the panel, when there is one
    void fit_panel(); // after widgets of it have come or gone

    product_kernel_i *product() const { return m_product; }

    // Calls an operation on every listener that has it.
    template <class Operation, class... Arguments>
    void tell(Operation operation, const Arguments &...arguments) const
    {
        m_listeners.notify(operation, arguments...);
    }

    // For a setting: what happens when the user has changed it.
    template <class Listener, class Value> auto telling(void (Listener::*operation)(Value)) const
    {
        return [this, operation](Value value) { tell(operation, value); };
    }

private:
    const control_row &m_row;
    product_kernel_i *m_product = nullptr;
    product_function_page_i *m_page = nullptr;
    bool m_favorite = false;
    listener_list m_listeners;
    QPointer<control_panel> m_panel;
};

// A control that also answers the interface of its kind.
template <class Interface, class Base = ctrl_funcs_c> class control_with : public Base, public Interface
{
public:
    using Base::Base;
    void *query_interface(const guid &id) override
    {
        return id == Interface::iid ? static_cast<Interface *>(this) : Base::query_interface(id);
    }
    void release() override { Base::release(); }
};
