#include "simulated/own_macro.h"

static int word_at(const QByteArray &bytes, int at)
{
    return quint8(bytes[at]) | quint8(bytes[at + 1]) << 8;
}

own_macro own_macro::from_key_list(const QByteArray &record)
{
    constexpr int rounds_at = 5, count_at = 78, keys_at = 80;
    if (record.size() < keys_at)
        return {};
    own_macro macro{.way = word_at(record, count_at) >> 12, .rounds = quint8(record[rounds_at])};
    const int end = std::min(record.size() - 3, keys_at + 4 * (word_at(record, count_at) & 0xFFF));
    for (int at = keys_at; at < end; at += 4)
        macro.steps.append({quint8(record[at]), record[at + 1] == 1, word_at(record, at + 2)});
    return macro;
}

own_macro own_macro::from_units(const QByteArray &units, int way, int rounds)
{
    own_macro macro{.way = way, .rounds = rounds};
    const auto wait = [&macro](int pause) {
        if (!macro.steps.isEmpty())
            macro.steps.last().pause += pause;
    };
    for (int at = 0; at + 2 <= units.size() && word_at(units, at); at += 2) {
        if (const quint8 head = units[at]) {
            wait((head & 0x7F) == 1 ? 0 : head & 0x7F);
            macro.steps.append({quint8(units[at + 1]), !(head & 0x80), 0});
        } else if (at + 4 <= units.size()) {
            const int unit = units[at + 1];
            wait(word_at(units, at += 2) * (unit == 1 ? 20 : unit == 2 ? 50 : unit == 3 ? 100 : 1));
        }
    }
    return macro;
}

void own_macro::trigger(bool down, typed_input &output) const
{
    if (down ? way == until_pressed_again && output.is_playing() : way == while_held)
        output.stop();
    else if (down)
        output.play(steps, way == on_press ? std::max(1, rounds) : typed_input::without_end);
}
