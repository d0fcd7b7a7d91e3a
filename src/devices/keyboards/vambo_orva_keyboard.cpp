#include "devices/keyboards/vambo_orva_keyboard.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "devices/keyboards/frame_report.h"
#include "foundation/log.h"

namespace
{
using namespace page_effect;
using namespace vambo_zones;

constexpr int speed_at = 5;

// The colours that the dial steps through.
constexpr QRgb hues[] = {0xFF0000, 0xFF1C00, 0xFF3800, 0xFF5400, 0xFF7000, 0xFF8C00, 0xFFA800, 0xFFC400,
    0xFFE000, 0xFFFC00, 0xE8FF00, 0xCCFF00, 0xB0FF00, 0x94FF00, 0x78FF00, 0x5CFF00, 0x40FF00, 0x24FF00,
    0x08FF00, 0x00FF14, 0x00FF30, 0x00FF4C, 0x00FF68, 0x00FF84, 0x00FFA0, 0x00FFBC, 0x00FFD8, 0x00FFF4,
    0x00F0FF, 0x00D4FF, 0x00B8FF, 0x009CFF, 0x0080FF, 0x0048FF, 0x0010FF, 0x0C00FF, 0x2800FF, 0x4400FF,
    0x6000FF, 0x7C00FF, 0x9800FF, 0xD000FF, 0xEC00FF, 0xFF00F8, 0xFF00DC, 0xFF00A4, 0xFF0088, 0xFF0050,
    0xFF0034, 0xFF0018};

// The keys of each zone, by the codes with which the keyboard reports them.
const QVector<QVector<int>> zone_keys = {
    {127, 125, 134, 72, 133, 71, 7, 143, 248, 120, 142, 45, 121, 141, 77, 61},
    {15, 23, 31, 39, 64, 56, 48, 40, 112, 6, 5, 4, 128, 136, 3, 2, 1, 8, 16, 24, 78},
    {14, 22, 30, 38, 57, 17, 25, 49, 91, 75, 50, 51, 89, 90, 43, 67, 32, 94, 70, 101, 118},
    {13, 21, 29, 37, 33, 73, 102, 87, 68, 66, 98, 84, 99, 92, 107, 108, 100, 93, 53, 86, 69, 54, 85},
    {55, 62, 111, 47, 46, 110, 83, 82, 81, 80, 96, 88, 104},
    {126, 135, 138, 139, 116, 124, 132, 140, 115, 123, 131, 114, 122, 130, 137, 113, 129},
};

quint8 brightness_of(int level)
{
    return quint8(std::min(int(level * 11.08), 255));
}
} // namespace

vambo_orva_keyboard_c::vambo_orva_keyboard_c(const keyboard_model &model)
    : table_keyboard_c(model)
    , device_face<orva_snake_device_i>(this)
    , m_light(*this,
          {.plan = [this](orva_device_base_c &) { return plan(); },
              .streams = {{.compose = [this](const auto &zones) { return frame(zones); },
                  .gap = frame_report_gap,
                  .send = send_frame_report,
                  .repeats = true}}})
{
    m_light.face().offer_effects(
        {fully_lit, breathing, heartbeat, snake, color_breathing, color_heartbeat, orva, color_wave});
    m_light.face().run_waves_over_columns();
    m_light.face().set_counts(count, 3);
}

// --- light ---

light_plan vambo_orva_keyboard_c::plan()
{
    const int mode = light_value(m_model.light.effect_at);
    write_log(QString("vambo_orva_device_c::illumination_check 1 effect:%1").arg(mode));
    const bool is_by_suite = m_light.effects() && mode != fully_lit;
    light_plan plan = {.is_by_suite = is_by_suite,
        .takes_frames = is_by_suite,
        .common_state = light_value(selection_at),
        .announcement = light_owner_report(is_by_suite)};

    orva_device_base_c &face = m_light.face();
    face.zones().clear();
    face.build_key_layout(-1, count, 1);
    face.set_effect({mode, light_value(speed_at), brightness_of(light_value(m_model.light.level_at))});
    QVector<QColor> colors;
    for (int zone = 0; zone < count; ++zone) {
        const int at = red_at(zone);
        colors.append(QColor(light_value(at), light_value(at + 1), light_value(at + 2)));
        face.cell(-1, zone, 0)->color =
            to_image(QColor(light_value(at), light_value(at + 1), light_value(at + 2), light_value(at + 3)));
        if (mode != custom)
            continue;
        const auto &own = m_zone_settings[current_profile()][zone];
        face.build_key_layout(zone, 1, 1);
        face.cell(zone, 0, 0)->color = to_image(QColor(own.red, own.green, own.blue, own.alpha));
        face.set_effect({own.effect, own.speed, own.brightness}, zone);
        plan.zones.append(zone);
    }
    face.set_colors(colors);
    return plan;
}

