#include "devices/keyboards/pro_keyboard.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/keyboards/pro_transfer.h"
#include "foundation/log.h"
#include "foundation/product_types.h"
#include "persistence/macro_sync.h"
#include "platform/clock.h"

using namespace page_effect;

static QByteArray driver_report(bool is_there)
{
    const char report[] = {14, 5, is_there, 0, 0};
    return QByteArray(report, sizeof report);
}

pro_keyboard_c::pro_keyboard_c(const pro_keyboard_model &model)
    : newer_keyboard_c(model.type)
    , device_face<system_volume_listener_i>(this, !model.on_computer)
    , device_face<os_power_status_listener_i>(this)
    , pro_keyboard_records(model)
    , m_light(*this,
          {.product_type = model.lighting_type,
              .plan = [this](orva_device_base_c &) { return plan(); },
              .streams = {m_leds.stream([this](const auto &zones) { return compose(zones); })},
              .outlasts_profile = [this] { return m_shown_mode == orva && mode() == orva; }})
{
    add_common_fields(m_fields);
    add_fields(m_fields, *this);
    paint_themes(read_color_themes());
    m_keys.use_groups(*this);
    if (model.lighting_type == product::kaldor_tkl_pro)
        write_log(QString("Kaldor TKL Pro create, type = %1").arg(model.type));
    m_worker.run([](device_link &device) { device.set_rules(pro_transfer::rules); });

    offer_key_effects(m_light.face(), !model.is_striped);
    m_light.face().run_waves_over_columns();
    m_light.face().set_counts(model.is_striped ? model.leds.size() : int(key_id::last_numbered), 3);
    if (model.tells_level)
        m_light.input().on_brightness = [this](int) { set_state(brightness_at, common_level()); };

    follow_activation();

    m_knob_timer.setSingleShot(true);
    m_knob_timer.callOnTimeout([this] { tell_brightness(); });
}

// --- reading and writing ---

void pro_keyboard_c::read_state_report()
{
    m_worker.run(
        [is_dark = m_is_dark, level = common_level()](device_link &device) {
            QByteArray state = QByteArray("\x0D\x10").leftJustified(16, 0);
            if (!device.get_feature(state)) {
                device.note_unread();
                return QByteArray();
            }
            state[dark_at] = is_dark;
            state[brightness_at] = char(level);
            device.set_feature(state);
            return state;
        },
        [this](const QByteArray &state) {
            m_state = state;
            if (!m_model.on_computer)
                set_state(muted_at, are_speakers_muted());
        });
}

void pro_keyboard_c::forget_settings()
{
    pro_keyboard_records first(m_model);
    first.paint_themes(read_color_themes());
    static_cast<grouped_key_state &>(*this) = first;
    m_played_macros = first.m_played_macros;
    m_key_colors = first.m_key_colors;
    m_key_gradients = first.m_key_gradients;
    m_own_themes = first.m_own_themes;
    forget_common_settings();
}

void pro_keyboard_c::read_device_info()
{
    if (is_busy()) // with a reset
        forget_settings();
    m_region = m_firmware.info().language_region;
    m_profile_report.read();
    read_state_report();
    m_worker.run(
        [&model = m_model](device_link &device) {
            pro_keyboard_records read(model);
            pro_transfer::read_records(device, read);
            return read;
        },
        [this](const pro_keyboard_records &read) {
            m_tables = read.m_tables;
            m_factory_key_maps = read.m_factory_key_maps;
            m_macros = read.m_macros;
            m_color_state = read.m_color_state;
        });
}

void pro_keyboard_c::after_read_device_info()
{
    newer_keyboard_c::after_read_device_info();
    load_settings();
    mirror_colors();
    sync_macros();
    activate_driver_status(true);
}

// The macros of the keyboard join the user's list; one that had to be renamed for it goes back.
void pro_keyboard_c::sync_macros()
{
    QVector<macro_group_t> *list = m_owed.macro_list();
    bool is_renamed = false;
    for (int profile = 0; list && profile < profile_count; ++profile)
        visit_macros(profile, [&](const key_entry &, kaldor_macro_t &macro, char mode) {
            is_renamed |= macro.member_name[0] && sync_kb_macro_to_database(*list, macro, mode);
        });
    if (is_renamed)
        write_changes();
}

void pro_keyboard_c::write_changes()
{
    m_profile_report.write();
    m_worker.write([records = static_cast<const pro_keyboard_records &>(*this)](
                       device_link &device) { pro_transfer::write_changes(device, records); });
}

void pro_keyboard_c::activate_driver_status(bool active)
{
    write_log(QString("Send AP activate status = %1").arg(active) + (m_model.on_computer ? "" : "."));
    m_is_known = active;
    m_worker.run([active](device_link &device) {
        device.set_feature(driver_report(active));
        write_log("Send AP activate status finish.");
    });
    if (!active)
        return;
    write_log("Send device information to Vexlor Parl.");
    tell_partners();
}

device_worker::job pro_keyboard_c::farewell()
{
    if (!m_model.on_computer && !m_model.kaldor2)
        write_log("void kaldor_pro_base_device_c::before_release() ");
    return m_is_known ? set_features({driver_report(false)}) : device_worker::job();
}

void pro_keyboard_c::set_state(state_place at, quint8 value)
{
    if (m_state.isEmpty() || m_state.at(at) == char(value))
        return;
    m_state[at] = char(value);
    m_worker.run(set_features({m_state}));
}

