#include "devices/mice/docked_light.h"

#include "contracts/effect_setting.h"
#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "foundation/log.h"
#include "platform/clock.h"

using namespace page_effect;

namespace
{
constexpr int first_led = 1, last_led = 5; // that are fitted
constexpr int leds_of_dock[] = {4, 2, 3, 5}; // of the mouse, whose colours the dock takes

// The wave goes on from the mouse to the dock, column by column.
struct wave_cell {
    QPoint cell;
    int led;
};
constexpr wave_cell wave_on_mouse[] = {{{0, 0}, 2}, {{0, 1}, 4}, {{1, 0}, 1}, {{1, 1}, 3}, {{1, 2}, 5}};
constexpr wave_cell wave_on_dock[] = {{{2, 0}, 1}, {{2, 1}, 0}, {{3, 0}, 2}, {{3, 1}, 3}};

constexpr int blink_steps = 6, blink_time = 500, blink_period = 20000;

QColor battery_color(int percent)
{
    return percent < 20 ? Qt::red : percent <= 50 ? Qt::yellow : percent <= 80 ? Qt::green : Qt::white;
}

QColor charge_color(int percent)
{
    return percent <= 10 ? Qt::red : percent <= 50 ? QColor(255, 50, 0) : Qt::green;
}

QColor with_alpha(QColor color, int alpha)
{
    color.setAlpha(alpha);
    return color;
}

QColor as_light(const QColor &color)
{
    const auto part = [&color](int value) { return (2 * value * color.alpha() + 255) / 510; };
    return QColor(part(color.red()), part(color.green()), part(color.blue()));
}

QColor color_in(const zone_grid &grid, QPoint cell)
{
    return to_color(grid.value(cell.x()).value(cell.y()).color);
}
} // namespace

docked_light::docked_light(const mouse_parts &mouse, bool &is_docked)
    : radio_light(mouse, 6, 3)
    , device_face(&mouse.device)
    , m_is_docked(is_docked)
{
    m_light.face().set_mode_effect_id(zelvin, orva_effect::vask_xp_air_zelvin);
    m_light.face().run_waves_over_columns();
    m_blink_timer.setSingleShot(true);
    m_blink_timer.callOnTimeout([this] { step_blink(); });
    m_charge_timer.callOnTimeout([this] { step_charge(); });

    monitor_device_c *device = &mouse.device;
    QObject *life = &m_blink_timer;
    QObject::connect(device, &monitor_device_c::became_ready, life,
        [=, this] { call_after(1000, life, [this] { find_dock(); }); });
    for (const auto change : {&monitor_device_c::apply_finished, &monitor_device_c::reset_finished,
             &monitor_device_c::profile_switched})
        QObject::connect(device, change, life, [this] { tell_dock(); });
    QObject::connect(device, &monitor_device_c::leaving, life, [this] {
        if (vask_xp_air_docking_i *dock = std::exchange(m_dock, nullptr))
            dock->on_vask_xp_air_disconnect();
    });
}

// --- the dock ---

void docked_light::find_dock()
{
    monitor_kernel_i *kernel = m_mouse.device.kernel();
    if (kernel)
        link(query<vask_xp_air_docking_i>(
            kernel->find_device_by_type(maker_vendor_id, product::vask_xp_air_dock)));
}

void docked_light::set_docking_kernel(vask_xp_air_docking_i *dock)
{
    write_log("vask_xp_air_base_device_c::set_docking_kernel");
    link(dock);
}

void docked_light::link(vask_xp_air_docking_i *dock)
{
    const bool is_change = std::exchange(m_dock, dock) != dock;
    m_is_docked = dock;
    follow_battery();
    tell_dock();
    if (is_change)
        m_light.restore();
    m_mouse.device.send_to_gui(MSC_DOCKING_STATE, write_all(m_is_docked));
}

void docked_light::tell_dock()
{
    if (m_dock)
        m_dock->send_sync_check(m_mouse.records.m_is_reachable && (is_synced() || m_charge_timer.isActive()),
            m_mouse.device.product_type());
}

void docked_light::on_sync_changed()
{
    m_light.restore();
    tell_dock();
}

void docked_light::on_link_changed()
{
    follow_battery();
    on_sync_changed();
}

// --- effects ---

light_plan docked_light::illumination_check()
{
    const int effect = setting(radio_setting::effect);
    if (is_synced() ? !m_dock && effect != orva : m_mouse.model.runs_itself(effect)) {
        const bool may_be_fed =
            is_synced() || (m_dock && effect != m_mouse.records.m_sync_lighting_effect[profile()]);
        return plan_for(false, may_be_fed ? std::optional(effect) : std::nullopt);
    }
    if (is_synced() && (effect == battery || effect <= fully_lit)) // frames are needed, whatever they show
        m_light.face().set_effect({breathing, setting(radio_setting::speed),
            effect == battery ? 255 : setting(radio_setting::brightness)});
    prepare_lighting_zones();
    light_plan plan = plan_for(true);
    plan.takes_frames |= is_synced();
    return plan;
}

