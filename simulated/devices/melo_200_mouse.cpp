// The Melo 200 and its dongle. A setting is held under its writing command, its sub-command, and the bytes
// that say which profile, stage or button it is; a block under its command and the bytes that name it.

#include "foundation/product_types.h"
#include "simulated/devices/command_twin.h"
#include "simulated/devices/devices.h"
#include "simulated/wire_bytes.h"

#include <numeric>

namespace
{
constexpr int report_size = 22, busy = 0xE0, complete = 0x41;

struct setting_row {
    int command;
    int writes;
    int asks; // -1: nobody can
    std::vector<int> counts; // of what the first bytes choose from
    const char *factory;
};

const setting_row settings[] = {
    {0x12, 0x00, 0x01, {5, 5}, "08 00 00 00"}, // DPI
    {0x12, 0x02, 0x03, {5}, "01 01 01 01 01"},
    {0x12, 0x04, 0x05, {5}, "01"},
    {0x13, 0x02, -1, {}, "00 00 00 00"},
    {0x13, 0x03, -1, {}, ""},
    {0x14, 0x01, 0x02, {5}, "00 00 00 00"},
    {0x15, 0x00, 0x01, {5, 8}, "00 00 00 00 00 00"}, // buttons
    {0x15, 0x04, 0x05, {}, "01"}, // debounce time
    {0x16, 0x00, 0x01, {}, "00"}, // profiles
    {0x16, 0x02, 0x03, {}, "04"},
    {0x18, 0x00, 0x01, {}, "00"},
    {0x33, 0x02, -1, {5}, "FF 00 00 E6 8C 00"}, // light
    {0x33, 0x03, -1, {5}, "FF0000 FFFF00 00FF00 00FFFF 0000FF"},
    {0x33, 0x04, -1, {5}, "FF00FF FF0008"},
    {0x33, 0x05, 0x85, {5}, "09 00 02 04 00 01"},
    {0x51, 0x00, 0x01, {5}, "00"},
    {0x54, 0x00, 0x01, {}, "00 00 01"}, // power
    {0x55, 0x00, 0x01, {}, "00 48 01"},
    {0x55, 0x02, 0x03, {}, "00"},
    {0x74, 0x00, 0x01, {}, "2C 01"},
    {0x74, 0x02, 0x03, {}, "01"},
};

char check_of(const QByteArray &bytes)
{
    return std::accumulate(bytes.begin(), bytes.end(), '\0', std::bit_xor<char>());
}

class melo_200_mouse final : public command_twin
{
public:
    explicit melo_200_mouse(const simulated_model &model)
        : command_twin(model)
    {
        if (held(to_bytes({0x16, 0})).isEmpty())
            reset();
    }
    ~melo_200_mouse() override { unplug(); }

    // Some functions are only told as the state of their button.
    void press_key(int id, bool down) override
    {
        const QMap<int, int> numbers = {{0x0A01, 2}, {0x0A02, 2}, {0x0A03, 2}, {0x0A05, 2}, {0x0801, 3},
            {0x0802, 4}, {0x0803, 5}, {0x0804, 11}, {0x0805, 11}, {0x0806, 11}, {0x0807, 11}, {0x0808, 11},
            {0x0201, 6}, {0x0202, 7}, {0x0203, 8}, {0x0108, 9}, {0x0107, 10}, {0x0307, 16}, {0x0308, 17}};
        if (id < 1 || id > layer_size)
            return;
        m_last_function = 0;
        command_twin::press_key(id, down);
        const auto device = lock();
        m_states.replace(2 * (id - 1), 2, to_bytes({down, numbers.value(m_last_function)}));
        if (reaches_unit())
            say(to_bytes({0x15, 3}) + m_states + '\0');
    }

    QVector<QColor> lights() const override
    {
        const std::lock_guard lock(mouse().mutex);
        const int effect = held(to_bytes({0x33, 5, profile()})).at(0);
        if (effect == 10)
            return battery_lights();
        if (effect == 8 && !mouse().streamed.isEmpty())
            return {color_at(mouse().streamed, 0), color_at(mouse().streamed, 1)};
        return own_led::show(own_light(profile()));
    }

    behaviour behaviour_in(int profile) const override
    {
        const auto value = [&](int command, int writes) {
            return held(to_bytes({command, writes, profile}));
        };
        const QByteArray are_on = value(0x12, 2), sensor = value(0x14, 1);
        behaviour all = {{"dpi_stage", {value(0x12, 4).at(0)}},
            {"polling_rate", {1000 / (value(0x51, 0).at(0) + 1)}}, {"lift_off", {sensor[2]}},
            {"angle_snapping", {sensor[3]}}, {"debounce", {held(to_bytes({0x15, 4})).at(0)}}};
        for (int stage = 0; stage < 5; ++stage)
            all["dpi"] += are_on[stage]
                ? 100 * int(wire::low_first(held(to_bytes({0x12, 0, profile, stage})), 0, 2))
                : 0;
        add_light(all, own_light(profile));
        return all;
    }

