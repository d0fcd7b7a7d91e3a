// The Vask Ror Avo and its receiver. A setting is held under its command; a page under 50, its profile and
// its number; a profile's colour under 11 and the profile. Profiles count from 1.

#include "foundation/product_types.h"
#include "simulated/devices/command_twin.h"
#include "simulated/devices/devices.h"
#include "simulated/wire_bytes.h"

namespace
{
constexpr int setting = 0x10, question = 0x90, accepted = 0xAC, error = 0xFA;
constexpr int first_macro = 0x20, macro_slots = 12, chunk_size = 60;
enum { rate_at = 1, angle_snapping_at, stage_at, dpi_at, sensitivity_at = 14, lift_off_at = 19 }; // in page 0
constexpr int even_sensitivity = 6;

const char *const factory_pages[] = {
    "00 00 00 01 0800 1000 2000 4000 8000 06 FF FF 00 FF 00",
    "01 64 64 64 06 0064FA 0064FA",
    "FFFFFFFFFFFFFFFF FFFFFFFFFFFFFFFF 000000000000 000000000000",
    "000000 000000 000000 000000 000000 000000 000000 000000",
    "000000 000000 000000 000000 000000 000000 000000 000000",
};
const QMap<int, const char *> factory_settings = {
    {0x03, "01"}, {0x0A, "01"}, {0x13, "01"}, {0x61, "00 00"}, {0x71, "AA 05 AA AA 00"}, {0x72, "00"}};

class ror_avo_mouse final : public command_twin
{
public:
    explicit ror_avo_mouse(const simulated_model &model)
        : command_twin(model)
    {
        if (held(to_bytes({3})).isEmpty())
            reset();
    }
    ~ror_avo_mouse() override { unplug(); }

    QVector<desk_control> controls() const override
    {
        return command_twin::controls() << desk_control{"Paired", is_paired()};
    }

    void set_control(const QString &name, int value) override
    {
        name == "Paired" ? hold("unpaired", QByteArray(!value, 1)) : command_twin::set_control(name, value);
    }

    QVector<QColor> lights() const override
    {
        const std::lock_guard lock(mouse().mutex);
        const int effect = page(profile(), 1).at(0);
        if (effect == 10)
            return battery_lights();
        if (effect == 9 && !mouse().streamed.isEmpty())
            return {color_at(mouse().streamed, 0), color_at(mouse().streamed, 1)};
        return own_led::show(own_light(profile()));
    }

    behaviour behaviour_in(int profile) const override
    {
        const QByteArray sensor = page(profile + 1, 0);
        behaviour all = {{"dpi_stage", {sensor[stage_at]}}, {"polling_rate", {1000 >> sensor[rate_at]}},
            {"angle_snapping", {sensor[angle_snapping_at]}},
            {"sensitivity", {sensor[sensitivity_at] - even_sensitivity}},
            {"lift_off", {sensor[lift_off_at]}}};
        for (int stage = 0; stage < 5; ++stage)
            all["dpi"] += 50 * int(wire::low_first(sensor, dpi_at + 2 * stage, 2));
        add_light(all, own_light(profile + 1));
        return all;
    }

    function_word button_function(int profile, int entry) const override
    {
        constexpr int general = 0x40, factory = 0xFF;
        constexpr struct {
            int first, last; // codes of their own
            int function; // of the first
        } runs[] = {{0x41, 0x41, 0x0801}, {0x42, 0x42, 0x0201}, {0x45, 0x45, 0x0A01}, {0x46, 0x4C, 0x0802},
            {0x4D, 0x51, 0x0902}, {0x52, 0x53, 0x0202}, {0x54, 0x54, 0x020D}, {0x55, 0x59, 0x0207}};
        const int code = quint8(page(profile + 1, 2).at(entry));
        if (code >= 1 && code <= macro_slots)
            return {function_code::macro};
        if (code == general)
            return general_function(page(profile + 1, 3 + entry / layer_size).mid(entry % layer_size * 3, 3));
        if (code == factory)
            return {QVector<quint16>{0x0101, 0x0102, 0x0103, 0x0106, 0x0105, 0x0801, 0x0109, 0x010A}.value(
                entry)};
        for (const auto &[first, last, function] : runs)
            if (code >= first && code <= last)
                return {quint16(function + code - first)};
        return {};
    }

private:
    int profile() const { return held(to_bytes({3})).at(0); }
    QByteArray page(int profile, int number) const { return held(to_bytes({0x50, profile, number})); }

