#include "simulated/devices/pro_keyboard.h"

#include "foundation/product_types.h"
#include "simulated/devices/devices.h"
#include "simulated/own_effect.h"
#include "simulated/wire_bytes.h"

namespace
{
enum report_id : quint8 {
    request = 4,
    profiles = 5,
    macro = 8,
    version = 9,
    state = 13,
    host = 14,
    debug = 15,
    flip_shift = 16,
    backlight = 17
};
constexpr int first_wire = 16, highest_level = 69, macro_size = 1044;

using table = pro_keyboard_row::table;

int profile_at(const QByteArray &record)
{
    return record.size() > 255 ? 3 : 2;
}

QByteArray blank(quint8 report, int size)
{
    return QByteArray(1, char(report)).append(char(size)).leftJustified(size, 0);
}
} // namespace

simulated_model pro_keyboard_row::plain_model() const
{
    constexpr auto feature = report_kind::feature;
    simulated_collection control = {0xFF01, 1,
        {{feature, request, 4}, {feature, profiles, 4}, {feature, macro, macro_size}, {feature, version, 9},
            {feature, state, 16}, {feature, host, 5}, {feature, debug, 128}, {feature, flip_shift, 16}}};
    for (const table &one : tables)
        control.reports.push_back({feature, one.report, one.size});
    std::ranges::copy(more_reports, std::back_inserter(control.reports));
    const simulated_collection keys = {1, 6, {{report_kind::input, 0, 8}}};
    const simulated_collection functions = {0xFF02, 1, {{report_kind::input, 3, 8}}};
    const simulated_collection leds = {0xFF00, 1, {{report_kind::output, 0, 65}}};
    return {.name = name,
        .type = type,
        .interfaces = {{keys}, {control, functions}, {keys}, {leds}},
        .look = [this] { return keyboard_look(find_pro_keyboard_model(type)->lit_layout(region)); }};
}

std::vector<simulated_model> pro_keyboards()
{
    static const std::vector<table> small = {
        {0xA1, 6, 134}, {0xA2, 7, 11}, {0xA3, 10, 189}, {0xA5, 12, 85}, {0xB0, 17, 299}};
    static const pro_keyboard_row rows[] = {
        {"kaldor_pro", product::kaldor_pro, 1,
            {{0xA1, 6, 134}, {0xA2, 7, 11}, {0xA3, 10, 125}, {0xA4, 11, 45}, {0xA5, 12, 85}, {0xB0, 17, 371}},
            384},
        {"kaldor_tkl_pro", product::kaldor_tkl_pro, 1, small, 308},
        {"kaldor_tkl_pro_2", product::kaldor_tkl_pro_2, 0, small, 308},
    };
    return {rows[0].model<pro_keyboard>(), rows[1].model<pro_keyboard>(), rows[2].model<pro_keyboard>()};
}

pro_keyboard::pro_keyboard(const simulated_model &model, const pro_keyboard_row &row)
    : simulated_device(model)
    , m_model(*find_pro_keyboard_model(model.type))
    , m_row(row)
{
    reset();
}

QByteArray pro_keyboard::sealed(QByteArray record, int profile)
{
    record[1] = char(record.size());
    record[2] = char(record.size() >> 8);
    record[profile_at(record)] = char(profile);
    return wire::ending_in_sum(record);
}

void pro_keyboard::reset()
{
    m_records.clear();
    for (const QByteArray &report :
        {QByteArray("\5\4\0\5", 4), blank(state, 16), blank(host, 5), blank(flip_shift, 16)})
        set_feature(report);
    for (int profile = 0; profile < 5; ++profile) {
        for (const table &one : m_row.tables)
            m_records[{one.report, profile, 0}] = blank(one.report, one.size);
        m_model.keys.write_factory([&](int record) -> QByteArray & {
            return m_records[{m_model.tables[record].block.report, profile, 0}];
        });
        if (m_model.on_computer)
            m_records[{6, profile, 0}][m_model.fn_mark_at()] = '\xF1';
        QByteArray &light = m_records[{backlight, profile, 0}];
        light.replace(profile_at(light) + 1, 3, "\x09\x06\x45"); // effect, speed, level
        for (int led = 0; led < m_model.leds.size(); ++led)
            for (int channel = 0; channel < 3; ++channel)
                light[m_model.color_at(led) + channel * m_model.channel_step()] = "\x65\xC3\xF7"[channel];
    }
    for (const table &one : m_row.tables)
        for (int profile = 0; profile < 5; ++profile) {
            QByteArray &record = m_records[{one.report, profile, 0}];
            record =
                one.has_sum ? sealed(record, profile) : record.replace(2, 1, QByteArray(1, char(profile)));
        }
}

// --- requests ---

