#pragma once

#include "simulated/device_look.h"

#include <QByteArray>

#include <functional>
#include <memory>
#include <vector>

class boot_loader;
class simulated_device;

enum class report_kind { input, output, feature };

struct simulated_report {
    report_kind kind;
    quint8 id; // 0: the interface numbers its reports not at all
    int size; // with the id byte
};

struct simulated_collection {
    quint16 usage_page;
    quint16 usage;
    std::vector<simulated_report> reports;
};

using simulated_interface = std::vector<simulated_collection>; // empty: not a HID interface
const simulated_interface serial_interface = {{0, 0, {}}}; // a serial port

bool is_serial(const simulated_interface &interface);

struct usb_ids {
    quint16 vendor = 0;
    quint16 product = 0;
};

// One row of the table of simulated devices.
struct simulated_model {
    const char *name; // how bench and tests call it
    int type = 0; // product type; its ids are those of the product list
    std::vector<simulated_interface> interfaces; // the place is the interface number
    std::vector<simulated_interface> updating_interfaces = {{{0xFF01, 1, {{report_kind::feature, 0, 65}}}}};
    quint16 release = 0x0100; // 0: the version of its firmware
    bool bluetooth = false;
    usb_ids ids = {}; // for a device that is in no list
    usb_ids updating_ids = {};
    QByteArray serial_number = {};
    QByteArray updating_serial_number = {};
    std::function<device_look()> look = {};
    std::function<std::unique_ptr<simulated_device>(const simulated_model &)> make =
        {}; // default: a plain memory
    std::unique_ptr<boot_loader> (*make_loader)(simulated_device &) = nullptr; // simulated_models() sets it
};

QByteArray report_descriptor_of(const simulated_interface &interface);

void load_products(); // the product list, unless the program has it already

// Every device that can be played.
const std::vector<simulated_model> &simulated_models();
const simulated_model *find_simulated_model(const QByteArray &name);
