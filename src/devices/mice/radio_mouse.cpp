#include "devices/mice/radio_mouse.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/partner_devices.h"
#include "devices/mice/docked_light.h"
#include "devices/mice/macro_warning.h"
#include "devices/mice/radio_receiver.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"
#include "persistence/record.h"

#include <QFile>
#include <QRandomGenerator>

radio_mouse_c::radio_mouse_c(int product_type)
    : mouse_device_c(product_type)
    , device_face<automatic_dpi_listener_i>(this)
    , radio_records(*find_radio_model(product_type))
    , m_model(*find_radio_model(product_type))
    , m_session(std::make_shared<radio_session>(m_model, product_type))
{
    m_is_reachable = false; // until it was read
    m_log.firmware = "Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3";
    m_log.reset_done = "Device : On device reset finish\ndevice = %1";
    add_fields(m_model, m_fields);
    on_command(CSC_LMZ_HRX_PROCESS, [this](const QByteArray &data) { on_hrx_calibration_command(data); });
    connect(this, &monitor_device_c::apply_finished,
        [this] { write_log(QString(m_model.log_name) + " apply finish."); });
}

std::unique_ptr<radio_light> radio_mouse_c::make_light()
{
    if (!m_model.has_dock)
        return std::make_unique<radio_light>(parts());
    auto light = std::make_unique<docked_light>(parts(), m_is_docked);
    on_command(CSC_DOCKING_SEND_SYNC_STATUS, [this, light = light.get()](const QByteArray &data) {
        if (!m_is_read || !read_all(data, m_sync_lighting[current_profile()]))
            return;
        light->on_sync_changed();
        save_settings();
    });
    on_command(CSC_FINISH_FIRMWARE_UPDATE,
        [this](const QByteArray &) { product_notes(m_model.mouse).set_later(notes::macros_outdated, true); });
    return light;
}

// --- the start: firmware of receiver and mouse, the library, the link ---

void radio_mouse_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    const int type = product_type();
    m_firmware.take(told);
    if (told ? told->mcu_ver < global_func_c::get_firmware_ini_version(type) : m_is_open)
        m_firmware.offer_update(type);
    if (!m_firmware.is_supported() || is_product_under_updating(type))
        return end_check(false);
    if (is_receiver())
        return check_mouse_behind_receiver();
    m_firmware.mark_in_order();
    end_check(true);
}

void radio_mouse_c::check_mouse_behind_receiver()
{
    m_worker.run([&model = m_model](device_link &device) { return ask_for_mouse(device, model); },
        [this](std::optional<int> version) {
            if (!version && m_model.is_kept_on_computer)
                m_link.note_unit_version(global_func_c::get_firmware_ini_version(m_model.mouse));
            else if (!version)
                m_link.note_absent_unit();
            const bool is_served = !version || m_link.note_unit_version(version);
            m_firmware.mark_in_order();
            end_check(is_served);
        });
}

void radio_mouse_c::start_serving()
{
    m_worker.run(
        [session = m_session, path = settings_path()](device_link &) {
            radio_store::fetch(path);
            return session->load_radio_library();
        },
        [this](bool is_loaded) {
            if (is_loaded)
                return m_link.start();
            write_log(QString("Initial %1device failed, type = %2")
                          .arg(m_model.is_kept_on_computer ? "Nordic dll " : "")
                          .arg(product_type()));
            wait_for_unit();
        });
}

link_rules radio_mouse_c::make_link_rules()
{
    const auto listener = [this](device_link &device) { // whatever it tells is dropped with this object
        return radio_listener{
            .on_function = [this, &device](
                               auto report) { device.tell([=, this] { on_hid_report(report); }); },
            .on_reset = [this, &device] { device.tell([this] { on_mouse_reset(); }); },
            .on_calibration = [this, &device](
                                  bool is_done) { device.tell([=, this] { on_calibration_end(is_done); }); }};
    };
    return {.ask = [=, session = m_session](
                       device_link &device) { return session->reach_mouse(listener(device)); },
        .period = is_receiver() ? 1000 : 2000,
        .pair =
            [session = m_session, mouse = global_func_c::get_pid(m_model.mouse)](device_link &) {
                const quint8 result = quint8(session->library().call_for(mouse, "StartPair"));
                write_log(QString("Send pair command to dongle, result = %1.").arg(result));
            },
        .on_change = [this](bool is_linked) { on_link_changed(is_linked); }};
}

void radio_mouse_c::on_link_changed(bool is_linked)
{
    if (!is_ready())
        return;
    m_is_reachable = is_linked;
    m_battery.on_link_changed();
    m_light->on_link_changed();
}

