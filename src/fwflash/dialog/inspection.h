#pragma once

#include "contracts/firmware_upgrade.h"
#include "devices/base/firmware_version.h"
#include "fwflash/updaters/routes.h"

// What is found out about a device before anybody may update it. All of this blocks.

struct inspection {
    enum verdict_t {
        no_device,
        not_on_cable,
        being_updated, // by another program
        device_closed,
        files_missing,
        updatable
    };

    update_target target;
    firmware_files files{0};
    verdict_t verdict = no_device;
    fw_info_t version; // zeros when the device does not tell
    bool wants_reset = false; // after the update, by the monitor

    bool is_factory() const { return files.value("Main/factory").toBool(); }
    QString factory_number() const { return files.value("Main/number").toString(); }
    QString factory_material() const { return files.value("Main/material").toString(); }
    bool is_due() const; // the installer updates it without asking
};

// The type decides between two audio chips. A device behind its receiver is not `direct`.
update_target choose_target(usb_address address, int type);
update_target find_again(const update_target &target); // it may have come back under other ids
inspection inspect(const update_target &target, bool direct, fwflash_mode mode);

// Updates, and leaves the notes for the monitor and the configuration program.
update_outcome update_and_leave_notes(const inspection &device, const update_context &context);

// Every device that can be offered, by the name that the user reads.
QMap<QString, update_target> list_devices();
