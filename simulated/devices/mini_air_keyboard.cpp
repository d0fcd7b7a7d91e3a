#include "simulated/devices/mini_air_keyboard.h"

#include "foundation/product_types.h"
#include "products/keyboards/mini_air_model.h"
#include "simulated/devices/devices.h"
#include "simulated/own_effect.h"

namespace
{
constexpr int answers_interface = 1, size = 64, color_piece = 45, macro_piece = 48;
constexpr int switch_game_mode = 0xF1; // a function of the firmware
constexpr int zone_sizes[] = {225, 90};
constexpr int highest_level = 70; // of the light
enum notification { light_state = 0, key_moved = 2, profile_changed, game_mode_changed, battery_level };

int byte(const QByteArray &bytes, int at)
{
    return at < bytes.size() ? quint8(bytes[at]) : 0;
}

QByteArray version_bytes(int version)
{
    const int digits = QString::number(version).toInt(nullptr, 16);
    return QByteArray(1, char(digits)) + char(digits >> 8);
}

// Six bytes for an action: its kind, 0, the key; D0 and the pause, high byte first.
own_macro read_macro(const QByteArray &head, const QByteArray &data)
{
    constexpr own_macro::way_t ways[] = {
        own_macro::until_pressed_again, own_macro::while_held, own_macro::on_press};
    own_macro macro{.way = ways[byte(head, 4)], .rounds = byte(head, 5) + 1};
    for (int at = 0; at < data.size(); at += 6)
        if ((byte(data, at) & 0x7F) == 1)
            macro.steps.append(
                {quint8(data[at + 2]), byte(data, at) == 1, byte(data, at + 4) << 8 | byte(data, at + 5)});
    return macro;
}

// The second LEDs lie at the front edge of their keys.
device_look look_of(int region)
{
    const key_layout layout = mini_air::layout(region);
    device_look look = keyboard_look(layout);
    for (const int id : mini_air::keys_of_strip()) {
        const QRectF key = layout.find(id)->place;
        look.leds.push_back({{key.center().x() / layout.size.width(), key.bottom() / layout.size.height()}});
    }
    return look;
}

simulated_model make_model(const char *name, int type, wireless_twin::way way)
{
    constexpr auto input = report_kind::input;
    const simulated_collection keys = {1, 6, {{input, 0, 8}}};
    const simulated_collection answers = {0x00FF, 1,
        {{input, 7, size}, {input, 9, size}, {input, 12, size}, {input, 3, 8},
            {report_kind::output, 7, size}}};
    const simulated_collection requests = {0xFF00, 0, {{report_kind::feature, 7, size}}};
    return {.name = name,
        .type = type,
        .interfaces = {{keys}, {answers}, {requests}},
        .look = [] { return look_of(mini_air_unit().region); },
        .make =
            [=](const simulated_model &model) { return std::make_unique<mini_air_keyboard>(model, way); }};
}
} // namespace

std::vector<simulated_model> mini_air_keyboards()
{
    return {make_model("kaldor2_mini_air", product::kaldor2_mini_air, wireless_twin::way::cable),
        make_model(
            "kaldor2_mini_air_dongle", product::kaldor2_mini_air_dongle, wireless_twin::way::receiver)};
}

mini_air_keyboard::mini_air_keyboard(const simulated_model &model, way way)
    : wireless_twin(model, way, unit_named<mini_air_unit>(QByteArray(model.name).replace("_dongle", "")))
    , m_keyboard(static_cast<mini_air_unit &>(unit()))
{
}

mini_air_unit::settings mini_air_keyboard::held() const
{
    const std::lock_guard lock(m_keyboard.mutex);
    return m_keyboard.held;
}

behaviour mini_air_keyboard::behaviour_in(int profile) const
{
    using unit = mini_air_unit;
    const unit::settings held = this->held();
    const unit::light &light = held.lights[profile];
    return {{"effect", {light.effect}}, {"speed", {11 - light.speed}},
        {"brightness", {light.level, highest_level}}, {"sleep_on", {held.power[unit::lights_off_switch]}},
        {"sleep_after", {5 * held.power[unit::lights_off_time]}},
        {"hibernate_on", {held.power[unit::sleep_switch]}},
        {"hibernate_after", {held.power[unit::sleep_time]}},
        {"proximity_on", {held.power[unit::proximity_switch]}},
        {"proximity_level", {6 - held.power[unit::proximity_level]}}};
}

