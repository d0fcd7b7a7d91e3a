#pragma once

#include "tests/devices/block_mouse.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

// A mouse on the desk and its device object in a monitor.
struct served_mouse {
    explicit served_mouse(int type, device_mood mood = device_mood::well, char firmware = 105)
        : hardware(type)
        , device(new block_mouse_device(type))
    {
        hardware.firmware = firmware;
        hardware.plug();
        hardware.set_mood(mood);
        device->init(&kernel);
    }
    ~served_mouse() { leave(); }

    void leave()
    {
        if (device)
            device->stop_filter_thread();
        device.reset();
    }

    bool is_ready()
    {
        return QTest::qWaitFor([this] { return device->is_ready(); }, 60000);
    }

    void command(quint32 command, const QByteArray &data = {})
    {
        ipc_data_s record;
        record.command = command;
        record.set_text(pool.share("TEST", data));
        device->on_receiving_cmd(record);
    }

    bool apply(const QByteArray &state)
    {
        const int before = kernel.applied;
        command(CSC_APPLY_SETTINGS, state);
        return QTest::qWaitFor([&] { return kernel.applied > before; }, 60000);
    }

    test_kernel kernel;
    share_memory_pool_c pool;
    simulated_block_mouse hardware;
    std::unique_ptr<block_mouse_device> device;
};
