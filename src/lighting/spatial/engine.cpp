#include "lighting/spatial/engine.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"

constexpr int frame_period = 33; // ms
constexpr int render_period = 34;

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
        m_effect_thread =
            std::thread(&orva_effect_c::repeat, this, "EffectThread", frame_period, [this](qint64 now) {
                m_scene->step(now, m_speed);
                m_scene->show(m_lightness);
            });
}

void orva_effect_c::start_render_thread()
{
    const std::lock_guard lock(m_mutex);
    if (m_is_running && !m_render_thread.joinable())
        m_render_thread = std::thread(&orva_effect_c::repeat, this, "RenderThread", render_period,
            [this](qint64) { m_scene->show(m_lightness); });
}

void orva_effect_c::stop()
{
    write_log("Stop Orva effect.", false);
    std::unique_lock lock(m_mutex);
    m_is_running = false;
    std::pair<QString, std::thread> threads[] = {
        {"effect", std::move(m_effect_thread)}, {"render", std::move(m_render_thread)}};
    lock.unlock();
    m_stopped.notify_all();
    for (auto &[name, thread] : threads)
        if (thread.joinable()) {
            write_log(QString("Stopping %1 thread.").arg(name), false);
            thread.join();
            write_log(QString("Stop %1 thread finished.").arg(name), false);
        }
    write_log("Stop Orva effect finished.", false);
}

void orva_effect_c::repeat(const QString &name, int period, const std::function<void(qint64)> &work)
{
    write_log("Start " + name, false);
    std::unique_lock lock(m_mutex);
    while (m_is_running) {
        const qint64 begun = now_ms();
        work(begun);
        const int rest = std::max(int(begun + period - now_ms()), 1); // the callers get their turn
        m_stopped.wait_for(lock, std::chrono::milliseconds(real_ms(rest)), [this] { return !m_is_running; });
    }
    write_log("Stop " + name, false);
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
