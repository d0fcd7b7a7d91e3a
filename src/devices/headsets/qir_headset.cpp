#include "devices/headsets/qir_headset.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "contracts/volume.h"
#include "devices/headsets/headset_battery.h"
#include "devices/headsets/headset_report.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"

using namespace qir;

namespace
{
constexpr int apply_without_answer = 30; // a command of the configuration program

bool tell(device_link &device, const QByteArray &command, int pause = 10)
{
    return device.write(headset_report(command)) && device.pause(pause);
}

bool give_light_to_suite(device_link &device, bool is_on)
{
    return tell(device, bytes_of("fe020000") + char(is_on), 20);
}

void bring(device_link &device, const char *name, const QByteArray &command, int limit = 200)
{
    device.bring(name, command, [&] {
        if (ask_headset(device, command, limit))
            return true;
        write_log(QString("Set %1 step 2 failed").arg(name));
        return false;
    });
}

// While it charges, the headset's own level is of no use.
qint8 charging_level(int millivolts)
{
    return qint8(std::ranges::count_if(
        std::array{3820, 3920, 3980, 4000, 4200}, [=](int least) { return millivolts >= least; }));
}

int receiver_of(int type)
{
    return type == product::qir_max_air || type == product::qir_pro_air ? get_partner(type) : type;
}
} // namespace

qir_headset_c::qir_headset_c(int product_type)
    : computer_set_device_c(product_type)
    , m_receiver(receiver_of(product_type))
    , m_link(*this, rules_of_link())
    , m_power(*this, rules_of_battery())
    , m_battery_poll(
          *this,
          [](device_link &device) {
              return ask_headset(device, bytes_of("8a070601"), 100).value_or(QByteArray());
          },
          [this](const QByteArray &answer) { on_battery(answer); })
    , m_heartbeat(
          *this, [](device_link &device) { return tell(device, bytes_of("fe04")); }, [](bool) {})
    , m_light(*this, rules_of_light())
{
    add_fields(m_receiver, m_fields, *this);
    orva_device_base_c &face = m_light.face();
    face.set_counts(5, 3);
    face.set_aux_value(2);
    face.set_mode_effect_id(page_effect::orva, 0x0114);
    face.build_key_layout(-1, 3, 2);
    face.cell(-1, 1, 0)->enabled = false;
    for (quint8 led = 0; const QPoint place : {QPoint(0, 0), {2, 0}, {0, 1}, {1, 1}, {2, 1}})
        face.cell(-1, place.x(), place.y())->key_id = led++;

    m_effect_waking.setSingleShot(true);
    m_effect_waking.setInterval(real_ms(5000));
    m_effect_waking.callOnTimeout(this, [this] { wake_effect(); });
    connect(this, &monitor_device_c::settings_replaced, this, [this] {
        if (this->product_type() == product::qir_max_air_dock && !m_link.is_linked())
            write_light(); // the dock shines without its headset, too
    });
    on_command(apply_without_answer, [this](const QByteArray &data) {
        record_reader in(data);
        if (!is_ready() || is_busy() || !read_state(in))
            return;
        write_changes();
        m_light.apply();
        save_settings();
    });
}

bool qir_headset_c::is_dock() const
{
    return m_receiver == product::qir_max_air_dock;
}

QString qir_headset_c::headset_name() const
{
    return is_dock() ? "QIR MAX AIR" : "QIR PRO AIR";
}

qir_sound qir_headset_c::sound()
{
    return {query<waves_control_i>(kernel()), headset_name(), *this, current_profile()};
}

// The maker's other lighting application takes the dongle for itself.
void qir_headset_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    end_check(
        m_firmware.judge(told) && !(product_type() == product::qir_pro_air_dongle && is_zirco_installed()));
}

void qir_headset_c::start_serving()
{
    product_type() == m_receiver ? m_link.start() : wait_for_unit();
}

void qir_headset_c::read_device_info()
{
    m_worker.run(
        ask_headset_version, [this](std::optional<int> version) { m_link.note_unit_version(version); });
    computer_set_device_c::read_device_info();
}

void qir_headset_c::after_read_device_info()
{
    computer_set_device_c::after_read_device_info();
    m_battery_poll.ask_now();
}

void qir_headset_c::write_changes()
{
    sound().send_all();
    if (!m_link.is_linked())
        return;
    write_light();
    m_worker.run(
        [is_dock = is_dock(), tones = m_tones, sleeps = standby_on.in(m_wireless) != 0](device_link &device) {
            const QByteArray times = bytes_of(sleeps ? "0708" : "0000");
            bring(device, "standby", bytes_of("a1040660") + times);
            if (is_dock)
                bring(device, "dock standby", bytes_of("a1070660") + times);
            bring(device, "tone volume", bytes_of("a1070603") + tones[tone_volume.at], 2000);
            if (is_dock)
                bring(device, "voice prompt", bytes_of("b8070607") + tones[voice_prompt.at], 2000);
            bring(device, "right wheel enable", bytes_of("dd07060d00")); // the dial then only reports
        });
}

