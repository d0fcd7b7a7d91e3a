#include "products/base/key_table.h"

#include "keys/keyboard_layout.h"

#include <QtEndian>

const key_entry *key_row::entry(quint8 layer) const
{
    const std::optional<key_entry> &wanted = layer == key_layer::second ? second : primary;
    return wanted && layer != key_layer::remap ? &*wanted : nullptr;
}

const key_row *key_table::find(int id) const
{
    const auto found = std::ranges::find(keys, id, &key_row::id);
    return found == keys.end() ? nullptr : &*found;
}

bool key_table::takes(int id, quint8 layer, quint16 code) const
{
    using namespace function_code;
    const key_row *key = find(id);
    const bool is_remap = code == remap || code == remap_to_super;
    if (!key || layer == key_layer::remap || is_remap)
        return key && key->is_remappable() && layer == key_layer::remap && is_remap;
    const key_entry *entry = key->entry(layer);
    if (!entry || (key->takes && !key->takes(code)))
        return false;
    if (code == macro || code == record_macro)
        return entry->takes_macro;
    if (type_of(code) == smart_key && !entry->takes_smart_function)
        return false;
    const bool is_held_for_others = code == flip_shift || kind_of(code) == function_kind::partner;
    const bool can_be_told = key->primary && entry->group <= 1; // the report for partners names no group
    return functions.contains(code) && code != edit_timers && (can_be_told || !is_held_for_others);
}

bool key_table::is_of_use(quint16 code) const
{
    const auto is_taken_by = [&](const key_row &key) {
        return takes(key.id, key_layer::remap, code) || takes(key.id, key_layer::primary, code)
            || takes(key.id, key_layer::second, code);
    };
    return functions.contains(code)
        && (code == function_code::edit_timers || std::ranges::any_of(keys, is_taken_by));
}

function_word key_table::read(const QByteArray &record, const key_entry &entry) const
{
    const QByteArray bytes = record.mid(entry.at, 4).leftJustified(4, 0);
    if (coding == words) {
        const function_word word = function_word::unpack(qFromLittleEndian<quint32>(bytes.data()));
        return word.code == flip_shift_code ? function_word{function_code::flip_shift} : word;
    }
    if (coding == matrix_bytes && bytes[0] && bytes[0] == bytes[2])
        return {quint16(function_code::key | quint8(bytes[0]))};
    const quint16 code = (coding == mouse_bytes ? from_mouse_byte : from_keyboard_byte)(quint8(bytes[0]));
    if (code != function_code::hotkey || entry.is_code_only)
        return {code};
    return {code, quint8(bytes[1]), quint8(bytes[2])};
}

void key_table::write(
    QByteArray &record, const key_entry &entry, function_word function, int macro_type) const
{
    QByteArray bytes(4, 0);
    if (coding == words) {
        if (function.code == function_code::flip_shift)
            function.code = flip_shift_code;
        if (function.code == function_code::macro)
            function.code |= macro_modes[size_t(macro_type) % macro_modes.size()];
        qToLittleEndian(function.pack(), bytes.data());
    } else {
        bytes[0] = char((coding == mouse_bytes ? to_mouse_byte : to_keyboard_byte)(function.code));
        bytes[1] = char(function.modifiers);
        const bool is_spelt_out =
            coding == matrix_bytes && function_code::type_of(function.code) == function_code::key;
        bytes[2] = is_spelt_out ? bytes.at(0) : char(function.usage);
        bytes.truncate(entry.is_code_only ? 1 : 3);
    }
    if (entry.at + bytes.size() <= record.size())
        record.replace(entry.at, bytes.size(), bytes);
}

void key_table::write_macro(
    QByteArray &record, const key_entry &entry, int macro_type, int shared_place) const
{
    write(record, entry, {function_code::macro}, macro_type);
    if (shared_place)
        record[entry.at + 2] = char(record.at(entry.at + 2) | shared_place);
}

// In the other codings the macro's own record tells.
int key_table::macro_type(const QByteArray &record, const key_entry &entry) const
{
    if (coding != words || entry.at + 2 >= record.size())
        return 0;
    const auto mode =
        std::ranges::find(macro_modes, record[entry.at + 2] & (macro_modes[1] | macro_modes[2]));
    return mode == macro_modes.end() ? 0 : int(mode - macro_modes.begin());
}

void key_table::write_factory(const std::function<QByteArray &(int record)> &records) const
{
    for (const key_row &key : keys) {
        for (const std::optional<key_entry> &entry : {key.primary, key.second})
            if (entry)
                write(records(entry->record), *entry, entry->factory);
        if (key.usage_at)
            records(key_map)[key.usage_at] = char(keyboard_key(key.id).usage);
    }
}

QVector<quint16> functions_where(const std::function<bool(const function_row &)> &test)
{
    QVector<quint16> codes;
    for (const function_row &row : function_rows())
        if (row.group != function_group::none && test(row))
            codes.append(row.code);
    return codes;
}
