#include "contracts/ctrl_center_kernel.h"
#include "contracts/lighting_system.h"
#include "foundation/product_types.h"
#include "modules/product_pages/lighting_form.h"
#include "modules/product_pages/own_effect.h"
#include "modules/product_pages/product_page.h"

namespace
{
constexpr int text_lighting = 3257;

// The switch of the lighting system takes the profile in use into the light of all devices, or out of it.
// Other profiles keep their light, and the switch follows when one of them is chosen.
class orva_switch final : public listener_i, public orva_kernel_listener_i, public orva_light_i
{
public:
    orva_switch(const page_context &product, product_light &light)
        : m_kernel(product.kernel)
        , m_state(product.state)
        , m_light(light)
    {
        ctrl_center_kernel_i *center = product.kernel.get_ctrl_center();
        m_system = center && light.traits.effects.contains(page_effect::orva)
            ? query<listener_mgr_i>(center->get_product_kernel(product::gui_lighting))
            : nullptr;
        if (m_system)
            m_system->attach_listener(this);
    }

    ~orva_switch()
    {
        if (!m_system)
            return;
        m_system->detach_listener(this);
        tell_system();
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, orva_kernel_listener_i, orva_light_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { m_system = nullptr; }
    void on_brightness_changed(int) override { }

    void on_enabled_changed(bool is_on) override
    {
        if (is_in_orva() != !is_on)
            return;
        light_setting setting = m_light.get(m_state.profile());
        keep_own_effect(m_state, setting.effect);
        setting.effect = is_on ? page_effect::orva : get_own_effect(m_state, m_light.traits.effects);
        m_light.set(m_state.profile(), setting);
    }

    std::optional<bool> is_in_orva() override
    {
        if (!m_kernel.is_finished())
            return std::nullopt;
        return m_light.get(m_state.profile()).effect == page_effect::orva;
    }

    void tell_system()
    {
        if (orva_kernel_i *system = query<orva_kernel_i>(m_system))
            system->on_light_changed();
    }

private:
    product_kernel_i &m_kernel;
    product_state &m_state;
    product_light &m_light;
    listener_mgr_i *m_system;
};

class lighting_page final : public product_page, public product_profile_color_i
{
public:
    lighting_page(const page_context &product, product_light &light)
        : product_page(product, page_id::lighting, text_lighting)
        , m_light(light)
        , m_switch(product, light)
    {
    }

    void *query_interface(const guid &id) override
    {
        return state().ability<profile_color>()
            ? find_interface<product_function_page_i, product_profile_color_i>(this, id)
            : product_page::query_interface(id);
    }
    void release() override { }
    void refresh() override { m_form->refresh(); }
    void on_record(quint32, const QByteArray &) override { m_switch.tell_system(); }

    void set_profile_color(const QColor &color, int index, bool is_chosen) override
    {
        if (index >= 0 && index < state().max_profiles())
            state().ability<profile_color>()->set(
                index, is_chosen && color.isValid() ? color : QColor(0, 0, 0, 0));
    }

protected:
    QWidget *make_form() override { return m_form = new lighting_form(state(), m_light); }

private:
    product_light &m_light;
    orva_switch m_switch;
    lighting_form *m_form = nullptr;
};
} // namespace

std::unique_ptr<product_page> make_lighting_page(const page_context &product)
{
    product_light *light = product.state.ability<product_light>();
    return light ? std::make_unique<lighting_page>(product, *light) : nullptr;
}
