#include "lighting/controller/effect_controller.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/orva_effects.h"
#include "foundation/log.h"
#include "lighting/painters/painters.h"
#include "persistence/color_themes.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"

namespace
{
constexpr int key_event = 0;
constexpr char brightness_key[] = "OrvaBrightness";

using namespace orva_effect;

constexpr struct {
    int id;
    orva_effect_factory_fn create;
} effects[] = {
    {breath, create_breath},
    {blinking, create_blinking},
    {heartbeat, create_heartbeat},
    {fully_lit, create_fully_lit},
    {wave, create_wave},
    {heartbeat_from_front, create_heartbeat_from_front},
    {snake, create_snake},
    {no_effect, create_no_effect},
    {spreading_breath, create_spreading_breath},
    {heartbeat_from_middle, create_heartbeat_from_middle},
    {headset_wave, create_headset_wave},
    {cycle_fully_lit, create_cycle_fully_lit},
    {cycle_breathing, create_cycle_breathing},
    {cycle_heartbeat, create_cycle_heartbeat},
    {free_snake, create_free_snake},
    {fade, create_fade},
    {ripple, create_ripple},
    {heartbeat_from_sides, create_heartbeat_from_sides},
    {battery_indication, create_battery_indication},
    {vask_xp_zelvin, create_vask_xp_zelvin},
    {vask_xp_air_zelvin, create_vask_xp_air_zelvin},
};

void log_start(int step)
{
    write_log(QString("void orva_effect_ctrl_c::start_effect(orva_device_i *f_device) %1").arg(step), false);
}

int stored_brightness()
{
    qint32 brightness = 255;
    read_setting(suite_settings_path(), brightness_key, brightness);
    return brightness;
}
} // namespace

orva_effect_ctrl_c::orva_effect_ctrl_c()
    : m_themes(read_color_themes())
{
    for (const auto &[id, create] : effects)
        m_factories[id] = create;
    load_brightness();
}

void orva_effect_ctrl_c::register_effect_factory(orva_effect_factory_fn factory, int id)
{
    if (factory)
        m_factories[id] = factory;
}

std::unique_ptr<effect_painter> orva_effect_ctrl_c::create_painter(int id) const
{
    interface_i *made = m_factories.contains(id) ? m_factories[id]() : nullptr;
    return std::unique_ptr<effect_painter>(query<effect_painter>(made));
}

// --- one effect for the whole device ---

void orva_effect_ctrl_c::start_effect(orva_device_i *device)
{
    if (!device)
        return;
    log_start(0);
    stop_effect(device);
    log_start(1);
    const int id = device->effect_id();
    log_start(2);
    std::unique_ptr<effect_painter> painter = create_painter(id);
    if (!painter && id != spatial)
        return;
    log_start(3);
    if (painter) {
        effect_runner &runner = m_whole_devices.try_emplace(device, *device).first->second;
        log_start(4);
        runner.start(effect_runner::whole_device, std::move(painter));
    } else {
        if (!m_engine)
            m_engine.emplace();
        log_start(4);
        m_engine->set_brightness(m_brightness);
        m_engine->add(*device);
    }
    log_start(5);
}

void orva_effect_ctrl_c::stop_effect(orva_device_i *device)
{
    m_whole_devices.erase(device);
    if (m_engine)
        m_engine->remove(device);
}

void orva_effect_ctrl_c::refresh_effect(orva_device_i *device)
{
    if (m_whole_devices.contains(device))
        m_whole_devices.at(device).refresh(effect_runner::whole_device);
    else if (m_engine && m_engine->has(device))
        m_engine->set_brightness(m_brightness);
}

void orva_effect_ctrl_c::release_engine_devices()
{
    if (m_engine)
        m_engine->remove_all();
}

// With a key event the speed says whether the key is down.
void orva_effect_ctrl_c::send_effect_event(
    orva_device_i *device, int kind, const QColor *color, int speed, int value)
{
    if (m_whole_devices.contains(device) && kind == key_event)
        m_whole_devices.at(device).on_key(value, speed != 0);
    else if (m_engine)
        m_engine->send_event(device, kind, color ? *color : QColor(), speed, value);
}

// --- one effect for each zone ---

void orva_effect_ctrl_c::add_multi_effect(orva_device_i *device, int group)
{
    if (!device)
        return;
    if (auto painter = create_painter(device->mode_effect_id(device->effect_mode(group))))
        m_zoned_devices.try_emplace(device, *device).first->second.start(group, std::move(painter));
    else
        remove_multi_effect(device, group);
}

void orva_effect_ctrl_c::remove_multi_effect(orva_device_i *device, int group)
{
    const auto found = m_zoned_devices.find(device);
    if (found == m_zoned_devices.end())
        return;
    found->second.stop(group);
    if (found->second.is_empty())
        m_zoned_devices.erase(found);
}

void orva_effect_ctrl_c::update_multi_effect(orva_device_i *device, int group)
{
    if (!m_zoned_devices.contains(device) || !m_zoned_devices.at(device).refresh(group))
        add_multi_effect(device, group);
}

void orva_effect_ctrl_c::stop_multi_effects(orva_device_i *device)
{
    stop_effect(device);
    m_zoned_devices.erase(device);
}

// --- themes and brightness ---

QVector<QColor> orva_effect_ctrl_c::color_theme(int index)
{
    return m_themes.value(index & 15, {{255, 0, 0}, {255, 30, 0}, {249, 60, 0}});
}

void orva_effect_ctrl_c::load_brightness()
{
    m_brightness = stored_brightness();
    if (m_engine && !is_configuration_program())
        m_engine->set_brightness(m_brightness);
}

bool orva_effect_ctrl_c::save_brightness()
{
    if (stored_brightness() == m_brightness)
        return false;
    write_setting(suite_settings_path(), brightness_key, qint32(m_brightness));
    return true;
}

void orva_effect_ctrl_c::set_brightness(int brightness)
{
    m_brightness = std::max(brightness, 0);
    m_listeners.notify(&orva_effect_ctrl_listener_i::on_brightness_changed, m_brightness);
}
