#include "simulated/devices/radio_mouse.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/mice/mouse_keys.h"
#include "products/mice/radio_model.h"
#include "simulated/devices/devices.h"
#include "simulated/wire_bytes.h"

using radio_wire::line;
using numbers = QVector<int>;

namespace
{
constexpr int plays_macro = 7, macro_keys_at = 5 + 72;
constexpr int shows_battery = 19; // as an effect

// What "Set" and its name keeps, and "Get" tells.
struct value_row {
    const char *name;
    int places; // numbers in front: the profile, then a stage or a key
    int lowest;
    int highest;
};

constexpr value_row value_rows[] = {{"ProfileCount", 0, 1, 5}, {"CurrentProfile", 0, 0, 4},
    {"PowerSaving", 0, 0, 1}, {"ZeroDebounce", 0, 0, 255}, {"HRX", 0, 0, 1}, {"BatchEnable", 0, 0, 1},
    {"LedDirectControl", 0, 0, 1}, {"CheckRestOnSetting", 0, 0, 0xFFFF}, {"AngleSnapping", 1, 0, 1},
    {"PollingRate", 1, 125, 1000}, {"DpiLevel", 1, 0, 4}, {"LightEffect", 1, 0, 19},
    {"LightSpeed", 1, 0, 255}, {"LightBrightness", 1, 0, 255}, {"LedData", 1, 0, 255},
    {"LedTimeout", 1, 0, 255}, {"ProfileColor", 1, 0, 255}, {"DpiLevelEnable", 2, 0, 1},
    {"XAxisDpiForLevel", 2, 50, 19000}, {"KeyData", 2, 0, INT_MAX}, {"Macro", 3, 0, 0xFFFF}};

QColor color_in(const numbers &all, int at)
{
    return {all.value(at), all.value(at + 1), all.value(at + 2)};
}

int mouse_of(int type)
{
    return find_radio_model(type)->mouse;
}

simulated_model radio_model_of(const char *name, int type)
{
    return {.name = name,
        .type = type,
        .interfaces = {{}, {},
            {{0xFF03, 0xFF00,
                {{report_kind::feature, 6, 30}, {report_kind::input, 6, radio_wire::event_size}}}}},
        .release = 0,
        .look =
            [type] {
                return mouse_look(mouse_key_layout(type), is_like(type, {product::vask_xp_air}) ? 5 : 4);
            },
        .make = [](const simulated_model &model) { return std::make_unique<radio_mouse>(model); }};
}
} // namespace

std::vector<simulated_model> radio_mice()
{
    using namespace product;
    return {radio_model_of("zinth", zinth_pro_air), radio_model_of("zinth_receiver", zinth_pro_air_dongle),
        radio_model_of("xp_air", vask_xp_air), radio_model_of("xp_air_receiver", vask_xp_air_dongle)};
}

std::shared_ptr<radio_unit> radio_unit::of(int mouse_type)
{
    return wireless_twin::unit_named<radio_unit>("radio " + QByteArray::number(mouse_type));
}

radio_mouse::radio_mouse(const simulated_model &model)
    : wireless_twin(model, mouse_of(model.type) == model.type ? way::cable : way::receiver,
        radio_unit::of(mouse_of(model.type)))
    , m_mouse_type(mouse_of(model.type))
    , m_is_vask(is_like(model.type, {product::vask_xp_air}))
    , m_unit(static_cast<radio_unit &>(unit()))
{
    const std::lock_guard lock(m_unit.mutex);
    if (!is_receiver())
        m_unit.cable = this;
    if (m_unit.values.isEmpty())
        reset();
}

radio_mouse::~radio_mouse()
{
    unplug();
    const std::lock_guard lock(m_unit.mutex);
    if (m_unit.cable == this)
        m_unit.cable = nullptr;
}

