#include "devices/keyboards/pelto_keyboard.h"

#include "contracts/ipc.h"
#include "devices/keyboards/pelto_formats.h"
#include "foundation/log.h"

pelto_keyboard_c::pelto_keyboard_c(const pelto_model &model)
    : keyboard_device_c(model.type)
    , device_face<hook_key_listener_i>(this, !model.is_fx)
    , pelto_records(model)
    , m_model(model)
{
    add_fields(m_fields, *this);
    m_log.firmware = "Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3";
    m_log.other_firmware = "";
    m_log.reset = model.is_fx ? "Device : On device reseting\ndevice = %1"
                              : "Device : On device reseting(pelto_device_c)\ndevice = %1";
    connect(this, &monitor_device_c::settings_replaced, this, [this] {
        tidy_macros();
        for (int profile = 0; profile < profile_count; ++profile)
            m_sound_feedback[profile].theme = quint8(m_sound_enables[profile][sound_theme_at]);
    });
}

// While the configuration program runs, the profile is its choice.
bool pelto_keyboard_c::follows_programs()
{
    return kernel()->ipc_server() && !kernel()->ipc_server()->is_gui_connected();
}

// --- the first read ---

void pelto_keyboard_c::start_listening()
{
    constexpr quint16 usage = 1, usage_page = 0xFF02;
    constexpr int interface_number = 2;
    if (m_model.is_fx)
        m_worker.run([events = m_events, handler = input_handler(), vendor = vendor_id(),
                         product = product_id()](device_link &device) {
            if ((*events = device.open_more(vendor, product, usage, usage_page, interface_number)))
                device.listen(*events, handler);
        });
}

void pelto_keyboard_c::read_device_info()
{
    if (is_busy()) { // with a reset
        static_cast<pelto_records &>(*this) = pelto_records(m_model);
        forget_common_settings();
        emit settings_replaced();
    } else {
        load_settings();
    }
    m_region = m_firmware.info().language_region;
    write_log(QString("Pelto region : %1").arg(m_region));
    m_worker.run(job([](pelto_link &link) { return link.read_profile(); }),
        [this](const pelto_profile &held) { take_profile(held); });
}

void pelto_keyboard_c::take_profile(const pelto_profile &held)
{
    const int profile = m_held_profile = current_profile();
    const auto take = [](QByteArray &record, const QByteArray &read, int at = 0) {
        record.replace(at, read.size(), read);
    };
    m_option = held.option;
    take(m_lights[profile], held.light);
    take(m_reaction_times[profile], held.reaction_times);
    take(m_options[profile], held.options);
    for (int number = 0; number < held.pictures.size(); ++number)
        take(m_pictures[profile], held.pictures[number],
            pelto_light::picture_at + number * pelto_light::picture_slot);

    // The keyboard keeps two modifiers at most: keys that have not changed stay as the user set them.
    if (!held.key_map.isEmpty() && held.key_map != profile_in_use().key_map)
        parse_device_key_map(m_model, held.key_map, m_matrices[profile]);
    take_macros(held);
    tidy_macros();
}

void pelto_keyboard_c::take_macros(const pelto_profile &held)
{
    QVector<macro_group_t> *list = m_owed.macro_list();
    if (!list || held.macros.isEmpty())
        return;
    for (int position = 0; position < m_model.positions; ++position) {
        const QByteArray macro = held.macros.value(quint8(held.key_map[4 * position + 2]));
        if (held.key_map[4 * position] == m_model.macro_type && !macro.isEmpty())
            match_device_macro(m_model, m_macros[current_profile()][position], macro, *list);
    }
}

void pelto_keyboard_c::after_read_device_info()
{
    if (QVector<macro_group_t> *list = m_owed.macro_list())
        join_macro_list(current_profile(), *list);
    if (has_read_all())
        save_settings();
}

// --- writing ---

pelto_profile pelto_keyboard_c::profile_in_use() const
{
    const int profile = current_profile();
    pelto_profile wanted = {.light = m_lights[profile],
        .key_map = translate_key_matrix(m_model, m_matrices[profile], m_option),
        .reaction_times = m_reaction_times[profile],
        .pictures = {m_pictures[profile].mid(pelto_light::picture_at, pelto_light::picture_size)}};
    for (int position = 0; position < m_model.positions; ++position)
        if (plays_macro(profile, position))
            wanted.macros.insert(m_model.first_macro + wanted.macros.size(),
                encode_device_macro(m_model, m_macros[profile][position]));
    return wanted;
}

void pelto_keyboard_c::write_changes()
{
    if (std::exchange(m_held_profile, current_profile()) != current_profile())
        m_worker.run([](device_link &device) { device.forget(); });
    m_worker.run(job([wanted = profile_in_use()](pelto_link &link) { link.write_changes(wanted); }));
}

void pelto_keyboard_c::follow_profile(bool)
{
    m_held_profile = current_profile();
    m_owed.put(m_fields.write_answer());
    m_owed.bring([this] {
        m_worker.run(job([wanted = profile_in_use()](pelto_link &link) { link.switch_to(wanted); }));
    });
    save_settings();
    if (kernel())
        kernel()->rehook_keyboard();
}

void pelto_keyboard_c::send_reset()
{
    m_worker.run(job([](pelto_link &link) { return link.reset(); }),
        [this](bool is_sent) { is_sent ? finish_reset() : fail_reset(); });
}

// --- what the user does on the keyboard ---

void pelto_keyboard_c::on_hid_report(const QByteArray &report)
{
    enum event { profile_chosen, light_changed, key_down, key_up };
    if (report.size() < 5 || report[0] != 4 || !is_ready())
        return;
    const quint8 value = quint8(report[2]);
    if (report[1] == char(profile_chosen) && value < profile_count)
        switch_profile(value, true);
    if (report[1] == char(key_down) || report[1] == char(key_up))
        on_key(value << 16 | quint8(report[3]), report[1] == char(key_down));
    if (report[1] == char(light_changed))
        m_worker.run(job([](pelto_link &link) { return link.read_light(); }),
            [this, profile = current_profile()](const QByteArray &light) {
                m_lights[profile].replace(0, light.size(), light);
                save_settings();
                send_all_data_to_plexa();
            });
}

// A key that repeats is heard once.
void pelto_keyboard_c::on_key(int key, bool is_down)
{
    if (is_down && !m_held_keys.contains(key) && is_ready())
        play_typing_sound();
    if (is_down)
        m_held_keys.insert(key);
    else
        m_held_keys.remove(key);
}
