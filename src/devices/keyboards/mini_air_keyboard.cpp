#include "devices/keyboards/mini_air_keyboard.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "devices/keyboards/mini_air_receiver.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"

using namespace mini_air;

static constexpr int pause_before_reset = 300; // ms

static bool is_reset_wanted(int keyboard) // by the firmware updater
{
    return product_notes(keyboard).get(notes::auto_reset);
}

mini_air_keyboard_c::mini_air_keyboard_c(int product_type)
    : newer_keyboard_c(product_type)
{
    add_common_fields(m_fields);
    add_fields(m_fields, *this);
    m_fields.add(m_profile, {.key = "m_profile_setting", .sent = false}, is_valid);
    m_fields.add(m_own_themes, {.key = "FWThemes", .sent = false});
    m_fields.add(m_check_code, {.key = "m_check_code", .sent = false});
    m_fields.add(m_has_settings, {.key = "m_check_file", .sent = false});
    m_fields.add(m_unwritten, {.key = "m_unwritten", .sent = false, .any_length = true});
    m_keys.use_groups(*this);

    m_log.firmware = "Kaldor2_mini_air:get_firmware_version() success, Device : Device = %1, "
                     "PLEXA supported FW = %2, Current device FW = %3";
    m_log.no_firmware = "k2ma_check_firmware_version_6, fail, dfu_ver=0, mcu_ver=0";
    m_log.read = "Kaldor2_mini_air:read_device_info_thread_ok\nKaldor2_mini_air:After %1 read device infor";
    m_log.reset = "Kaldor2_mini_air:Device : On device reseting\nKaldor2_mini_air:device = %1";
    m_log.reset_done = "Kaldor2_mini_air: Device : On device reset finish\nKaldor2_mini_air: device = %1";

    m_worker.run([receiver = receiver()](device_link &device) { finish_pairing(device, receiver); });
    on_command(CSC_BLUETOOTH_PAIR, [this](const QByteArray &) { pair(); });
    connect(this, &monitor_device_c::settings_replaced, this, [this] { settle_records(); });
    connect( // the state itself does not say whether the keyboard is in reach
        this, &monitor_device_c::state_sent, this, [this] { m_power.tell_gui(); }, Qt::QueuedConnection);
    connect(this, &monitor_device_c::leaving, this, [this] {
        if (is_ready()) // with what the user has changed on the keyboard
            save_settings();
    });
}

// --- the start ---

// Keyboard and receiver are served only when both have the right firmware.
void mini_air_keyboard_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    m_firmware.take(told);
    if (!m_firmware.is_supported()) {
        if (told && told->mcu_ver < global_func_c::get_firmware_ini_version(product_type())) {
            write_log("k2ma_check_firmware_version_2, success, but not match support_mcu_ver");
            m_firmware.offer_update(product_type());
        }
        return end_check(false);
    }
    m_worker.run(
        [receiver = receiver(), is_receiver = is_receiver()](device_link &device) {
            return is_receiver ? ask_keyboard_for_version(device)
                               : ask_receiver_for_version(device, receiver);
        },
        [this](std::optional<int> version) { judge_partner(version); });
}

void mini_air_keyboard_c::judge_partner(std::optional<int> version)
{
    const int partner = get_partner(product_type());
    const int supported = global_func_c::get_firmware_ini_version(partner);
    if (version && *version < supported) {
        write_log(is_receiver()
                ? "k2ma_check_firmware_version_5, success, using dongle , but not match support_mcu_ver"
                : "k2ma_check_firmware_version_7, dongle version is not match");
        m_firmware.offer_update(partner);
    }
    const bool is_in_order = version.value_or(supported) == supported;
    if (is_in_order) {
        m_firmware.mark_in_order();
        write_log("k2ma_check_firmware_version_99, success, ver_correct=1");
        write_log("Kaldor2_mini_air:check_firmware_version: 1 ,version_match: 1, ");
    }
    end_check(is_in_order);
}

