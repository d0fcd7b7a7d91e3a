#include "devices/keyboards/table_keyboard.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/keyboards/keyboard_macros.h"
#include "devices/keyboards/recorded_macro.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/macro_sync.h"
#include "platform/clock.h"

table_keyboard_c::table_keyboard_c(const keyboard_model &model)
    : keyboard_device_c(model.type, model.exchanges(keyboard_item::sound_feedback))
    , device_face<system_volume_listener_i>(this, model.knows_driver)
    , keyboard_records(model)
    , m_model(model)
    , m_profile_report(
          *this, model.has_short_profile_report ? profile_report::three_bytes : profile_report::four_bytes)
{
    add_common_fields(m_fields);
    add_fields(m_fields, *this);
    m_worker.run([&model](device_link &device) { device.set_rules(model.rules); });
    m_uses_all_profiles = model.is_kept_on_computer;
    if (model.is_kept_on_computer)
        m_held.emplace(*this, "profile_setting", model.first_settings);
    if (model.knows_driver) {
        m_driver.set_second_byte(0); // whether the speakers are muted
        follow_activation();
    }
    connect(this, &monitor_device_c::profile_leaving, this, &table_keyboard_c::tell_light);
    m_light_timer.setSingleShot(true);
    connect(&m_light_timer, &QTimer::timeout, this, &table_keyboard_c::tell_light);
    m_saving_timer.setSingleShot(true);
    connect(&m_saving_timer, &QTimer::timeout, this, &table_keyboard_c::save_settings);
    connect(this, &monitor_device_c::leaving, this, [this] {
        tell_light();
        if (m_saving_timer.isActive())
            save_settings();
    });
}

// --- the first read ---

static void read_table(device_link &device, const keyboard_table &table, QVector<QByteArray> &records)
{
    for (int profile = 0; profile < records.size(); ++profile) {
        QByteArray held = table.to_keyboard(records[profile], profile);
        device.read_record(table.held_block(), profile, held);
        table.from_keyboard(held, records[profile]);
        device.assume_record(table.held_block(), profile, table.to_keyboard(records[profile], profile));
    }
}

static void read_records(device_link &device, const keyboard_model &model, keyboard_records &records)
{
    for (const keyboard_item item : model.reading)
        if (item == keyboard_item::macros)
            records.visit_macros([&](macro_data_t &macro) {
                if (!read_keyboard_macro(device, model.halves_macros(), macro))
                    device.note_unread();
            });
        else
            read_table(device, model.tables[model.place_of(item)], records.table(item));
}

void table_keyboard_c::forget_settings()
{
    const keyboard_records first(m_model);
    m_macros = first.m_macros;
    m_key_colors = first.m_key_colors;
    m_key_gradients = first.m_key_gradients;
    m_zone_settings = first.m_zone_settings;
    m_custom = first.m_custom;
    m_pressure_presets = first.m_pressure_presets;
    forget_common_settings();
}

void table_keyboard_c::read_device_info()
{
    if (is_busy()) // with a reset
        forget_settings();
    log_product(product_type(), m_model.steps.reading);
    m_region = m_firmware.info().language_region;
    m_profile_report.read();
    if (m_held) {
        if (m_was_read) { // a second read follows a reset, after which the first settings hold again
            m_held->load_first_settings();
            save_settings();
        }
        return;
    }
    m_worker.run(
        [&model = m_model, read = keyboard_records(m_model)](device_link &device) mutable {
            read_records(device, model, read);
            return read;
        },
        [this](const keyboard_records &read) {
            std::copy(read.m_tables.begin(), read.m_tables.end(), m_tables.begin());
            m_macros = read.m_macros;
        });
}

