#include "simulated/devices/pelto_keyboard.h"

#include "contracts/preset_effects.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "simulated/devices/devices.h"
#include "simulated/own_effect.h"

#include <numeric>

namespace
{
enum command : quint8 {
    version = 0x00,
    reaction_times = 0x04,
    light = 0x08,
    key_map = 0x0D,
    macro = 0x11,
    picture = 0x12
};
enum light_byte { effect = 2, speed, level = 5, fx_effect = 3, fx_speed, fx_level, fx_color };
enum event { profile_chosen, light_changed, key_down, key_up, block_taken };
constexpr int event_interface = 2, region = 1;

simulated_model make_pelto(const char *name, int type)
{
    using enum report_kind;
    const simulated_collection keys = {1, 6, {{input, 0, 8}}};
    const simulated_collection control = {0xFF01, 1, {{feature, 0, 9}, {input, 0, 65}, {output, 0, 65}}};
    const simulated_collection events = {0xFF02, 1, {{input, 4, 5}}};
    return {.name = name,
        .type = type,
        .interfaces = is_like(type, {product::pelto})
            ? std::vector<simulated_interface>{{keys}, {}, {control}}
            : std::vector<simulated_interface>{{keys}, {}, {events}, {control}},
        .look = [type] { return keyboard_look(find_pelto_model(type)->layout(region)); },
        .make = [](const simulated_model &model) { return std::make_unique<pelto_keyboard>(model); }};
}
} // namespace

std::vector<simulated_model> pelto_keyboards()
{
    return {make_pelto("pelto", product::pelto), make_pelto("pelto_fx", product::pelto_fx)};
}

pelto_keyboard::pelto_keyboard(const simulated_model &model)
    : simulated_device(model)
    , m_model(*find_pelto_model(model.type))
    , m_is_fx(is_like(model.type, {product::pelto_fx}))
{
    reset();
}

void pelto_keyboard::reset()
{
    m_blocks.clear();
    m_blocks[{light, 0}] = QByteArray::fromHex(m_is_fx ? "000800030532080100" : "00080002000A000000");
    m_blocks[{reaction_times, 0}] = QByteArray::fromHex("000404000000000000");
    QByteArray keys(size_of(key_map), 0);
    for (int position = 0; position < m_model.positions; ++position) {
        const char code = m_model.first_matrix[3 * position];
        const QByteArray plain = QByteArray(2, 0) + m_model.first_matrix[3 * position + 2] + '\0';
        keys.replace(
            4 * position, 4, m_model.fixed.value(position, m_model.functions.value(quint8(code), plain)));
    }
    m_blocks[{key_map, 0}] = keys;
}

int pelto_keyboard::size_of(quint8 command) const
{
    return command == key_map           ? (m_is_fx ? 512 : 640)
        : command == macro              ? (m_is_fx ? 192 : 128)
        : command == picture && m_is_fx ? 512
                                        : 0;
}

QByteArray pelto_keyboard::block(quint8 command, int number) const
{
    const auto lock = this->lock();
    const auto held = m_blocks.find({command, number});
    return held != m_blocks.end() ? held->second : QByteArray(size_of(command) ? size_of(command) : 9, 0);
}

behaviour pelto_keyboard::behaviour_in(int) const
{
    using namespace preset_effect;
    const QByteArray record = block(light);
    if (!m_is_fx)
        return {{"effect", {record[effect] ? breathing : fully_lit}}, {"speed", {record[speed]}},
            {"brightness", {record[level] / 2}}};
    const QVector<int> effects = {off, fully_lit, breathing, wave, fade, ripple};
    return {{"effect", {effects.value(record[fx_effect])}}, {"speed", {(record[fx_speed] + 1) / 3}},
        {"brightness", {record[fx_level] / 10}}, {"colors", palette(key_colors())},
        {"reaction_time", {block(reaction_times).at(2)}}};
}

// --- requests ---

bool pelto_keyboard::on_set_feature(int, const QByteArray &report)
{
    const int sum = std::accumulate(report.begin(), report.end() - 1, 0);
    if (report.size() != 9 || report[8] != char(sum ^ (m_is_fx ? 0xFF : 0x8B)))
        return false;
    const quint8 command = report[1] & 0x7F;
    const int number = quint8(report[3]);
    m_awaited.reset();
    if (report[1] & 0x80)
        answer(command, size_of(command) ? number : 0);
    else if (command == (m_is_fx ? 0x13 : 0x12))
        reset();
    else if (!size_of(command))
        m_blocks[{command, 0}] = report;
    else if (report[4] * 64 == size_of(command))
        m_awaited = {command, number};
    m_packets.clear();
    return true;
}

void pelto_keyboard::answer(quint8 command, int number)
{
    const QByteArray held = block(command, number);
    m_answer = size_of(command) ? QByteArray(9, 0) : held;
    m_answer[1] = char(0x80 | command);
    if (command == version)
        m_answer.replace(
            2, 2, QByteArray(1, char(firmware_version() / 100)) + char(firmware_version() % 100));
    if (command == (m_is_fx ? 0x17 : 0x05))
        m_answer[2] = region;
    for (int at = 0; at < size_of(command); at += 64)
        send('\0' + held.mid(at, 64), m_is_fx ? 3 : 2);
}

