#include "products/base/wireless_rows.h"

#include "foundation/ui_text.h"
#include "products/base/battery_table.h"

namespace text = wireless_text;

namespace
{
constexpr int charging_mark = 0x100; // beside the percentage, so that the row follows both

QString describe_charge(int charge)
{
    if (charge == only_charging)
        return get_ui_text(text::only_charging);
    const QString percent = QString("%1 %").arg(charge & ~charging_mark);
    return charge & charging_mark ? get_ui_text(text::charging).arg(percent) : percent;
}

QString describe_time(int minutes)
{
    if (minutes == unknown_minutes)
        return "–";
    return minutes < 60 ? get_ui_text(text::under_an_hour) : get_ui_text(text::about_hours).arg(minutes / 60);
}

plain_options warning_levels()
{
    plain_options levels;
    for (int percent = 10; percent <= 50; percent += 10)
        levels.append({percent, 0, QString("%1 %").arg(percent)});
    return levels;
}
} // namespace

void add_battery_box(product_state &state, const battery_rows &rows, const QVector<plain_row> &more)
{
    const auto is_charging = [ask = rows.is_charging] { return ask && ask(); };
    const auto charge = [=, percent = rows.percent] {
        return percent() | (is_charging() ? charging_mark : 0);
    };
    const auto minutes = [=, left = rows.minutes_left] { return is_charging() ? unknown_minutes : left(); };

    QVector shown{state.reading("battery", text::charge, charge, describe_charge)};
    if (rows.minutes_left)
        shown += state.reading("time_left", text::time_left, minutes, describe_time);
    if (rows.signal)
        shown += state.reading("signal", text::signal, rows.signal, describe_charge);
    if (rows.warning_on.get)
        shown += state.toggle("popup_on", rows.warning_on, text::shows_warning);
    if (rows.warning_level.get)
        shown += state.choice("warning_level", rows.warning_level, text::warning_level, warning_levels());
    if (rows.icon_on.get)
        shown += state.toggle("icon_on", rows.icon_on, text::shows_icon);
    state.add_panel({.box = {text::battery, text::battery_info, "Battery_Icon.png", shown + more}});
}

void add_standby_box(product_state &state, const standby_rows &rows, const QVector<plain_row> &more)
{
    QVector<plain_row> shown;
    if (rows.on.get)
        shown += state.toggle("standby_on", rows.on, text::standby_on);
    if (rows.time.get)
        shown += state.choice("standby_time", rows.time, text::after, rows.times);
    state.add_panel({.box = {text::standby, text::standby_info, "Standby_Icon.png", shown + more}});
}

plain_options minute_options(std::initializer_list<int> minutes, int units_in_minute)
{
    plain_options times;
    for (const int time : minutes)
        times.append({time * units_in_minute, text::minutes, QString::number(time)});
    return times;
}

void add_energy_box(product_state &state, const product_value &on, const QVector<plain_row> &more)
{
    state.add_panel({.box = {text::energy_saving, text::energy_info, "Energy_Icon.png",
                         QVector{state.toggle("energy_saving", on)} + more}});
}

void add_pairing_box(product_state &state)
{
    state.add_panel({.control = component::wireless_pairing,
        .box = {text::pair_title, text::pair_info, "Pairing_Icon.png"},
        .works_when_away = true});
}

void add_lift_off_box(
    product_state &state, const product_value &distance, std::optional<calibration_steps> steps)
{
    plain_options distances{{0, text::very_low}, {1, text::low}};
    if (steps && steps->distances)
        distances += plain_options{{3, text::medium}, {4, text::high}};
    if (steps)
        distances.append({calibration_steps::distance, text::calibrated});
    state.add_panel({.box = {text::lift_off, text::lift_off_info, "Lift-off_Icon.png",
                         {state.choice(value::lift_off, distance, text::distance, distances)}},
        .calibration = steps});
}

void add_led_timeout_box(product_state &state, const product_value &effect, const product_value &time,
    const plain_options &effects)
{
    state.add_value(value::sleep_effect, effect);
    state.add_value(value::sleep_time, time);
    state.add_panel(
        {.control = component::led_timeout_control, .sleep_effects = [effects] {
             QVector<sleep_effect_entry_t> entries;
             for (const auto &[number, name, suffix] : effects) {
                 const QString text = name ? get_ui_text(name) : QString(); // of an effect: in capitals
                 entries.append({quint8(number), text.left(1) + text.mid(1).toLower() + suffix});
             }
             return entries;
         }});
}