device_worker::job qir_headset_c::farewell()
{
    if (!m_link.is_linked())
        return {};
    return [](device_link &device) { ask_headset(device, bytes_of("dd07060d01"), 200); };
}

// --- link and battery ---

link_rules qir_headset_c::rules_of_link()
{
    const auto ask = [this, is_dock = is_dock()](device_link &device) -> std::optional<bool> {
        if (const auto pins = is_dock ? ask_headset(device, bytes_of("a1040658"), 100,
                                  [](const QByteArray &report) { return report[4] != 0x4F; })
                                      : std::nullopt) {
            const bool is_docked = pins->at(4);
            device.tell([this, is_docked] { on_dock(is_docked); });
            if (is_docked)
                return false;
        }
        const auto link = ask_headset(
            device, bytes_of("a104064f01"), 100, [](const QByteArray &report) { return report[4] == 0x4F; });
        return link ? std::optional(link->at(5) >= 5 && link->at(5) <= 7) : std::nullopt;
    };
    return {.ask = ask, .period = 1000, .on_change = [this](bool is_linked) { on_link(is_linked); }};
}

void qir_headset_c::on_link(bool is_linked)
{
    m_is_connected = is_linked;
    m_power.tell_gui();
    if (!is_linked)
        return m_battery_poll.stop();
    m_battery_poll.start(5000);
    m_effect_waking.start();
    if (!is_ready())
        return;
    m_worker.run([](device_link &device) { device.forget(); });
    write_changes();
    m_light.restore();
}

void qir_headset_c::on_dock(bool is_docked)
{
    if (std::exchange(m_is_docked, is_docked) == is_docked)
        return;
    write_log("Device's dock status is changed");
    m_is_charging = is_docked;
    m_power.close_popup();
    m_power.take({battery_percent(), is_docked});
}

void qir_headset_c::on_battery(const QByteArray &answer)
{
    if (!answer.startsWith(bytes_of("8a8306")))
        return write_log(answer.isEmpty() ? "Get battery step 2 failed." : "Battery response command error.");
    m_is_charging = answer[is_dock() ? 5 : 10] != 0;
    m_battery =
        m_is_charging ? charging_level(qFromLittleEndian<quint16>(answer.constData() + 6)) : qint8(answer[4]);
    m_power.take({battery_percent(), bool(m_is_charging)});
    m_is_charging || m_battery >= 3 ? m_power.close_popup() : m_power.fill_popup();
}

int qir_headset_c::minutes_left()
{
    constexpr int minutes[][5] = {{29, 37, 206, 495, 301}, {32, 24, 185, 489, 256}, {33, 35, 197, 455, 268},
        {31, 39, 185, 431, 278}, {34, 56, 154, 364, 188}}; // of each level, from dark to bright
    const int *row = minutes[(brightness.whole_in(light()) + 32) / 64];
    return m_battery < 0 || m_battery > 5 ? 255 : std::accumulate(row, row + m_battery, 0);
}

battery_rules qir_headset_c::rules_of_battery()
{
    return {.first = {},
        .news = [this] { return write_all(m_battery, m_is_connected, m_is_charging); },
        .wishes =
            [this] {
                return battery_wishes{icon_on.in(m_wireless) != 0,
                    popup_on.in(m_wireless) && m_is_connected && !m_is_docked ? 25 : -1};
            },
        .icon =
            [](const battery_state &battery) {
                if (battery.is_charging)
                    return headset_battery_icon("Charging", "Battery Charging");
                return headset_battery_icon(
                    battery.percent > 25 ? "Standard" : "Low_Battery", QString("%1%").arg(battery.percent));
            },
        .picture = QString("://image/Qir/%1_Tray-Battery-Notification.png").arg(headset_name()),
        .minutes_left = [this](int) { return minutes_left(); }};
}

// --- light ---

// The LEDs are far too blue and a little too green.
QByteArray qir_headset_c::color_frame(const std::function<QColor(int led, int place)> &color_of) const
{
    QByteArray frame = bytes_of("fe03").leftJustified(64, 0);
    for (int led = 0; led < (is_dock() ? 5 : 2); ++led) {
        const int place = led < 2 ? led : leds_in_group + led - 2;
        const QColor color = color_of(led, place);
        const char bytes[] = {
            char(color.red()), char(int(color.green() * 0.784)), char(int(color.blue() * 0.313))};
        frame.replace(4 + 3 * place, 3, bytes, 3);
    }
    return frame;
}