bool mini_air_keyboard::shows_frames() const
{
    const std::lock_guard lock(m_keyboard.mutex);
    return !m_keyboard.live.frames[0].isEmpty();
}

void mini_air_keyboard::set_region(int region)
{
    const std::lock_guard lock(m_keyboard.mutex);
    m_keyboard.region = region;
}

// --- requests ---

bool mini_air_keyboard::on_set_feature(int, const QByteArray &report)
{
    constexpr char accepted = 'A', reset_done = 'B', refused = char(0xE0);
    if (report.size() != size || report[0] != char(7) || byte(report, 1) < 3)
        return false;
    const int command = byte(report, 2) << 8 | byte(report, 3);
    const QByteArray values = report.mid(4, byte(report, 1) - 3);
    const std::lock_guard lock(m_keyboard.mutex);

    m_was_asked_for_version = is_receiver() && command == 0x3801 && values == "\x40";
    if (is_receiver() && command == 0x5302 && values == "\x01") {
        m_keyboard.is_paired = true;
        restart(false);
    } else if (m_was_asked_for_version || !reaches_keyboard() || take_piece(command, values)) {
        return true;
    } else if (next_mood() == device_mood::failed) {
        answer(report, 4, {1, refused});
    } else if (command == 0x5000 && values == "Reset") {
        m_keyboard.held = {};
        m_keyboard.live = {};
        answer(report, 4, {1, accepted});
        answer(report, 4, {1, reset_done});
    } else if (const auto told = look_up(command, values)) {
        answer(report, 4, {1, accepted});
        answer(report, 9, *told);
    } else {
        answer(report, 4, {1, take(command, values) ? accepted : refused});
    }
    return true;
}

QByteArray mini_air_keyboard::on_get_feature(int, quint8 id, int)
{
    return id == 7 && m_was_asked_for_version
        ? ("\x07\x04\x38" + version_bytes(firmware_version())).leftJustified(size, 0)
        : QByteArray();
}

void mini_air_keyboard::answer(const QByteArray &request, int length, const QByteArray &values)
{
    send((request.left(1) + char(length) + request.mid(2, 2) + values).leftJustified(size, 0),
        answers_interface);
}

std::optional<QByteArray> mini_air_keyboard::look_up(int command, const QByteArray &values) const
{
    const auto one = [](int value) { return QByteArray(1, char(value)); };
    if (command >= 0x5481 && command <= 0x5484 && values.size() == 1)
        return one(m_keyboard.held.power[command & ~0x80]);
    switch (values.isEmpty() ? command : 0) {
    case 0x2403:
        return one(0) + char(m_keyboard.is_game_on);
    case 0x4001:
        return one(m_keyboard.battery);
    case 0x4201:
        return one(m_keyboard.has_cable);
    case 0x5181:
        return one(m_keyboard.held.profile + 1);
    case 0x5281:
        return version_bytes(
            is_receiver() && m_keyboard.version ? m_keyboard.version.load() : firmware_version());
    case 0x5381:
        return one(m_keyboard.region);
    case 0x740B:
        return one(m_keyboard.held.power[mini_air_unit::proximity_switch]);
    case 0x8000:
        return one(90);
    }
    return {};
}

