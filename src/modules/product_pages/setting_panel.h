#pragma once

#include "contracts/product_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "products/base/product_state.h"

#include <QSet>

struct panel_parts {
    const panel_row &row;
    product_kernel_i &kernel;
    product_state &state;
    component_ptr<ctrl_funcs_i> control;
};

// Ties one control to a product's state, in both directions.
class setting_panel : public listener_i
{
public:
    explicit setting_panel(panel_parts parts)
        : m_parts(std::move(parts))
    {
    }
    virtual ~setting_panel() { detach_listener_from(&control(), this); }

    const panel_row &row() const { return m_parts.row; }
    ctrl_funcs_i &control() const { return *m_parts.control; }

    virtual void refresh() = 0; // the control shows the state
    virtual void reset(); // every value that it has shown, to that of the factory
    virtual void on_record(quint32 /* command */, const QByteArray & /* data */) { } // shown or not

    void *query_interface(const guid &id) override { return find_interface<listener_i>(this, id); }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }

protected:
    product_kernel_i &kernel() const { return m_parts.kernel; }
    product_state &state() const { return m_parts.state; }
    template <class Face> Face *face() const { return query<Face>(&control()); }

    // In the profile on show. A value that the product lacks is 0, and stays so.
    int get(const QByteArray &name);
    void set(const QByteArray &name, int value);

private:
    const panel_parts m_parts;
    QSet<QByteArray> m_shown_values;
};

// A panel that hears its control through these interfaces.
template <class... Listeners> class listening_panel : public setting_panel, public Listeners...
{
public:
    using setting_panel::setting_panel;
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, Listeners...>(this, id);
    }
    void release() override { }
};