bool pro_keyboard::on_set_feature(int interface, const QByteArray &report)
{
    m_is_done = true;
    switch (report[0]) {
    case request:
        m_request = report;
        return report.size() == 4;
    case version:
        press("Reset", report[2] == 1);
        return true;
    case profiles:
    case state:
    case host:
    case flip_shift:
        return simulated_device::on_set_feature(interface, report);
    }
    m_is_done = take(report);
    return true;
}

bool pro_keyboard::take(const QByteArray &given)
{
    const int profile = given[profile_at(given)];
    const auto kind = std::ranges::find(m_row.tables, quint8(given[0]), &table::report);
    const bool has_sum = kind == m_row.tables.end() || kind->has_sum;
    if (profile < 0 || profile > 4 || given.size() != record(given[0]).size()
        || (has_sum ? given != sealed(given, profile) : given[1] != char(given.size())))
        return false;
    m_records[{given[0], profile, given[0] == char(macro) ? given[5] << 8 | quint8(given[4]) : 0}] = given;
    return true;
}

QByteArray pro_keyboard::on_get_feature(int interface, quint8 id, int size)
{
    const quint8 selector = quint8(m_request[2]);
    if (id == request) {
        const device_mood mood = next_mood();
        return blank(request, 4)
            .replace(1, 1,
                mood == device_mood::busy                       ? "\3"
                    : mood == device_mood::failed || !m_is_done ? "\2"
                                                                : "\1");
    }
    if (id == version) {
        const char told[] = {version, 9, char(firmware_version()), 1, 0, 0, char(m_row.region), 0,
            m_model.has_color_state ? m_color : '\0'};
        return QByteArray(told, sizeof told);
    }
    if (id == macro)
        return m_request[3] > char(0) && m_request[3] <= char(m_row.macro_layers)
            ? record(macro, m_request[1], selector, m_request[3])
            : QByteArray();
    if (id == debug)
        return selector == 0xC1 ? blank(debug, 128) : QByteArray();
    for (const table &one : m_row.tables)
        if (one.report == id)
            return one.selector == selector || (id == 6 && selector == 0xA0) ? record(id, m_request[1])
                                                                             : QByteArray();
    return simulated_device::on_get_feature(interface, id, size);
}

bool pro_keyboard::on_output(int interface, const QByteArray &report)
{
    const QByteArray length = QByteArray().append(char(m_row.frame_size)).append(char(m_row.frame_size >> 8));
    if (interface != 3 || report.size() != 65 || report[1] != '\xA1')
        return false;
    constexpr int head = 4, colors = 60;
    const int number = report[2];
    if (number == 1)
        m_pieces.clear();
    if (number == 1 ? report.mid(3, 2) != length : m_pieces.size() != (number - 1) * colors)
        return false;
    m_pieces += report.mid(1 + head);
    if (64 * number >= m_row.frame_size)
        m_colors = m_pieces;
    return true;
}

QByteArray pro_keyboard::record(quint8 report, int profile, int wire, int layer) const
{
    const auto lock = this->lock();
    const auto held = m_records.find({report, profile, report == macro ? layer << 8 | wire : 0});
    return held != m_records.end() ? held->second
        : report == macro          ? sealed(blank(macro, macro_size), profile)
                                   : QByteArray();
}

// --- the user's hand ---

void pro_keyboard::tell(const QVector<int> &function_and_values)
{
    QByteArray report("\3\10");
    for (const int value : function_and_values)
        report += char(value);
    send(report.leftJustified(8, 0));
}

void pro_keyboard::press_key(int id, bool down)
{
    const auto lock = this->lock();
    if (keyboard_key(id).wire >= 0)
        tell({0xFB, first_wire + m_model.wire_of(id), down});
    if (id == key_id::fn)
        hold_fn(m_has_fn = down);
    move_key(m_model.keys, id, down, m_typed);
}

QByteArray pro_keyboard::key_record(int record) const
{
    return this->record(m_model.tables[record].block.report, profile());
}

own_macro pro_keyboard::macro_at(int slot) const
{
    const key_entry &entry = *std::ranges::find(m_model.macro_entries, slot, &key_entry::macro_slot);
    const QByteArray held =
        record(macro, profile(), first_wire + keyboard_key(entry.slot).wire, m_model.macro_layer(entry));
    const int rounds = quint8(held[80]) | quint8(held[81]) << 8,
              mode = key_record(entry.record).at(entry.at + 2);
    return own_macro::from_units(
        held.mid(82, 960), mode == 2 && rounds ? own_macro::on_press : mode, std::max(rounds, 1));
}