void mini_air_keyboard_c::read_device_info()
{
    if (m_before_reset)
        return complete_reset();
    load_settings();
    m_worker.run(
        [profile = current_profile()](device_link &device) {
            order(device, set_profile, to_bytes({profile + 1}));
            device.pause(short_pause);
            const auto region = ask_byte(device, get_region);
            device.pause(short_pause);
            const auto modes = ask(device, get_modes);
            device.pause(short_pause);
            enter_direct_mode(device);
            return std::pair(region, modes.value_or(QByteArray(2, 0)));
        },
        [this](const auto &told) {
            m_region = quint8(told.first.value_or(m_region));
            m_own_keys.set_modes(told.second.at(0), told.second.at(1));
        });
    m_power.read_state();
    if (is_reset_wanted(keyboard()))
        reset_after_update();
}

void mini_air_keyboard_c::after_read_device_info()
{
    write_changes();
    save_settings();
    announce(true);
}

void mini_air_keyboard_c::announce(bool active)
{
    write_log(QString("Kaldor2_mini_air:Send AP activate status = %1.").arg(active));
    write_log("Kaldor2_mini_air:Send AP activate status finish.");
    if (!active)
        return;
    write_log("Kaldor2_mini_air:Send device information to Vexlor Parl.");
    tell_partners();
}

// The computer has woken up, or its session goes on after all.
void mini_air_keyboard_c::activate_driver_status(bool active)
{
    announce(active);
    if (active)
        wake_up();
}

// The keyboard forgets the computer when it sleeps.
void mini_air_keyboard_c::wake_up()
{
    if (!is_ready() || !m_power.is_linked() || is_busy())
        return;
    if (m_light.effect() == page_effect::color_wave) {
        m_worker.run([](device_link &device) { order(device, set_notifications, to_bytes({1}), 1); });
    } else {
        m_worker.run(enter_direct_mode);
        m_light.restore();
    }
    write_changes();
}

void mini_air_keyboard_c::pair()
{
    constexpr int pairing_time = 10000; // ms in which no frames shall disturb the radio
    m_light.pause();
    m_worker.run([receiver = receiver()](device_link &device) { return start_pairing(device, receiver); },
        [this](bool has_begun) {
            call_after(has_begun ? pairing_time : 0, this, [this] { m_light.restore(); });
        });
}

device_worker::job mini_air_keyboard_c::farewell()
{
    if (!is_ready() || !m_power.is_linked())
        return {};
    return [last_light = m_light.farewell()](device_link &device) {
        if (!ask_byte(device, get_battery))
            return;
        order(device, set_notifications, to_bytes({0}), 1);
        last_light(device);
    };
}

// --- settings ---

void mini_air_keyboard_c::load_settings()
{
    monitor_device_c::load_settings();
    write_log(QString("Kaldor2_mini_air:load_settings, is_file_exist: %1, m_is_auto_reset: %2")
                  .arg(m_has_settings)
                  .arg(is_reset_wanted(keyboard())));
    if (m_has_settings)
        return;
    take_defaults();
    send_to_gui(MSC_REFRESH_DATA_SETTINGS, write_all(true));
}

void mini_air_keyboard_c::take_defaults()
{
    const quint8 region = m_region;
    static_cast<mini_air_records &>(*this) = {};
    m_region = region;
    const QString path = global_func_c::get_data_path() + default_file;
    if (QFile::exists(path))
        read_defaults(settings_file(path));
    else
        write_log("Kaldor2_mini_air:load_default_file_not_exist. " + path);
    m_profile = {.count = profile_count};
    m_has_settings = 1;
    m_unwritten.clear();
    emit settings_replaced();
}

void mini_air_keyboard_c::settle_records()
{
    m_power.keep_live_bytes();
    for (int profile = 0; profile < profile_count; ++profile) {
        settle(profile);
        QByteArray &smart = m_tables[smart_slots][profile];
        smart = m_light.smart_keys().with_functions(smart, profile);
        m_own_themes[profile] =
            light(profile, effect_at) == page_effect::fully_lit ? light(profile, theme_at) : 0;
    }
}

