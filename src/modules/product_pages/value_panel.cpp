#include "contracts/key_providers.h"
#include "keys/key_functions.h"
#include "kit/host.h"
#include "kit/partner_keys.h"
#include "modules/product_pages/setting_panel.h"

namespace
{
// Every control that only shows some of the product's values, each by itself.
class value_panel final
    : public listening_panel<plain_ctrl_funcs_listener_i, value_ctrl_funcs_listener_i,
          caps_lock_ctrl_funcs_listener_i, fn_ctrl_funcs_listener_i, angle_snapping_ctrl_funcs_listener_i,
          debounce_time_ctrl_funcs_listener_i, led_fb_ex_ctrl_funcs_listener_i>
{
public:
    explicit value_panel(panel_parts parts)
        : listening_panel(std::move(parts))
    {
        if (auto *plain = face<plain_ctrl_funcs_i>())
            plain->set_box(row().box);
        if (row().control == component::sensitivity_control)
            face<value_ctrl_funcs_i>()->set_range(5, -5, 1, true);
    }

    void refresh() override
    {
        for (const plain_row &line : row().box.rows)
            face<plain_ctrl_funcs_i>()->set_value(line.name, get(line.name));
        if (auto *number = face<value_ctrl_funcs_i>())
            number->set_value(get(number_name()));
        if (auto *key = face<caps_lock_ctrl_funcs_i>())
            key->set_key_function(get(value::caps_lock),
                caps_lock_has_partner() ? partners().value(caps_lock_slot).product_id : 0);
        if (auto *key = face<fn_ctrl_funcs_i>())
            key->set_value(get(value::fn_key));
        if (auto *snapping = face<angle_snapping_ctrl_funcs_i>())
            snapping->set_snapping_on(get(value::angle_snapping));
        if (auto *debounce = face<debounce_time_ctrl_funcs_i>())
            debounce->set_value(quint8(get(value::debounce)));
        refresh_led_timeout();
    }

    void reset() override
    {
        setting_panel::reset();
        send_live_rows();
    }

private:
    void send_live_rows()
    {
        quint32 command = 0;
        QByteArrayList names;
        for (const plain_row &line : row().box.rows)
            if (line.live_command) {
                command = line.live_command;
                names += line.name;
            }
        if (auto *product = query<live_values_i>(&kernel()); product && command)
            product->send_at_once(command, names);
    }

    void refresh_led_timeout()
    {
        if (auto *effects = face<led_fb_ex_ctrl_funcs_i>()) {
            const int language = get_host_language();
            if (row().sleep_effects && std::exchange(m_language, language) != language)
                effects->set_timeout_list(row().sleep_effects());
            effects->set_sleep_effect(quint8(get(value::sleep_effect)));
            effects->set_sleep_time(quint8(get(value::sleep_time)));
        }
    }

    const char *number_name() const
    {
        return row().control == component::polling_rate_control ? value::polling_rate : value::sensitivity;
    }

    parl_key_infos &partners() const { return state().m_parl_key_infos[state().profile()]; }
    bool caps_lock_has_partner()
    {
        return kind_of(from_keyboard_byte(quint8(get(value::caps_lock)))) == function_kind::partner;
    }

    void on_caps_lock_function_changed() override
    {
        auto *key = face<caps_lock_ctrl_funcs_i>();
        set(value::caps_lock, key->get_key_function());
        if (caps_lock_has_partner())
            partners()[caps_lock_slot] =
                make_partner_key(quint8(key->get_key_function()), key->get_target_pid());
        else
            partners().remove(caps_lock_slot);
    }
    void on_fn_key_changed() override { set(value::fn_key, face<fn_ctrl_funcs_i>()->get_value()); }
    void on_row_changed(const QByteArray &name, int number) override
    {
        set(name, number);
        refresh(); // a preset moves the other rows
        send_live_rows();
    }
    void on_value_changed(int, int number) override { set(number_name(), number); }
    void on_value_changed(quint8 time) override { set(value::debounce, time); }
    void on_snapping_changed(bool on) override { set(value::angle_snapping, on); }
    void on_angle_changed(int) override { } // no product lets the user choose it, nor these effects
    void on_start_effect(quint8) override { }
    void on_wake_up_effect(quint8) override { }
    void on_profile_change_effect(quint8) override { }
    void on_sleep_effect(quint8 effect) override
    {
        set(value::sleep_effect, effect);
        refresh_led_timeout(); // it may bring a time along
    }
    void on_sleep_time(quint8 time) override { set(value::sleep_time, time); }

    int m_language = -1; // of the offered sleep effects
};
} // namespace

std::unique_ptr<setting_panel> make_value_panel(panel_parts parts)
{
    return std::make_unique<value_panel>(std::move(parts));
}