bool mini_air_keyboard::take(int command, const QByteArray &values)
{
    static const QMap<int, int> lengths = {{0x1501, 4}, {0x1506, 4}, {0x1806, 15}, {0x2101, 6}, {0x2401, 2},
        {0x3301, 0}, {0x3302, 0}, {0x3303, 6}, {0x3306, 2}, {0x3401, 1}, {0x3402, 1}, {0x3405, 1},
        {0x5101, 1}, {0x5A01, 5}, {0x8800, 1}};
    mini_air_unit::settings &held = m_keyboard.held;
    const int first = byte(values, 0);
    if (held.power.contains(command) && values.size() == 1) {
        held.power[command] = first;
        return true;
    }
    if (values.size() != lengths.value(command, -1))
        return false;
    switch (command) {
    case 0x2401:
        m_keyboard.live.is_flip_shift_locked = first;
        return byte(values, 1) == 2;
    case 0x3301:
    case 0x3302:
        return m_keyboard.live.takes_frames[command - 0x3301] = true;
    case 0x3405:
        return true;
    case 0x5A01:
        held.profiles = int(std::ranges::count_if(values, [](char flag) { return quint8(flag) < 0xF0; }));
        return true;
    case 0x8800:
        m_keyboard.live.notifies = first;
        return true;
    }

    if (first < 1 || first > 5) // all others name a profile
        return false;
    switch (command) {
    case 0x5101:
        held.profile = first - 1;
        return true;
    case 0x3303:
        held.lights[first - 1].effect = byte(values, 1);
        held.lights[first - 1].speed = byte(values, 2);
        return true;
    case 0x3306:
        held.lights[first - 1].level = byte(values, 1);
        return byte(values, 1) <= 70;
    case 0x2101:
    case 0x3401:
    case 0x3402:
        m_upload = {command, values, {}};
        return byte(values, 4) <= 2;
    }
    return take_key(command, values);
}

bool mini_air_keyboard::take_key(int command, const QByteArray &values)
{
    const int form = command == 0x1806 ? byte(values, 2) : 0;
    if (mini_air::key_of_scan_index(byte(values, 1), m_keyboard.region) < 0
        || (command == 0x1806 && form != 0x10 && form != 0x21))
        return false;
    const auto layer = command == 0x1501 ? mini_air_unit::game_mode
        : command == 0x1506              ? mini_air_unit::with_fn
                                         : mini_air_unit::flip_shift;
    const int code = form == 0x21 ? byte(values, 4) << 12 | byte(values, 6)
        : form == 0x10            ? byte(values, 3) << 8 | byte(values, 4)
                                  : byte(values, 2) << 8 | byte(values, 3);
    m_keyboard.held.keys[{byte(values, 0) - 1, layer, byte(values, 1)}] = {code};
    return true;
}

// Of colours, or of a macro, whose head counts two items for each action.
bool mini_air_keyboard::take_piece(int command, const QByteArray &values)
{
    const bool is_macro = command == 0x2101;
    const int piece = is_macro ? macro_piece : color_piece;
    if (command != m_upload.command || values.size() <= m_upload.head.size()
        || byte(values, 0) * piece != m_upload.data.size())
        return false;
    const auto &[awaited, head, data] = m_upload;
    m_upload.data += values.mid(1);
    const int profile = byte(head, 0) - 1;
    if (data.size() != (is_macro ? 3 * (byte(head, 2) | byte(head, 3) << 8) : zone_sizes[command - 0x3401]))
        return true;
    if (is_macro)
        m_keyboard.held.keys[{profile, mini_air_unit::flip_shift, byte(head, 1)}] = {
            0, read_macro(head, data)};
    else
        m_keyboard.held.lights[profile].colors[command - 0x3401] = data;
    m_upload = {};
    return true;
}

bool mini_air_keyboard::on_output(int interface, const QByteArray &report)
{
    const QByteArray piece = report.right(size);
    const int zone = byte(piece, 3) - 1;
    if (interface != answers_interface || !piece.startsWith("\x07\x31\x33") || (zone != 0 && zone != 1))
        return false;
    if (byte(piece, 4) == 0)
        m_frame_pieces.clear();
    if (byte(piece, 4) * color_piece != m_frame_pieces.size())
        return false;
    m_frame_pieces += piece.mid(5, color_piece);
    const std::lock_guard lock(m_keyboard.mutex);
    if (m_frame_pieces.size() == zone_sizes[zone] && reaches_keyboard() && m_keyboard.live.takes_frames[zone])
        m_keyboard.live.frames[zone] = m_frame_pieces;
    return true;
}

// --- the user's hand ---

void mini_air_keyboard::notify(const QVector<int> &what_and_values)
{
    QByteArray report = "\x09\x0A\x88";
    for (const int value : what_and_values)
        report += char(value);
    if (reaches_keyboard())
        send(report.leftJustified(size, 0), answers_interface);
}

