#include "simulated/devices/nuvo_air_mouse.h"

#include "foundation/product_types.h"
#include "products/mice/mouse_keys.h"
#include "simulated/devices/devices.h"
#include "simulated/wire_bytes.h"

using namespace wire;

namespace
{
enum request_class { begin_access = 0x80, end_access, command };
enum { configuration = 8, power_saving = 0x0B, color_code, reset_code = 0x10, pair_code };
enum { direction_at = 1, code_at, first_at, second_at, length_at = 7, sum_at = 9 }; // in a header
constexpr int chunk_size = 50, button_count = 8, macro_size = 1036;
} // namespace

struct nuvo_air_mouse::memory : wireless_unit {
    memory() { reset(); }

    void reset()
    {
        blocks = {{{profile, 0, 0}, hex("00 05")}, {{debounce, 0, 0}, hex("0A")},
            {{lift_off, 0, 0}, hex("01")}, {{configuration, 0, 0}, hex("00")},
            {{power_saving, 0, 0}, hex("01 05")}};
        for (int number = 0; number < 5; ++number) {
            blocks[{sensor, number, 0}] =
                hex("1F 01 0800 1000 1800 2000 4000") + QByteArray(25, 0) + hex("03 00 00");
            blocks[{lighting, number, 0}] = hex("01 06 FF 0064FA 00 00 00000000");
            blocks[{buttons_block, number, 0}] =
                hex("00000101 00000201 00000301 00000901 00000A01 00000501 00000601 00000102")
                    .leftJustified(64, 0);
            for (int button = 1; button <= 16; ++button)
                blocks[{macro, number, button}] = QByteArray(macro_size, 0);
        }
    }

    // The second parameter names a block only where it is a button.
    static std::array<int, 3> named_by(const QByteArray &header)
    {
        const int code = byte(header, code_at);
        return {code, byte(header, first_at), code == macro ? byte(header, second_at) : 0};
    }

    std::map<std::array<int, 3>, QByteArray> blocks; // by code, profile and button
    QColor color; // from the suite
};

std::vector<simulated_model> nuvo_air_mice()
{
    const auto model = [](const char *name, int type, wireless_twin::way way) -> simulated_model {
        return {.name = name,
            .type = type,
            .interfaces = {{{1, 2, {{report_kind::input, 1, 8}}}},
                {{0xFF00, 1, {{report_kind::feature, 3, 64}}}}, {{0xFF02, 1, {{report_kind::input, 3, 8}}}}},
            .look = [] { return mouse_look(mouse_key_layout(product::nuvo_air), 1); },
            .make =
                [way](const simulated_model &model) { return std::make_unique<nuvo_air_mouse>(model, way); }};
    };
    return {model("nuvo_air", product::nuvo_air, wireless_twin::way::cable),
        model("nuvo_air_receiver", product::nuvo_air_dongle, wireless_twin::way::receiver)};
}

nuvo_air_mouse::nuvo_air_mouse(const simulated_model &model, way way)
    : wireless_twin(model, way, unit_named<memory>("nuvo_air"))
    , m_memory(static_cast<memory &>(unit()))
{
}

QByteArray nuvo_air_mouse::block(int code, int profile, int button) const
{
    const std::lock_guard lock(m_memory.mutex);
    const auto found = m_memory.blocks.find({code, profile, button});
    return found == m_memory.blocks.end() ? QByteArray() : found->second;
}

// --- transfers ---

bool nuvo_air_mouse::on_set_feature(int, const QByteArray &report)
{
    const std::lock_guard lock(m_memory.mutex);
    const device_mood mood = next_mood();
    const bool is_whole = report.size() == 64 && sum(report.mid(2)) % 256 == byte(report, 1);
    const payload reply = mood == device_mood::busy ? hex("C0 02")
        : mood == device_mood::well && is_whole     ? answer(report)
                                                    : std::nullopt;
    const QByteArray data = reply.value_or(QByteArray());
    m_reply = hex("03") + report.mid(2, 1) + char(!reply) + char(data.size()) + '\0' + data;
    return true;
}

