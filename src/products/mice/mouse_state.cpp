#include "products/mice/mouse_state.h"

#include "contracts/ipc.h"
#include "products/base/key_access.h"
#include "products/base/wireless_rows.h"
#include "products/mice/button_plate.h"
#include "products/mice/dpi_stages.h"
#include "products/mice/mouse_keys.h"
#include "products/mice/mouse_light.h"

mouse_state::mouse_state(const mouse_model &model)
    : mouse_state(model, model.type, mouse_key_table(model.type), [this] { return layout_with_plate(); })
{
}

// Until the mouse has told its plate, all positions show.
key_layout mouse_state::layout_with_plate() const
{
    key_layout layout = mouse_key_layout(m_model.type);
    if (!m_side_buttons.isEmpty() && m_side_buttons[profile()] != m_model.side_buttons.empty(profile()))
        button_plate::fit_layout(layout, m_side_buttons[profile()]);
    return layout;
}

mouse_state::mouse_state(
    const mouse_model &model, int type, key_table keys, std::function<key_layout()> layout)
    : product_state(type, model.one_profile ? 1 : model.profiles)
    , mouse_records(model)
    , m_model(model)
{
    add_common_fields(m_fields);
    m_fields.add(m_common_data_ex, {.part = "mouse_common"});
    add_fields(model, m_fields);
    if (model.has_battery)
        m_battery.add_fields(m_fields);

    add_ability<dpi_stages>(model.dpi, m_settings);
    if (model.button.count && layout)
        add_keys(std::move(keys), std::move(layout));
    if (model.side_buttons.size)
        add_ability<button_plate::library>(m_side_button_library, m_side_buttons);
    adopt_ability(make_mouse_light(model, *this));
    if (model.profile_color_at)
        add_ability<profile_color>(m_settings, model.profile_color_at);
    add_settings();
}

void mouse_state::add_keys(key_table keys, std::function<key_layout()> layout)
{
    const macro_kind kind = m_model.button.macros;
    add_ability<key_access>(*this, std::move(keys),
        key_access::sources{.layout = std::move(layout),
            .record = [this](int, int profile) -> QByteArray & { return m_buttons[profile]; },
            .macro = [this, kind](int profile, int button) -> void * {
                if (kind == macro_kind::keys)
                    return &m_macros[profile][button];
                return &m_unit_macros[profile][button];
            },
            .macros = kind == macro_kind::keys ? &macro_data_layout
                : kind == macro_kind::units    ? &mouse_macro_layout
                                               : &mcu_macro_layout});
}

void mouse_state::add_settings()
{
    using namespace component;
    add_panels({dpi_switcher_control_ex});
    if (m_model.has_battery)
        m_battery.add_box(*this);

    const auto &[x_at, y_at, even] = m_model.sensitivity;
    if (x_at) {
        add_value(value::sensitivity, value_in(m_settings, {.at = x_at, .is_signed = true, .zero = even}));
        add_panels({y_at ? advanced_sensitivity_control : sensitivity_control});
    }
    if (y_at)
        add_value(value::sensitivity_y, value_in(m_settings, {.at = y_at, .is_signed = true, .zero = even}));
    if (m_model.polling_rate_at) {
        add_value(value::polling_rate, value_in(m_settings, {.at = m_model.polling_rate_at, .factory = 3}));
        add_panels({polling_rate_control});
    }
    if (m_model.angle_snapping_at) {
        add_value(value::angle_snapping, value_in(m_settings, {.at = m_model.angle_snapping_at}));
        add_panels({angle_snapping_control});
    }
    if (m_model.debounce_at) {
        add_value(value::debounce, value_in(m_debounce, {.at = m_model.debounce_at, .factory = 10}));
        add_panels({debounce_time_control});
    }
    if (m_model.lift_off_at)
        add_lift_off();
    add_usual_mouse_panels(*this,
        dpi_sound | (max_profiles() > 1 ? profile_sound : 0) | (x_at ? sensitivity_sound : 0)
            | (m_model.button.count ? volume_sound : 0));
}

// The mouse has four distances, and beside them a calibration, which the page shows as a fifth.
void mouse_state::add_lift_off()
{
    constexpr int calibrated = calibration_steps::distance;
    const auto level = [this] { return m_extra.data() + m_model.lift_off_at; };
    const product_value distance{
        .get = [=](int) { return level()[1] == 1 ? calibrated : level()[0] + (level()[0] >= calibrated); },
        .set =
            [=](int, int wanted) {
                level()[1] = wanted == calibrated;
                if (wanted != calibrated)
                    level()[0] = char(wanted - (wanted > calibrated));
            }};
    static constexpr qint32 distances[] = {5, 8, 2, 7, 6};
    add_lift_off_box(*this, distance,
        calibration_steps{.prepare = 0, .start = 1, .keep = 2, .cancel = 4, .distances = distances});
}

void add_usual_mouse_panels(product_state &state, int sounds)
{
    using namespace component;
    for (const auto &[name, sound] : mouse_sounds)
        if (sounds & sound)
            state.add_value(name, value_in(state.m_sound_datas, &sound_data_t::switches, sound));
    state.add_panels({sound_feedback_control, pointer_speed_control, double_click_control,
        vertical_scroll_control, horizontal_tilt_control, device_reset_control});
}

void mouse_state::take_news(quint32 command, const QByteArray &data, product_state &known)
{
    for (mouse_state *state : {this, static_cast<mouse_state *>(&known)})
        state->m_battery.take_news(command, data);
    if (command == MSC_GET_MAIN_SETTING)
        ability<dpi_stages>()->take_news(data, *known.ability<dpi_stages>());
}

void mouse_state::join_macros(int profile, QVector<macro_group_t> &list)
{
    join_macro_list(m_model, profile, list);
}

void mouse_state::settle_profile(int profile)
{
    dpi_stages &stages = *ability<dpi_stages>();
    stages.set_current(profile, stages.current(profile));
    number_records(m_model, profile);
}

// The settings repeat what is in the light record, but for a theme.
void mouse_state::complete_profile(int profile)
{
    const light_layout &light = m_model.light;
    if (!light.record_size)
        return;
    constexpr int colors = 2, color_size = 3;
    const QByteArray &settings = m_settings[profile];
    QByteArray &record = m_lights[profile];
    for (int at = 0; at < colors * light.color_step; at += light.color_step)
        record.replace(at, 1 + color_size, char(255) + settings.mid(light.colors_at + at + 1, color_size));
    record[light.state_at] = 0;
    record[light.brightness_at] = settings[light.own_brightness_at];
}

std::unique_ptr<product_state> make_mouse_state(int type)
{
    const mouse_model *model = find_mouse_model(type);
    return model ? std::make_unique<mouse_state>(*model) : nullptr;
}