void docked_light::prepare_lighting_zones()
{
    orva_device_base_c &face = m_light.face();
    for (auto &column : face.zone_keys(-1))
        for (lighting_effect_t &cell : column)
            cell.enabled = false;
    const auto light = [&face](QPoint at, const QColor &color) {
        lighting_effect_t &cell = *face.cell(-1, at.x(), at.y());
        cell.enabled = true;
        cell.color = to_image(color);
    };
    if (is_synced() && setting(radio_setting::effect) == color_wave) {
        for (const auto &[cell, led] : wave_on_mouse)
            light(cell, led_color(led));
        for (const auto &[cell, led] : wave_on_dock)
            light(cell, m_dock_colors[led]);
    } else {
        for (int led = first_led; led <= last_led; ++led)
            light({led, 0}, led_color(led));
    }
}

QByteArray docked_light::compose(const zone_map &zones)
{
    picture shown = paint(zones.value(-1));
    if (is_synced() && m_blink_step >= 0) {
        const QColor color = m_blink_step % 2 ? QColor(0, 0, 0, 0) : QColor(255, 0, 0, blink_brightness());
        std::fill(&shown.leds[first_led], &shown.leds[last_led + 1], color);
        shown.dock.fill(color);
    }
    if (m_dock && is_synced() && !m_charge_timer.isActive())
        m_dock->set_sync_colors(m_dock_colors = shown.dock);

    QByteArray frame;
    for (const QColor &color : std::as_const(shown.leds))
        frame.append(char(color.red())).append(char(color.green())).append(char(color.blue()));
    return frame;
}

docked_light::picture docked_light::paint(const zone_grid &grid) const
{
    const int effect = is_synced() ? setting(radio_setting::effect) : orva;
    if (effect == color_wave)
        return paint_wave(grid);

    picture shown;
    QVector<QColor> colors = shown.leds;
    for (int led = first_led; led <= last_led; ++led) {
        if (effect == battery) // on the cable it breathes
            colors[led] =
                with_alpha(battery_color(m_percent), is_receiver() ? 255 : color_in(grid, {1, 0}).alpha());
        else if (effect == off)
            colors[led] = QColor(0, 0, 0, 0);
        else
            colors[led] = effect == fully_lit ? led_color(led) : dimmed(grid, {led, 0});
        shown.leds[led] = effect == fully_lit ? colors[led] : as_light(colors[led]);
    }
    const bool is_one_color = m_mouse.records.m_custom_colors_enable[profile()] || effect == zelvin;
    for (int place = 0; place < shown.dock.size(); ++place)
        shown.dock[place] = colors[is_one_color ? first_led : leds_of_dock[place]];
    return shown;
}

docked_light::picture docked_light::paint_wave(const zone_grid &grid) const
{
    picture shown;
    for (const auto &[cell, led] : wave_on_mouse)
        shown.leds[led] = dimmed(grid, cell);
    for (const auto &[cell, place] : wave_on_dock)
        shown.dock[place] = dimmed(grid, cell);
    return shown;
}

QColor docked_light::dimmed(const zone_grid &grid, QPoint cell) const
{
    const QColor color = color_in(grid, cell);
    return with_alpha(
        color, (m_is_low ? blink_brightness() : setting(radio_setting::brightness)) * color.alpha() / 255);
}

int docked_light::blink_brightness() const
{
    return std::clamp(5 * setting(radio_setting::brightness), 30, 255);
}

// --- the battery ---

void docked_light::on_battery(int percent, bool is_charging)
{
    m_percent = percent;
    m_is_charging = is_charging;
    follow_battery();
    tell_dock();
}

void docked_light::follow_battery()
{
    const bool is_on_air = is_receiver() && m_mouse.records.m_is_reachable;
    m_is_low = is_on_air && !m_is_charging && m_percent < 10;
    if (!m_is_low) {
        m_blink_timer.stop();
        m_blink_step = -1;
    } else if (!m_blink_timer.isActive()) {
        step_blink();
    }

    if (!is_on_air || !m_is_charging || !m_dock) {
        m_charge_timer.stop();
        m_charge_step = 0;
    } else if (!m_charge_timer.isActive()) {
        m_charge_timer.start(real_ms(100));
    }
}

// The next frame of the running effect shows it.
void docked_light::step_blink()
{
    if (++m_blink_step == blink_steps)
        m_blink_step = -1;
    m_blink_timer.start(real_ms(m_blink_step < 0 ? blink_period - blink_steps * blink_time : blink_time));
}

// The light breathes until the mouse is nearly full: the level goes from 21 down to 0, and from 1 up to 21.
void docked_light::step_charge()
{
    constexpr int highest = 21, nearly_full = 90;
    if (!m_dock || m_mouse.device.is_busy())
        return;
    const int level = std::abs(highest - m_charge_step);
    m_charge_step = (m_charge_step + 1) % (2 * highest + 1);
    m_dock_colors.fill(with_alpha(charge_color(m_percent), m_percent < nearly_full ? 12 * level : 255));
    m_dock->set_sync_colors(m_dock_colors);
}
