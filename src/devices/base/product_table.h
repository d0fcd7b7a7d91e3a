#pragma once

#include "devices/base/version_query.h"

class monitor_device_i;

// A device in firmware-update mode shows up under other ids.
enum class updating_mode : quint8 {
    none, // it is not served then
    served,
    served_if_alien, // only under another vendor's id
};

// With which firmware a device is read and set. The suite supports one version of each.
enum class firmware_rule : quint8 { supported, or_newer, any };

// What monitor and firmware updater know about products apart from their device class. The rows stand in
// mouse_rows.cpp, keyboard_rows.cpp and headset_rows.cpp; which products are a pair, in
// foundation/product_pairs.h.
struct product_traits {
    std::vector<int> types;

    version_query version = {};
    QByteArray reset_report = {}; // returns the device to its factory settings; empty: its class knows how
    bool has_input = true; // a collection for events, beside the one for settings
    firmware_rule firmware = firmware_rule::supported;
    bool shares_settings = false; // the file of its partner: see get_settings_owner in product_pairs.h

    int delay = 1500; // ms from the arrival to the device object
    int live_delay = 0; // the same when it was just plugged in; 0: no difference
    int partner_delay = 0; // ms until the partner is served after this one has gone; 0: it is not

    updating_mode updating = updating_mode::none;
    bool update_id_too = false; // it takes turns with its partner in firmware-update mode, too
    bool needs_audio_driver = false;
    bool has_japanese_keys = false; // the window draws its Japanese layout
};

const product_traits &get_product_traits(int product_type); // one without types for an unknown product

inline QByteArray make_reset_report(int product_type)
{
    return get_product_traits(product_type).reset_report;
}

// The device classes by product. Each family adds its own; the monitor makes devices from here.
class device_factories
{
public:
    using factory = monitor_device_i *(*)(int product_type);

    void add(std::vector<int> product_types, factory make);
    monitor_device_i *make(int product_type) const; // null for a product without a device class

private:
    struct row {
        std::vector<int> types;
        factory make;
    };
    std::vector<row> m_rows;
};