void pro_keyboard_c::on_recviving_flipshift_lock_unlock(char value)
{
    if (value == 1)
        m_flip_shift.toggle_lock();
}

// With the display the keyboard goes dark.
void pro_keyboard_c::on_os_power_status(int state)
{
    enum { off = 0, dimmed = 2 };
    if (state == dimmed || std::exchange(m_is_dark, state == off) == (state == off))
        return;
    set_state(dark_at, m_is_dark);
    if (is_ready())
        m_light.apply();
}

// --- what the user does on the keyboard ---

key_place pro_keyboard_c::place_of(int wire, int layer) const
{
    const int id = m_model.key_on(wire - pro_transfer::first_wire);
    const key_row *key = m_model.keys.find(id);
    return {id, key && key->second && (!key->second_is_fn || layer == 2) ? 2 : 1};
}

void pro_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    constexpr int color_state = 0x11;
    if (bytes.size() != function_report_size)
        return;
    const function_report report{bytes, 0};
    if (report.function() != color_state || !m_model.has_color_state)
        return on_function_report(report);
    m_color_state = qint8(report.value());
    send_to_gui(MSC_GET_BACK_COLOR, write_all(m_color_state));
}

void pro_keyboard_c::on_effect_report(quint8 effect, quint8)
{
    if (effect == mode())
        return;
    follow_light(m_model.effect_at, effect);
    send_to_gui(MSC_GET_BACK_EFFECT, write_all(light_record()));
    m_light.apply();
}

// The effects that go across devices have one brightness for all of them. The same level is news, too, when
// it ends another colour state.
void pro_keyboard_c::on_brightness_report(quint8 level, bool is_up)
{
    constexpr int gathering_time = 50; // ms
    const bool ends_color_state = std::exchange(m_color_state, 1) != 1;
    if (mode() == orva && !m_model.brightness_step)
        m_turned = m_light.effects() ? levels().step_from(m_light.effects()->brightness(), is_up) : 0;
    else if (mode() == orva)
        m_turned += is_up ? m_model.brightness_step : -m_model.brightness_step;
    else if (level != light_value(m_model.level_at))
        follow_light(m_model.level_at, level);
    else if (!ends_color_state)
        return;
    if (!m_knob_timer.isActive())
        m_knob_timer.start(real_ms(gathering_time));
}

void pro_keyboard_c::tell_brightness()
{
    const int turned = std::exchange(m_turned, 0);
    if (mode() != orva)
        return send_to_gui(MSC_GET_BACK_LIGHT, write_all(light_record()));
    m_light.input().change_brightness(turned);
    if (m_model.tells_level)
        set_state(brightness_at, common_level());
}

// The keyboard has done it already.
void pro_keyboard_c::follow_light(int at, quint8 value)
{
    light_record()[at] = char(value);
    follow_record(m_worker, {m_model.tables[m_model.backlight].block, current_profile(), light_record()});
}

// --- light ---

quint8 pro_keyboard_c::common_level() const
{
    return m_light.effects() ? levels().level(m_light.effects()->brightness()) : 0;
}

void pro_keyboard_c::mirror_colors()
{
    for (int profile = 0; m_model.mirror_list && profile < profile_count; ++profile)
        list_colors(profile, *m_model.mirror_list, record_colors(profile));
}

light_plan pro_keyboard_c::plan()
{
    m_shown_mode = mode();
    if (m_is_dark)
        return {};
    mirror_colors();
    m_lit_keys.describe(m_light.face(), describe_keys());
    m_light.face().set_effect({.mode = mode(), .speed = light_value(m_model.speed_at)});
    write_log(QString(m_model.start_text).arg(mode()));
    const bool is_by_suite = m_light.effects() && mode() != fully_lit && mode() != color_wave;
    return {.is_by_suite = is_by_suite,
        .takes_frames = is_by_suite,
        .common_state = light_value(m_model.common_state_at),
        .zones = mode() == custom ? m_lit_keys.zones() : QVector<int>()};
}

lit_keys::description pro_keyboard_c::describe_keys()
{
    lit_keys::description keys = {
        .grid = m_model.grid,
        .zones = m_key_colors[current_profile()].value(0),
        .gradients = m_key_gradients[current_profile()],
    };
    // The effects that go across devices count the keys of all countries, and nothing else.
    const key_layout layout = m_model.lit_layout(m_region);
    for (const auto &[key, cell] : m_model.cells.toStdMap())
        if (mode() == orva ? key <= key_id::last_numbered : layout.find(key) != nullptr)
            keys.cells[key] = cell;
    const QMap<int, QColor> listed = listed_colors(current_profile());
    keys.colors = m_model.on_computer ? listed : record_colors(current_profile());
    for (const int key : m_model.theme_keys)
        if (listed.contains(key))
            keys.theme.append(listed[key]);
    return keys;
}

QMap<int, QColor> pro_keyboard_c::key_colors(const orva_device_base_c::zone_map &zones)
{
    const int brightness = mode() == orva ? 255 : levels().brightness(light_value(m_model.level_at));
    QMap<int, QColor> colors;
    for (const auto &[key, cell] : m_lit_keys.keys_in(zones, brightness).toStdMap())
        colors[key] = get_light(cell);
    return colors;
}

QByteArray pro_keyboard_c::compose(const orva_device_base_c::zone_map &zones)
{
    return m_model.frame_of(m_model.led_colors(key_colors(zones)));
}
