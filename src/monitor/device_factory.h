#pragma once

#include "contracts/monitor_device.h"
#include "foundation/component_registry.h"

// A device by its ids. A normal one starts in the background and then tells the kernel what it is; one in
// firmware-update mode is there at once.
struct device_identity {
    quint16 vendor_id = 0;
    quint16 product_id = 0;

    int type() const; // 0 when it is none of the maker's products, or one in update mode
    int updating_type() const; // the product that shows up under these ids while it is updated
    int any_type() const { return type() ? type() : updating_type(); }
    QString name() const;

    bool operator==(const device_identity &) const = default;
};

// Null for what the suite does not serve.
component_ptr<monitor_device_i> make_device(const device_identity &identity);

// Devices of the maker that belong to other programs. One that is neither here nor served is news for the
// log.
bool is_known_unsupported_pid(quint16 product_id);
