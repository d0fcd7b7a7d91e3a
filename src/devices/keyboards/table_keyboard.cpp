#include "devices/keyboards/table_keyboard.h"

#include "contracts/monitor_kernel.h"
#include "devices/keyboards/keyboard_macros.h"
#include "persistence/macro_sync.h"

#include <QFile>
#include <QXmlStreamReader>

table_keyboard_c::table_keyboard_c(const keyboard_model &model)
    : keyboard_device_c(model.type)
    , keyboard_records(model)
    , m_model(model)
{
    add_common_fields(m_fields);
    add_fields(m_fields);
    m_fields.add(m_common_data, {.key = "KBCommonData"});
    m_fields.add(m_region, {.comes_back = false});
    m_fields.add(m_sound_feedback, {.key = "KBSoundFBData", .sent = false});
}

// --- the first read, and writing ---

void table_keyboard_c::read_device_info()
{
    m_region = language_region();
    keyboard_device_c::read_device_info();
    m_worker.run(
        [&model = m_model, read = keyboard_records(m_model)](device_link &device) mutable {
            for (size_t table = 0; table < read.m_tables.size(); ++table)
                for (int profile = 0; profile < read.m_tables[table].size(); ++profile)
                    device.read_record(model.tables[table].block, profile, read.m_tables[table][profile]);
            read.visit_macros(
                [&](macro_data_t &macro) { read_keyboard_macro(device, model.halves_macros, macro); });
            return read;
        },
        [this](const keyboard_records &read) {
            std::copy(read.m_tables.begin(), read.m_tables.end(), m_tables.begin());
            m_macros = read.m_macros;
        });
}

void table_keyboard_c::after_read_device_info()
{
    load_settings();
    sync_macros();
    send_all_data_to_plexa();
    keyboard_device_c::after_read_device_info();
}

// The macros of the keyboard join the user's list; one that had to be renamed for it goes back.
void table_keyboard_c::sync_macros()
{
    QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr;
    if (!list)
        return;
    visit_macros([&](macro_data_t &macro) {
        if (sync_macro_to_database(*list, macro))
            m_worker.run([macro, halved = m_model.halves_macros](
                             device_link &device) { write_keyboard_macro(device, halved, macro); });
    });
}

device_record_list table_keyboard_c::device_records()
{
    device_record_list records;
    for (size_t table = 0; table < m_tables.size(); ++table)
        for (int profile = 0; profile < m_tables[table].size(); ++profile)
            records.push_back({m_model.tables[table].block, profile, m_tables[table][profile]});
    return records;
}

void table_keyboard_c::write_changes()
{
    keyboard_device_c::write_changes();
    m_worker.run([macros = m_macros, halved = m_model.halves_macros](device_link &device) {
        for (const auto &profile : macros)
            for (const macro_data_t &macro : profile)
                if (macro.member_name[0]) // a key without a macro keeps its old one, unheard
                    write_keyboard_macro(device, halved, macro);
    });
}

void table_keyboard_c::after_driver_reset()
{
    m_worker.run([macros = m_macros, halved = m_model.halves_macros](device_link &device) {
        for (const auto &profile : macros)
            for (const macro_data_t &macro : profile)
                assume_keyboard_macro(device, halved, macro);
    });
    keyboard_device_c::after_driver_reset();
}

void table_keyboard_c::on_hid_report(const QByteArray &report)
{
    constexpr quint8 recording = 0x04;
    keyboard_device_c::on_hid_report(report);
    if (report.size() > 4 && quint8(report[2]) == recording)
        on_recording_report(report);
}

// --- the Flip-Shift key of another device ---

constexpr quint8 as_it_is = 0xFF;

void table_keyboard_c::on_recviving_flipshift(char key_state)
{
    const quint8 state = key_state == 0;
    if (state == 0 || m_flip_shift_state != state)
        write_flip_shift(state, as_it_is);
}

void table_keyboard_c::on_recviving_flipshift_lock_unlock(char value)
{
    const bool is_locked = m_flip_shift_lock != 0 && m_flip_shift_lock != as_it_is;
    if (value == 1)
        write_flip_shift(as_it_is, !is_locked);
}

void table_keyboard_c::write_flip_shift(quint8 state, quint8 lock)
{
    m_flip_shift_state = state;
    m_flip_shift_lock = lock;
    const char head[] = {22, 16, char(state), char(lock)};
    m_worker.run([report = QByteArray(head, sizeof head).leftJustified(16, 0)](
                     device_link &device) { device.set_feature(report); });
}

// --- layouts ---

QVector<int> read_region_keys(const QString &layout_file, int region)
{
    QVector<int> keys;
    QFile file(layout_file);
    if (!file.open(QFile::ReadOnly))
        return keys;
    QXmlStreamReader xml(&file);
    int keys_left = 0; // in the region that was asked for
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement)
            continue;
        const QXmlStreamAttributes attributes = xml.attributes();
        if (keys_left > 0) {
            --keys_left;
            if (xml.name() == QLatin1String("KEY"))
                keys.append(attributes.hasAttribute("index") ? attributes.value("index").toInt() : -1);
        } else if (xml.name() == QLatin1String("REGION") && attributes.hasAttribute("value")
            && attributes.value("value").toInt() == region) {
            keys_left = attributes.value("key_count").toInt();
        }
    }
    return keys;
}
