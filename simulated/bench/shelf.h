#pragma once

#include "simulated/kernel_input.h"
#include "simulated/programs.h"
#include "simulated/simulated_device.h"

#include <QJsonValue>

#include <map>

// The simulated devices and programs of a bench and what a person or a test does with them, in words:
//
//     list                        all of them: name, product, plugged; of those on the desk lights and more
//     plug NAME [updating]        unplug NAME
//     plug NAME outdated          with firmware 1.00
//     key NAME ID                 unkey NAME ID         a key or button of its look goes down and up
//     press NAME BUTTON           release NAME BUTTON
//     set NAME VALUE CONTROL      set vask_pro_dongle 10 Battery
//     send NAME HEX               an input report, id first
//     mood NAME MOOD [ANSWERS]    well, busy, failed, refusing, silent
//     log NAME                    what went over the cable: ms, direction, interface, report
//     gamepad                     what the virtual gamepad did: type, code, value
class shelf
{
public:
    QJsonValue carry_out(const QString &line); // "ok", a list, or an object that names the error

private:
    simulated_device *find(const QString &name);
    QJsonValue list();
    QJsonValue order_program(const simulated_program &program, const QString &verb, const QString &rest);

    simulated_uhid m_uhid; // for the macros that the monitor plays
    simulated_uinput m_uinput;
    std::map<QString, std::unique_ptr<simulated_device>> m_devices; // made when first asked for
    std::map<QString, std::unique_ptr<desk_item>> m_programs; // those that run
};