void table_keyboard_c::after_read_device_info()
{
    m_was_read = true;
    keyboard_device_c::after_read_device_info();
    log_product(product_type(), m_model.steps.loading);
    load_settings();
    log_product(product_type(), m_model.steps.checking_macros);
    sync_macros();
    if (m_model.knows_driver) {
        m_driver.set_second_byte(are_speakers_muted());
        activate_driver_status(true);
    }
    if (m_held)
        write_changes();
}

// The delivered settings fill in what the user's file does not have.
void table_keyboard_c::load_settings()
{
    if (m_held) {
        m_held->load_first_settings();
        if (!QFile::exists(settings_path()))
            write_log(
                QString("Create %1's default settings.").arg(global_func_c::get_alias_name(product_type())));
    }
    keyboard_device_c::load_settings();
}

// The macros of the keyboard join the user's list; one that had to be renamed for it goes back.
void table_keyboard_c::sync_macros()
{
    QVector<macro_group_t> *list = m_owed.macro_list();
    if (!list)
        return;
    write_log(QString("Checking macro keys, key data size = %1, macro map size = %1").arg(m_macros.size()));
    bool is_renamed = false;
    visit_macros([&](macro_data_t &macro) {
        const bool is_named = macro.member_name[0]; // otherwise it was recorded while nobody listened
        if (!is_named && !macro.type_and_count) // or could not be read
            return;
        if (!is_named)
            name_recording(macro, list);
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

device_record_list table_keyboard_c::held_records(keyboard_item item) const
{
    device_record_list records;
    const size_t number = m_model.place_of(item);
    if (number == m_tables.size() || m_model.tables[number].is_only_exchanged)
        return records;
    const keyboard_table &table = m_model.tables[number];
    for (int profile = 0; profile < m_tables[number].size(); ++profile)
        if (!m_held || profile == current_profile())
            records.push_back(
                {table.held_block(), profile, table.to_keyboard(m_tables[number][profile], profile)});
    return records;
}

device_record_list table_keyboard_c::held_records() const
{
    device_record_list records;
    for (const keyboard_item item : m_model.writing)
        std::ranges::copy(held_records(item), std::back_inserter(records));
    return records;
}

void table_keyboard_c::write_changes()
{
    number_macros();
    if (m_held)
        m_held->bring({});
    m_profile_report.write();
    for (const keyboard_item item : m_model.writing) {
        write_records(m_worker, held_records(item));
        if (item == keyboard_item::macros)
            for (const auto &profile : m_macros)
                for (const macro_data_t &macro : profile)
                    if (macro.member_name[0]) // a key without a macro keeps its old one, unheard
                        write_macro(macro);
    }
}

void table_keyboard_c::write_macro(const macro_data_t &macro)
{
    if (!m_held)
        m_worker.run([macro, halved = m_model.halves_macros()](
                         device_link &device) { write_keyboard_macro(device, halved, macro); });
}

void table_keyboard_c::on_table_changed(size_t number, int profile)
{
    const keyboard_table &table = m_model.tables[number];
    QByteArray &record = m_tables[number][profile];
    record = table.block.sealed(record, profile);
    follow_record(m_worker, {table.held_block(), profile, table.to_keyboard(record, profile)});
}

void table_keyboard_c::follow_profile(bool from_device)
{
    if (m_held) {
        m_held->bring(held_records());
        save_settings();
    }
    m_profile_report.follow_switch(from_device);
}

void table_keyboard_c::assume_factory_state()
{
    assume_records(m_worker, held_records());
    m_worker.run([macros = m_macros, halved = m_model.halves_macros()](device_link &device) {
        for (const auto &profile : macros)
            for (const macro_data_t &macro : profile)
                assume_keyboard_macro(device, halved, macro);
    });
}

void table_keyboard_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value == 1)
        m_flip_shift.toggle_lock();
}

// --- what the user does on the keyboard ---

void table_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int size = 5;
    constexpr quint8 down = 0xFF; // a wheel; 1: up
    constexpr quint8 no_effect = 5;
    if (bytes.size() != size)
        return;
    const function_report report{bytes, 0};
    const quint8 value = report.value();
    if (report.function() == m_model.typing_function && report.state() != 0)
        play_typing_sound();
    switch (report.function()) {
    case 0x04:
        return on_recording_step(value, report.state());
    case 0x0C:
        return on_light_changed(m_model.light.level_at, value, MSC_GET_BACK_LIGHT);
    case 0xCB:
        return on_light_changed(m_model.light.speed_at, value, MSC_GET_BACK_SPEED);
    case 0xCE:
        if (value != no_effect)
            on_light_changed(m_model.light.effect_at, value, MSC_GET_BACK_EFFECT);
        return;
    case 0xCA:
        if (kernel() && (value == 1 || value == down))
            kernel()->step_dpi_all(value == 1);
        return;
    case 0xCD:
        return step_microphone_volume(value != down);
    }
    keyboard_device_c::on_hid_report(bytes);
}