void radio_mouse::reset()
{
    m_unit.values = {{"ProfileCount", {5}}, {"PowerSaving", {1}}, {"CheckRestOnSetting", {0xFFFF}}};
    const key_table keys = radio_key_table(*find_radio_model(m_mouse_type));
    for (int profile = 0; profile < 5; ++profile) {
        const auto set = [&](const char *name, const numbers &value) {
            hold(line{name, {profile}}.text(), value);
        };
        for (int stage = 0; const int dpi : {400, 800, 1200, 1600, 3200}) {
            set_number("DpiLevelEnable", {profile, stage}, 1);
            set_number("XAxisDpiForLevel", {profile, stage++}, dpi);
        }
        for (const key_row &key : keys.keys) {
            const function_word factory = key.primary->factory;
            set_number("KeyData", {profile, key.id - 1},
                factory.code == function_code::flip_shift ? 0x0A010000 : int(factory.pack()));
        }
        set("DpiLevel", {1});
        set("PollingRate", {1000});
        set("LightEffect", {10});
        set("LightSpeed", {6});
        set("LightBrightness", {255});
        set("LedTimeout", {0, 15});
        set("ProfileColor", {1, 100, 197, 11, 220});
        numbers colors;
        for (int led = 0; led < leds(); ++led)
            colors += {0, 255, led % 2 ? 100 : 50, 255};
        set("LedData", colors);
    }
}

// --- what it holds ---

numbers radio_mouse::held(const QByteArray &name_and_place) const
{
    const std::lock_guard lock(m_unit.mutex);
    return m_unit.values.value(name_and_place);
}

void radio_mouse::hold(const QByteArray &name_and_place, const numbers &value)
{
    const std::lock_guard lock(m_unit.mutex);
    m_unit.values[name_and_place] = value;
}

int radio_mouse::number(const char *name, const numbers &place) const
{
    return held(line{name, place}.text()).value(0);
}

void radio_mouse::set_number(const char *name, const numbers &place, int value)
{
    hold(line{name, place}.text(), {value});
}

QByteArrayList radio_mouse::calls() const
{
    QByteArrayList lines;
    for (const QByteArray &report : written(radio_wire::report_id))
        lines.append(line::of(report).text());
    return lines;
}

void radio_mouse::lose_link_at(const QByteArray &call)
{
    const auto lock = this->lock();
    m_last_call = call;
}

// --- what it is told ---

bool radio_mouse::on_set_feature(int, const QByteArray &report)
{
    const std::lock_guard lock(m_unit.mutex);
    if (report[0] != radio_wire::report_id) {
        m_answer = answer_command(report);
        m_is_status_asked = report.mid(1, 3) == wire::hex("00 00 04");
        return report.size() == 30 && report[0] == 6;
    }
    const line call = line::of(report);
    if (!m_last_call.isEmpty() && call.text().startsWith(m_last_call)) {
        m_last_call.clear();
        m_unit.is_in_range = false;
    }
    const std::optional<numbers> answer = next_mood() == device_mood::well ? obey(call) : std::nullopt;
    m_answer = line{{}, answer.value_or(numbers())}.report();
    return answer.has_value();
}

QByteArray radio_mouse::on_get_feature(int, quint8 id, int size)
{
    return (m_answer.startsWith(char(id)) ? m_answer : QByteArray(1, char(id))).leftJustified(size, 0);
}

// What a receiver answers without the library. The version of a mouse on its cable is its boot loader's job.
QByteArray radio_mouse::answer_command(const QByteArray &command) const
{
    const auto is = [&](const char *head) {
        return is_receiver() && wire::is_just(command, wire::hex(head));
    };
    const auto digits = [](int number) { return char(number / 10 * 16 + number % 10); };
    const QByteArray done = command.left(3) + wire::hex("08 00");
    if (is("06 00 13 07 02"))
        return done + digits(firmware_version() / 100) + digits(firmware_version() % 100);
    if (is("06 00 00 04"))
        return done;
    if (is("06 00 00 05") && m_is_status_asked)
        return done.leftJustified(13, 0) + char(reaches_unit());
    if (!is("06 01 35 07") || !reaches_unit())
        return command.left(3) + char(2);
    const int version = m_unit.cable ? m_unit.cable->firmware_version() : m_version_of_set;
    return done.leftJustified(11, 0) + char(version / 1000) + wire::number(version % 1000 / 10, 2)
        + char(version % 10);
}

std::optional<numbers> radio_mouse::obey(const line &call)
{
    if (call.name.startsWith("OnDevice"))
        m_is_announced = call.name == "OnDeviceConnected";
    if (call.name == "GetDeviceStatus")
        return numbers{m_is_announced && reaches_unit() ? 2 : 1};
    if (call.name == "GetLedCount")
        return numbers{leds()};
    if (call.name == "StartPair") {
        if (call.numbers != numbers{global_func_c::get_pid(m_mouse_type)})
            return {};
        m_unit.is_awake = m_unit.is_in_range = true;
        return numbers();
    }
    if (!reaches_unit())
        return {};
    const std::optional<numbers> acted = act(call);
    const std::optional<numbers> answer = acted ? acted : store(call);
    m_refusals += !answer;
    return answer;
}

