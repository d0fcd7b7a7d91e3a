#include "contracts/ipc.h"
#include "foundation/ui_text.h"
#include "keys/mouse_layout.h"
#include "products/base/key_access.h"
#include "products/base/wireless_rows.h"
#include "products/mice/dpi_stages.h"
#include "products/mice/mouse_keys.h"
#include "products/mice/mouse_light.h"
#include "products/mice/mouse_state.h"
#include "products/mice/radio_records.h"

#include <QFile>

using namespace page_effect;

namespace
{
enum text {
    cannot_be_opened = 3717,
    no_library = 5731,
    dock = 4601,
    dock_info,
    dock_state,
    connected,
    not_connected,
    shows_mouse_light,
    in_one_color,
    standard_distance,
};

// The colour selection stands in the extra record, and a synced profile names its effect twice.
class radio_mouse_light final : public product_light
{
public:
    radio_mouse_light(const radio_model &model, radio_records &records)
        : product_light(traits_of(model), [&model] { return layout_of(model); }, {places_of(model, records)})
        , m_records(records)
    {
    }

    light_setting get(int profile) const override
    {
        light_setting setting = product_light::get(profile);
        setting.color_selection = quint8(m_records.m_extras.at(profile)[radio_extra::common_light]);
        return setting;
    }

    void set(int profile, const light_setting &setting) override
    {
        product_light::set(profile, setting);
        m_records.m_extras[profile][radio_extra::common_light] = char(setting.color_selection);
        if (m_records.m_sync_lighting.at(profile))
            m_records.m_sync_lighting_effect[profile] = qint8(setting.effect);
    }

private:
    static light_traits traits_of(const radio_model &model)
    {
        light_traits traits = {.effects = {orva}, .has_intensity = true};
        for (int effect = 0; effect <= battery; ++effect)
            if (model.runs_itself(effect))
                traits.effects.append(effect);
        return traits;
    }

    static key_layout layout_of(const radio_model &model)
    {
        return lay_out_leds(model.led_places, mouse_layout({}).body);
    }

    static light_places places_of(const radio_model &model, radio_records &records)
    {
        using namespace radio_setting;
        light_places places{&records.m_settings, effect, speed, brightness};
        for (const layout_key &led : layout_of(model).keys)
            places.colors[led.id] = {.red_at = led_at(led.id - 1) + 2, .alpha_at = led_at(led.id - 1) + 1};
        return places;
    }

    radio_records &m_records;
};

class radio_state final : public product_state, private radio_records
{
public:
    radio_state(const radio_model &model, int type)
        : product_state(type)
        , radio_records(model)
        , m_model(model)
    {
        add_common_fields(m_fields);
        m_fields.add(m_common_data_ex, {.part = "mouse_common"});
        add_fields(model, m_fields);

        add_ability<dpi_stages>(model.dpi, m_settings, &m_extras);
        add_ability<key_access>(*this, radio_key_table(model),
            key_access::sources{.layout = [type] { return mouse_key_layout(type); },
                .record = [this](int, int profile) -> QByteArray & { return m_buttons[profile]; },
                .macro = [this](int profile, int button) { return &m_macros[profile][button]; }});
        add_ability<radio_mouse_light>(model, static_cast<radio_records &>(*this));
        add_ability<profile_color>(m_settings, model.profile_color_at(), 2);
        add_settings();
    }

    bool is_away() const override { return !m_is_reachable; }
    int why_away() const override
    {
        return !has_library() ? no_library : type() == m_model.receiver ? 0 : cannot_be_opened;
    }
    bool has_macros() const override { return true; }

    void join_macros(int profile, QVector<macro_group_t> &list) override
    {
        join_macro_list(m_model, profile, list);
    }

    void settle_profile(int profile) override
    {
        dpi_stages &stages = *ability<dpi_stages>();
        stages.set_current(profile, stages.current(profile));
        m_buttons[profile] = with_mouse_buttons(m_model, m_buttons[profile]);
        number_macros();
    }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        if (command == MSC_GET_MAIN_SETTING)
            ability<dpi_stages>()->take_news(data, *known.ability<dpi_stages>());
        for (radio_state *state : {this, static_cast<radio_state *>(&known)})
            if (command == MSC_WIRELESS_STATUS)
                read_all(data, state->m_is_reachable, state->m_battery_level, state->m_signal);
            else if (command == MSC_DOCKING_STATE)
                read_all(data, state->m_is_docked);
    }

private:
    bool has_library() const { return QFile::exists(radio_library_path(type())); }

