#include "keydeck/core/load_meters.h"

#include "foundation/log.h"
#include "keydeck/core/function_table.h"
#include "platform/clock.h"
#include "platform/machine_load.h"

#include <QtConcurrentRun>

load_meters::load_meters()
{
    connect(&m_timer, &QTimer::timeout, this, &load_meters::read);
    connect(&m_reading, &QFutureWatcherBase::finished, this, [this] {
        for (const auto &[function, value] : m_reading.result())
            emit measured(function, value);
    });
}

void load_meters::start(int function, const meter &meter)
{
    m_meters[function] = meter;
    if (!m_timer.isActive())
        m_timer.start(real_ms(1000));
}

void load_meters::stop(int function)
{
    m_meters.erase(function);
    if (m_meters.empty())
        m_timer.stop();
}

void load_meters::read()
{
    if (m_reading.isRunning())
        return;
    m_reading.setFuture(QtConcurrent::run([meters = m_meters] {
        std::map<int, int> values;
        for (const auto &[function, meter] : meters)
            values[function] = meter();
        return values;
    }));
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
