#include "devices/mice/radio_light.h"

#include "contracts/effect_setting.h"
#include "devices/base/monitor_device.h"

radio_light::radio_light(const mouse_parts &mouse, int columns, int rows)
    : m_mouse(mouse)
    , m_light(mouse.device, make_rules())
{
    constexpr std::pair<int, int> effects[] = {
        {9, 0x0114}, {4, 0x0414}, {1, 0x0514}, {2, 0x0314}, {3, 0x0214}, {10, 0x0614}, {19, 0x1414}};
    orva_device_base_c &face = m_light.face();
    face.build_key_layout(-1, columns, rows);
    face.set_counts(mouse.model.leds, 3);
    for (const auto &[mode, effect] : effects)
        face.set_mode_effect_id(mode, effect);
}

light_rules radio_light::make_rules()
{
    const auto send = [session = m_mouse.session](device_link &, const QByteArray &frame) {
        session->library().call("UpdateLed", frame.constData());
        return true;
    };
    return {.product_type = m_mouse.model.light_type,
        .buttons = {.left = 0, .right = 2, .other = 1},
        .plan = [this](orva_device_base_c &) { return plan(); },
        .streams = {{.compose = [this](const zone_map &zones) { return compose(zones); },
            .rest = m_mouse.model.frame_gap,
            .send = send}}};
}

int radio_light::profile() const
{
    return m_mouse.device.current_profile();
}

int radio_light::setting(radio_setting::place at) const
{
    return quint8(m_mouse.records.m_settings[profile()][at]);
}

QColor radio_light::led_color(int led) const
{
    const QByteArray entry = m_mouse.records.m_settings[profile()].mid(radio_setting::led_at(led));
    return QColor(quint8(entry[2]), quint8(entry[3]), quint8(entry[4]), quint8(entry[1]));
}

light_plan radio_light::plan()
{
    using namespace radio_setting;
    QVector<QColor> colors;
    for (int led = 0; led < m_mouse.model.leds; ++led)
        colors.append(led_color(led).rgb());
    m_light.face().set_colors(colors);
    m_light.face().set_effect({setting(effect), setting(speed), setting(brightness)});

    light_plan plan = m_mouse.records.m_is_reachable ? illumination_check() : light_plan();
    plan.common_state = m_mouse.records.m_extras[profile()][radio_extra::common_light];
    return plan;
}

light_plan radio_light::plan_for(bool is_by_suite, std::optional<int> effect_to_tell) const
{
    return {.is_by_suite = is_by_suite,
        .takes_frames = setting(radio_setting::effect) == page_effect::orva,
        .hand_over = [=, session = m_mouse.session, profile = profile()](device_link &) {
            session->library().call("SetLedDirectControl", is_by_suite);
            if (effect_to_tell)
                session->library().call("SetLightEffect", profile, *effect_to_tell);
            return true;
        }};
}

light_plan radio_light::illumination_check()
{
    for (int led = 0; led < m_mouse.model.leds; ++led)
        m_light.face().cell(-1, led, 0)->color = to_image(led_color(led));
    return plan_for(!m_mouse.model.runs_itself(setting(radio_setting::effect)));
}

QByteArray radio_light::compose(const zone_map &zones)
{
    const zone_grid grid = zones.value(-1);
    QByteArray frame;
    for (const int column : {1, 0, 2, 3}) {
        const QColor color = to_color(grid.value(column).value(0).color);
        frame.append(char(color.red())).append(char(color.green())).append(char(color.blue()));
    }
    return frame;
}

void radio_light::on_dpi_stage(int stage)
{
    if (setting(radio_setting::effect) == page_effect::orva)
        m_light.flash_dpi_stage(stage);
}