QByteArray nuvo_air_mouse::on_get_feature(int, quint8, int size)
{
    return m_reply.leftJustified(size, 0);
}

nuvo_air_mouse::payload nuvo_air_mouse::answer(const QByteArray &request)
{
    const int kind = byte(request, 2);
    if (kind != command) {
        m_has_access = kind == begin_access;
        return is_receiver() && request[5] == 1 ? payload(QByteArray()) : std::nullopt;
    }
    const bool is_relayed = request[5];
    m_is_for_mouse = is_relayed || !is_receiver();
    if (is_relayed && !(is_receiver() && m_has_access && reaches_unit()))
        return {};
    const QByteArray data = request.mid(6, byte(request, 3));
    if (byte(data, 0) == 0x40)
        return data.size() >= 10 ? begin_transfer(data.left(10)) : std::nullopt;
    if (m_header.isEmpty())
        return {};
    return data == hex("C0") ? commit() : move_packet(data);
}

nuvo_air_mouse::payload nuvo_air_mouse::begin_transfer(const QByteArray &header)
{
    const int code = byte(header, code_at);
    m_header.clear();
    if (!m_is_for_mouse && code != information && code != pair_code)
        return {};
    switch (code) {
    case pair_code:
        m_pairings += !m_is_for_mouse;
        return header;
    case color_code:
        m_memory.color = QColor(byte(header, 4), byte(header, 5), byte(header, 6));
        return header;
    case reset_code:
        m_memory.reset();
        tell(hex("08 00"));
        return header;
    }
    m_header = header;
    m_received.clear();
    m_packets = 0;
    if (header[direction_at])
        return header + char(chunk_size);
    const QByteArray data = content();
    if (data.size() != low_first(header, length_at, 2))
        return {};
    return header.left(sum_at) + char(sum(data)) + char(chunk_size);
}

QByteArray nuvo_air_mouse::content() const
{
    const auto bcd = [](int value) { return char(value / 10 * 16 + value % 10); };
    const auto [code, number, button] = memory::named_by(m_header);
    if (code == information)
        return QByteArray(1, bcd(firmware_version() % 100)) + bcd(firmware_version() / 100) + hex("000000")
            + char(m_memory.battery) + char(m_memory.has_cable) + hex("000000");
    return block(code, number, button) + (code == lift_off ? hex("AA BB CC") : QByteArray());
}

// Packet 0 is the whole of a short block, without its number in front.
nuvo_air_mouse::payload nuvo_air_mouse::move_packet(const QByteArray &packet)
{
    const int number = byte(packet, 0) - 0x80;
    if (m_header[direction_at]) {
        if (number != ++m_packets || packet.size() > chunk_size + 1)
            return {};
        m_received += packet.mid(1);
        return packet.left(1);
    }
    if (packet.size() != 58 || number < 0 || !is_just(packet, packet.left(1)))
        return {};
    if (number == 0)
        return content().left(chunk_size);
    QByteArray data = content().mid((number - 1) * chunk_size, chunk_size);
    if (m_spoiled > 0 && m_spoiled--)
        data[0] = char(data[0] ^ 1);
    return packet.left(1) + data;
}

nuvo_air_mouse::payload nuvo_air_mouse::commit()
{
    const QByteArray header = std::exchange(m_header, {});
    const QByteArray done = hex("C0 00"), failed = hex("C0 01");
    if (m_received.size() != low_first(header, length_at, 2) || sum(m_received) % 256 != byte(header, sum_at))
        return failed;
    if (byte(header, code_at) == information) {
        m_is_flipped_by_partner = header[first_at];
        return done;
    }
    const auto held = m_memory.blocks.find(memory::named_by(header));
    if (held == m_memory.blocks.end() || held->second.size() != m_received.size())
        return failed;
    held->second = m_received;
    return done;
}

// --- the user's hand ---

void nuvo_air_mouse::tell(const QByteArray &news)
{
    if (reaches_unit())
        send((hex("03 08") + news).leftJustified(8, 0));
}

