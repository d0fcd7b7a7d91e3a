#include "devices/keyboards/pro_transfer.h"

#include "contracts/monitor_device.h"
#include "devices/base/life_cycle_log.h"
#include "foundation/bytes.h"

#include <cstring>

using enum pro_keyboard_model::record;
using pro_transfer::read_selected;

namespace
{
constexpr int settling_time = 10; // ms
constexpr report_block macro_block = {.report = 8, .size = 1044, .sum_at = 1042, .profile_at = 3};

// The keyboard knows no mode 0: it plays a macro of mode 2 so many times, and without a count until stopped.
enum macro_mode : char { counted, while_held, until_stopped };

void read_table(device_link &device, pro_keyboard_records &records, int record, int profile)
{
    const pro_keyboard_model::table &table = records.m_model.tables[record];
    if (!table.block.size)
        return;
    if (!read_selected(device, profile, table.selector, 0, records.m_tables[record][profile]))
        device.note_unread(table.block, profile);
    device.assume_record(table.block, profile, records.m_tables[record][profile]);
}

void log_debug_information(device_link &device, int product_type)
{
    QByteArray report = QByteArray("\x0F").leftJustified(128, 0);
    if (read_selected(device, 0, 0xC1, 0, report))
        log_product(product_type,
            QByteArray("%1 debug information : " + report.left(40).toHex(' ') + ' ').constData());
}

QByteArray macro_report(
    const pro_keyboard_model &model, int profile, const key_entry &entry, kaldor_macro_t macro)
{
    macro.key_index = quint8(pro_transfer::first_wire + keyboard_key(entry.slot).wire);
    macro.device_byte = quint8(model.macro_layer(entry));
    return macro_block.sealed(raw_bytes(macro), profile);
}

QByteArray name_of_macro(const QByteArray &report)
{
    return report.left(6);
}

void write_macro(device_link &device, const pro_keyboard_model &model, int profile, const key_entry &entry,
    kaldor_macro_t &macro, char &mode)
{
    if (mode == counted) {
        mode = until_stopped;
        macro.loop_count = std::max<quint16>(+macro.loop_count, 1);
    } else if (mode == while_held || mode == until_stopped) {
        macro.loop_count = 0;
    }
    const QByteArray report = macro_report(model, profile, entry, macro);
    device.bring(name_of_macro(report), report,
        [&] { return device.set_feature(report) == report_done && device.pause(settling_time); });
}

void read_macros(device_link &device, pro_keyboard_records &records, int profile)
{
    records.visit_macros(profile, [&](const key_entry &entry, kaldor_macro_t &macro, char &mode) {
        macro = pro_transfer::read_macro(device, records.m_model, profile, entry);
        if (mode == until_stopped && macro.loop_count)
            mode = counted;
        else if (mode == while_held || mode == until_stopped)
            macro.loop_count = 1;
    });
}

void read_key_maps(device_link &device, pro_keyboard_records &records, int profile)
{
    constexpr int factory_key_map = 0xA0;
    if (!read_selected(device, profile, factory_key_map, 0, records.m_factory_key_maps[profile]))
        device.note_unread();
    read_table(device, records, key_map, profile);
}

void read_other_tables(device_link &device, pro_keyboard_records &records, int profile)
{
    for (const int record :
        {caps_lock, function_keys, macro_keys, flip_shift, backlight, smart_colors, smart_slots})
        read_table(device, records, record, profile);
    read_macros(device, records, profile);
}

void read_kaldor2(device_link &device, pro_keyboard_records &records)
{
    for (int profile = 0; profile < profile_count; ++profile) {
        read_key_maps(device, records, profile);
        read_other_tables(device, records, profile);
    }
    records.m_color_state = pro_transfer::read_color_state(device);
    log_debug_information(device, records.m_model.type);
}
} // namespace

bool pro_transfer::read_selected(
    device_link &device, int profile, int selector, int macro_layer, QByteArray &report)
{
    constexpr int most_tries = 3;
    const char request[] = {4, char(profile), char(selector), char(macro_layer)};
    for (int tries = 0; tries < most_tries && device.pause(settling_time); ++tries)
        if (device.set_feature(QByteArray(request, sizeof request)) == report_done
            && device.pause(settling_time) && device.get_feature(report))
            return true;
    return false;
}

kaldor_macro_t pro_transfer::read_macro(
    device_link &device, const pro_keyboard_model &model, int profile, const key_entry &entry)
{
    kaldor_macro_t macro;
    QByteArray report = macro_report(model, profile, entry, macro);
    if (!read_selected(device, profile, quint8(report[4]), model.macro_layer(entry), report))
        device.note_unread();
    std::memcpy(&macro, report.constData(), sizeof macro);
    report = macro_report(model, profile, entry, macro);
    device.assume(name_of_macro(report), report);
    return macro;
}

qint8 pro_transfer::read_color_state(device_link &device)
{
    QByteArray report = QByteArray("\x09\x09").leftJustified(9, 0);
    return device.pause(settling_time) && device.get_feature(report) ? report.at(8) : 1;
}

// Profiles that are not in use are read as well: the user may add one.
void pro_transfer::read_records(device_link &device, pro_keyboard_records &records)
{
    if (records.m_model.kaldor2)
        return read_kaldor2(device, records);
    for (int profile = 0; profile < profile_count; ++profile)
        read_key_maps(device, records, profile);
    log_debug_information(device, records.m_model.type);
    for (int profile = 0; profile < profile_count; ++profile)
        read_other_tables(device, records, profile);
}

void pro_transfer::write_changes(device_link &device, pro_keyboard_records records)
{
    const auto write_table = [&](int record) {
        for (int profile = 0; profile < records.m_tables[record].size(); ++profile)
            device.write_record(
                records.m_model.tables[record].block, profile, records.m_tables[record][profile]);
    };
    write_table(key_map);
    for (int profile = 0; profile < profile_count; ++profile)
        records.visit_macros(profile, [&](const key_entry &entry, kaldor_macro_t &macro, char &mode) {
            write_macro(device, records.m_model, profile, entry, macro, mode);
        });
    for (const int record :
        {caps_lock, function_keys, flip_shift, backlight, macro_keys, smart_colors, smart_slots})
        write_table(record);
}
