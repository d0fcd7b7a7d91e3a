#include "simulated/devices/block_mouse.h"

#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/mice/mouse_keys.h"
#include "simulated/devices/block_mouse_reports.h"
#include "simulated/devices/mouse_light.h"
#include "simulated/wire_bytes.h"

namespace
{
using namespace block_mouse_reports;

enum function_code : quint8 {
    reset_function = 0x08,
    profile_function = 0x20,
    calibration_function = 0x30,
    open_suite_function = 0xA0,
    dpi_function = 0xB0,
    buttons_function = 0xEE,
};

// Requests name a block by the number that belongs to its report.
quint8 selector_of(quint8 report)
{
    return report == settings_report ? 0x80 : report == buttons_report ? 0x90 : 0xA0;
}
} // namespace

block_mouse::block_mouse(const simulated_model &model, const block_mouse_row &row)
    : simulated_device(model)
    , m_row(row)
{
    reset();
}

// A mouse fresh from the factory.
void block_mouse::reset()
{
    m_blocks.clear();
    m_selected = {selector_of(settings_report), 0, 0};
    const char profile_record[] = {profile_report, 4, 0, char(m_row.profiles)};
    simulated_device::set_feature(QByteArray(profile_record, 4));
    if (m_row.extra.size) {
        const char head[] = {char(m_row.extra.report), char(m_row.extra.size)};
        simulated_device::set_feature(QByteArray(head, 2).leftJustified(m_row.extra.size, '\0'));
        if (m_row.debounce_at) {
            QByteArray times = feature(debounce_report);
            times[m_row.debounce_at] = 10;
            simulated_device::set_feature(times);
        }
    }
    for (int profile = 0; profile <= slot_of(m_row.profiles - 1); ++profile) {
        add_block(settings_report, m_row.settings.size, profile);
        add_block(buttons_report, m_row.buttons.size, profile);
        add_block(side_buttons_report, m_row.side_buttons_size, profile);
    }
}

void block_mouse::add_block(quint8 report, int size, int profile)
{
    if (!size)
        return;
    QByteArray block(size, '\0');
    block[0] = char(report);
    block[1] = char(size);
    if (m_row.profiles > 1)
        block[2] = char(profile);
    if (report == settings_report)
        put_factory_settings(block);
    if (report == buttons_report)
        mouse_key_table(m_row.type).write_factory([&](int) -> QByteArray & { return block; });
    if (report == side_buttons_report) // one in each of the twelve places
        block.replace(27, 2, QByteArray("\xFF\x0F", 2));
    put_sum(block);
    m_blocks[{selector_of(report), profile, 0}] = block;
}

void block_mouse::put_factory_settings(QByteArray &block) const
{
    const auto &places = m_row.settings;
    if (places.stages_on_at)
        block[places.stages_on_at] = 0x1F;
    put_factory_light(m_row.type, block);
    block[places.polling_rate_at] = 3; // reports a thousand times a second
    for (const int at : {places.sensitivity_at, places.sensitivity_y_at})
        if (at)
            block[at] = char(places.even_sensitivity);
    QByteArray stages;
    for (const int dpi : {400, 800, 1200, 1600, 3200})
        stages += wire::number(qRound(double(dpi) / places.dpi_unit) - places.dpi_offset, places.dpi_width);
    block.replace(places.dpi_at, stages.size(), stages);
    if (places.dpi_y_at)
        block.replace(places.dpi_y_at, stages.size(), stages);
}

void block_mouse::put_sum(QByteArray &block) const
{
    const quint8 report = block[0];
    const int at = report == settings_report ? m_row.settings.sum_at
        : report == buttons_report           ? m_row.buttons.sum_at
                                             : 0;
    if (!at)
        return;
    const auto sum = quint16(wire::sum(block.left(at)));
    block[at] = char(sum & 0xFF);
    block[at + 1] = char(sum >> 8);
}

// --- requests ---