// Zone -1 is the whole keyboard, with a column for each of its zones.
QByteArray vambo_orva_keyboard_c::frame(const orva_device_base_c::zone_map &zones) const
{
    QByteArray frame = empty_frame_report(24).replace(2, 2, "\xFF\xFF");
    for (int zone = 0; zone < count; ++zone) {
        const auto cells = zones.contains(-1) ? zones[-1].value(zone) : zones.value(zone).value(0);
        const QColor color = cells.isEmpty() ? Qt::black : get_light(cells.first());
        const char parts[] = {char(color.red()), char(color.green()), char(color.blue())};
        frame.replace(4 + 3 * zone, 3, parts, 3);
    }
    store_block_sum(frame.data(), 22);
    return frame;
}

// The snake runs off the keyboard at both ends.
QVector<QPair<int, int>> vambo_orva_keyboard_c::snake_path(int)
{
    QVector<QPair<int, int>> path;
    for (const int column : {5, 4, 3, 2, 1, 0, -1, -2, 0, 1, 2, 3, 4, 5, 6, 7})
        path.append({column, 0});
    return path;
}

void vambo_orva_keyboard_c::activate_driver_status(bool active)
{
    if (!active) {
        m_light.pause();
        m_worker.run(set_features({light_owner_report(false)}));
    }
    table_keyboard_c::activate_driver_status(active);
    if (active && !is_busy())
        m_light.restore();
}

QVector<QByteArray> vambo_orva_keyboard_c::farewell_reports()
{
    QVector<QByteArray> reports = table_keyboard_c::farewell_reports();
    if (is_ready())
        reports.prepend(light_owner_report(false));
    return reports;
}

// --- what the user does on the keyboard ---

void vambo_orva_keyboard_c::on_hid_report(const QByteArray &bytes)
{
    enum function : quint8 { level = 0x0C, typing = 0x19, dial = 0xCC, hue = 0xCF, flip_shift = 0xFD };
    if (bytes.size() != 5)
        return;
    const function_report report{bytes, 0};
    const quint8 value = report.value();
    switch (report.function()) {
    case level:
        return set_level(value);
    case hue:
        return set_hue(value);
    case typing:
        for (int zone = 0; zone < count; ++zone)
            if (zone_keys[zone].contains(value))
                m_light.input().on_key_state(report.state() == 1, zone);
        break;
    case dial:
        if (value == 1 || value == 0xFF)
            m_light.input().on_step_event(value == 1 ? 2 : -2);
        break;
    case flip_shift:
        m_light.input().on_flip_shift(value == 1, 0);
        break;
    }
    table_keyboard_c::on_hid_report(bytes);
}

void vambo_orva_keyboard_c::set_level(quint8 level)
{
    bool is_new = light_value(m_model.light.level_at) != level;
    light_record()[m_model.light.level_at] = char(level);
    for (vambo_orva_custom_mode_setting_t &zone : m_zone_settings[current_profile()])
        is_new |= std::exchange(zone.brightness, brightness_of(level)) != brightness_of(level);
    if (is_new)
        follow_light(MSC_GET_BACK_LIGHT);
}

void vambo_orva_keyboard_c::set_hue(quint8 index)
{
    if (index >= std::size(hues))
        return;
    const quint8 parts[] = {
        quint8(qRed(hues[index])), quint8(qGreen(hues[index])), quint8(qBlue(hues[index])), 255};
    for (int zone = 0; zone < count; ++zone) {
        auto &own = m_zone_settings[current_profile()][zone];
        own = {own.effect, parts[0], parts[1], parts[2], parts[3], own.speed, own.brightness};
        light_record().replace(
            red_at(zone), sizeof parts, reinterpret_cast<const char *>(parts), sizeof parts);
    }
    light_record()[selection_at] = char(light_value(selection_at) & ~theme_mode_bit);
    follow_light(MSC_GET_BACK_COLOR);
}

void vambo_orva_keyboard_c::tell_light_news(int command)
{
    if (command == MSC_GET_BACK_EFFECT) {
        m_light.apply();
        return table_keyboard_c::tell_light_news(command);
    }
    save_settings();
    m_light.refresh();
    send_to_gui(command, write_all(light_record(), m_zone_settings[current_profile()]));
}