// A knob turns by one notch.
void pro_keyboard::carry_out_own(quint16 code, int slot, bool down)
{
    static const QMap<int, QString> like_buttons = {{0x0809, "Effect"}, {0x080A, "Light +"},
        {0x080B, "Effect"}, {0x080E, "Light +"}, {0x080F, "Light -"}};
    enum : quint16 { dpi_up = 0x0202, dpi_down, volume_up = 0x0307, volume_down };
    if (code == function_code::volume_knob || code == volume_up || code == volume_down)
        tell({0x0B, code == volume_down ? 39 : 38, !down});
    const int wire = first_wire + m_model.wire_of(slot);
    if (like_buttons.contains(code))
        press(like_buttons[code], down);
    else if (code == dpi_up || code == dpi_down)
        tell({0xCA, !down ? 0 : code == dpi_up ? 1 : 0xFF});
    else if (function_code::type_of(code) == function_code::type_of(function_code::program))
        tell({0xF1, code & 0xFF, wire, m_has_fn ? 2 : 1, !down});
    else if (kind_of(code) == function_kind::partner)
        tell({0xFF, wire, !down});
    else
        m_typed.other(QString::asprintf("Function %04X", code), down);
}

QStringList pro_keyboard::buttons() const
{
    QStringList names = {"Light +", "Light -", "Effect", "Next profile", "Reset"};
    if (m_model.has_color_state)
        names += "Colour";
    return names;
}

void pro_keyboard::press(const QString &button, bool down)
{
    const QVector<int> effects =
        m_model.is_striped ? QVector{9, 10, 1, 8, 7, 17} : QVector{9, 10, 6, 1, 8, 7, 17, 18, 11};
    const auto lock = this->lock();
    const int now = light(light_value::effect, profile());
    if (down && button == "Colour") {
        constexpr int colors = 8;
        tell({0x11, m_color = char((m_color + 1) % colors)});
    } else if (down && button.startsWith("Light")) {
        m_color = 1;
        const int step = button.endsWith('+') ? 1 : -1;
        const int level = std::clamp(light(light_value::level, profile()) + step, 0, highest_level);
        if (now != 9)
            change_light(light_value::level, level);
        tell({0x0C, level, step});
    } else if (down && button == "Effect") {
        const int effect = effects[(effects.indexOf(now) + 1) % effects.size()];
        change_light(light_value::effect, effect);
        tell({0xCE, effect, record(backlight, profile()).at(m_model.common_state_at)});
    } else if (down && button == "Next profile") {
        select_profile(profile() + 1);
    } else if (down && button == "Reset") {
        reset();
        tell({0x08, 0});
        tell({0x08, 1});
    }
}

void pro_keyboard::select_profile(int profile)
{
    QByteArray report = feature(profiles);
    report[2] = char(profile % report[3]);
    set_feature(report);
    tell({0x01, report[2]});
}

// --- LEDs ---

bool pro_keyboard::shows_frames() const
{
    const int mode = light(light_value::effect, profile());
    return feature(host).at(2) && !m_colors.isEmpty() && mode != 1 && mode != 10;
}

int pro_keyboard::light(light_value value, int profile) const
{
    const QByteArray record = this->record(backlight, profile);
    return quint8(record[profile_at(record) + int(value)]);
}

void pro_keyboard::change_light(light_value value, int number)
{
    QByteArray &light = m_records[{backlight, profile(), 0}];
    light[profile_at(light) + int(value)] = char(number);
    light = sealed(light, profile());
}

behaviour pro_keyboard::behaviour_in(int profile) const
{
    return {{"effect", {light(light_value::effect, profile)}},
        {"speed", {light(light_value::speed, profile)}},
        {"brightness", {std::min(light(light_value::level, profile), highest_level), highest_level}}};
}

QVector<QColor> pro_keyboard::lights() const
{
    const auto lock = this->lock();
    const bool shows_frames = this->shows_frames();
    const QByteArray bytes = shows_frames ? m_colors : record(backlight, profile()).mid(m_model.colors_at);
    const own_effect effect = {own_effect::of_mode(light(light_value::effect, profile())),
        light(light_value::speed, profile()) / 11.0,
        double(light(light_value::level, profile())) / highest_level};
    const key_layout layout = m_model.lit_layout(m_row.region);
    QVector<QColor> colors;
    for (const layout_key &key : layout.keys) {
        const int led = m_model.is_striped ? m_model.stripe_of(key.id) : m_model.leds.indexOf(key.id);
        if (led < 0 || feature(state).at(3)) {
            colors.append(Qt::black);
            continue;
        }
        const int at = m_model.red_of(led), step = m_model.channel_step();
        const auto color = QColor(quint8(bytes[at]), quint8(bytes[at + step]), quint8(bytes[at + 2 * step]));
        colors.append(
            shows_frames ? color : effect.shown(color, key.place.center().x() / layout.size.width()));
    }
    return colors;
}

QMap<int, QColor> pro_keyboard::lit_of(const QVector<QColor> &lights) const
{
    QMap<int, QColor> lit;
    const key_layout layout = m_model.lit_layout(m_row.region);
    for (int index = 0; const QColor &color : lights)
        if (const int id = layout.keys[index++].id; color.value() > 0)
            lit[id] = color;
    return lit;
}