    function_word button_function(int profile, int entry) const override
    {
        constexpr int first_modifier = 0xE0;
        const QByteArray held = triple(profile, entry);
        const int code = quint8(held[1]), extra = quint8(held[2]);
        const QVector<quint16> factory = {0x0101, 0x0102, 0x0103, 0x0106, 0x0105, 0x0201, 0x0109, 0x010A};
        switch (held[0]) {
        case 0:
            return {factory.value(entry)};
        case 1:
            return code < first_modifier
                ? function_word{function_code::hotkey, 0, quint8(code)}
                : function_word::unpack((function_code::hotkey | 1 << (code - first_modifier)) << 16);
        case 2:
            return {media_function(extra << 8 | code)};
        case 3:
            return {extra ? quint16(0x0104) : factory.value(code)};
        case 4:
            return {quint16(code == 1 ? 0x0109 : 0x010A)};
        case 5:
            return {quint16(code == 1 ? 0x0108 : 0x0107)};
        case 6:
            return function_word::unpack((function_code::hotkey | code) << 16 | extra << 8);
        case 7:
            return {quint16(extra << 8 | code)};
        case 8:
            return {quint16(0x0207 + code)};
        case 9:
            return {function_code::macro};
        case 10:
            return {0x0A01};
        case 11:
            return {quint16(0x0801 + code + extra)};
        case 12:
            return {quint16(0x0201 + code)};
        }
        return {};
    }

private:
    int profile() const { return held(to_bytes({0x16, 0})).at(0); }

    QVector<own_led> own_light(int profile) const
    {
        const QMap<int, own_effect::kind_t> kinds = {{0, own_effect::off}, {1, own_effect::blinking},
            {2, own_effect::breathing}, {6, own_effect::heartbeat}, {9, own_effect::steady}};
        const QByteArray effect = held(to_bytes({0x33, 5, profile})),
                         colors = held(to_bytes({0x33, 2, profile}));
        const own_effect own = {kinds.value(effect[0], own_effect::wave), 1 - effect[3] / 9.0};
        return {{own, color_at(colors, 0)}, {own, color_at(colors, 1)}};
    }

    void reset()
    {
        const std::lock_guard lock(mouse().mutex);
        mouse().memory.clear();
        for (const setting_row &row : settings)
            for (int first = 0; first < (row.counts.empty() ? 1 : row.counts[0]); ++first)
                for (int second = 0; second < (row.counts.size() < 2 ? 1 : row.counts[1]); ++second)
                    hold(to_bytes({row.command, row.writes, first, second}).left(2 + int(row.counts.size())),
                        QByteArray::fromHex(row.factory));
        for (int profile = 0; profile < 5; ++profile)
            for (int stage = 0; stage < 5; ++stage)
                hold(to_bytes({0x12, 0, profile, stage}), to_bytes({4 << stage, 0, 0, 0}));
    }

    void say(const QByteArray &words)
    {
        const QByteArray head = to_bytes({7, words.size() + 1}) + words;
        send((head + check_of(head)).leftJustified(report_size, 0), 2);
    }

    bool answer(const QByteArray &request, const QByteArray &data) // to a question
    {
        say(request.left(2) + '\0');
        say(request.left(2) + data);
        return true;
    }

    bool acknowledge(const QByteArray &request, int status = 0)
    {
        say(request.left(2) + char(status));
        return true;
    }

    bool on_set_feature(int, const QByteArray &report) override
    {
        const int length = report.size() == report_size ? quint8(report[1]) : 0;
        if (length < 3 || length > 20 || report[0] != 8 || check_of(report.left(length + 2))
            || report.mid(length + 2).count('\0') != 20 - length)
            return refuse();
        const QByteArray request = report.mid(2, length - 1);
        const auto version = [](int number) {
            const int digits = QString::number(number).toInt(nullptr, 16);
            return to_bytes({digits, digits >> 8});
        };
        if (request == to_bytes({0x53, 0}) && is_receiver())
            return answer(
                request, version(firmware_version()) + to_bytes({reaches_unit(), reaches_unit() ? 90 : 0}));
        if (!reaches_unit())
            return true;
        const std::lock_guard lock(mouse().mutex);
        if (request.startsWith(to_bytes({0x33, 0})) && request.size() == 8)
            return mouse().streamed = request.mid(2), acknowledge(request);
        if (next_mood() != device_mood::well)
            return acknowledge(request, busy);
        if (request == to_bytes({0x52, 0}))
            return answer(request, version(mouse_version()));
        if (request == to_bytes({0x40, 0}))
            return answer(request, to_bytes({std::max(unit().battery - 1, 0) / 20}));
        if (request == to_bytes({0x42, 1}))
            return answer(request, to_bytes({!unit().has_cable}));
        if (request == to_bytes({0x50, 0}) + "Reset") {
            reset();
            acknowledge(request, complete);
            return say(request.left(2) + to_bytes({1, 1, 1, 1})), true;
        }
        return request[0] == 0x21 || request[0] == 0x34 ? take_block(request) : take_setting(request);
    }

