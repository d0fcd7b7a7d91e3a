#include "lighting/spatial/engine.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"

constexpr int frame_period = 33; // ms

void orva_effect_c::init(const QString &layout_path, QVector<int> pids)
{
    const std::lock_guard lock(m_mutex);
    write_log("Orva effect init.", false);
    m_desk.load(layout_path);
    m_desk.init_devices(pids);
    m_scene.emplace(m_desk);
    write_log("Orva effect init finished.", false);
}

void orva_effect_c::update_pids(QVector<int> pids)
{
    QString list;
    for (const int pid : pids)
        list += " " + QString::number(pid, 16);
    write_log("Orva effect UpdatePIDs. PIDs :" + list, false);

    std::unique_lock lock(m_mutex);
    if (!m_scene) {
        lock.unlock();
        init(global_func_c::get_user_data_path() + "VEKDevices.json", pids);
        return;
    }
    m_desk.update_devices(pids);
    m_scene->on_devices_changed();
    if (m_is_running) { // a new device does not begin with a dark frame
        m_scene->step(now_ms(), m_speed);
        m_scene->show(m_lightness);
    }
    write_log("Orva effect UpdatePIDs finished.", false);
}

void orva_effect_c::start()
{
    write_log("Start Orva effect.", false);
    const std::lock_guard lock(m_mutex);
    if (m_scene && !std::exchange(m_is_running, true))
        m_thread = std::thread(&orva_effect_c::run, this);
}

void orva_effect_c::stop()
{
    write_log("Stop Orva effect.", false);
    std::unique_lock lock(m_mutex);
    m_is_running = false;
    std::thread thread = std::move(m_thread);
    lock.unlock();
    m_stopped.notify_all();
    if (thread.joinable()) {
        write_log("Stopping effect thread.", false);
        thread.join();
        write_log("Stop effect thread finished.", false);
    }
    write_log("Stop Orva effect finished.", false);
}

void orva_effect_c::run()
{
    write_log("Start EffectThread", false);
    std::unique_lock lock(m_mutex);
    while (m_is_running) {
        const qint64 begun = now_ms();
        m_scene->step(begun, m_speed);
        m_scene->show(m_lightness);
        const int rest = std::max(int(begun + frame_period - now_ms()), 1); // the callers get their turn
        m_stopped.wait_for(lock, std::chrono::milliseconds(real_ms(rest)), [this] { return !m_is_running; });
    }
    write_log("Stop EffectThread", false);
}

void orva_effect_c::input_event(
    quint8 kind, int value, int param, int pid, quint8 red, quint8 green, quint8 blue)
{
    const std::lock_guard lock(m_mutex);
    if (m_scene)
        m_scene->on_input(
            kind, value, quint8(param) != 0, pid, ColorF::from_bytes(red, green, blue), now_ms());
}

void orva_effect_c::set_speed(quint8 speed)
{
    const std::lock_guard lock(m_mutex);
    m_speed = speed;
}

void orva_effect_c::set_brightness(quint8 brightness)
{
    const std::lock_guard lock(m_mutex);
    m_lightness = brightness / 512.0f;
}

int orva_effect_c::get_led_data(int pid, quint8 *buffer, int length)
{
    const std::lock_guard lock(m_mutex);
    std::ranges::copy(m_desk.led_data(pid).leftJustified(std::max(length, 0), 0, true), buffer);
    return length;
}

QStringList orva_effect_c::led_map_text()
{
    const std::lock_guard lock(m_mutex);
    return m_desk.map_text();
}

QMap<int, QVector<QByteArray>> orva_effect_c::led_grids(QVector<int> pids)
{
    const std::lock_guard lock(m_mutex);
    QMap<int, QVector<QByteArray>> grids;
    for (const int pid : pids)
        grids[pid] = m_desk.grid_of(pid);
    return grids;
}

QList<int> orva_effect_c::led_enumeration(int pid)
{
    const std::lock_guard lock(m_mutex);
    return m_desk.led_numbers(pid);
}
