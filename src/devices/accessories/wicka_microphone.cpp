#include "devices/accessories/wicka_microphone.h"

#include "contracts/effect_setting.h"
#include "foundation/product_types.h"
#include "foundation/system_helpers.h"
#include "platform/clock.h"

namespace
{
enum meaning { steady, breathing, streamed, power_off, power_on };

QByteArray make_report(meaning what, const QColor &color = Qt::black, int brightness = 255)
{
    int bits = what;
    for (const int channel : {color.red(), color.green(), color.blue()})
        bits = bits << 7 | (channel >> 1) * brightness / 255;
    return QByteArray("\x08\x80") + char(bits >> 16) + char(bits >> 8) + char(bits);
}

const QByteArray end_report = QByteArray(1, 8).leftJustified(5, 0);

void say(device_link &device, const QByteArray &report, int pause = 100)
{
    if (!device.write(report))
        device.note_miss();
    device.pause(pause);
}

light_rules::stream color_stream()
{
    return {.compose =
                [](const orva_device_base_c::zone_map &frame) {
                    return frame.isEmpty() ? QByteArray()
                                           : make_report(streamed, get_light(frame.last().value(0).value(0)));
                },
        .gap = 100,
        .send =
            [last_end = std::make_shared<qint64>(now_ms())](device_link &device, const QByteArray &frame) {
                say(device, frame);
                if (now_ms() - *last_end >= 300) {
                    say(device, end_report);
                    *last_end = now_ms();
                }
                return true;
            }};
}
} // namespace

wicka_microphone_c::wicka_microphone_c(int product_type)
    : computer_set_device_c(product_type)
    , m_light(*this,
          {.product_type = product::tobu_orva,
              .plan = [this](orva_device_base_c &face) { return plan(face); },
              .streams = {color_stream()}})
{
    add_fields(m_fields, *this);
    m_log.no_firmware = "void wicka_microphone_device_c::init() open_write_handle fail";
    m_light.face().build_key_layout(-1, 1, 1);
    m_light.face().offer_effects({page_effect::fully_lit, page_effect::blinking, page_effect::breathing,
        page_effect::heartbeat, page_effect::orva, page_effect::color_wave});
}

// The microphone has no firmware to compare. The maker's other lighting application takes it for itself.
void wicka_microphone_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    m_firmware.take(told);
    if (told)
        m_firmware.mark_in_order();
    end_check(told && !is_zirco_installed());
}

bool wicka_microphone_c::is_own_effect() const
{
    const int effect = byte(effect_at);
    return effect == page_effect::off || effect == page_effect::fully_lit || effect == page_effect::breathing;
}

void wicka_microphone_c::write_changes()
{
    const int effect = byte(effect_at);
    const QByteArray own = make_report(effect == page_effect::breathing ? breathing : steady, color(),
        effect == page_effect::off ? 0 : byte(brightness_at));
    m_light.pause();
    m_worker.run([own, is_own = is_own_effect(), is_apply = is_busy()](device_link &device) {
        if (is_apply)
            say(device, make_report(power_off));
        say(device, make_report(power_on));
        if (is_own) {
            say(device, own, 200);
            say(device, end_report);
        }
    });
}

device_worker::job wicka_microphone_c::farewell()
{
    if (!is_ready())
        return {};
    return [](device_link &device) {
        say(device, make_report(power_off));
        say(device, end_report);
    };
}

light_plan wicka_microphone_c::plan(orva_device_base_c &face)
{
    QColor dimmed = color();
    dimmed.setAlpha(byte(brightness_at));
    face.cell(-1, 0, 0)->color = to_image(dimmed);
    face.set_colors({color()});
    face.set_effect({byte(effect_at), byte(speed_at), byte(brightness_at)});
    return {.is_by_suite = !is_own_effect(), .takes_frames = !is_own_effect()};
}
