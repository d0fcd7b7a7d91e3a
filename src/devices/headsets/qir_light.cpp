#include "devices/headsets/qir_light.h"

#include "contracts/effect_setting.h"
#include "devices/headsets/headset_report.h"
#include "foundation/product_types.h"
#include "platform/clock.h"
#include "products/headsets/headset_on_cable.h"

namespace
{
bool tell(device_link &device, const QByteArray &command, int pause = 10)
{
    return device.write(headset_report(command)) && device.pause(pause);
}

bool set_software_lighting(device_link &device, bool is_on)
{
    return tell(device, bytes_of("fe020000") + char(is_on), 20);
}

// What a poll says depends on the state, so it is put together on the main thread.
bool no_question(device_link &)
{
    return true;
}
} // namespace

qir_light::qir_light(
    monitor_device_c &device, const qir_records &records, const wireless_link &link, bool has_dock)
    : m_device(device)
    , m_records(records)
    , m_link(link)
    , m_has_dock(has_dock)
    , m_is_on_cable(is_headset_on_cable(device.product_type()))
    , m_heartbeat(device, no_question,
          [this](bool) {
              if (m_device.is_ready() && !m_is_docked)
                  m_device.worker().run([](device_link &device) { tell(device, bytes_of("fe04")); });
          })
    , m_reminder(device, no_question,
          [this](bool) {
              m_device.worker().run([now = record()](device_link &device) { tell(device, now.mid(1)); });
          })
    , m_light(device, rules())
{
    orva_device_base_c &face = m_light.face();
    face.set_counts(5, 3);
    face.run_waves_over_columns();
    face.offer_effects({page_effect::orva});
    face.build_key_layout(-1, 3, 2);
    face.cell(-1, 1, 0)->enabled = false;
    for (quint8 led = 0; const QPoint place : {QPoint(0, 0), {2, 0}, {0, 1}, {1, 1}, {2, 1}})
        face.cell(-1, place.x(), place.y())->key_id = led++;

    m_waking.setSingleShot(true);
    m_waking.callOnTimeout([this] { wake_effect(); });
}

int qir_light::brightness() const
{
    return mode() == page_effect::orva && m_light.effects() ? m_light.effects()->brightness()
                                                            : qir::brightness.whole_in(record());
}

// The LEDs are far too blue and a little too green.
QByteArray qir_light::color_frame(const std::function<QColor(int led, int place)> &color_of) const
{
    const double green = m_is_on_cable ? 1 : 0.784, blue = m_is_on_cable ? 1 : 0.313;
    QByteArray frame = bytes_of("fe03").leftJustified(64, 0);
    for (int led = 0; led < (m_has_dock ? 5 : 2); ++led) {
        const int place = qir::place_of_led(led);
        const QColor color = color_of(led, place);
        const char bytes[] = {
            char(color.red()), char(int(color.green() * green)), char(int(color.blue() * blue))};
        frame.replace(4 + 3 * place, 3, bytes, 3);
    }
    return frame;
}

QByteArray qir_light::own_colors() const
{
    return color_frame([this](int, int place) {
        const auto byte = [&](int at) {
            return int(quint8(m_records.m_colors.at(m_device.current_profile()).at(4 * place + at)));
        };
        const int shine = byte(3) * quint8(record().at(qir::led_brightness.at + place));
        return QColor(byte(0) * shine / 65025, byte(1) * shine / 65025, byte(2) * shine / 65025);
    });
}

void qir_light::write()
{
    QByteArray record = this->record();
    qir::mode.put(record, mode());
    const bool is_own = mode() != page_effect::orva && m_link.is_linked() && !m_is_on_cable;
    m_device.worker().run([=, colors = own_colors(), mode = mode()](device_link &device) {
        device.bring("light", record, [&] { return tell(device, record.mid(1), 20); });
        device.bring("colors", record + colors, [&] {
            if (mode == page_effect::color_wave)
                return true;
            return (!is_own || set_software_lighting(device, true)) && tell(device, colors, 20)
                && (!is_own || set_software_lighting(device, false));
        });
    });
}

// The wave is not interrupted at the start; the record follows later, and again and again.
void qir_light::leave_own_wave()
{
    if (mode() != page_effect::color_wave)
        return;
    m_device.worker().run([record = record()](device_link &device) { device.assume("light", record); });
    m_reminder.start(6000);
}

light_rules qir_light::rules()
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
                         bool is_by_suite) { return !is_by_suite || set_software_lighting(device, true); },
        .streams = {{.compose = compose,
            .rest = 40, // after the pause that follows every report
            .send = [](device_link &device, const QByteArray &frame) { return tell(device, frame); }}},
        .waits_after_failure = true};
}

light_plan qir_light::plan(orva_device_base_c &face)
{
    face.set_effect({mode(), qir::speed.whole_in(record()), qir::brightness.whole_in(record())});
    const bool is_orva = mode() == page_effect::orva;
    is_orva ? m_heartbeat.start(1000) : m_heartbeat.stop();
    const bool is_by_suite = is_orva && m_link.is_linked();
    return {is_by_suite, is_by_suite};
}

void qir_light::set_waking(bool is_waking)
{
    is_waking ? m_waking.start(real_ms(5000)) : m_waking.stop();
}

// A headset that has just come to life takes no frames until it has been in another mode.
void qir_light::wake_effect()
{
    if (!m_device.is_ready() || !m_link.is_linked() || mode() != page_effect::orva)
        return;
    QByteArray steady = record();
    qir::mode.put(steady, page_effect::fully_lit);
    m_device.worker().run([steady, record = record()](device_link &device) {
        for (const auto &[one, is_by_suite] : {std::pair{steady, true}, {record, false}, {record, true}}) {
            tell(device, one.mid(1), 20);
            set_software_lighting(device, is_by_suite);
        }
    });
}