std::optional<numbers> radio_mouse::act(const line &call)
{
    const auto &[name, given] = call;
    const QMap<QByteArray, int> facts = {{"GetDeviceAllData", 1}, {"GetBattery", m_unit.battery},
        {"GetBatteryVoltage", 3300 + 9 * m_unit.battery}, {"GetSignalStrength", 85},
        {"IsInCharging", m_unit.has_cable || m_unit.is_on_dock}};
    if (facts.contains(name))
        return numbers{facts[name]};
    if (name == "GetLedTimeoutEffect" || name == "GetLedTimeout")
        return held(line{"LedTimeout", given}.text()).mid(name == "GetLedTimeout", 1);

    if (name == "UpdateLed" && given.size() == 3 * leds()) {
        m_unit.frame = given;
    } else if (name == "OnDeviceDisconnected") {
        set_number("LedDirectControl", {}, 0);
    } else if (name == "Reset") {
        reset();
        send_event(radio_wire::reset_done);
    } else if (name == "SendHRXCalibrateAction" && numbers{0, 1, 255}.contains(given.value(0))) {
        if (given[0] == 0)
            send_event(radio_wire::calibration_done, "\1");
        if (given[0] == 1)
            set_number("HRX", {}, 2);
    } else if (name == "SetSlightlyAdjustDPIValue" && given.size() == 3) {
        if (given[2])
            set_number("XAxisDpiForLevel", {given[0], number("DpiLevel", {given[0]})}, given[1]);
    } else if (name == "OnFlipShift" || name == "OnFlipShiftLock") { // held, or locked
        m_is_flipped_by_partner = given.value(0);
    } else if (!QByteArrayList{
                   "OnDeviceConnected", "InitializeDevice", "Apply", "SaveTemporaryLighting", "OnLockAim"}
                    .contains(name)) {
        return {};
    }
    return numbers();
}

std::optional<numbers> radio_mouse::store(const line &call)
{
    const auto row =
        std::ranges::find_if(value_rows, [&](const value_row &one) { return call.name.mid(3) == one.name; });
    if (row == std::end(value_rows) || call.numbers.size() < row->places)
        return {};
    const numbers place = call.numbers.mid(0, row->places), value = call.numbers.mid(row->places);
    const bool is_macro = row->places == 3, is_key = call.name.endsWith("KeyData");
    const numbers limits = {number("ProfileCount"),
        is_macro     ? button_count()
            : is_key ? 2 * button_count()
                     : 5,
        2};
    for (int at = 0; at < place.size(); ++at)
        if (place[at] < 0 || place[at] >= limits[at])
            return {};
    const QByteArray key = line{row->name, place}.text();
    if (call.name.startsWith("Get"))
        return is_macro || m_unit.values.contains(key) ? held(key) : numbers{0};
    if (value.isEmpty() || std::ranges::min(value) < row->lowest || std::ranges::max(value) > row->highest)
        return {};

    hold(key, is_key ? value.mid(0, 1) : value);
    if (is_macro)
        set_number(
            "KeyData", {place[0], place[1] + place[2] * button_count()}, plays_macro << 24 | value[0] << 16);
    if (profile() >= number("ProfileCount"))
        set_number("CurrentProfile", {}, 0);
    return numbers();
}

// --- what the user does ---

void radio_mouse::send_event(radio_wire::event kind, const QByteArray &bytes)
{
    send((QByteArray(1, radio_wire::event_id) + char(kind) + bytes).leftJustified(radio_wire::event_size, 0));
}

void radio_mouse::report(const QByteArray &function_report)
{
    send_event(radio_wire::function, wire::hex("03 00") + function_report);
}

void radio_mouse::press_key(int id, bool down)
{
    const auto lock = this->lock();
    if (reaches_unit())
        move_button(id - 1, down, button_count(), m_typed);
}

function_word radio_mouse::function_at(int entry) const
{
    return function_word::unpack(quint32(number("KeyData", {profile(), entry})));
}