bool block_mouse::on_set_feature(int interface, const QByteArray &report)
{
    const auto byte = [&](int at) { return at < report.size() ? quint8(report[at]) : 0; };
    bool done = true;
    if (byte(0) == m_row.frame.report && m_row.leds) {
        m_frame = report;
        m_result = 1;
        return true;
    }
    if (byte(0) == 14 && !byte(3)) // the suite hands the light back
        m_frame.clear();
    if (byte(0) == calibration_report && m_row.side_buttons_size) {
        take_calibration(interface, report);
        m_result = 1;
        return true;
    }
    switch (byte(0)) {
    case request_report:
        m_selected = selected_by(report);
        done = m_blocks.contains(m_selected) || m_selected.kind < selector_of(settings_report);
        break;
    case settings_report:
    case buttons_report:
    case side_buttons_report:
        done = take_block(report);
        break;
    case macro_report:
        done = m_row.newer ? take_macro(report) : take_macro_part(report);
        break;
    case version_report: // written, it asks for the factory settings
        reset();
        tell(reset_function, 0);
        tell(reset_function, 1);
        break;
    case partner_report:
        m_is_flipped_by_partner = byte(2);
        [[fallthrough]];
    default:
        simulated_device::on_set_feature(interface, report);
    }
    m_result = done ? 1 : 2;
    return true;
}

block_mouse::selection block_mouse::selected_by(const QByteArray &request) const
{
    const quint8 profile = request[1];
    const quint8 block = request[2];
    if (m_row.newer && block < selector_of(settings_report))
        return {macro_part, slot_of(profile), block};
    if (profile >= macro_part)
        return {quint8(profile & 0x30), profile & 0x0F, block};
    return {block, slot_of(profile), 0};
}

// The lift-off distance, whether it is calibrated, and the stage of a calibration. FF leaves a byte as it is.
// The mouse measures in the second stage.
void block_mouse::take_calibration(int interface, QByteArray report)
{
    constexpr char measuring = 2;
    const QByteArray held = feature(calibration_report);
    for (const int at : {2, 3})
        if (report.at(at) == '\xFF')
            report[at] = held.at(at);
    simulated_device::on_set_feature(interface, report);
    if (report.at(5) == measuring)
        tell(calibration_function, 1);
}

// A block that is not whole is refused, as a sum that does not fit is.
bool block_mouse::take_block(QByteArray block)
{
    const int profile = m_row.profiles > 1 ? block[2] : 0;
    const auto held = m_blocks.find({selector_of(block[0]), slot_of(profile), 0});
    if (held == m_blocks.end() || held->second.size() != block.size())
        return false;
    const QByteArray received = block;
    put_sum(block);
    if (block != received)
        return false;
    held->second = block;
    return true;
}

bool block_mouse::take_macro_part(const QByteArray &part)
{
    if (part.size() != macro_part_size)
        return false;
    if (part[1] == 1)
        m_written_macro = {macro_part, part[2], part[3]};
    else
        m_written_macro.kind = 2 * macro_part;
    m_blocks[m_written_macro] = part;
    return true;
}

// Whether their buttons count from 0 or from 1 is the mouse's own affair.
bool block_mouse::take_macro(const QByteArray &macro)
{
    const auto sum = quint16(wire::sum(macro.left(macro_size - 2)));
    const int button = quint8(macro[4]) - m_first_button, count = (m_row.buttons.sum_at - 3) / 4;
    if (macro.size() != macro_size || quint8(macro[macro_size - 2]) != (sum & 0xFF)
        || quint8(macro[macro_size - 1]) != sum >> 8 || button < 0 || button >= count)
        return false;
    m_blocks[{macro_part, slot_of(macro[3]), button}] = macro;
    return true;
}

QByteArray block_mouse::on_get_feature(int interface, quint8 id, int size)
{
    const char version[] = {version_report, char(m_row.version_size), char(firmware_version()), 1};
    switch (id) {
    case request_report: {
        const device_mood mood = next_mood();
        const char result[] = {request_report,
            char(mood == device_mood::busy        ? 3
                    : mood == device_mood::failed ? 2
                                                  : m_result)};
        return QByteArray(result, 2).leftJustified(size, '\0');
    }
    case settings_report:
    case buttons_report:
    case side_buttons_report:
        return m_selected.kind == selector_of(id) ? m_blocks[m_selected] : QByteArray();
    case macro_report: {
        const char empty[] = {macro_report, char(m_selected.kind / macro_part), char(m_selected.profile),
            char(m_selected.button)};
        const auto held = m_blocks.find(m_selected);
        if (m_row.newer && held == m_blocks.end()) {
            const char unused[] = {
                macro_report, 0x13, 4, char(m_selected.profile), char(m_selected.button + m_first_button)};
            return QByteArray(unused, 5).leftJustified(macro_size, '\0');
        }
        return held != m_blocks.end() ? held->second
                                      : QByteArray(empty, 4).leftJustified(macro_part_size, '\0');
    }
    case version_report:
        return QByteArray(version, 4).leftJustified(size, '\0');
    }
    return simulated_device::on_get_feature(interface, id, size);
}

// --- what a test asks ---