    bool take_setting(const QByteArray &request)
    {
        const int sub = quint8(request[1]);
        const auto row = std::ranges::find_if(settings, [&](const setting_row &one) {
            return one.command == request[0] && (one.writes == sub || one.asks == sub);
        });
        if (row == std::end(settings))
            return refuse();
        const int naming = int(row->counts.size());
        const QByteArray name = to_bytes({row->command, row->writes}) + request.mid(2, naming);
        if (!mouse().memory.contains(name)
            || request.size() != name.size() + (sub == row->asks ? 0 : held(name).size()))
            return refuse();
        if (sub == row->asks)
            return answer(request, (name.startsWith("\x12\x04") ? name.mid(2) : QByteArray()) + held(name));
        if (row->command == 0x16 && quint8(request[2]) > 4)
            return refuse();
        hold(name, request.mid(name.size()));
        m_is_flipped_by_partner = held(to_bytes({0x18, 0})).at(0);
        return acknowledge(request);
    }

    bool take_block(const QByteArray &request)
    {
        const int naming = request[0] == 0x21 ? 2 : 1, sub = quint8(request[1]);
        const QByteArray name = request.left(1) + request.mid(2, naming);
        if (sub == 1 && request.size() == 2 + naming) {
            const QByteArray block = held(name);
            acknowledge(request);
            say(to_bytes({request[0], 0x81}) + name.mid(1) + to_bytes({block.size(), block.size() >> 8}));
            for (int at = 0; at < block.size(); at += 16)
                say(to_bytes({request[0], 0, at / 16}) + block.mid(at, 16));
            return true;
        }
        if (sub == 0x80 && request.size() == 4 + naming) {
            m_coming = {name, quint8(request[2 + naming]) | quint8(request[3 + naming]) << 8};
            return acknowledge(request);
        }
        const int expected = std::min(16, m_coming.size - m_coming.data.size());
        if (sub || expected <= 0 || request.size() != 3 + expected
            || quint8(request[2]) != m_coming.data.size() / 16)
            return refuse();
        if ((m_coming.data += request.mid(3)).size() < m_coming.size)
            return acknowledge(request);
        hold(m_coming.name, m_coming.data);
        return acknowledge(request, complete);
    }

    void on_unit_changed(change what) override
    {
        if (what == change::cable && reaches_unit())
            say(to_bytes({0x41, 0, !unit().has_cable}));
    }

    // --- buttons ---

    static int button_id(int entry) { return entry < layer_size ? entry : entry + 0x78; }
    QByteArray triple(int profile, int entry) const
    {
        return held(to_bytes({0x15, 0, profile, entry % layer_size})).mid(entry / layer_size * 3, 3);
    }

    function_word function_at(int entry) const override
    {
        const function_word function = button_function(profile(), entry);
        m_last_function = function.code;
        return function;
    }

    own_macro macro_at(int entry) const override
    {
        const QByteArray items = held(to_bytes({0x21, profile(), button_id(entry)})),
                         button = triple(profile(), entry);
        own_macro macro{.way = button[1] == 4 ? 0 : button[1] - 1, .rounds = quint8(button[2]) + 1};
        for (int at = 0; at + 6 <= items.size(); at += 6)
            macro.steps.append({quint8(items[at] & 2 ? 0xF0 + items[at + 1] : items[at + 1]),
                !(items[at] & 0x80), quint8(items[at + 4]) | quint8(items[at + 5]) << 8});
        return macro;
    }

    void step_dpi(int direction) override
    {
        const QByteArray name = to_bytes({0x12, 4, profile()}),
                         enabled = held(to_bytes({0x12, 2, profile()}));
        hold(name,
            to_bytes(
                {next_of(held(name).at(0), direction, 5, [&](int stage) { return enabled[stage] != 0; })}));
    }

    int profiles() const { return held(to_bytes({0x16, 2})).at(0) + 1; }
    void step_profile(int direction) override
    {
        set_profile(next_of(profile(), direction, profiles(), [](int) { return true; }));
    }

    void set_profile(int number) override
    {
        if (number < profiles())
            hold(to_bytes({0x16, 0}), to_bytes({number}));
    }

    void ask_suite(quint16 code, int entry, bool down) override
    {
        if (down && triple(profile(), entry).at(0) == 7)
            say(to_bytes({0x15, 2, button_id(entry), code, code >> 8}));
    }

    struct {
        QByteArray name;
        int size = 0;
        QByteArray data = {};
    } m_coming;
    QByteArray m_states = QByteArray(2 * layer_size, 0);
    mutable int m_last_function = 0; // that a button has carried out
};
} // namespace

std::vector<simulated_model> melo_200_mice()
{
    auto models = command_twin::models_of<melo_200_mouse>("melo_200", "melo_200_dongle", product::melo_200);
    for (simulated_model &model : models)
        model.interfaces = {{{1, 2, {{report_kind::input, 0, 8}}}}, {{1, 6, {{report_kind::input, 0, 8}}}},
            {{0xFF01, 1, {{report_kind::feature, 8, report_size}}},
                {0xFF00, 0, {{report_kind::input, 7, report_size}}}}};
    return models;
}