void mini_air_keyboard::on_unit_changed(change what)
{
    const std::lock_guard lock(m_keyboard.mutex);
    if (what == change::link && is_receiver() && !m_keyboard.is_awake)
        m_keyboard.live = {};
    if (what != change::cable)
        notify({battery_level, m_keyboard.battery, 0, 0, m_keyboard.live.takes_frames[0]});
}

QVector<desk_control> mini_air_keyboard::controls() const
{
    return wireless_twin::controls() << desk_control{"Paired", m_keyboard.is_paired};
}

void mini_air_keyboard::set_control(const QString &name, int value)
{
    if (name == "Paired")
        m_keyboard.is_paired = value;
    wireless_twin::set_control(name, value);
}

void mini_air_keyboard::press(const QString &, bool down)
{
    const auto device = lock();
    const std::lock_guard lock(m_keyboard.mutex);
    if (down)
        carry_out({switch_game_mode}, true);
}

// Without FN the keys have other functions only in the game mode.
mini_air_unit::key mini_air_keyboard::function_of(int id) const
{
    using unit = mini_air_unit;
    const mini_air_unit::key printed = {keyboard_key(id).usage};
    if (!m_has_fn && !m_keyboard.is_game_on)
        return printed;
    const bool is_flipped = m_is_flipped || m_keyboard.live.is_flip_shift_locked;
    const auto set = [&](unit::layer layer) {
        const auto &keys = m_keyboard.held.keys;
        const auto found =
            keys.find({m_keyboard.held.profile, layer, mini_air::scan_index(id, m_keyboard.region)});
        return found == keys.end() ? std::nullopt : std::optional(found->second);
    };
    if (m_has_fn) {
        const key_row *row = mini_air::keys().find(id);
        const quint16 factory = row && row->second_is_fn ? row->second->factory.code : 0;
        return set(unit::with_fn)
            .value_or(unit::key{function_code::type_of(factory) == function_code::key
                    ? factory & 0xFF
                    : mini_air::firmware_code(factory)});
    }
    return (is_flipped && set(unit::flip_shift) ? set(unit::flip_shift) : set(unit::game_mode))
        .value_or(printed);
}

void mini_air_keyboard::press_key(int id, bool down)
{
    constexpr int up = 100, super = 107, down_arrow = 120, colors = 10, fn_kind = 5;
    const auto device = lock();
    const std::lock_guard lock(m_keyboard.mutex);
    if (down == m_down.contains(id) || !reaches_keyboard())
        return;
    if (m_keyboard.live.notifies)
        notify(
            {key_moved, mini_air::scan_index(id, m_keyboard.region), down, id == key_id::fn ? fn_kind : 0});
    if (down)
        m_down[id] = function_of(id);
    const mini_air_unit::key function = down ? m_down[id] : m_down.take(id);

    const mini_air_unit::light &light = m_keyboard.held.lights[m_keyboard.held.profile];
    if (id == key_id::fn) {
        m_has_fn = down;
    } else if (m_has_fn && id == super) {
        carry_out({switch_game_mode}, down);
    } else if (id == key_id::caps_lock && m_keyboard.is_game_on) {
        m_is_flipped = down;
    } else if (m_has_fn && down && (id == up || id == down_arrow)) {
        m_color_number = (m_color_number + (id == up ? 1 : colors - 1)) % colors;
        notify({light_state, light.effect, light.speed, light.level, m_color_number, 0});
    } else {
        carry_out(function, down);
    }
}