bool mini_air_keyboard_c::read_state(record_reader &in)
{
    const std::vector<setting> before = settings();
    const QVector<QByteArray> kept = m_tables[strip_colors];
    if (!m_fields.read(in))
        return false;
    m_tables[strip_colors] = kept;
    for (int profile = 0; profile < profile_count; ++profile)
        settle(profile);
    mark_changes_since(before);
    return true;
}

void mini_air_keyboard_c::mark_changes_since(const std::vector<setting> &before)
{
    for (const int place : find_changes(before, settings()))
        if (!m_unwritten.contains(place))
            m_unwritten.append(place);
}

// The list of what is still to be written stands in the settings file: a keyboard that goes in the middle of
// an apply gets the rest when it is back. Profiles that are not in use wait until they are.
void mini_air_keyboard_c::write_changes()
{
    if (m_unwritten.isEmpty())
        return;
    const std::vector<setting> all = settings();
    std::map<int, setting> due;
    for (const int place : std::as_const(m_unwritten))
        if (size_t(place) < all.size() && all[place].profile < std::max<int>(m_profile.count, 1))
            due.emplace(place, all[place]);
    if (!m_power.is_linked())
        return m_worker.run(&device_link::note_miss);
    ++m_writings;
    m_worker.run([due](device_link &device) { return write_settings(device, due); },
        [this, due](const QVector<int> &missed) {
            if (--m_writings > 0) // a later one has these, too
                return;
            for (const auto &[place, one] : due)
                if (!missed.contains(place))
                    m_unwritten.removeAll(place);
            write_setting_later(settings_path(), "m_unwritten", m_unwritten);
        });
}

// Not every firmware takes the report by which the wired keyboards are switched.
void mini_air_keyboard_c::follow_profile(bool from_device)
{
    if (from_device)
        return;
    m_worker.run([profile = m_profile](device_link &device) {
        const QByteArray report = to_bytes({profile.report, profile.size, profile.current, profile.count});
        if (device.set_feature(report) != report_done)
            order(device, set_profile, to_bytes({profile.current + 1}));
    });
}

// --- resets ---

static bool reset_keyboard(device_link &device)
{
    const bool is_done = device.pause(pause_before_reset) && mini_air::send_reset(device);
    write_log(is_done ? "Kaldor2_mini_air:send_reset_cmd_thread_ok_ready_to_CE_AFTER_RESET"
                      : "Kaldor2_mini_air:send_reset_cmd_thread_fail_didnt_receive_FW_feedback_or_overtime");
    return is_done;
}

static void start_anew(device_link &device, int profiles)
{
    constexpr int first_sleep_time = 3;
    write_log("Kaldor2_mini_air:CE_AFTER_RESET_5");
    for (const auto &[what, values] : {std::pair(set_sleep_time, to_bytes({first_sleep_time})),
             std::pair(set_profile, to_bytes({1})), std::pair(set_profile_count, used_profiles(profiles))}) {
        order(device, what, values);
        device.pause(short_pause);
    }
    enter_direct_mode(device);
    write_log("Kaldor2_mini_air:CE_AFTER_RESET_99");
}

// Names and programs of the profiles, and the user's macros in the list, stay.
void mini_air_keyboard_c::reset_after_update()
{
    m_worker.run(
        [](device_link &device) {
            const bool is_done = reset_keyboard(device);
            if (is_done)
                start_anew(device, profile_count);
            return is_done;
        },
        [this](bool is_done) {
            if (!is_done)
                return;
            write_log("Kaldor2_mini_air:auto_reset_ok");
            product_notes(keyboard()).set_later(notes::auto_reset, false);
            take_defaults();
            send_to_gui(MSC_REFRESH_DATA_SETTINGS, write_all(true));
        });
}