void qir_headset_c::write_light()
{
    const QByteArray colors = color_frame([this](int, int place) {
        const auto byte = [&](int at) {
            return int(quint8(m_colors.at(current_profile()).at(4 * place + at)));
        };
        const int shine = byte(3) * quint8(light().at(led_brightness.at + place));
        return QColor(byte(0) * shine / 65025, byte(1) * shine / 65025, byte(2) * shine / 65025);
    });
    m_worker.run([colors, record = light(), effect = mode.whole_in(light()), is_linked = m_link.is_linked()](
                     device_link &device) {
        device.bring("light", record.mid(1), [&] { return tell(device, record.mid(1), 20); });
        device.bring("colors", record + colors, [&] {
            if (effect == page_effect::color_wave)
                return true;
            const bool is_own = effect != page_effect::orva && is_linked;
            return (!is_own || give_light_to_suite(device, true)) && tell(device, colors, 20)
                && (!is_own || give_light_to_suite(device, false));
        });
    });
}

light_rules qir_headset_c::rules_of_light()
{
    const auto compose = [this](const orva_device_base_c::zone_map &frame) {
        QMap<int, QColor> leds;
        for (const auto &column : frame.value(-1))
            for (const lighting_effect_t &cell : column)
                if (cell.enabled)
                    leds[cell.key_id] = get_light(cell);
        return m_link.is_linked() ? color_frame([&](int led, int) { return leds.value(led, Qt::black); })
                                  : QByteArray();
    };
    return {.product_type = product::qir_max_air_dock,
        .plan = [this](orva_device_base_c &face) { return plan(face); },
        .hand_over = [](device_link &device,
                         bool is_by_suite) { return !is_by_suite || give_light_to_suite(device, true); },
        .streams = {{.compose = compose,
            .gap = 50,
            .send = [](device_link &device, const QByteArray &frame) { return tell(device, frame); }}},
        .waits_after_failure = true};
}

light_plan qir_headset_c::plan(orva_device_base_c &face)
{
    face.set_effect({mode.whole_in(light()), speed.whole_in(light()), brightness.whole_in(light())});
    const bool is_by_suite = mode.whole_in(light()) == page_effect::orva;
    is_by_suite ? m_heartbeat.start(1000) : m_heartbeat.stop();
    return {is_by_suite, is_by_suite};
}

// A headset that has just come to life takes no frames until it has been in another mode.
void qir_headset_c::wake_effect()
{
    if (!is_ready() || !m_link.is_linked() || mode.whole_in(light()) != page_effect::orva)
        return;
    QByteArray steady = light();
    mode.put(steady, page_effect::fully_lit);
    m_worker.run([steady, record = light()](device_link &device) {
        for (const auto &[one, is_by_suite] : {std::pair{steady, true}, {record, false}, {record, true}}) {
            tell(device, one.mid(1), 20);
            give_light_to_suite(device, is_by_suite);
        }
    });
}

// --- the dial ---

void qir_headset_c::on_hid_report(const QByteArray &report)
{
    if (report.size() < 5)
        return;
    if (report.startsWith(bytes_of("e00603")))
        report[4] == 1 ? m_effect_waking.start() : m_effect_waking.stop();
    else if (report.startsWith(bytes_of("e20603")) && is_ready() && (report[4] == 1 || report[4] == 2))
        turn_dial(report[4] == 1 ? 1 : -1);
}

void qir_headset_c::turn_dial(int steps)
{
    const int profile = current_profile(), target = dial_target.whole_in(m_dial.at(profile));
    if (!dial_on.in(m_dial.at(profile)))
        return;
    if (auto *desktop = query<volume_control_i>(kernel()); desktop && target == dial_microphone_volume) {
        const int volume = desktop->volume(VT_MICROPHONE);
        return desktop->set_volume(
            VT_MICROPHONE, volume == 0 && steps > 0 ? 10 : std::clamp(volume + 4 * steps, 0, 100));
    }
    const knob *turned = find_knob(target);
    if (!turned)
        return;
    QByteArray &record = (this->*turned->records)[profile];
    if (turned->on_at >= 0 && !record.at(turned->on_at))
        return;
    turned->value.put(
        record, std::clamp<double>(turned->value.in(record) + steps, turned->lowest, turned->highest));
    sound().send_knob(*turned, 50);
    send_to_gui(MSC_REFRESH_DATA_SETTINGS,
        write_all(qint32(profile), m_game.at(profile), m_keen_ear.at(profile), m_microphone.at(profile)));
    save_settings();
}