    QVector<own_led> own_light(int profile) const
    {
        const QMap<int, own_effect::kind_t> kinds = {{0, own_effect::off}, {1, own_effect::steady},
            {2, own_effect::breathing}, {5, own_effect::heartbeat}, {8, own_effect::blinking}};
        const QByteArray light = page(profile, 1);
        QVector<own_led> leds;
        for (int led = 0; led < 2; ++led)
            leds.append(
                {{kinds.value(light[0], own_effect::wave), light[4] / 11.0, light[3] * light[1 + led] / 1e4},
                    color_at(light.mid(5), led)});
        return leds;
    }
    bool is_paired() const { return held("unpaired").isEmpty(); }
    bool is_there() const { return !is_receiver() || (reaches_unit() && is_paired()); }

    void reset()
    {
        const std::lock_guard lock(mouse().mutex);
        mouse().memory.clear();
        for (const auto &[command, content] : factory_settings.toStdMap())
            hold(to_bytes({command}), QByteArray::fromHex(content));
        for (int profile = 1; profile <= 5; ++profile) {
            for (int number = 0; const char *content : factory_pages)
                hold(to_bytes({0x50, profile, number++}), QByteArray::fromHex(content));
            hold(to_bytes({0x11, profile}), to_bytes({1, 100, 0, 100, 250}));
        }
    }

    bool say(int kind, int command, const QByteArray &data, int length = -1)
    {
        send((to_bytes({0, kind, command, length < 0 ? data.size() : length, 0}) + data).leftJustified(65, 0),
            is_receiver() ? 2 : 1);
        return true;
    }

    bool say_error(int kind, int command) { return say(kind, command, to_bytes({0, error, 1})); }
    bool say_battery() { return say(question, 0x0A, to_bytes({0, unit().battery, unit().has_cable})); }

    bool on_output(int, const QByteArray &report) override
    {
        const int length = report.size() == 65 ? quint8(report[3]) : 255;
        if (length > chunk_size || report[0] || report.mid(5 + length).count('\0') != chunk_size - length)
            return refuse();
        const int kind = quint8(report[1]), command = quint8(report[2]);
        const QByteArray data = report.mid(5, length);
        const std::lock_guard lock(mouse().mutex);
        if (kind == question && command == 0)
            return data == QByteArray::fromHex("18 25 51 32") ? tell_main_block() : refuse();
        if (kind == question && command == 9 && is_receiver())
            return say(kind, command, to_bytes({is_there() ? 0xCC : 0}));
        if (kind == setting && command == 9 && is_receiver() && data == to_bytes({1}))
            return hold("unpaired", {}), true;
        if (!is_there())
            return true;
        if (next_mood() != device_mood::well)
            return say_error(kind, command);
        if (kind == question && data.isEmpty())
            return answer(command);
        return kind == setting && take(command, quint8(report[4]), data)
            ? say(kind, command, to_bytes({0, accepted}))
            : refuse();
    }

    bool tell_main_block()
    {
        constexpr int without_mouse = 57;
        const QByteArray sensor = page(held(to_bytes({0x13})).at(0), 0);
        const auto version = [](int number) { return to_bytes({number / 100, number % 100}); };
        QByteArray data =
            '\0' + version(mouse_version()) + to_bytes({0, 0, 0, profile()}) + sensor.mid(1, 18) + '\0';
        data = (data + version(is_receiver() ? firmware_version() : 0)).leftJustified(37, 0) + sensor[19];
        if (!is_there())
            data.replace(0, 26, QByteArray(26, 0));
        return say(question, 0, data, is_there() ? chunk_size : without_mouse);
    }