// After the computer has slept, the mouse may light itself again.
void radio_mouse_c::activate_driver_status(bool active)
{
    if (active)
        m_light->on_link_changed();
}

void radio_mouse_c::read_device_info()
{
    load_settings();
    m_worker.run(
        [session = m_session, stored = contents(), is_stored = m_is_stored](device_link &device) {
            const auto read = session->read_device_info(device, stored, is_stored);
            if (!read)
                device.note_unread();
            return read;
        },
        [this](std::optional<radio_session::contents> read) {
            m_is_reachable = m_is_read = read.has_value();
            if (!read)
                return;
            read->records.m_is_reachable = true;
            read->records.m_is_docked = m_is_docked;
            static_cast<radio_records &>(*this) = read->records;
            m_profile = read->profiles;
            m_store.marker = read->marker;
        });
}

void radio_mouse_c::after_read_device_info()
{
    mouse_device_c::after_read_device_info();
    if (!m_is_read)
        m_link.set_linked(false); // the next answer that it is there starts another read
    if (has_read_all() && m_model.is_kept_on_computer && m_store.marker == radio_session::no_marker)
        save_settings();
    QVector<macro_group_t> *list = m_owed.macro_list();
    for (int profile = 0; list && profile < profile_count; ++profile)
        join_macro_list(m_model, profile, *list);
    if (m_is_read && m_model.is_kept_on_computer)
        show_warning_reset_macro(kernel(), plays_macros(m_model, m_profile.count));
}

// --- settings ---

void radio_mouse_c::load_settings()
{
    if (std::exchange(m_is_loaded, true)) // since then the file has only followed
        return;
    mouse_device_c::load_settings();
    m_is_stored = m_store.load(settings_path());
}

void radio_mouse_c::save_settings()
{
    for (const int type : {m_model.mouse, m_model.receiver}) {
        const QString path = global_func_c::get_product_setting_name(type);
        save_settings_to(path);
        if (m_is_read)
            m_store.save(path);
    }
    m_is_stored |= m_is_read;
}

bool radio_mouse_c::read_state(record_reader &in)
{
    write_log(QString("Start %1 apply").arg(m_model.log_name));
    const QByteArray lift_off = m_lift_off;
    if (!mouse_device_c::read_state(in))
        return false;
    if (!m_model.is_told_lift_off)
        m_lift_off = lift_off;
    m_profile.count = std::max<quint8>(m_profile.count, m_profile.current + 1);
    m_store.marker = has_read_all()
        ? quint16(QRandomGenerator::global()->bounded(radio_session::no_marker))
        : radio_session::no_marker; // the file does not have all: the mouse is to tell it next time
    return true;
}

void radio_mouse_c::write_changes()
{
    m_worker.run([session = m_session, wanted = contents(), is_read = m_is_read](device_link &device) {
        if (!is_read || !session->write_changes(device, wanted))
            device.note_miss();
    });
}

void radio_mouse_c::follow_profile(bool from_device)
{
    m_worker.run([=, session = m_session, profile = current_profile()](device_link &device) {
        if (from_device)
            session->writer().follow_profile(profile);
        else if (!session->switch_profile(profile))
            device.note_miss();
    });
    m_owed.check();
}

void radio_mouse_c::on_hrx_calibration_command(const QByteArray &data)
{
    enum step { cancel, start, keep };
    constexpr int actions[] = {255, 0, 1};
    qint32 wanted = 0;
    if (!read_all(data, wanted) || wanted < cancel || wanted > keep)
        return;
    tell("SendHRXCalibrateAction", actions[wanted]);
    if (wanted == keep)
        m_lift_off[radio_lift_off_at] = radio_lift_off_calibrated;
}

// --- a reset, and the end ---

void radio_mouse_c::send_reset()
{
    const QString path = global_func_c::get_product_data_path(product_type()) + m_model.default_profile;
    m_worker.run(
        [session = m_session, path = QFile::encodeName(path)](device_link &) {
            const bool is_there = session->is_answering();
            if (is_there)
                session->library().call("Reset", path.constData());
            return is_there;
        },
        [this](bool is_sent) {
            if (!is_sent)
                fail_reset();
        });
}

// Without a marker on either side, the read that follows takes what the mouse holds now.
void radio_mouse_c::on_mouse_reset()
{
    radio_records fresh(m_model);
    fresh.m_is_docked = m_is_docked;
    fresh.m_battery_level = m_battery_level;
    static_cast<radio_records &>(*this) = fresh;
    m_store.marker = radio_session::no_marker;
    save_settings();
    finish_reset();
}

