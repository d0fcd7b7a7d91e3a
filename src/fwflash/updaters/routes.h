#pragma once

#include "fwflash/updaters/updater.h"

#include <QStringList>

#include <optional>

// Which updater a product takes, and with which other device it is updated.

struct update_route {
    std::vector<int> types;
    updater_maker *make;
    quint16 boot_loader_vendor = maker_vendor_id;
    QStringList image_keys = {}; // of a product with several images, in its description
    bool restarts = false; // the device leaves the bus and comes back when it enters its boot loader
};
const update_route &find_route(int type);

// Two devices that only work together with the same firmware.
struct device_pair {
    struct member {
        int type;
        const char *prompt; // when it is missing
    };
    member first, second;
    bool partner_goes_first = false; // instead of the order above
    int attempts = 1; // for each; with more than one, the second has its turn whatever became of the first
    int pause_between = 0;
    bool (*is_ready)(int first, const update_context &) = nullptr; // if not, the user has to switch it off

    const member &partner_of(int type) const { return type == first.type ? second : first; }
};
std::optional<device_pair> find_pair(int type); // as its sibling has one, if need be

enum class update_outcome {
    done,
    bad_files, // no device was touched, as with the next two
    refused, // another program writes firmware, or the suite's programs are being exchanged
    switched_on, // the user has to switch the unit off first: see device_pair::is_ready
    failed
};

// One whole update, of both devices for a pair. Blocks. The monitor leaves the products alone meanwhile.
update_outcome run_update(const update_target &target, const update_context &context,
    updater_maker *make = nullptr); // another than that of the route