QByteArray block_mouse::settings(int profile) const
{
    const auto lock = this->lock();
    return m_blocks.at({selector_of(settings_report), slot_of(profile), 0});
}

QByteArray block_mouse::buttons_block(int profile) const
{
    const auto lock = this->lock();
    return m_blocks.at({selector_of(buttons_report), slot_of(profile), 0});
}

QByteArray block_mouse::macro(int profile, int button) const
{
    const auto lock = this->lock();
    const auto first = m_blocks.find({macro_part, slot_of(profile), button});
    if (m_row.newer)
        return first == m_blocks.end() ? QByteArray() : first->second;
    const auto second = m_blocks.find({2 * macro_part, profile, button});
    if (first == m_blocks.end() || second == m_blocks.end())
        return {};
    return QByteArray("\x0E\xD2\x07", 3) + first->second.mid(2) + second->second.mid(2, 975);
}

int block_mouse::profile() const
{
    return feature(profile_report).at(2);
}

int block_mouse::dpi_at(const QByteArray &settings, int place) const
{
    const auto &[unit, offset] = std::pair(m_row.settings.dpi_unit, m_row.settings.dpi_offset);
    const int value = int(wire::low_first(settings, place, m_row.settings.dpi_width));
    return unit == sensor_step ? sensor_dpi(value) : (value + offset) * unit;
}

behaviour block_mouse::behaviour_in(int profile) const
{
    const QByteArray held = settings(profile);
    const auto &places = m_row.settings;
    behaviour all = {{"dpi_stage", {held[places.stage_at]}},
        {"polling_rate", {reports_a_second(held[places.polling_rate_at])}}};
    for (int stage = 0; stage < 5; ++stage) {
        const bool is_on = !places.stages_on_at || held[places.stages_on_at] >> stage & 1;
        all["dpi"] += is_on ? dpi_at(held, places.dpi_at + stage * places.dpi_width) : 0;
        if (places.automatic_at)
            all["automatic_dpi"] += held[places.automatic_at] >> stage & 1;
        if (places.dpi_y_at)
            all["dpi_y"] += is_on ? dpi_at(held, places.dpi_y_at + stage * places.dpi_width) : 0;
    }
    if (places.sensitivity_at)
        all["sensitivity"] = {held[places.sensitivity_at] - places.even_sensitivity};
    if (places.sensitivity_y_at)
        all["sensitivity_y"] = {held[places.sensitivity_y_at] - places.even_sensitivity};
    if (places.angle_snapping_at)
        all["angle_snapping"] = {held[places.angle_snapping_at]};
    if (m_row.debounce_at)
        all["debounce"] = {feature(m_row.extra.report)[m_row.debounce_at]};
    if (m_row.side_buttons_size)
        all["lift_off"] = {feature(calibration_report)[2]};
    add_light(all, read_own_light(m_row.type, held));
    return all;
}

// --- the user's hand ---

void block_mouse::press_key(int id, bool down)
{
    const auto lock = this->lock();
    const int count = mouse_key_layout(m_row.type).keys.size();
    if (id < 1 || id > count)
        return;
    m_pressed = quint16(down ? m_pressed | 1 << (id - 1) : m_pressed & ~(1 << (id - 1)));
    if (m_row.leds)
        tell_buttons(count);
    move_button(id - 1, down, count, m_typed);
}

void block_mouse::tell_buttons(int count)
{
    constexpr int wheel = 0x18; // has no bits in the newer mice, which tell of the buttons that are up
    const quint16 mask = m_row.newer ? ((1 << count) - 1) & ~wheel & ~m_pressed : m_pressed;
    const char low = char(mask), high = char(mask >> 8);
    const char older[8] = {3, 8, char(buttons_function), high, low};
    const char newer[8] = {3, 8, char(buttons_function), 0, low, high};
    send(QByteArray(m_row.newer ? newer : older, 8));
}

function_word block_mouse::function_at(int entry) const
{
    if (!m_row.buttons.size)
        return mouse_key_table(m_row.type)
            .keys.at(entry % mouse_key_layout(m_row.type).keys.size())
            .primary->factory;
    const QByteArray block = buttons_block(profile());
    if (m_row.newer)
        return function_in(block.mid(3 + 4 * entry, 4));
    const auto byte = [&](int at) { return quint8(block[3 + 3 * entry + at]); };
    return {from_mouse_byte(byte(0)), byte(1), byte(2)};
}

