#include "contracts/ipc.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "persistence/macro_sync.h"
#include "products/base/key_access.h"
#include "products/base/wireless_rows.h"
#include "products/keyboards/keyboard_light.h"
#include "products/keyboards/mini_air_records.h"

#include <QtEndian>

using namespace mini_air;

namespace
{
// A Kaldor2 Mini Air as its pages know it, on its cable or behind its receiver.
class mini_air_state final : public product_state, common_keyboard_state, mini_air_records
{
public:
    explicit mini_air_state(int type)
        : product_state(type)
    {
        add_common_fields(m_fields);
        add_fields(m_fields, *this);
        add_ability<key_access>(*this, keys(),
            key_access::sources{.layout = [this] { return layout(m_region); },
                .record = [this](int table, int profile) -> QByteArray & { return m_tables[table][profile]; },
                .macro = [this](int profile, int key) { return &m_macros[profile][key]; },
                .groups = this});
        add_ability<smart_key_ability>();
        add_light();
        add_power();
        add_sounds();
        add_panels({component::character_repeat_control, component::windows_settings_control,
            component::device_reset_control});
    }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        auto &before = static_cast<mini_air_state &>(known);
        if (command == MSC_WIRELESS_STATUS) {
            before.take_link(data);
            take_link(data);
            // A change that waits since the receiver was in use has brought the byte of that time along.
            m_wireless[charging_at] = before.m_wireless[charging_at];
        } else if (command == MSC_GET_BACK_LIGHT || command == MSC_GET_BACK_EFFECT
            || command == MSC_GET_BACK_COLOR) {
            take_light(data, before, command == MSC_GET_BACK_COLOR);
        }
    }

    bool is_away() const override { return !m_is_linked; }
    bool has_macros() const override { return true; }

    void join_macros(int profile, QVector<macro_group_t> &list) override
    {
        for (const key_row &key : keys().keys)
            if (key.second && key.second->takes_macro && m_macros[profile][key.id].member_name[0]
                && function(profile, *key.second).code == function_code::macro)
                sync_macro_to_database(list, m_macros[profile][key.id]);
    }

    void settle_profile(int profile) override { settle(profile); }

private:
    void take_link(const QByteArray &data)
    {
        qint8 level = 0, signal = 0;
        if (!read_all(data, level, signal, m_is_linked))
            return;
        m_wireless[battery_at] = level;
        m_wireless[signal_at] = signal;
    }

    void take_light(const QByteArray &data, mini_air_state &known, bool has_new_colors)
    {
        const int profile = known.profile();
        QByteArray now;
        if (!read_all(data, now) || now.size() != m_tables[backlight][profile].size())
            return;
        take_over_changes(now, known.m_tables[backlight][profile], m_tables[backlight][profile]);
        if (has_new_colors)
            for (mini_air_state *state : {&known, this})
                state->set_colors(profile, known.ability<product_light>()->get(profile).colors);
    }

    void add_light()
    {
        using namespace page_effect;
        light_places places = {.records = &m_tables[backlight],
            .effect_at = effect_at,
            .speed_at = speed_at,
            .brightness_at = level_at,
            .selection_at = theme_at};
        for (const auto &[key, at] : color_places().toStdMap())
            places.colors[key] = {at};
        add_ability<grouped_key_light>(
            light_traits{.effects = {orva, color_wave, snake, fully_lit, color_heartbeat, color_breathing,
                             fade, ripple, custom, off},
                .brightness = {0, highest_level},
                .is_keyboard = true},
            [this] { return layout(m_region); }, places, m_key_colors, m_key_gradients);
    }

    product_value byte(wireless_place at) { return value_in(m_wireless, {.at = at}); }

    product_value time(wireless_place at)
    {
        return {.get = [=, this](int) { return qFromLittleEndian<qint32>(m_wireless.constData() + at); },
            .set = [=, this](int, int time) { qToLittleEndian<qint32>(time, m_wireless.data() + at); }};
    }

    void add_power()
    {
        enum text { proximity = 4750, about_proximity, sensitivity, lights_off, hibernate };
        battery_rows battery = {.percent = [this] { return wireless(battery_at); },
            .is_charging = [this] { return wireless(charging_at) != 0; },
            .minutes_left = [this] { return 60 * hours_left(wireless(battery_at)); },
            .warning_on = byte(warning_on_at),
            .warning_level = byte(warning_level_at),
            .icon_on = byte(icon_on_at)};
        if (is_like(type(), {product::kaldor2_mini_air_dongle}))
            battery.signal = [this] { return wireless(signal_at); };
        add_battery_box(*this, battery);

        plain_options seconds;
        for (const int time : {5, 15, 30, 45})
            seconds.append({time, wireless_text::seconds, QString::number(time)});
        add_standby_box(*this, {},
            {toggle("sleep_on", byte(sleep_on_at), lights_off),
                choice("sleep_after", time(sleep_time_at), wireless_text::after,
                    seconds + minute_options({1, 2, 5, 10, 20}, 60)),
                toggle("hibernate_on", byte(hibernate_on_at), hibernate),
                choice("hibernate_after", time(hibernate_time_at), wireless_text::after,
                    minute_options({1, 5, 10, 15, 30, 60}))});
        add_panel({.box = {proximity, about_proximity, "Proximity_Icon.png",
                       {toggle("proximity_on", byte(proximity_on_at)),
                           slider("proximity_level", byte(proximity_level_at), sensitivity, 1, 5)}}});
        add_pairing_box(*this);
    }

    void add_sounds()
    {
        add_sound_values(m_sound_feedback);
        add_panels({component::keyboard_sound_feedback_control});
    }

    bool m_is_linked = true;
};
} // namespace

std::unique_ptr<product_state> make_mini_air_state(int type)
{
    return is_like(type, {product::kaldor2_mini_air}) ? std::make_unique<mini_air_state>(type) : nullptr;
}
