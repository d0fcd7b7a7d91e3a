#pragma once

#include "monitor/input/macro_player.h"
#include "persistence/macros.h"
#include "simulated/kernel_input.h"

#include <QtTest>

// A macro as devices keep it. Steps: "+04" presses, "-04" releases; each is followed by the delay.
inline QByteArray device_macro(int type, int loops, const QByteArray &steps, int delay = 0)
{
    QByteArray record(2002, '\0');
    const QByteArrayList keys = steps.split(' ');
    record[5] = char(loops);
    qToLittleEndian<quint16>(type << 12 | keys.size(), record.data() + 78);
    for (int i = 0; i < keys.size(); ++i) {
        record[80 + 4 * i] = char(keys[i].mid(1).toInt(nullptr, 16));
        record[81 + 4 * i] = keys[i][0] == '+' ? 1 : 2;
        qToLittleEndian<quint16>(delay, record.data() + 82 + 4 * i);
    }
    return record;
}

// The player with the real synthhid behind it, on a simulated kernel.
struct played_macros {
    simulated_uhid kernel;
    macro_player player;

    static monitor_device_i *device() { return reinterpret_cast<monitor_device_i *>(1); }
    void key(int key, int state, const QByteArray &macro)
    {
        player.on_macro_key(device(), key, state, macro);
    }

    // The player drops keys until the virtual device is there. The stop ends with the mouse's report.
    bool wait_until_ready()
    {
        const QByteArray probe = device_macro(MT_EXECUTE_WHILE_PRESSING, 1, "-04", 60000);
        const auto has_played = [&] {
            key(99, 0, probe);
            key(99, 1, probe);
            // A busy synthhid loses what it cannot queue, so the next probe gives this one time.
            return QTest::qWaitFor([&] { return !kernel.reports().isEmpty(); }, 200);
        };
        if (!QTest::qWaitFor(has_played, 60000))
            return false;
        key(98, 0,
            device_macro(MT_EXECUTE_ON_PRESS, 1, "+73 -73")); // behind all probes; no key of the desktop
        const auto is_through = [&] {
            const QVector<QByteArray> reports = kernel.reports();
            return reports.value(reports.size() - 2).contains('\x73');
        };
        return QTest::qWaitFor(is_through, 60000);
    }
};
