#include "products/mice/command_mice.h"

#include "contracts/effect_setting.h"
#include "foundation/product_types.h"
#include "products/base/battery_table.h"
#include "products/base/wireless_rows.h"
#include "products/mice/command_mouse_model.h"
#include "products/mice/mouse_state.h"
#include "products/mice/nuvo_mice.h"

#include <QtEndian>

namespace
{
using enum mouse_part;
namespace text = wireless_text;

constexpr std::array<mouse_item, 7> items = {
    mouse_item::buttons, mouse_item::settings, mouse_item::custom_colors, mouse_item::macros};

std::vector<command_mouse_model::button> eight_buttons(quint16 on_top)
{
    return {{left, 0x0101}, {right, 0x0102}, {middle, 0x0103}, {thumb_rear, 0x0106}, {thumb_front, 0x0105},
        {top_front, on_top}, {wheel_up, 0x0109}, {wheel_down, 0x010A}};
}

constexpr dpi_layout five_stages(int automatic_at, int unit, int highest)
{
    using namespace command_setting;
    return {.enabled_at = stages_on,
        .current_at = stage,
        .automatic_at = automatic_at,
        .at = dpi,
        .width = 2,
        .unit = unit,
        .highest = highest};
}

bool is_within(quint16 code, std::initializer_list<std::pair<int, int>> ranges)
{
    return std::ranges::any_of(
        ranges, [code](auto range) { return code >= range.first && code <= range.second; });
}

void add_power_boxes(mouse_state &state, QByteArray &wireless, const product_value &time,
    const plain_options &times, const QVector<plain_row> &saving = {})
{
    QVector<plain_row> with_computer;
    for (int which = 0; which < 3; ++which)
        with_computer += state.toggle("standby_switch_" + QByteArray::number(which + 1),
            value_in(wireless, {.at = power::standby_switches + which}), text::with_sleep + which);
    add_standby_box(
        state, {value_in(wireless, {.at = power::standby_on, .factory = 1}), time, times}, with_computer);
    add_energy_box(state, value_in(wireless, {.at = power::saving_on}), saving);
}

// --- Melo 200: its battery has the five levels 0 to 4 ---

int melo_200_minutes(int level, const QByteArray &, const QByteArray &wireless)
{
    const auto number = [&wireless](int at) { return int(quint8(wireless[at])); };
    const QString group = !number(power::saving_on) ? "T5"
                                                    : QString("T%1_EL%2_RP%3")
                                                          .arg(number(power::low_level))
                                                          .arg(number(power::saving_light))
                                                          .arg(number(power::saving_slows));
    return battery_minutes("melo200_battery.ini", group, level + 1);
}

void add_melo_200_boxes(mouse_state &state, QByteArray &wireless)
{
    const product_value seconds = {
        .get = [&wireless](
                   int) { return qFromLittleEndian<quint16>(wireless.constData() + power::standby_time); },
        .set = [&wireless](
                   int, int time) { qToLittleEndian(quint32(time), wireless.data() + power::standby_time); },
        .factory = 300};
    const plain_options levels = {
        {0, 0, "20 %"}, {1, 0, "40 %"}, {2, 0, "60 %"}, {3, 0, "80 %"}, {4, 0, "100 %"}};
    add_power_boxes(state, wireless, seconds, minute_options({1, 2, 5, 10, 15, 30}, 60),
        {state.choice("low_level", value_in(wireless, {.at = power::low_level}), text::warning_level, levels),
            state.choice("saving_light", value_in(wireless, {.at = power::saving_light, .factory = 1}),
                text::lights, {{1, text::dim}, {2, text::turn_off}}),
            state.toggle("saving_slows", value_in(wireless, {.at = power::saving_slows}), text::slows)});
    add_lift_off_box(state, value_in(state.m_settings, {.at = melo_200_setting::lift_off}));
    state.add_value(value::debounce, value_in(state.m_debounce, {.factory = 1}));
    state.add_panels({component::debounce_time_control});
}

command_mouse_model melo_200()
{
    using namespace melo_200_setting;
    return {
        .mouse = {.type = product::melo_200,
            .settings = {.size = 33},
            .buttons = {.size = 65},
            .debounce = {.size = 1},
            .color_size = 35,
            .button = sixteen_buttons,
            .polling_rate_at = polling_rate,
            .angle_snapping_at = angle_snapping,
            .dpi = five_stages(automatic_stages, 100, 16000),
            .light = {.leds = "AB",
                .type = product::melo_200,
                .mode_at = effect,
                .own_modes = simple_effects | effect_bits({page_effect::color_wave, page_effect::battery}),
                .speed_at = speed,
                .fastest = 9,
                .colors_at = wheel_light,
                .brightness_at = brightness,
                .state_at = light_state,
                .frame_size = 8,
                .frame_gap = 50},
            .items = items,
            .presets = {{wheel_light - 1, 255}, {wheel_light, 255}, {logo_light - 1, 255},
                {logo_light, 255}}},
        .receiver = product::melo_200_dongle,
        .buttons = eight_buttons(0x0201),
        .has_function =
            [](quint16 code) {
                return is_within(code,
                    {{0x0101, 0x0203}, {0x0302, 0x0308}, {0x030B, 0x030D}, {0x0310, 0x0312}, {0x0501, 0x0502},
                        {0x0600, 0x0808}, {0x0A02, 0x0A05}, {0x0A0B, 0x0BFF}});
            },
        .macro_buttons = 8,
        .macro_modes = {0, 2, 1},
        .first_level = 3,
        .percent = [](int level) { return level <= 4 ? 20 * (level + 1) : 0; },
        .minutes_left = melo_200_minutes,
        .battery_picture = "://image/battery/Melo-200_Windows-Notification_icon.png",
        .add_boxes = add_melo_200_boxes,
    };
}

// --- Vask Ror Avo ---

int ror_avo_minutes(int level, const QByteArray &settings, const QByteArray &wireless)
{
    const QString group =
        wireless[power::saving_on] ? "B_50" : brightness_group(quint8(settings[command_setting::brightness]));
    return battery_minutes("VPA_battery.ini", group, std::min(level / 10 + 1, 10));
}

void add_ror_avo_boxes(mouse_state &state, QByteArray &wireless)
{
    using namespace ror_avo_setting;
    add_power_boxes(state, wireless, value_in(wireless, {.at = power::standby_time, .factory = 5}),
        minute_options({1, 2, 5, 10, 15, 30}));

    add_sleep_box(state, sleep_effect, sleep_time);
    add_lift_off_box(state, value_in(state.m_settings, {.at = lift_off}));
    add_pairing_box(state);
}

command_mouse_model ror_avo()
{
    using namespace ror_avo_setting;
    return {
        .mouse = {.type = product::vask_pro_air,
            .settings = {.size = 42},
            .buttons = {.size = 65},
            .color_size = 35,
            .button = sixteen_buttons,
            .sensitivity = {.x = sensitivity, .even = 0},
            .polling_rate_at = polling_rate,
            .profile_color_at = ror_avo_setting::profile_color,
            .angle_snapping_at = angle_snapping,
            .dpi = five_stages(automatic_stages, 50, 19000),
            .light = {.leds = "AB",
                .type = product::vask_pro,
                .mode_at = effect,
                .own_modes = simple_effects
                    | effect_bits({page_effect::off, page_effect::color_wave, page_effect::battery}),
                .speed_at = speed,
                .colors_at = wheel_light,
                .brightness_at = brightness,
                .state_at = light_state,
                .frame_size = 8},
            .items = items,
            .presets = {{wheel_light - 1, 255}, {wheel_light, 255}, {logo_light - 1, 255},
                {logo_light, 255}}},
        .receiver = product::vask_pro_dongle,
        .buttons = eight_buttons(0x0801),
        .has_function =
            [](quint16 code) {
                return is_within(code,
                    {{0x0101, 0x0106}, {0x0109, 0x0312}, {0x0501, 0x0808}, {0x0A04, 0x0A04},
                        {0x0A0B, 0x0BFF}});
            },
        .macro_buttons = 6,
        .minutes_left = ror_avo_minutes,
        .battery_picture = "://image/battery/Vask_Pro_Air_Notification.png",
        .makes_sounds = false,
        .add_boxes = add_ror_avo_boxes,
    };
}
} // namespace

void add_sleep_box(mouse_state &state, int effect_at, int time_at)
{
    constexpr int text_fully_lit = 63, text_blinking = 239, text_breathing = 64, text_heartbeat = 65;
    product_value effect = value_in(state.m_settings, {.at = effect_at, .factory = 255});
    product_value time = value_in(state.m_settings, {.at = time_at, .factory = 1});
    // Without an effect the mouse forgets the time.
    effect.set = [set = effect.set, time](int profile, int chosen) {
        set(profile, chosen);
        time.set(profile, std::max(time.get(profile), 1));
    };
    add_led_timeout_box(state, effect, time,
        {{255, text::stay_on}, {page_effect::off, text::turn_off}, {page_effect::fully_lit, text_fully_lit},
            {page_effect::blinking, text_blinking}, {page_effect::breathing, text_breathing},
            {page_effect::heartbeat, text_heartbeat}});
}

const command_mouse_model *find_command_mouse_model(int product_type)
{
    static const command_mouse_model models[] = {melo_200(), ror_avo(), nuvo_sel_model(), nuvo_air_model()};
    for (const command_mouse_model &model : models)
        if (model.mouse.type == product_type || (model.receiver && model.receiver == product_type))
            return &model;
    return nullptr;
}
