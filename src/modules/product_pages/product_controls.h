#pragma once

#include "contracts/components.h"
#include "contracts/function_controls.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "products/base/product_state.h"

#include <functional>

class product_kernel_i;

// What the user can set on a product: its state, and the controls that change it. The settings that all
// mice or all keyboards share are the same for every product; each kind of product adds its own.
class product_controls : public listener_i,
                         public value_ctrl_funcs_listener_i,
                         public sound_feedback_ctrl_funcs_listener_i,
                         public reset_ctrl_funcs_listener_i
{
public:
    virtual ~product_controls();

    virtual int product_type() const = 0;
    virtual bool has_profiles() const { return true; }
    virtual product_state &state() = 0; // with what the user has changed
    virtual product_state &known() = 0; // as the monitor has it

    void create(product_kernel_i *product, std::function<void()> reset_product);
    QList<ctrl_funcs_i *> list() const;
    component::id id_of(ctrl_funcs_i *control) const;
    virtual void refresh(); // the state has changed by other means
    virtual void reset(ctrl_funcs_i *control); // to what the product has from the factory
    virtual void on_news(quint32, const QByteArray &) { } // the product has changed something by itself

    void *query_interface(const guid &id) override;
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }

    void on_value_changed(int, int) override { }
    void on_dpi_feedback_changed(bool) override { }
    void on_profile_feedback_changed(bool) override { }
    void on_sensitivity_feedback_changed(bool) override { }
    void on_volume_feedback_changed(bool) override { }
    void on_trophy_feedback_changed(bool) override { }
    void on_macro_feedback_changed(bool) override { }
    void on_feedback_volume_changed(int volume) override;
    void on_reset() override { m_reset_product(); }

protected:
    virtual void add_controls() = 0; // in the order of the page
    void add(component::id id);

    int profile() { return has_profiles() ? state().m_profile.current : 0; }
    void show(component::id id, int value);
    template <class Control> Control *face() const // of the control that has it
    {
        for (const entry &one : m_entries)
            if (auto *control = query<Control>(one.control.get()))
                return control;
        return nullptr;
    }

private:
    struct entry {
        component::id id;
        component_ptr<ctrl_funcs_i> control;
    };

    product_kernel_i *m_product = nullptr;
    std::function<void()> m_reset_product;
    std::vector<entry> m_entries;
};
