#pragma once

#include "devices/base/device_worker.h"
#include "devices/base/product_table.h"
#include "devices/mice/mice.h"
#include "foundation/component_registry.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "products/mice/mouse_model.h"
#include "simulated/devices/block_mouse.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

// A wired mouse on the desk, and what the monitor makes of it.
template <class Twin = block_mouse> struct mouse_at_work {
    explicit mouse_at_work(const QByteArray &name, bool was_updated = false)
        : twin(find_simulated_model(name)->make(*find_simulated_model(name)))
        , hardware(static_cast<Twin &>(*twin))
        , model(*find_mouse_model(find_simulated_model(name)->type))
    {
        const QString settings = global_func_c::get_product_setting_name(model.type);
        QFile::remove(settings);
        QFile::remove(settings + ".unfinished");
        if (was_updated)
            write_setting(settings, "auto_reset", true);
        hardware.plug();
        start();
    }
    ~mouse_at_work() { device->stop_filter_thread(); }

    void start() // the first time, or as when the monitor starts again
    {
        if (device)
            device->stop_filter_thread();
        kernel.read = 0;
        device_factories factories;
        add_mice(factories);
        device.reset(factories.make(model.type));
        device->init(&kernel);
    }

    bool is_ready()
    {
        return QTest::qWaitFor([this] { return kernel.read == 1; }, 60000);
    }

    bool apply(const QByteArray &state)
    {
        const int before = kernel.applied;
        ipc_data_s record;
        record.command = CSC_APPLY_SETTINGS;
        record.set_text(pool.share("TEST", state));
        device->on_receiving_cmd(record);
        return QTest::qWaitFor([&] { return kernel.applied > before; }, 60000);
    }

    // The whole state with one record changed, as the configuration program sends it back.
    QByteArray with(const QByteArray &record, const QByteArray &changed) const
    {
        return kernel.sent(MSC_GET_ALL_DATA).last().replace(record, changed);
    }
    QByteArray with(const QByteArray &record, int at, int value) const
    {
        QByteArray changed = record;
        changed[at] = char(value);
        return with(record, changed);
    }

    void report(quint8 function, quint8 value, quint8 second = 0)
    {
        const char bytes[] = {3, 5, char(function), char(value), char(second)};
        hardware.send(QByteArray(bytes, sizeof bytes));
    }

    int written(quint8 report) const { return hardware.written(report).size(); }

    test_kernel kernel;
    share_memory_pool_c pool;
    std::unique_ptr<simulated_device> twin;
    Twin &hardware;
    const mouse_model &model;
    component_ptr<monitor_device_i> device;
};
