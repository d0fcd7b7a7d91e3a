#include "devices/keyboards/table_keyboard.h"

#include "contracts/monitor_kernel.h"
#include "devices/keyboards/keyboard_macros.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/macro_sync.h"

table_keyboard_c::table_keyboard_c(const keyboard_model &model)
    : keyboard_device_c(model.type)
    , keyboard_records(model)
    , m_model(model)
    , m_flip_shift(m_worker, {.gap = 0, .send = [](device_link &device, const QByteArray &report) {
                                  return device.set_feature(report) == report_done;
                              }})
{
    add_common_fields(m_fields);
    add_fields(m_fields, *this);
    m_worker.run([&model](device_link &device) { device.set_rules(model.rules); });
    m_uses_all_profiles = model.is_kept_on_computer;
    if (model.is_kept_on_computer)
        m_fields.add(m_profile, {.key = "profile_setting", .sent = false}, is_valid);
    m_light_timer.setSingleShot(true);
    connect(&m_light_timer, &QTimer::timeout, this, &table_keyboard_c::tell_light);
    m_saving_timer.setSingleShot(true);
    connect(&m_saving_timer, &QTimer::timeout, this, &table_keyboard_c::save_settings);
}

table_keyboard_c::~table_keyboard_c()
{
    if (m_light_timer.isActive())
        tell_light();
    if (m_saving_timer.isActive())
        save_settings();
}

void *table_keyboard_c::query_interface(const guid &id)
{
    void *found = keyboard_device_c::query_interface(id);
    return found || !m_model.is_synced ? found
                                       : find_interface<parl_device_i, system_volume_listener_i>(this, id);
}

// --- the first read ---

static void read_table(device_link &device, const keyboard_table &table, QVector<QByteArray> &records)
{
    for (int profile = 0; profile < records.size(); ++profile) {
        QByteArray held = table.to_keyboard(records[profile], profile);
        device.read_record(table.held_block(), profile, held);
        table.from_keyboard(held, records[profile]);
    }
}

void table_keyboard_c::read_device_info()
{
    m_region = language_region();
    keyboard_device_c::read_device_info();
    if (m_model.is_kept_on_computer) {
        if (m_is_served) // before: then it was reset, and the first settings hold again
            take_first_settings();
        return;
    }
    m_worker.run(
        [&model = m_model, read = keyboard_records(m_model)](device_link &device) mutable {
            for (size_t table = 0; table < read.m_tables.size(); ++table)
                read_table(device, model.tables[table], read.m_tables[table]);
            read.visit_macros(
                [&](macro_data_t &macro) { read_keyboard_macro(device, model.halves_macros(), macro); });
            return read;
        },
        [this](const keyboard_records &read) {
            std::copy(read.m_tables.begin(), read.m_tables.end(), m_tables.begin());
            m_macros = read.m_macros;
        });
}

void table_keyboard_c::after_read_device_info()
{
    m_is_served = true;
    load_settings();
    sync_macros();
    if (m_model.is_kept_on_computer)
        write_changes();
    if (m_model.knows_driver) {
        auto *volume = query<volume_control_i>(kernel());
        m_is_muted = volume && volume->is_muted(VT_SYSTEM);
        activate_driver_status(true);
    }
    send_all_data_to_plexa();
    keyboard_device_c::after_read_device_info();
}

// The delivered settings fill in what the user's file does not have.
void table_keyboard_c::load_settings()
{
    if (m_model.first_settings) {
        m_fields.load(get_default_file(m_model.first_settings));
        if (!QFile::exists(settings_path()))
            write_log(
                QString("Create %1's default settings.").arg(global_func_c::get_alias_name(product_type())));
    }
    keyboard_device_c::load_settings();
}

void table_keyboard_c::take_first_settings()
{
    m_fields.load(get_default_file(m_model.first_settings));
    save_settings();
}

// The macros of the keyboard join the user's list; one that had to be renamed for it goes back.
void table_keyboard_c::sync_macros()
{
    QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr;
    if (!list)
        return;
    write_log(QString("Checking macro keys, key data size = %1, macro map size = %1").arg(m_macros.size()));
    bool is_renamed = false;
    visit_macros([&](macro_data_t &macro) {
        const bool is_named = macro.member_name[0]; // otherwise it was recorded while nobody listened
        if (!is_named && !macro.type_and_count) // or could not be read
            return;
        if (!is_named)
            name_recording(macro);
        if (!sync_macro_to_database(*list, macro) && is_named)
            return;
        write_log("This key macro needs rename");
        write_macro(macro);
        is_renamed = true;
    });
    if (is_renamed)
        save_settings(); // the keyboard may not hold them
}

