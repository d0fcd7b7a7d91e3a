#include "devices/keyboards/pelto_formats.h"

#include "devices/keyboards/recorded_macro.h"
#include "persistence/macro_sync.h"

namespace
{
constexpr char hotkey = '\xB8', macro_key = '\xBE';
constexpr std::pair<char, char> modifiers[] = {
    {4, '\xE0'}, {2, '\xE1'}, {8, '\xE2'}, {16, '\xE3'}}; // flag, usage
constexpr int long_time = 0x7F, released = 0x80;
constexpr int units[] = {20, 50, 100}; // ms, of the plain Pelto's long times

QByteArray hotkey_entry(char flags, char usage)
{
    QByteArray held;
    for (const auto &[flag, modifier] : modifiers)
        if (flags & flag)
            held += modifier;
    held = held.leftJustified(2, 0);
    return QByteArray(1, 0) + held[0] + usage + held[1];
}

int delay_of(const quint8 *event)
{
    return event[2] | event[3] << 8;
}

QByteArray plain_event(const quint8 *event)
{
    constexpr int longest_short = 1270;
    const int release = event[1] == macro_key_info_t::release ? released : 0;
    const int delay = delay_of(event);
    QByteArray bytes = QByteArray(1, char(release | std::clamp(delay / 10, 1, long_time))) + char(event[0]);
    if (const int rest = delay - longest_short; rest > 0) {
        const int unit = rest <= 5100 ? 0 : rest <= 12750 ? 1 : 2;
        bytes.append(char(std::min(rest / units[unit], 255))).append(char(unit + 1));
    }
    return bytes;
}

QByteArray fx_event(const quint8 *event, int delay)
{
    const int release = event[1] == macro_key_info_t::release ? released : 0;
    const QByteArray bytes = QByteArray(1, char(release | std::clamp(delay, 1, long_time))) + char(event[0]);
    return delay < long_time ? bytes : bytes + char(delay >> 8) + char(delay);
}

void set_delay(quint8 *event, int delay)
{
    event[2] = quint8(delay);
    event[3] = quint8(delay >> 8);
}
} // namespace

// --- keys ---

QByteArray translate_key_matrix(const pelto_model &model, const QByteArray &matrix, bool option)
{
    constexpr int option_position = 106;
    QByteArray key_map;
    int macro = model.first_macro;
    for (int position = 0; position < model.positions; ++position) {
        const char code = matrix[3 * position], flags = matrix[3 * position + 1],
                   usage = matrix[3 * position + 2];
        QByteArray entry =
            model.functions.value(quint8(code), hotkey_entry(code == hotkey ? flags : 0, code ? usage : 0));
        if (code == macro_key)
            entry = QByteArray(1, model.macro_type) + char(model.is_fx) + char(macro++) + '\0';
        key_map += model.fixed.value(position, entry);
    }
    if (!model.is_fx)
        key_map[4 * option_position + 3] = !option;
    return key_map.leftJustified(model.key_map_size, 0);
}

void parse_device_key_map(const pelto_model &model, const QByteArray &key_map, QByteArray &matrix)
{
    const char own_type = model.functions.first()[0];
    constexpr char consumer_type = 3;
    for (int position = 0; position < model.positions; ++position) {
        const QByteArray entry = key_map.mid(4 * position, 4);
        const auto put = [&](char code, char flags, char usage) {
            matrix.replace(3 * position, 3, QByteArray(1, code) + flags + usage);
        };
        char flags = 0;
        for (const auto &[flag, modifier] : modifiers)
            flags |= entry[1] == modifier || entry[3] == modifier ? flag : 0;
        if (entry[0] == 0 && entry[1] == 0)
            put(entry[2], matrix[3 * position + 1], entry[2]);
        else if (entry[0] == 0)
            put(hotkey, flags, entry[2]);
        else if (entry[0] == own_type || entry[0] == consumer_type)
            put(char(model.functions.key(entry, 0xFF)), 0, 0);
        else if (entry[0] == model.macro_type)
            put(macro_key, 0, 0);
    }
}

// --- macros ---

QByteArray encode_device_macro(const pelto_model &model, const macro_data_t &macro)
{
    constexpr int most_events = 62;
    QByteArray held = QByteArray(1, 0) + char(macro.loop_count);
    for (int event = 0; event < std::min(macro.type_and_count & 0x0FFF, most_events); ++event) {
        const QByteArray bytes = model.is_fx
            ? fx_event(macro.keys[event], event ? delay_of(macro.keys[event - 1]) : 0)
            : plain_event(macro.keys[event]);
        if (held.size() + bytes.size() > model.macro_size)
            break;
        held += bytes;
    }
    return held.leftJustified(model.macro_size, 0);
}

void decode_device_macro(const pelto_model &model, const QByteArray &held, macro_data_t &macro)
{
    const auto byte = [&held](int at) { return at < held.size() ? quint8(held[at]) : 0; };
    memset(macro.keys, 0, sizeof macro.keys);
    int count = 0;
    for (int at = 2; byte(at) || byte(at + 1); at += 2) {
        const int time = byte(at) & long_time, usage = byte(at + 1);
        if (!model.is_fx && usage >= 1 && usage <= 3) {
            if (count > 0)
                set_delay(
                    macro.keys[count - 1], delay_of(macro.keys[count - 1]) + byte(at) * units[usage - 1]);
            continue;
        }
        quint8 *event = macro.keys[count++];
        event[0] = quint8(usage);
        event[1] = byte(at) & released ? macro_key_info_t::release : macro_key_info_t::press;
        if (!model.is_fx) {
            set_delay(event, time == 1 ? 0 : 10 * time);
            continue;
        }
        if (count > 1)
            set_delay(macro.keys[count - 2], time == long_time ? byte(at + 2) << 8 | byte(at + 3) : time);
        at += time == long_time ? 2 : 0;
    }
    macro.loop_count = quint8(byte(1));
    macro.type_and_count = quint16(count);
}

// The keyboard's copy may be cut and has coarser times: where it stems from a known macro, that one is kept.
void match_device_macro(
    const pelto_model &model, macro_data_t &macro, const QByteArray &held, QVector<macro_group_t> &list)
{
    if (macro.member_name[0] && encode_device_macro(model, macro) == held)
        return;
    for (const macro_group_t &group : std::as_const(list))
        for (const macro_record_t &known : group.macros) {
            macro_data_t record = macro;
            macro_data_layout.encode(group.name, known, &record);
            if (encode_device_macro(model, record) == held) {
                macro = record;
                return;
            }
        }
    decode_device_macro(model, held, macro);
    name_recording(macro, &list);
    sync_macro_to_database(list, macro);
}