bool radio_mouse_c::read_reset_state(record_reader &in)
{
    field_list fields;
    add_common_fields(fields);
    fields.add(m_common_data_ex);
    add_fields(m_model, fields, false);
    if (!fields.read(in))
        return false;
    m_sync_lighting.fill(false);
    m_sync_lighting_effect = radio_records(m_model).m_sync_lighting_effect;
    return true;
}

void radio_mouse_c::assume_factory_state()
{
    m_worker.run([session = m_session, held = contents()](
                     device_link &) { session->writer().assume(held.records, held.profiles); });
}

device_worker::job radio_mouse_c::farewell()
{
    return [session = m_session, hands_back = m_is_reachable && !m_model.has_dock,
               keeps_dpi = m_is_reachable && is_dpi_automatic(), profile = current_profile(),
               dpi = get_current_dpi(current_profile())](device_link &) {
        if (hands_back)
            session->library().call("SetLedDirectControl", false);
        if (keeps_dpi)
            session->adjust_dpi(profile, dpi, true);
        session->library().release();
    };
}

// --- what the mouse reports, and the keys of other devices ---

void radio_mouse_c::on_hid_report(const QByteArray &bytes)
{
    enum { profile = 1, volume_key = 0xF0, function_key = 0xF1, flip_shift = 0xFD };
    constexpr int first_media_code = 2;
    function_report report{bytes};
    if (!is_ready() || !m_is_read)
        return;
    switch (report.function()) {
    case profile:
        report.bytes[3] = char(report.value() + 1); // the library counts them from 0
        break;
    case volume_key:
        if (const int key = report.value() - first_media_code;
            report.at(5) != 1 && key >= key_actions::volume_up)
            m_keys.run_media_function(key);
        return;
    case function_key:
        if (report.at(6) != 1)
            m_keys.run_function(report.value(), {report.at(4) - 1});
        return;
    case flip_shift:
        return m_light->on_flip_shift_report(report.at(4));
    }
    mouse_device_c::on_hid_report(report.bytes);
}

void radio_mouse_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value == 1 && m_is_reachable)
        tell("OnFlipShiftLock", m_is_flip_locked = !m_is_flip_locked);
}

void radio_mouse_c::on_parl_lock_aim(char function, char key_state)
{
    const int level = quint8(function) - partner_function::lock_aim + 1;
    tell("OnLockAim", level >= 1 && level <= dpi_stage_count ? level : 1, key_state == 0);
}

// --- DPI ---

int radio_mouse_c::get_dpi(int profile, int stage)
{
    constexpr int when_unknown = 200;
    const bool is_there = profile >= 0 && profile < m_profile.count && stage >= 0 && stage < dpi_stage_count;
    return is_there ? m_model.dpi.get(m_settings[profile], stage) : when_unknown;
}

bool radio_mouse_c::get_dpi_levels(int *levels)
{
    for (int stage = 0; levels && stage < dpi_stage_count; ++stage)
        levels[stage] = m_model.dpi.get(m_settings[current_profile()], stage);
    return levels;
}

void radio_mouse_c::send_main_settings()
{
    send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings));
}

bool radio_mouse_c::set_dpi_stage(int stage)
{
    const int profile = current_profile();
    if (dpi_stage(profile) == stage)
        return false;
    mouse_device_c::set_dpi_stage(stage);
    follow_user([=, this] { m_settings[profile][m_model.dpi.current_at] = char(stage); });
    m_worker.run([=, session = m_session](device_link &) { session->writer().follow_stage(profile, stage); });
    m_light->on_dpi_stage(stage);
    send_main_settings();
    return true;
}

void radio_mouse_c::on_wheel_change_dpi(bool up)
{
    const int profile = current_profile();
    const int stage = next_dpi_stage(up, dpi_stage(profile), m_settings.at(profile)[m_model.dpi.enabled_at]);
    if (!m_is_reachable || stage < 0 || !set_dpi_stage(stage))
        return;
    store_block_sum(m_settings[profile].data(), m_model.settings.sum_at);
    tell("SetDpiLevel", profile, stage);
}

bool radio_mouse_c::is_dpi_automatic() const
{
    return m_model.dpi.is_automatic(m_extras[current_profile()], dpi_stage(current_profile()));
}

void radio_mouse_c::on_dpi_automatic_calibrate_finish(bool add_dpi)
{
    const int profile = current_profile();
    if (!m_is_reachable || !is_dpi_automatic())
        return;
    m_model.dpi.move(m_settings[profile], dpi_stage(profile), add_dpi);
    send_main_settings();
    m_worker.run([session = m_session, profile, dpi = get_current_dpi(profile)](
                     device_link &) { session->adjust_dpi(profile, dpi, false); });
}
