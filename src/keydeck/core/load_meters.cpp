#include "keydeck/core/load_meters.h"

#include "foundation/log.h"
#include "keydeck/core/function_table.h"
#include "platform/clock.h"
#include "platform/machine_load.h"

load_meters::load_meters()
{
    m_timer.moveToThread(&m_thread);
    connect(&m_timer, &QTimer::timeout, &m_timer, [this] { read(); });
    connect(&m_thread, &QThread::finished, &m_timer, &QTimer::stop);
}

load_meters::~load_meters()
{
    m_thread.quit();
    m_thread.wait();
}

void load_meters::start(int function, const meter &meter)
{
    m_thread.start();
    QMetaObject::invokeMethod(&m_timer, [this, function, meter] {
        m_meters[function] = meter;
        m_values.erase(function);
        if (!m_timer.isActive())
            m_timer.start(real_ms(1000));
    });
}

void load_meters::stop(int function)
{
    QMetaObject::invokeMethod(&m_timer, [this, function] {
        m_meters.erase(function);
        if (m_meters.empty())
            m_timer.stop();
    });
}

void load_meters::read()
{
    std::map<int, int> values;
    for (const auto &[function, meter] : m_meters)
        values[function] = meter();
    if (std::exchange(m_values, values) != values)
        QMetaObject::invokeMethod(this, [this, values] {
            for (const auto &[function, value] : values)
                emit measured(function, value);
        });
}

load_meters::meter machine_meter(int function, int reading)
{
    if (function == SKF_CPU_USAGE)
        return [meter = std::make_shared<processor_meter>()] { return meter->read(); };
    if (function == SKF_RAM_USAGE)
        return [] { return memory_load(); };
    return [card = std::make_shared<std::optional<graphics_meter>>(), reading] {
        if (!*card && card->emplace().has_failed())
            write_log("GPU monitor start failed!");
        return reading == function_settings::temperature ? (*card)->temperature() : (*card)->load();
    };
}