void mini_air_keyboard::carry_out(const mini_air_unit::key &function, bool down)
{
    static const QVector<int> levels = {0, 6, 10, 15, 20, 25, 30, 35, 40, 55, 70};
    mini_air_unit::settings &held = m_keyboard.held;
    const int code = function.code, hid = code >> 12;
    const auto choose_profile = [&](int profile) {
        if (down && profile < held.profiles)
            notify({profile_changed, (held.profile = profile) + 1});
    };
    if (!function.macro.steps.isEmpty()) {
        function.macro.trigger(down, m_typed);
    } else if (hid) {
        m_typed.hotkey(quint8((hid & 1) << 2 | (hid & 2) | (hid & 12) << 1), quint8(code), down);
    } else if ((code > 0 && code < 0xA5) || (code >= 0xE0 && code <= 0xE7)) {
        m_typed.key(quint8(code), down);
    } else if (code == 0xE9 || code == 0xF5) {
        choose_profile((held.profile + (code == 0xE9 ? 1 : held.profiles - 1)) % held.profiles);
    } else if (code >= 0xFA && code <= 0xFE) {
        choose_profile(code - 0xFA);
    } else if (code == switch_game_mode && down) {
        notify({game_mode_changed, m_keyboard.is_game_on = !m_keyboard.is_game_on});
    } else if (auto &light = held.lights[held.profile];
               (code == 0xED || code == 0xEE) && down && light.effect != 9) {
        const int now = int(std::ranges::lower_bound(levels, light.level) - levels.begin());
        light.level = levels[std::clamp(now + (code == 0xED ? 1 : -1), 0, levels.size() - 1)];
    } else if (code >= 0x153 && code <= 0x155) {
        send((QByteArray("\x0C\x04") + char(code) + char(down)).leftJustified(size, 0), answers_interface);
    } else if (code) {
        m_typed.other(QString::asprintf("Function %04X", code), down);
    }
}

// --- LEDs ---

// Green and blue need less current for the same light.
QColor mini_air_keyboard::color_of(int zone, int led, double place) const
{
    constexpr int dark = 0, fully_lit = 1, wave = 10;
    const mini_air_unit::light &light = m_keyboard.held.lights[m_keyboard.held.profile];
    const QByteArray &frame = m_keyboard.live.frames[zone];
    const bool shows_frame =
        !frame.isEmpty() && light.effect != wave && (zone == 1 || light.effect != fully_lit);
    if (led < 0 || light.effect == dark || (is_receiver() && !m_keyboard.is_awake))
        return Qt::black;
    const QByteArray bytes = (shows_frame ? frame : light.colors[zone]).mid(3 * led, 3);
    const QColor color(
        byte(bytes, 0), std::min(byte(bytes, 1) * 255 / 89, 255), std::min(byte(bytes, 2) * 255 / 63, 255));
    return own_effect{shows_frame ? own_effect::steady : own_effect::of_mode(light.effect),
        1 - light.speed / 10.0, double(light.level) / highest_level}
        .shown(color, place);
}

QColor mini_air_keyboard::strip_led(int number) const
{
    const std::lock_guard lock(m_keyboard.mutex);
    return color_of(1, number, number / 30.0);
}

QVector<QColor> mini_air_keyboard::lights() const
{
    const std::lock_guard lock(m_keyboard.mutex);
    const key_layout layout = mini_air::layout(m_keyboard.region);
    QVector<QColor> colors;
    for (const layout_key &key : layout.keys)
        colors.append(color_of(0, mini_air::led_of_key(key.id, m_keyboard.region),
            key.place.center().x() / layout.size.width()));
    for (const int number : mini_air::keys_of_strip().keys())
        colors.append(strip_led(number));
    return colors;
}

QMap<int, QColor> mini_air_keyboard::lit_keys() const
{
    const std::lock_guard lock(m_keyboard.mutex);
    const QVector<QColor> colors = lights();
    QMap<int, QColor> lit;
    for (int index = 0; const layout_key &key : mini_air::layout(m_keyboard.region).keys)
        if (const QColor color = colors[index++]; color.value() > 0)
            lit[key.id] = color;
    return lit;
}

QString mini_air_keyboard::note() const
{
    using unit = mini_air_unit;
    const std::lock_guard lock(m_keyboard.mutex);
    const mini_air_unit::settings &held = m_keyboard.held;
    return QString("Profile %1 of %2, game mode %3\nLights off after %4 s, sleeps after %5 min")
        .arg(held.profile + 1)
        .arg(held.profiles)
        .arg(m_keyboard.is_game_on ? "on" : "off")
        .arg(held.power[unit::lights_off_switch] ? QString::number(5 * held.power[unit::lights_off_time])
                                                 : "–")
        .arg(held.power[unit::sleep_switch] ? QString::number(held.power[unit::sleep_time]) : "–");
}