// The Zinth counts its rounds in the mode that the Vask has for "until pressed again".
own_macro radio_mouse::macro_at(int entry) const
{
    const numbers all =
        held(line{"Macro", {profile(), entry % button_count(), entry / button_count()}}.text());
    const int loops = all.value(2);
    own_macro macro{.way = loops ? own_macro::on_press : all.value(0), .rounds = std::max(loops, 1)};
    for (int at = macro_keys_at; at + 2 < all.size(); at += 3)
        macro.steps.append({quint8(all[at]), all[at + 1] == 1, all[at + 2]});
    return macro;
}

void radio_mouse::step_dpi(int direction)
{
    const int step = direction == cycle ? 1 : direction;
    for (int tried = 1; tried < 5; ++tried) {
        const int next = number("DpiLevel", {profile()}) + tried * step;
        const int stage = direction == cycle ? next % 5 : next;
        if (number("DpiLevelEnable", {profile(), stage})) {
            set_number("DpiLevel", {profile()}, stage);
            return report(wire::hex("b0") + char(stage + 1));
        }
    }
}

void radio_mouse::step_profile(int direction)
{
    set_profile(direction == cycle ? (profile() + 1) % number("ProfileCount") : profile() + direction);
}

void radio_mouse::set_profile(int profile)
{
    if (profile < 0 || profile >= number("ProfileCount"))
        return;
    set_number("CurrentProfile", {}, profile);
    report(wire::hex("01") + char(profile));
}

void radio_mouse::ask_suite(quint16 code, int entry, bool down)
{
    QByteArray bytes = newer_function_report(code, entry, down);
    if (bytes.startsWith('\xF1'))
        bytes.insert(3, '\0');
    if (code == 0x0A01 || code == function_code::flip_shift)
        bytes = wire::hex("fd 00") + char(down == m_is_vask);
    if (!bytes.isEmpty())
        report(bytes);
}

// --- what the user sees ---

QVector<QColor> radio_mouse::lights() const
{
    const std::lock_guard lock(m_unit.mutex);
    const QVector<own_led> own = own_light(profile());
    const int full = m_unit.battery * 255 / 100;

    QVector<QColor> colors;
    for (const int led : m_is_vask ? numbers{1, 2, 4, 3, 5} : numbers{1, 2, 3, 0})
        colors += !m_unit.is_awake ? Qt::black
            : number("LedDirectControl")
            ? color_in(m_unit.frame, 3 * led)
            : own[led].effect.shown(number("LightEffect", {profile()}) == shows_battery
                    ? QColor(255 - full, full, 0)
                    : own[led].color,
                double(led) / leds());
    return colors;
}

QVector<own_led> radio_mouse::own_light(int profile) const
{
    const int mode = number("LightEffect", {profile});
    const own_effect effect{mode == shows_battery ? own_effect::steady : own_effect::of_mode(mode),
        number("LightSpeed", {profile}) / 11.0, number("LightBrightness", {profile}) / 255.0};
    const numbers data = held(line{"LedData", {profile}}.text());
    QVector<own_led> all;
    for (int led = 0; led < leds(); ++led)
        all.append({effect, color_in(data, 4 * led)});
    return all;
}

behaviour radio_mouse::behaviour_in(int profile) const
{
    behaviour all = {{"dpi_stage", {number("DpiLevel", {profile})}},
        {"polling_rate", {number("PollingRate", {profile})}},
        {"angle_snapping", {number("AngleSnapping", {profile})}}, {"debounce", {number("ZeroDebounce")}}};
    if (!m_is_vask) // whose distance only a calibration changes
        all["lift_off"] = {number("HRX")};
    for (int stage = 0; stage < 5; ++stage)
        all["dpi"] +=
            number("DpiLevelEnable", {profile, stage}) ? number("XAxisDpiForLevel", {profile, stage}) : 0;
    add_light(
        all, m_is_vask ? own_light(profile).mid(1, 5) : own_light(profile)); // the others are not fitted
    return all;
}

QString radio_mouse::note() const
{
    return QString("Profile %1, %2 DPI, %3 Hz")
        .arg(profile() + 1)
        .arg(number("XAxisDpiForLevel", {profile(), number("DpiLevel", {profile()})}))
        .arg(number("PollingRate", {profile()}));
}