    void add_settings()
    {
        using namespace component;
        using namespace radio_setting;
        add_panels({dpi_switcher_control_ex});
        add_battery();
        if (m_model.has_dock)
            add_dock();
        add_value(value::polling_rate, value_in(m_settings, {.at = polling_rate, .factory = 3}));
        add_value(value::angle_snapping, value_in(m_settings, {.at = angle_snapping}));
        add_value(value::debounce, value_in(m_debounce, {.at = radio_debounce_at}));
        add_panels({polling_rate_control, angle_snapping_control, debounce_time_control});
        add_lift_off();
        add_led_timeout_box(*this, value_in(m_settings, {.at = sleep_effect}),
            value_in(m_settings, {.at = sleep_time, .factory = 15}),
            {{0, wireless_text::turn_off}, {255, wireless_text::stay_on}});
        add_energy_box(*this, value_in(m_wireless, {.at = radio_wireless::power_saving}));
        if (has_library())
            add_pairing_box(*this);
        add_usual_mouse_panels(*this, dpi_sound | profile_sound | volume_sound);
    }

    void add_battery()
    {
        battery_rows rows{.percent = [this] { return m_battery_level; },
            .warning_on = value_in(m_wireless, {.at = radio_wireless::warns}),
            .icon_on = value_in(m_wireless, {.at = radio_wireless::shows_icon})};
        if (type() == m_model.receiver) {
            rows.minutes_left = [this] { return battery_minutes_left(m_model, profile(), m_battery_level); };
            rows.signal = [this] { return std::clamp<int>(m_signal, 0, 100); };
        } else {
            rows.is_charging = [this] { return m_battery_level < 100; };
        }
        add_battery_box(*this, rows);
    }

    void add_lift_off()
    {
        const product_value distance = value_in(m_lift_off, {.at = radio_lift_off_at});
        if (m_model.is_told_lift_off)
            return add_lift_off_box(*this, distance, calibration_steps());
        const plain_row shown = reading(
            value::lift_off, wireless_text::distance, [=] { return distance.get(0); },
            [](int held) {
                return get_ui_text(
                    held == radio_lift_off_calibrated ? int(wireless_text::calibrated) : standard_distance);
            });
        add_value(value::lift_off, distance);
        add_panel(
            {.box = {wireless_text::lift_off, wireless_text::lift_off_info, "Lift-off_Icon.png", {shown}},
                .calibration = calibration_steps()});
    }

    void add_dock()
    {
        const product_value is_synced{.get = [this](int profile) { return m_sync_lighting.at(profile); },
            .set =
                [this](int profile, int on) {
                    m_sync_lighting[profile] = on;
                    m_sync_lighting_effect[profile] = m_settings.at(profile)[radio_setting::effect];
                }};
        const product_value is_one_color{
            .get = [this](int profile) { return m_custom_colors_enable.at(profile); },
            .set = [this](int profile, int on) { m_custom_colors_enable[profile] = on; }};
        add_panel({.box = {dock, dock_info, "Pairing_Icon.png",
                       {reading(
                            "dock", dock_state, [this] { return m_is_docked; },
                            [](int is_there) { return get_ui_text(is_there ? connected : not_connected); }),
                           toggle("dock_sync", is_synced, shows_mouse_light),
                           toggle("dock_one_color", is_one_color, in_one_color)}}});
    }

    const radio_model &m_model;
    QVector<mouse_common_data_ex_t> m_common_data_ex = QVector<mouse_common_data_ex_t>(profile_count);
    qint8 m_signal = 100;
};
} // namespace

std::unique_ptr<product_state> make_radio_state(int type)
{
    const radio_model *model = find_radio_model(type);
    return model ? std::make_unique<radio_state>(*model, type) : nullptr;
}
