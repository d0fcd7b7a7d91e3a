#include "devices/headsets/usb_headset.h"

#include "contracts/effect_setting.h"

using namespace main_setting;

usb_headset_c::usb_headset_c(int product_type)
    : sdk_headset_c(product_type)
    , m_light(*this,
          {.plan = [this](orva_device_base_c &face) { return plan(face); },
              .streams = {{.compose = [this](const auto &frame) { return compose(frame); },
                  .send = [](device_link &device, const QByteArray &frame) { return device.write(frame); }}},
              .start_delay = 0,
              .waits_after_failure = true})
{
    m_light.face().build_key_layout(-1, 1, 1);
    for (const auto &[mode, id] : {std::pair{9, 0x114}, {1, 0x514}, {3, 0x214}, {4, 0x414}})
        m_light.face().set_mode_effect_id(mode, id);
}

void usb_headset_c::show_steady(const QColor &color)
{
    m_worker.run([sdk = m_sdk, color](device_link &) {
        sdk(&vexlor_xear_i::set_led_color, color.red(), color.green(), color.blue());
    });
}

light_plan usb_headset_c::plan(orva_device_base_c &face)
{
    if (!m_sdk)
        return {};
    face.cell(-1, 0, 0)->color = to_image(color());
    face.set_colors({color()});
    face.set_effect({number(effect), number(speed), number(brightness)});
    const bool is_cycle = number(effect) == page_effect::color_cycle;
    log_product(product_type(), "Checking %1 illumination effect.");
    log_product(
        product_type(), is_cycle ? "Generating %1 color cycle datas." : "Writing %1 default led color.");
    log_product(product_type(), "%1 start effect = %2", {QString::number(number(effect))});
    if (is_cycle)
        m_worker.run([sdk = m_sdk, table = gradient_table(cycle_stops()),
                         period = std::max(11 - number(speed), 0) * 70 / 11 + 30](device_link &) {
            sdk(&vexlor_xear_i::set_led_color_cycle, table.constData(), table.size(), period);
        });
    else
        show_steady(color());
    return {!is_cycle, !is_cycle, quint8(number(common_state))};
}

QByteArray usb_headset_c::compose(const orva_device_base_c::zone_map &frame)
{
    lighting_effect_t cell = frame.value(-1).value(0).value(0);
    if (number(effect) != page_effect::fully_lit)
        return (QByteArray::fromHex("ff040000") + rgb(get_light(cell))).leftJustified(16, 0);

    // The LED would show these three paler than the screen does.
    static const QMap<QRgb, QRgb> corrections = {
        {0xFF2319FF, 0xFF0000FF}, {0xFF5A13FF, 0xFF1900FF}, {0xFF9D14FF, 0xFF3C00FF}};
    const QColor wanted = to_color(cell.color);
    QColor corrected(corrections.value(wanted.rgb(), wanted.rgb()));
    corrected.setAlpha(wanted.alpha());
    cell.color = to_image(corrected);
    show_steady(get_light(cell));
    return {};
}