    bool answer(int command)
    {
        const QMap<int, int> pages = {{1, 1}, {2, 2}, {4, 3}, {5, 4}};
        if (pages.contains(command))
            return say(question, command, page(held(to_bytes({0x13})).at(0), pages[command]));
        if (command >= first_macro && command < first_macro + macro_slots) {
            const QByteArray macro = held(to_bytes({command}));
            for (int at = 0; at < macro.size(); at += chunk_size)
                say(question, command, macro.mid(at, chunk_size));
            return !macro.isEmpty() || say_error(question, command);
        }
        QByteArray colors;
        switch (command) {
        case 0x0A:
            return say_battery();
        case 0x11:
            for (int profile = 1; profile <= 5; ++profile)
                colors += held(to_bytes({0x11, profile}));
            return say(question, command, colors);
        case 0x70:
            return say(question, command, to_bytes({12}));
        }
        return command == 0x61 || command == 0x71 || command == 0x72
            ? say(question, command, held(to_bytes({command})))
            : refuse();
    }

    bool take(int command, int number, const QByteArray &data)
    {
        const bool names_profile = !data.isEmpty() && data[0] >= 1 && data[0] <= 5;
        if (command >= first_macro && command < first_macro + macro_slots)
            return take_chunk(command, number, data);
        switch (command) {
        case 0x06:
            return data.size() == 12 && quint8(data[0]) < 5 && take_stages(data);
        case 0x10:
            mouse().streamed = data.mid(5);
            return data.size() == 11 && data.startsWith(to_bytes({9, 100, 100, 100, 6}));
        case 0x11:
            return names_profile && replace(to_bytes({command, data[0]}), data.mid(1));
        case 0x50:
            if (number == 0)
                m_written_profile = names_profile ? data[0] : 0;
            return replace(to_bytes({command, m_written_profile, number}), data);
        case 0x60:
            return store_macro(data);
        case 0x62:
            return data == QByteArray::fromHex("52 45 53 45 54 5A A5 01") && (reset(), true);
        }
        if (((command == 0x03 || command == 0x13) && !names_profile) || !replace(to_bytes({command}), data))
            return false;
        m_is_flipped_by_partner = held(to_bytes({0x61})).at(0);
        return true;
    }

    bool replace(const QByteArray &name, const QByteArray &content) // by as many bytes
    {
        const bool fits = !content.isEmpty() && held(name).size() == content.size();
        if (fits)
            hold(name, content);
        return fits;
    }

    bool take_stages(const QByteArray &data)
    {
        if (data[1])
            hold(to_bytes({0x50, profile(), 0}),
                page(profile(), 0).replace(stage_at, 11, data.left(1) + data.mid(2)));
        return true;
    }

    bool take_chunk(int command, int number, const QByteArray &data)
    {
        if (number == 0)
            m_coming.clear();
        if (data.size() != chunk_size || m_coming.size() != number * chunk_size)
            return false;
        return (m_coming += data).startsWith(to_bytes({command - first_macro + 1, 9, 4, 56}));
    }

    // Only now a macro outlasts the next one.
    bool store_macro(const QByteArray &data)
    {
        if (data.size() != 6 || m_coming.size() <= chunk_size
            || data != to_bytes({0x5A, 0xA5, 0, 0, 0, m_coming.at(0)}))
            return false;
        const int size = chunk_size + 5 + 5 * quint8(m_coming[chunk_size]);
        hold(to_bytes({first_macro - 1 + data[5]}), m_coming.left(size));
        return m_coming.size() >= size;
    }

    void on_unit_changed(change what) override
    {
        if (what != change::link && is_there())
            say_battery();
    }

    // --- buttons ---