QByteArray pelto_keyboard::on_get_feature(int, quint8, int)
{
    return m_answer;
}

bool pelto_keyboard::on_output(int, const QByteArray &report)
{
    if (!m_awaited || report.size() != 65)
        return false;
    m_packets += report.mid(1);
    if (m_packets.size() < size_of(m_awaited->first))
        return true;
    m_blocks[*m_awaited] = m_packets;
    if (m_awaited->first != picture)
        tell(block_taken);
    m_awaited.reset();
    return true;
}

// --- the user's hand ---

void pelto_keyboard::tell(int event, int value, int low_value)
{
    const char report[] = {4, char(event), char(value), char(low_value), 0};
    if (m_is_fx)
        send(QByteArray(report, sizeof report), event_interface);
}

void pelto_keyboard::press_key(int id, bool down)
{
    const auto lock = this->lock();
    if (!m_model.position_of_key.contains(id))
        return;
    const int position = m_model.position_of_key[id];
    const QByteArray entry = block(key_map).mid(4 * position, 4);
    tell(down ? key_down : key_up, 0, position);
    if (entry[0] == 0) {
        for (const quint8 usage :
            down ? QVector<char>{entry[1], entry[3], entry[2]} : QVector<char>{entry[2], entry[3], entry[1]})
            if (usage > 3)
                m_typed.key(usage, down);
    } else if (entry[0] == 0x10 && entry[1]) {
        m_typed.key(keyboard_key(id).usage, down);
    } else if (entry[0] != (m_is_fx ? 4 : 0x0D)) {
        m_typed.other("Function " + entry.toHex(), down);
    } else if (down) {
        play_macro(quint8(entry[2]));
    }
}

void pelto_keyboard::play_macro(int number)
{
    const QByteArray held = block(macro, number) + QByteArray(4, 0);
    QVector<typed_input::step> steps;
    for (int at = 2; held[at] || held[at + 1]; at += 2) {
        const int time = held[at] & 0x7F;
        const quint8 usage = quint8(held[at + 1]);
        if (!m_is_fx && usage <= 3 && !steps.isEmpty()) {
            steps.last().pause += quint8(held[at]) * (usage == 1 ? 20 : usage == 2 ? 50 : 100);
            continue;
        }
        if (m_is_fx && !steps.isEmpty())
            steps.last().pause = time == 0x7F ? quint8(held[at + 2]) << 8 | quint8(held[at + 3]) : time;
        steps.append({usage, !(held[at] & 0x80), m_is_fx ? 0 : 10 * time});
        at += m_is_fx && time == 0x7F ? 2 : 0;
    }
    m_typed.play(steps, std::max<int>(quint8(held[1]), 1));
}

QStringList pelto_keyboard::buttons() const
{
    return m_is_fx ? QStringList{"Effect", "Profile 1", "Profile 2", "Profile 3", "Profile 4", "Profile 5"}
                   : QStringList();
}

void pelto_keyboard::press(const QString &button, bool down)
{
    const auto lock = this->lock();
    if (down && button.startsWith("Profile"))
        tell(profile_chosen, button.mid(8).toInt() - 1);
    if (down && button == "Effect") {
        QByteArray &record = m_blocks[{light, 0}];
        record[fx_effect] = char(record[fx_effect] % 5 + 1);
        tell(light_changed);
    }
}

// --- LEDs ---

QVector<QColor> pelto_keyboard::key_colors() const
{
    constexpr int own_picture = 9;
    const bool has_picture = block(light).at(fx_color) == own_picture;
    const QByteArray parts = block(picture);
    QVector<QColor> colors;
    for (const layout_key &key : m_model.layout(region).keys) {
        const int at = 3 * m_model.position_of_key.value(key.id);
        colors += !m_is_fx ? Qt::white
            : has_picture  ? QColor(quint8(parts[at]), quint8(parts[at + 1]), quint8(parts[at + 2]))
                           : QColor(0, 161, 255);
    }
    return colors;
}

QVector<QColor> pelto_keyboard::lights() const
{
    using enum own_effect::kind_t;
    const QByteArray record = block(light);
    const own_effect shown = m_is_fx
        ? own_effect{QVector{off, steady, breathing, wave}.value(record[fx_effect], steady),
            record[fx_speed] / 10.0, record[fx_level] / 50.0}
        : own_effect{record[effect] ? breathing : steady, record[speed] / 3.0, record[level] / 10.0};
    const key_layout layout = m_model.layout(region);
    QVector<QColor> colors = key_colors();
    for (int index = 0; const layout_key &key : layout.keys) {
        QColor &color = colors[index++];
        color = shown.shown(color, key.place.center().x() / layout.size.width());
    }
    return colors;
}
