#include "persistence/macro_layouts.h"

#include "foundation/product_registry.h"
#include "persistence/record.h"

#include <QtEndian>

const macro_layout macro_data_layout{
    .format = macro_layout::format::key_list, .size = 2002, .group_at = 6, .loops_at = 5, .keys_at = 80};
const macro_layout mouse_macro_layout{
    .format = macro_layout::format::mouse, .size = 1043, .group_at = 5, .loops_at = 79, .keys_at = 81};
const macro_layout mcu_macro_layout{
    .format = macro_layout::format::mouse_mcu, .size = 1043, .group_at = 5, .loops_at = 79, .keys_at = 81};
const macro_layout kb_macro_layout{
    .format = macro_layout::format::keyboard, .size = 1044, .group_at = 6, .loops_at = 80, .keys_at = 82};

namespace
{
constexpr int group_size = 40;
constexpr int name_size = 32;
constexpr int most_listed_keys = 480;

quint16 word_at(const quint8 *bytes)
{
    return qFromLittleEndian<quint16>(bytes);
}
void set_word(quint8 *bytes, int value)
{
    qToLittleEndian(quint16(value), bytes);
}

void encode_key_list(const QVector<macro_key_info_t> &keys, quint8 *entry)
{
    for (int i = 0; i < qMin(keys.size(), most_listed_keys); ++i, entry += 4) {
        entry[0] = keys[i].key_map;
        entry[1] = keys[i].key_action;
        set_word(entry + 2, int(qMin(keys[i].delay, 0xFFFFu)));
    }
}

QVector<macro_key_info_t> decode_key_list(const quint8 *entry, int count)
{
    QVector<macro_key_info_t> keys;
    for (int i = 0; i < qMin(count, most_listed_keys); ++i, entry += 4)
        keys.append({entry[0], entry[1], 0, word_at(entry + 2)});
    return keys;
}

// A stream of units fills 960 bytes, or ends with two zero bytes.
//   key, 2 bytes: the delay before it (1 to 127 ms, 1 also for none; bit 7 for a release), the key
//   longer delay, 4 bytes: 0, a time base, how often it passes
constexpr int units_size = 960;
constexpr int longest_short_delay = 127;
constexpr int time_bases[] = {1, 20, 50, 100}; // any other counts as the first

int finest_time_base(quint32 delay)
{
    for (int base : {1, 2})
        if (delay <= quint32(0xFFFF * time_bases[base]))
            return base;
    return 3;
}

void encode_units(const QVector<macro_key_info_t> &keys, quint8 *unit)
{
    const quint8 *end = unit + units_size;
    quint32 before = 1;
    for (const macro_key_info_t &key : keys) {
        if (end - unit < 2)
            return;
        const bool release = key.key_action == macro_key_info_t::release;
        *unit++ = quint8(qMax(before, 1u) | (release ? 0x80 : 0));
        *unit++ = key.key_map;
        before = key.delay;
        while (before > longest_short_delay) {
            if (end - unit < 4)
                return;
            const int base = finest_time_base(before);
            const quint32 count = qMin(before / time_bases[base], 0xFFFFu);
            *unit++ = 0;
            *unit++ = quint8(base);
            set_word(unit, int(count));
            unit += 2;
            before -= count * time_bases[base];
        }
    }
}

QVector<macro_key_info_t> decode_units(const quint8 *unit)
{
    QVector<macro_key_info_t> keys;
    const quint8 *end = unit + units_size;
    while (end - unit >= 2 && (unit[0] || unit[1])) {
        if (unit[0]) {
            const int before = unit[0] & 0x7F;
            if (!keys.isEmpty() && before != 1)
                keys.last().delay += before;
            const auto action = unit[0] & 0x80 ? macro_key_info_t::release : macro_key_info_t::press;
            keys.append({unit[1], action, 0, 0});
            unit += 2;
        } else {
            if (end - unit < 4)
                break;
            if (!keys.isEmpty())
                keys.last().delay += word_at(unit + 2) * time_bases[unit[1] < 4 ? unit[1] : 0];
            unit += 4;
        }
    }
    return keys;
}
} // namespace

