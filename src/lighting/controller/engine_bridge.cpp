#include "lighting/controller/engine_bridge.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "lighting/painters/painter.h"

#include <QFile>

namespace
{
constexpr int frame_period = 30; // ms
constexpr int bytes_per_led = 3;

// The two demo devices are no products.
int pid_of(int product_type)
{
    return product_type == 0xFFFE ? 0xFF00
        : product_type == 0xFFFD  ? 0xFF01
                                  : global_func_c::get_pid(product_type);
}

quint8 engine_kind_of(int device_kind)
{
    static const QMap<int, quint8> kinds = {{0, OIK_CLICK}, {1, OIK_CLICK}, {2, 3}, {3, 2}, {4, 7}, {5, 4},
        {6, OIK_DPI}, {12, OIK_FLIP_SHIFT}, {15, OIK_LIGHT_INPUT}};
    return kinds.value(device_kind);
}
} // namespace

engine_bridge::member::member(orva_device_i &device)
    : device(&device)
    , pid(pid_of(device.product_type()))
    , led_count(device.led_count())
    , keys(device.zone_keys(-1))
    , outlet(device)
{
}

engine_bridge::engine_bridge()
{
    m_timer.setTimerType(Qt::PreciseTimer);
    m_timer.callOnTimeout([this] {
        for (member &each : m_members)
            send_frame(each);
    });

    write_log("orva_thread_c::orva_thread_c()");
    const QString path = native_file_name(get_app_dir() + "OrvaEffect.dll");
    if (!QFile::exists(path)) {
        write_log(QString("Load %1 failed, can't find OrvaEffect.dll").arg(path));
        return;
    }
    m_library = std::make_unique<loaded_library>(path);
    if (!m_library->is_complete()) {
        write_log(QString("Load %1 failed, Error String : %2").arg(path, m_library->error()));
        return;
    }
    write_log(QString("load %1 success").arg(path));
    if (auto *create = m_library->function<orva_effect_i *(int)>("create_orva_effect"))
        m_engine = create(is_configuration_program() ? 1 : 2);
    write_log(m_engine ? "Create Orva Effect instance success!" : "Create Orva Effect instance failed!");
}

engine_bridge::~engine_bridge()
{
    if (!m_engine)
        return;
    write_log("void orva_thread_c::unload_orva_effect_dll()");
    if (auto *release = m_library->function<void()>("release_orva_effect"))
        release();
}

const engine_bridge::member *engine_bridge::find(const orva_device_i *device) const
{
    for (const member &each : m_members)
        if (each.device == device)
            return &each;
    return nullptr;
}

void engine_bridge::add(orva_device_i &device)
{
    if (!m_engine || has(&device))
        return;
    m_members.emplace_back(device);
    tell_members();
}

void engine_bridge::remove(const orva_device_i *device)
{
    if (m_members.remove_if([device](const member &each) { return each.device == device; }))
        tell_members();
}

void engine_bridge::remove_all()
{
    m_members.clear();
    tell_members();
}

// The engine rests while nobody looks.
void engine_bridge::tell_members()
{
    QVector<int> pids;
    for (const member &each : m_members)
        if (!pids.contains(each.pid))
            pids.append(each.pid);

    if (pids.isEmpty()) {
        if (m_timer.isActive())
            m_engine->stop();
        m_timer.stop();
        return;
    }
    if (std::exchange(m_is_engine_ready, true)) {
        m_engine->update_pids(pids);
    } else {
        write_log("orva_thread_c::init_fun_fp_1", false);
        m_engine->init("://resource/VEKDevices.json", pids);
        write_log("orva_thread_c::init_fun_fp_2", false);
    }
    if (!m_timer.isActive()) {
        write_log("orva_thread_c::bef start_fun_fp", false);
        m_engine->start();
        write_log("orva_thread_c::aft start_fun_fp", false);
        m_timer.start(real_ms(frame_period));
    }
}

void engine_bridge::set_brightness(int brightness)
{
    if (m_engine)
        m_engine->set_brightness(quint8(qBound(0, brightness, 255)));
}

void engine_bridge::send_event(
    const orva_device_i *device, int kind, const QColor &color, int speed, int value)
{
    if (const member *from = find(device))
        m_engine->input_event(engine_kind_of(kind), value, quint8(speed), from->pid, quint8(color.red()),
            quint8(color.green()), quint8(color.blue()));
}

// The engine counts a device's LEDs row by row.
void engine_bridge::send_frame(member &to)
{
    if (to.led_count <= 0)
        return;
    QVector<quint8> bytes(to.led_count * bytes_per_led);
    m_engine->get_led_data(to.pid, bytes.data(), bytes.size());
    const quint8 *led = bytes.cbegin();
    for (int y = 0, rows = to.keys.value(0).size(); y < rows; ++y)
        for (int x = 0; x < to.keys.size() && led != bytes.cend(); ++x)
            if (lighting_effect_t *cell = cell_at(to.keys, {x, y}); cell && cell->enabled) {
                set_color(*cell, qRgb(led[0], led[1], led[2]), alpha_of(*cell));
                led += bytes_per_led;
            }
    to.outlet.send({{-1, to.keys}});
}
