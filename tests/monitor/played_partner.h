#pragma once

#include "contracts/partner_devices.h"
#include "platform/program_link.h"

#include <QtTest>

constexpr uint notices = 0xC000;
constexpr uint records = 74;
constexpr uint commands = 2025;
constexpr quint64 list_of_devices = 3 << 16 | 2025;

// The maker's other program.
class partner : public QObject
{
public:
    partner()
    {
        connect(&monitor, &program_link::received, this, [this](const link_message &message) {
            if (message.number == notices)
                notices_got += int(message.code);
            else
                records_got += message;
        });
    }

    void introduce() { QVERIFY(monitor.send({notices, 6, 1})); }

    program_link monitor{"Parl", "PlexaMonitor"};
    QVector<int> notices_got;
    QVector<link_message> records_got;
};