// The keyboard has done it already.
void table_keyboard_c::on_light_changed(int at, quint8 value, int news)
{
    if (!at || light_value(at) == value)
        return;
    light_record()[at] = char(value);
    follow_light(news);
}

void table_keyboard_c::follow_light(int command)
{
    constexpr int merging_time = 50; // ms
    on_table_changed(m_model.place_of(keyboard_item::backlight), current_profile());
    m_light_news.insert(command);
    if (!m_light_timer.isActive())
        m_light_timer.start(real_ms(merging_time));
}

void table_keyboard_c::tell_light_news(int command)
{
    send_to_gui(command, write_all(light_record()));
}

void table_keyboard_c::tell_light()
{
    constexpr int saving_delay = 1000; // ms; users turn the wheel for a while
    if (m_light_news.empty())
        return;
    for (const int command : std::exchange(m_light_news, {}))
        tell_light_news(command);
    if (m_held && !m_saving_timer.isActive())
        m_saving_timer.start(real_ms(saving_delay));
}

void table_keyboard_c::on_recording_step(int key, int step)
{
    announce_recording_step(m_sounds, step);
    if (step != recording_done || key >= m_macros[current_profile()].size())
        return;

    constexpr int time_to_store = 100; // ms
    m_worker.run(
        [halved = m_model.halves_macros(), profile = current_profile(), key](
            device_link &device) -> std::optional<macro_data_t> {
            macro_data_t macro;
            macro.profile = quint8(profile);
            macro.key_index = quint8(key);
            device.pause(time_to_store);
            return read_keyboard_macro(device, halved, macro) ? std::optional(macro) : std::nullopt;
        },
        [this](const std::optional<macro_data_t> &macro) {
            if (macro)
                keep_recording(*macro);
            else
                write_log("The recorded macro cannot be read"); // the keyboard still has it
        });
}

// A macro recorded on the keyboard gets a name of its own and is written back with it.
void table_keyboard_c::keep_recording(macro_data_t macro)
{
    log_recording(macro);
    name_recording(macro, kernel() ? kernel()->macro_list() : nullptr);
    const int profile = macro.profile;
    const auto table = let_play_macro(profile, macro.key_index);
    if (table && !m_held)
        on_table_changed(*table, profile);
    if (QVector<macro_group_t> *list = kernel() ? kernel()->macro_list() : nullptr) {
        sync_macro_to_database(*list, macro);
        kernel()->on_macros_joined(this);
    }
    m_macros[profile][macro.key_index] = macro;
    if (m_held) {
        m_held->bring(held_records());
        save_settings();
    }
    m_worker.run([macro, halved = m_model.halves_macros()](
                     device_link &device) { write_keyboard_macro(device, halved, macro); });

    field_list news;
    add_macro_fields(news);
    send_to_gui(MSC_MACRO_LIVE_RECORD, news.write());
    if (table && m_model.tables[*table].item > keyboard_item::flip_shift) // the news have macros only
        send_all_data_to_plexa();
}