void mini_air_keyboard_c::send_reset()
{
    m_light.pause();
    write_log("Kaldor2_mini_air:start_driver_reset()_waiting_FW_osd_ok.");
    m_worker.run(reset_keyboard, [this](bool is_done) {
        if (!is_done) {
            fail_reset();
            return m_light.restore();
        }
        m_before_reset = settings();
        forget_common_settings();
        take_defaults();
        finish_reset();
    });
}

// The colours of the keys are always the delivered ones.
bool mini_air_keyboard_c::read_reset_state(record_reader &in)
{
    const auto delivered = m_key_colors;
    const bool is_read = read_state(in);
    m_key_colors = delivered;
    return is_read;
}

void mini_air_keyboard_c::complete_reset()
{
    write_log("Kaldor2_mini_air:CE_AFTER_RESET_0");
    m_tables[backlight].first()[effect_at] = page_effect::orva;
    m_profile.current = 0;
    send_to_gui(MSC_GET_BACK_EFFECT, write_all(m_tables[backlight].first()));
    write_log("Kaldor2_mini_air:CE_AFTER_RESET_4");
    mark_changes_since(*std::exchange(m_before_reset, {}));
    m_unwritten.removeAll(profile_place); // these two come last
    m_unwritten.removeAll(profile_count_place);
    write_changes();
    m_worker.run([count = m_profile.count](device_link &device) { start_anew(device, count); });
    save_settings();
}

// --- what the keyboard tells ---

void mini_air_keyboard_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value == 1)
        m_own_keys.toggle_flip_shift_lock();
}

void mini_air_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int smart_key_report = 12, smart_function = 0xF3;
    static const QMap<quint8, int> smart_functions = {
        {'S', SKF_INSTANT_CALL}, {'T', SKF_INSTANT_MSG}, {'U', SKF_STREAMING}};
    const function_report report{bytes, 0};
    if (bytes.startsWith("\x09\x0A\x88"))
        return on_notification(report);
    if (!is_ready())
        return;
    if (report.at(0) == smart_key_report)
        return m_light.smart_keys().on_key(smart_functions.value(report.at(2)), report.at(3), false);
    if (report.at(0) != function_report::id || bytes.size() != function_report_size)
        return;
    if (report.function() == smart_function)
        return m_light.smart_keys().on_key(report.value(), report.at(6), report.at(6) == 0);
    on_function_report(report);
}

void mini_air_keyboard_c::on_notification(const function_report &report)
{
    enum { light_state = 0, key = 2, profile, game_mode, battery, fn_lock };
    const auto value = [&report](int number) { return report.at(3 + number); };
    const int what = report.at(3);
    if (what == battery) {
        const bool was_linked = m_power.is_linked();
        m_power.take_notification(value(1));
        if (was_linked && value(4) == 0)
            wake_up();
    }
    if (!is_ready())
        return;
    switch (what) {
    case light_state:
        return m_own_keys.on_light_state(value(4) + 1, value(5));
    case key:
        if (value(2) == 1)
            play_typing_sound();
        return m_own_keys.on_key(value(1), value(2) != 0, value(3));
    case profile:
        return m_keys.select_profile(value(1) - 1);
    case game_mode:
        return m_own_keys.on_game_mode(value(1) == 1);
    case fn_lock:
        return m_own_keys.set_fn_lock(value(1) == 1);
    }
}

key_place mini_air_keyboard_c::place_of(int wire, int layer) const
{
    return mini_air_keys::place_of(key_of_wire(wire), layer == 2);
}

void mini_air_keyboard_c::on_effect_report(quint8 effect, quint8 theme)
{
    constexpr int users_theme = 11;
    const quint8 own = m_own_themes[current_profile()];
    if (effect != m_light.effect() || theme != light(current_profile(), theme_at))
        m_light.take_effect(effect, theme == users_theme && own ? own : theme);
}
