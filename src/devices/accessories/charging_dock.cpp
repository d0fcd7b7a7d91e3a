#include "devices/accessories/charging_dock.h"

#include "contracts/effect_setting.h"
#include "contracts/monitor_kernel.h"
#include "foundation/log.h"
#include "platform/clock.h"

using namespace dock_setting;

namespace
{
constexpr int frame_gap = 40;

void log_step(const QString &text)
{
    write_log("void vask_xp_air_dock_device_c::" + text);
}

bool change_ap_diriect_ctrl_mode(device_link &device, bool is_lit_by_suite, bool is_suite_there)
{
    const char report[8] = {1, char(is_suite_there ? 0xFF : 0), char(is_lit_by_suite ? 0xFF : 0)};
    const bool is_sent = device.send_feature({report, sizeof report});
    log_step(QString("change_ap_diriect_ctrl_mode() %1 f_led_ctrl:%2 f_ap_active:%3")
                 .arg(is_sent ? report_done : report_failed)
                 .arg(is_lit_by_suite)
                 .arg(is_suite_there));
    return is_sent;
}

device_worker::job write_report(const char *step, const QByteArray &report)
{
    return [=](device_link &device) {
        const bool is_sent = device.send_feature(report);
        log_step(QString("%1() %2").arg(step).arg(is_sent ? report_done : report_failed));
        if (!is_sent)
            device.note_miss();
    };
}

QByteArray make_frame(const QVector<QColor> &colors)
{
    QByteArray frame(1, 3);
    for (const QColor &color : colors)
        for (const int part : {color.red(), color.green(), color.blue(), color.alpha()})
            frame.append(char(part));
    return frame;
}

// Effects know two zones, of two LEDs each.
QByteArray compose(const orva_device_base_c::zone_map &zones)
{
    const auto zone = [&zones](int number) { return to_color(zones.value(-1).value(number).value(0).color); };
    return make_frame({zone(0), zone(0), zone(1), zone(1)});
}

bool send_frame(device_link &device, const QByteArray &frame)
{
    device.send_feature(frame); // the next one mends a failure
    return true;
}
} // namespace

charging_dock_c::charging_dock_c(int product_type)
    : computer_set_device_c(product_type)
    , device_face(this)
    , m_light(*this,
          {.product_type = product::orva_pad,
              .plan = [this](orva_device_base_c &face) { return apply_lighting_mode(face); },
              .streams = {{.compose = compose, .rest = frame_gap, .send = send_frame}},
              .start_delay = -1})
    , m_mouse_frames(m_worker, {.rest = frame_gap, .send = send_frame})
{
    add_fields(m_fields, *this);
    orva_device_base_c &face = m_light.face();
    face.build_key_layout(-1, 2, 2);
    face.set_counts(2, 2);
    face.run_waves_over_columns();
    face.offer_effects({page_effect::orva});

    connect(this, &monitor_device_c::became_ready, this, [this] {
        call_after(1000, this, [this] {
            search_pairing_device();
            log_step(QString("timerEvent() m_mouse_kernel %1").arg(m_mouse ? "TRUE" : "FALSE"));
            if (!m_followed) // otherwise it shows the light of the mouse by now
                m_light.apply();
        });
    });
    connect(this, &monitor_device_c::leaving, this, [this] {
        if (vask_xp_air_mouse_i *mouse = std::exchange(m_mouse, nullptr))
            mouse->set_docking_kernel(nullptr);
    });
}

void charging_dock_c::read_device_info()
{
    constexpr int last_without_time_out = 112;
    m_info[version] = char(mcu_version());
    m_worker.run([record = m_settings.first()](device_link &device) mutable {
        log_step(QString("read_main_setting_data() %1").arg(device.get_feature(record)));
    });
    computer_set_device_c::read_device_info();
    if (mcu_version() > last_without_time_out)
        m_worker.run(write_report("write_timeout_setting", QByteArray::fromHex("08 01 ff 00")));
}

void charging_dock_c::write_changes()
{
    QByteArray record = m_settings.at(current_profile());
    if (m_followed && needs_fed_effect())
        for (int at = effect; at < record.size(); at += led_step)
            record[at] = page_effect::orva;
    m_worker.run(write_report("write_main_setting_data", record));
}

// After the computer has slept, the dock may light itself again.
void charging_dock_c::activate_driver_status(bool active)
{
    if (active)
        m_light.restore();
}

device_worker::job charging_dock_c::farewell()
{
    return [](device_link &device) { change_ap_diriect_ctrl_mode(device, false, false); };
}

light_plan charging_dock_c::apply_lighting_mode(orva_device_base_c &face)
{
    constexpr int own_effects = 0x8041F; // a bit for each
    const auto byte = [this](int at) { return quint8(m_settings.at(current_profile()).at(at)); };
    const auto color = [&byte](int at) { return QColor(byte(at), byte(at + 1), byte(at + 2)); };
    face.set_effect({byte(effect), byte(speed), byte(brightness)});
    face.set_colors({color(red), color(red + led_step)});

    const bool is_computed = byte(effect) > 31 || !(own_effects >> byte(effect) & 1);
    return {.is_by_suite = is_computed && !m_followed,
        .takes_frames = byte(effect) == page_effect::orva && !m_followed,
        .hand_over = [is_fed = is_computed || m_followed](
                         device_link &device) { return change_ap_diriect_ctrl_mode(device, is_fed, true); }};
}

// --- the mouse ---

void charging_dock_c::search_pairing_device()
{
    if (!m_mouse && kernel()) // or its receiver
        m_mouse =
            query<vask_xp_air_mouse_i>(kernel()->find_device_by_type(maker_vendor_id, product::vask_xp_air));
    if (m_mouse)
        m_mouse->set_docking_kernel(this);
    else
        write_log("vask_xp_air_dock_device_c::search_pairing_device NULL");
}

void charging_dock_c::send_sync_check(bool follows_mouse, int product_type)
{
    if (!m_mouse)
        search_pairing_device();
    const int followed = follows_mouse ? product_type : 0;
    if (followed == m_followed || !is_ready()) // a dock that is being read looks for the mouse afterwards
        return;
    log_step(
        QString("send_sync_check() 6 f_check: %1, product_type_e: %2").arg(follows_mouse).arg(product_type));
    follow_mouse(followed);
}

void charging_dock_c::on_vask_xp_air_disconnect()
{
    m_mouse = nullptr;
    log_step("on_vask_xp_air_disconnect() m_mouse_kernel FALSE");
    if (m_followed)
        follow_mouse(0);
}

void charging_dock_c::follow_mouse(int product_type)
{
    m_followed = product_type;
    m_is_first_frame = true;
    m_mouse_frames.pause();
    if (!is_ready())
        return;
    if (needs_fed_effect())
        write_changes();
    m_light.apply();
}

bool charging_dock_c::set_sync_colors(const QVector<QColor> &colors)
{
    if (colors.size() != leds)
        return false;
    if (m_followed && is_ready() && !is_busy()) {
        m_mouse_frames.show(make_frame(colors), m_is_first_frame);
        if (std::exchange(m_is_first_frame, false))
            m_mouse_frames.resume();
    }
    return true;
}
