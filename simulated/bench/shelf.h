#pragma once

#include "simulated/simulated_device.h"

#include <QJsonValue>

#include <map>

// The simulated devices of a bench and what a person or a test does with them, in words:
//
//     list                        every device: name, product, plugged, buttons, lights and more
//     plug NAME [updating]        unplug NAME
//     press NAME BUTTON           release NAME BUTTON
//     send NAME HEX               an input report, id first
//     mood NAME MOOD [ANSWERS]    well, busy, failed, refusing, silent
//     log NAME                    what went over the cable: ms, direction, interface, report
class shelf
{
public:
    QJsonValue carry_out(const QString &line); // "ok", a list, or an object that names the error

private:
    simulated_device *find(const QString &name);
    QJsonValue list();

    std::map<QString, std::unique_ptr<simulated_device>> m_devices; // made when first asked for
};