    static function_word general_function(const QByteArray &parameters)
    {
        enum { click = 0, key = 1, media = 2, power = 5, lock_aim = 12 };
        enum { shut_down = 116, sleep = 142, wake_up = 143 };
        const int kind = parameters[0], first = quint8(parameters[1]), second = quint8(parameters[2]);
        switch (kind) {
        case click:
            return {QVector<quint16>{0, 0x0101, 0x0102, 0x0103, 0x0106, 0x0105, 0x0104, 0x0109, 0x010A}.value(
                first)};
        case key:
            return function_word::unpack((function_code::hotkey | first) << 16 | second << 8);
        case media:
            return {media_function(second << 8 | first)};
        case power:
            return {QMap<int, quint16>{{shut_down, 0x0501}, {sleep, 0x0502}, {wake_up, 0x0503}}.value(first)};
        case lock_aim:
            return {0x020C, quint8(second), quint8(first)};
        }
        return {quint16(kind << 8 | first)};
    }

    void tell(int event, int code = 0, int button = 0)
    {
        if (is_there())
            say(question, 7, to_bytes({event, code >> 8, code, button}));
    }

    function_word function_at(int entry) const override { return button_function(profile() - 1, entry); }

    own_macro macro_at(int entry) const override
    {
        const QByteArray buttons = page(profile(), 2),
                         record = held(to_bytes({first_macro - 1 + buttons[entry]}));
        const int play = quint8(buttons[15 + buttons[entry]]);
        own_macro macro{.way = play >= 0xFD ? play - 0xFC : 0, .rounds = play};
        for (int at = chunk_size + 5; at + 5 <= record.size(); at += 5) {
            const quint8 bits = record[at + 1];
            const int usage = !(record[at] & 1) ? 0xEF + bits
                : bits                          ? 0xE0 + std::countr_zero(bits)
                                                : record[at + 2];
            macro.steps.append(
                {quint8(usage), !(record[at] & 0x80), quint8(record[at + 3]) | quint8(record[at + 4]) << 8});
        }
        return macro;
    }

    void step_dpi(int direction) override
    {
        QByteArray sensor = page(profile(), 0);
        sensor[stage_at] = char(next_of(sensor.at(stage_at), direction, 5, [&](int stage) {
            return sensor.mid(dpi_at + 2 * stage, 2) != to_bytes({0, 0});
        }));
        hold(to_bytes({0x50, profile(), 0}), sensor);
        tell(direction == cycle ? 0x42 : direction > 0 ? 0x52 : 0x53);
    }

    bool has_profile(int index) const { return held(to_bytes({0x11, index + 1})).at(0) == 1; }

    void step_profile(int direction) override
    {
        hold(to_bytes({3}), to_bytes({1 + next_of(profile() - 1, direction, 5, [this](int index) {
            return has_profile(index);
        })}));
        tell(direction == cycle ? 0x41 : direction > 0 ? 0x46 : 0x47);
    }

    void set_profile(int index) override
    {
        if (has_profile(index))
            hold(to_bytes({3}), to_bytes({index + 1}));
        tell(0x48 + index);
    }

    void ask_suite(quint16 code, int entry, bool down) override
    {
        if (code == 0x0A01)
            tell(down ? 0x45 : 0x3C, 0, entry % layer_size + 1);
        else if (down && code >= 0x0A00)
            tell(0x40, code, entry % layer_size + 1);
    }

    int m_written_profile = 0; // that page 0 has named
    QByteArray m_coming; // a macro
};
} // namespace

std::vector<simulated_model> ror_avo_mice()
{
    const simulated_interface pointer = {{1, 2, {{report_kind::input, 0, 8}}}};
    const std::vector<simulated_report> reports = {{report_kind::input, 0, 65}, {report_kind::output, 0, 65}};
    auto models =
        command_twin::models_of<ror_avo_mouse>("vask_pro_air", "vask_pro_dongle", product::vask_pro_air);
    models[0].interfaces = {pointer, {{0xFF13, 1, reports}}};
    models[1].interfaces = {pointer, {{1, 6, {{report_kind::input, 0, 8}}}}, {{0xFF00, 1, reports}}};
    return models;
}
