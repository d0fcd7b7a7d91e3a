#pragma once

#include <QString>

#include <optional>

struct usb_address {
    quint16 vendor = 0;
    quint16 product = 0;

    bool operator==(const usb_address &) const = default;
};

constexpr usb_address audio_chip_address = {0x0D8C, 0x0018}; // two headsets while their firmware is written

// A device as an update finds it.
struct update_target {
    int type = 0; // 0: none of the maker's products
    usb_address address;
    bool in_boot_loader = false;
};

// The one answer to "which product is this?". Both ids must be the product's, so that other makers' hardware
// is never taken for ours. The audio chip is asked through its HID path, which takes a moment.
update_target identify(usb_address address, const QString &path = {});

usb_address application_address(int type);
usb_address boot_loader_address(int type);

bool is_attached(usb_address address);
std::optional<update_target> find_device(int type); // in whichever mode it is now
QStringList find_hid_paths(usb_address address); // one for each collection