void nuvo_air_mouse::press_key(int id, bool down)
{
    const auto lock = this->lock();
    if (!reaches_unit() || id < 1 || id > button_count)
        return;
    if (function_at(id - 1).code == 0x0A01) // Flip-Shift
        tell(hex("EE") + char(!down));
    move_button(id - 1, down, button_count, m_typed);
}

void nuvo_air_mouse::press(const QString &button, bool down)
{
    const auto lock = this->lock();
    if (!down)
        return;
    if (button.startsWith("DPI"))
        step_dpi(button.endsWith('+') ? 1 : -1);
    else if (button == "Next profile")
        step_profile(cycle);
    else
        tell(hex("F4") + char(button == "Rest"));
}

function_word nuvo_air_mouse::function_at(int entry) const
{
    return function_in(block(buttons_block, current_profile()).mid(4 * entry, 4));
}

own_macro nuvo_air_mouse::macro_at(int entry) const
{
    const QByteArray data = block(macro, current_profile(), entry + 1);
    const int mode = function_at(entry).code & 0x7F, rounds = int(low_first(data, 74, 2));
    return own_macro::from_units(data.mid(76), mode == 2 && rounds ? own_macro::on_press : mode, rounds);
}

void nuvo_air_mouse::step_dpi(int direction)
{
    const std::lock_guard lock(m_memory.mutex);
    QByteArray &data = m_memory.blocks[{sensor, current_profile(), 0}];
    if (const int stage = next_stage(data[1], data[0], direction); stage >= 0) {
        data[1] = char(stage);
        tell(hex("B0") + char(stage + 1));
    }
}

void nuvo_air_mouse::step_profile(int direction)
{
    const int count = qBound(1, int(block(profile)[1]), 5), now = current_profile();
    set_profile(direction == cycle ? (now + 1) % count : qBound(0, now + direction, count - 1));
}

void nuvo_air_mouse::set_profile(int number)
{
    const std::lock_guard lock(m_memory.mutex);
    m_memory.blocks[{profile, 0, 0}][0] = char(number);
    tell(hex("20") + char(number + 1));
}

void nuvo_air_mouse::ask_suite(quint16 code, int entry, bool down)
{
    if (const QByteArray request = newer_function_report(code, entry, down); !request.isEmpty())
        tell(request);
}

// The mouse numbers its effects without gaps: 5 is the suite's light, 6 the wave, 7 its battery.
QVector<QColor> nuvo_air_mouse::lights() const
{
    const std::lock_guard lock(m_memory.mutex);
    const QByteArray data = block(lighting, current_profile());
    const int mode = byte(data, 0);
    if (mode == 5 && m_memory.color.isValid())
        return {m_memory.color};
    if (mode == 7)
        return {QColor::fromHsv(m_memory.battery * 120 / 100, 255, byte(data, 2))};
    return own_led::show(own_light(current_profile()));
}

QVector<own_led> nuvo_air_mouse::own_light(int profile) const
{
    const QByteArray data = block(lighting, profile);
    const int mode = byte(data, 0);
    const own_effect effect = {
        own_effect::of_mode(mode > 4 ? mode + 4 : mode), byte(data, 1) / 11.0, byte(data, 2) / 255.0};
    return {{effect, QColor(byte(data, 3), byte(data, 4), byte(data, 5))}};
}

behaviour nuvo_air_mouse::behaviour_in(int profile) const
{
    enum { stages_on_at, stage_at, dpi_at, rate_at = 37, angle_snapping_at };
    const QByteArray data = block(sensor, profile);
    behaviour all = {{"dpi_stage", {data[stage_at]}}, {"polling_rate", {reports_a_second(data[rate_at])}},
        {"angle_snapping", {data[angle_snapping_at]}}, {"debounce", {block(debounce)[0]}},
        {"lift_off", {block(lift_off)[0]}}};
    for (int stage = 0; stage < 5; ++stage)
        all["dpi"] += data[stages_on_at] >> stage & 1 ? 50 * int(low_first(data, dpi_at + 2 * stage, 2)) : 0;
    add_light(all, own_light(profile));
    return all;
}