// --- writing ---

device_record_list table_keyboard_c::device_records()
{
    device_record_list records;
    for (size_t number = 0; number < m_tables.size(); ++number) {
        const keyboard_table &table = m_model.tables[number];
        if (table.is_only_exchanged)
            continue;
        for (int profile = 0; profile < m_tables[number].size(); ++profile)
            if (!m_model.is_kept_on_computer || profile == current_profile())
                records.push_back(
                    {table.held_block(), profile, table.to_keyboard(m_tables[number][profile], profile)});
    }
    return records;
}

void table_keyboard_c::write_changes()
{
    number_macros();
    if (m_model.is_kept_on_computer)
        bring_profile();
    keyboard_device_c::write_changes();
    for (const auto &profile : m_macros)
        for (const macro_data_t &macro : profile)
            if (macro.member_name[0]) // a key without a macro keeps its old one, unheard
                write_macro(macro);
}

void table_keyboard_c::write_macro(const macro_data_t &macro)
{
    if (!m_model.is_kept_on_computer)
        m_worker.run([macro, halved = m_model.halves_macros()](
                         device_link &device) { write_keyboard_macro(device, halved, macro); });
}

void table_keyboard_c::on_table_changed(size_t number, int profile)
{
    const keyboard_table &table = m_model.tables[number];
    QByteArray &record = m_tables[number][profile];
    record = table.block.sealed(record, profile);
    on_record_changed(table.held_block(), profile, table.to_keyboard(record, profile));
}

void table_keyboard_c::on_profile_id_changed(int profile, bool from_device)
{
    tell_light(); // while it is clear which profile it belongs to
    m_profile.current = quint8(profile);
    if (m_model.is_kept_on_computer) {
        bring_profile();
        save_settings();
    }
    keyboard_device_c::on_profile_id_changed(profile, from_device);
}

void table_keyboard_c::after_driver_reset()
{
    m_worker.run([macros = m_macros, halved = m_model.halves_macros()](device_link &device) {
        for (const auto &profile : macros)
            for (const macro_data_t &macro : profile)
                assume_keyboard_macro(device, halved, macro);
    });
    keyboard_device_c::after_driver_reset();
}

// --- what the desktop and other devices tell ---

QByteArray table_keyboard_c::driver_status_report(quint8 status)
{
    QByteArray report = keyboard_device_c::driver_status_report(status);
    if (m_model.knows_driver)
        report[1] = m_is_muted;
    return report;
}

void table_keyboard_c::on_system_volume_changed(quint8 mute)
{
    if (std::exchange(m_is_muted, mute != 0) != (mute != 0) && knows_driver())
        m_worker.run([report = driver_status_report(1)](device_link &device) { device.set_feature(report); });
}

// Report 22 holds the state of the Flip-Shift key and its lock. Older keyboards leave a byte alone that is
// 0xFF, and do not tell the lock.

constexpr quint8 as_it_is = 0xFF;

static QByteArray flip_shift_report(quint8 state, quint8 lock)
{
    const char head[] = {22, 16, char(state), char(lock)};
    return QByteArray(head, sizeof head).leftJustified(16, 0);
}

void table_keyboard_c::on_recviving_flipshift(char key_state)
{
    const quint8 state = key_state == 0;
    if (!m_model.tells_flip_shift_lock && (state == 0 || m_flip_shift_state != state))
        write_flip_shift(state, as_it_is);
    if (m_model.tells_flip_shift_lock && std::exchange(m_flip_shift_state, state) != state)
        m_flip_shift.show(flip_shift_report(state, 0));
}

void table_keyboard_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value != 1)
        return;
    if (!m_model.tells_flip_shift_lock) {
        const bool is_locked = m_flip_shift_lock != 0 && m_flip_shift_lock != as_it_is;
        write_flip_shift(as_it_is, !is_locked);
        return;
    }
    m_worker.run([](device_link &device) {
        QByteArray report = flip_shift_report(0, 0);
        if (!device.get_feature(report))
            return;
        report[3] = char(!report.at(3));
        device.set_feature(report);
    });
}

void table_keyboard_c::write_flip_shift(quint8 state, quint8 lock)
{
    m_flip_shift_state = state;
    m_flip_shift_lock = lock;
    m_worker.run(
        [report = flip_shift_report(state, lock)](device_link &device) { device.set_feature(report); });
}