void macro_layout::encode(const QString &group, const macro_record_t &macro, void *record) const
{
    const auto bytes = static_cast<quint8 *>(record);
    const int loops = macro.loop_count;
    memset(bytes + keys_at, 0, size_t(size - keys_at));
    bytes[0] = format == format::key_list ? 14 : 8;
    set_word(bytes + 1, size);
    write_text(bytes + group_at, group_size, cut_text(group, longest_group));
    set_name(macro.name(), record);

    switch (format) {
    case format::key_list:
        bytes[loops_at] = quint8(qBound(0, loops, 255));
        set_word(bytes + keys_at - 2, macro.type << 12 | qMin(macro.keys.size(), most_listed_keys));
        return encode_key_list(macro.keys, bytes + keys_at);
    case format::mouse:
        set_word(bytes + loops_at - 2, 0);
        set_word(bytes + loops_at, loops);
        break;
    case format::mouse_mcu:
        set_word(bytes + loops_at - 2, macro.type != MT_EXECUTE_ON_PRESS);
        set_word(bytes + loops_at, macro.type == MT_EXECUTE_ON_PRESS ? loops : 0);
        break;
    case format::keyboard:
        set_word(bytes + loops_at - 2, 1);
        set_word(bytes + loops_at, loops || macro.type ? loops : 1);
        break;
    }
    encode_units(macro.keys, bytes + keys_at);
}

macro_record_t macro_layout::decode(const void *record, int type) const
{
    const auto bytes = static_cast<const quint8 *>(record);
    macro_record_t macro;
    macro.set_name(name(record));
    if (format == format::key_list) {
        const quint16 type_and_count = word_at(bytes + keys_at - 2);
        macro.type = type_and_count >> 12;
        macro.loop_count = bytes[loops_at];
        macro.keys = decode_key_list(bytes + keys_at, type_and_count & 0xFFF);
        return macro;
    }
    macro.type = qint16(type);
    macro.loop_count = qint16(word_at(bytes + loops_at));
    if (macro.loop_count == 0 && format != format::mouse)
        macro.loop_count = 1;
    macro.keys = decode_units(bytes + keys_at);
    return macro;
}

QString macro_layout::group(const void *record) const
{
    return read_text(static_cast<const quint8 *>(record) + group_at, group_size);
}

QString macro_layout::name(const void *record) const
{
    return read_text(static_cast<const quint8 *>(record) + group_at + group_size, name_size);
}

void macro_layout::set_name(const QString &name, void *record) const
{
    write_text(
        static_cast<quint8 *>(record) + group_at + group_size, name_size, cut_text(name, longest_name));
}

macro_record_t macro_layout::as_stored(const macro_record_t &macro) const
{
    std::vector<quint8> record(size_t(size), 0);
    encode({}, macro, record.data());
    return decode(record.data(), macro.type);
}

bool macro_layout::equals(const void *record, const macro_record_t &macro, int type) const
{
    const macro_record_t stored = decode(record, type);
    return stored.type == macro.type && stored.keys == as_stored(macro).keys;
}

bool macro_layout::has_name(const void *record, const QString &group, const QString &name) const
{
    return cut_text(this->group(record), longest_group) == cut_text(group, longest_group)
        && cut_text(this->name(record), longest_name) == cut_text(name, longest_name);
}

macro_refresh macro_layout::refresh(
    const macro_change_t &change, int product_type, int type, void *record) const
{
    if (!has_name(record, change.old_group, change.old_macro.name())
        || !equals(record, change.old_macro, type))
        return macro_refresh::unaffected;
    if (change.removed || !global_func_c::is_macro_product(change.new_macro.type, product_type))
        return macro_refresh::remove;
    encode(change.new_group, change.new_macro, record);
    return macro_refresh::rewritten;
}

bool is_valid_macro_data(const macro_data_t &record)
{
    return (record.type_and_count & 0xFFF) <= most_listed_keys;
}