own_macro block_mouse::macro_at(int entry) const
{
    constexpr int rounds_at = 79, units_at = 81, units_size = 960;
    const QByteArray record = macro(profile(), entry);
    if (m_row.has_gamepad || record.isEmpty()) // the suite plays those of the Ostra
        return {};
    if (!m_row.newer)
        return own_macro::from_key_list(record);

    // Melo and Nuvo Ultra repeat until the next press in mode 1 and while held in mode 2. The others repeat
    // while held in mode 1, and in mode 2 so many times, or without a number until the next press.
    const int mode = function_at(entry).code & 0x7F;
    const int rounds = quint8(record[rounds_at]) | quint8(record[rounds_at + 1]) << 8;
    const bool is_melo = is_like(m_row.type, {product::melo_100, product::vask_nuvo_ultra_icafe});
    const int way = is_melo && mode ? 3 - mode : mode == 2 && rounds ? own_macro::on_press : mode;
    return own_macro::from_units(record.mid(units_at, units_size), way, rounds);
}

// The controls: A, B, X, Y, LB, RB, Back, Start, LT, RT, then the two ends of each axis.
void block_mouse::move_gamepad(int control, bool down)
{
    constexpr int gamepad_interface = 3;
    m_gamepad = down ? m_gamepad | 1 << control : m_gamepad & ~(1 << control);
    const auto axis = [this](int low_end) {
        const int ends = m_gamepad >> low_end & 3;
        return char(ends == 1 ? 0x00 : ends == 2 ? 0xFF : 0x80);
    };
    const char report[9] = {
        0, axis(10), axis(12), char(0x80), axis(14), char(m_gamepad << 4), char(m_gamepad >> 4 & 0x3F)};
    send(QByteArray(report, 9), gamepad_interface);
}

void block_mouse::ask_suite(quint16 code, int entry, bool down)
{
    if (m_row.has_gamepad && ::function_code::type_of(code) == ::function_code::gamepad)
        return move_gamepad((code & 0xFF) - 1, down);
    const QByteArray request =
        (m_row.newer ? newer_function_report : older_function_report)(code, entry, down);
    if (!request.isEmpty())
        send(("\x03\x08" + request).leftJustified(8, '\0'));
}

void block_mouse::step_profile(int direction)
{
    const int count = qBound(1, int(feature(profile_report).at(3)), m_row.profiles);
    set_profile(direction == cycle ? (profile() + 1) % count : qBound(0, profile() + direction, count - 1));
}

QStringList block_mouse::buttons() const
{
    return m_row.profiles > 1 ? QStringList{"DPI +", "DPI -", "Next profile"} : QStringList{"DPI +", "DPI -"};
}

void block_mouse::press(const QString &button, bool down)
{
    const auto lock = this->lock();
    if (!down)
        return;
    if (button.startsWith("DPI"))
        step_dpi(button.endsWith('+') ? 1 : -1);
    else if (button == "Next profile")
        step_profile(cycle);
    else if (button.startsWith("Profile"))
        set_profile(button.mid(8).toInt() - 1);
    else
        tell(open_suite_function, 0);
}

void block_mouse::tell(quint8 function, quint8 value)
{
    const char report[8] = {3, 8, char(function), char(value)};
    send(QByteArray(report, 8));
}

void block_mouse::set_profile(int profile)
{
    QByteArray record = feature(profile_report);
    record[2] = char(profile);
    set_feature(record);
    tell(profile_function, quint8(profile + 1));
}

void block_mouse::step_dpi(int direction)
{
    QByteArray &settings = m_blocks[{selector_of(settings_report), slot_of(profile()), 0}];
    const int stages_on = m_row.settings.stages_on_at ? settings[m_row.settings.stages_on_at] : 0x1F;
    const int stage = next_stage(settings[m_row.settings.stage_at], stages_on, direction);
    if (stage < 0)
        return;
    settings[m_row.settings.stage_at] = char(stage);
    put_sum(settings);
    tell(dpi_function, quint8(stage + 1));
}

QVector<QColor> block_mouse::lights() const
{
    const auto lock = this->lock();
    if (m_frame.isEmpty())
        return own_led::show(read_own_light(m_row.type, settings(profile())));
    const auto &[report, size, step, from_behind] = m_row.frame;
    QVector<QColor> colours(m_row.leds, Qt::black);
    for (int led = 0; led < m_row.leds && 2 + step * led + 2 < m_frame.size(); ++led) {
        const auto part = [&, step = step](int at) { return quint8(m_frame[2 + step * led + at]); };
        colours[from_behind ? m_row.leds - 1 - led : led] = QColor(part(0), part(1), part(2));
    }
    return colours;
}
