#pragma once

#include <QByteArray>

#include <map>

class monitor_device_i;

// A product that shows up as two devices, such as a mouse on its cable and its receiver.
enum class partner_role : quint8 {
    none,
    over, // takes the partner's place
    unless, // is served only when the partner is not there
};

// A device in firmware-update mode shows up under other ids.
enum class updating_mode : quint8 {
    none, // it is not served then
    served,
    served_if_alien, // only under another vendor's id
};

// What the monitor has to know about a product before, and apart from, its device class.
struct product_traits {
    int type = 0;

    int delay = 1500; // ms from the arrival to the device object
    int live_delay = 0; // the same when it was just plugged in; 0: no difference
    int partner = 0;
    partner_role role = partner_role::none;
    int partner_delay = 0; // ms until the partner is served after this one has gone; 0: it is not

    updating_mode updating = updating_mode::none;
    int settings_type = 0; // the product whose settings file it shares; 0: it has its own

    bool update_id_too = false; // the partner rule holds in firmware-update mode, too
    bool stays_while_updating = false; // a removal during a firmware update means nothing
    bool leaves_to_updater = false; // the device object goes when an update starts
    bool needs_audio_driver = false;

    bool newer_firmware_ok = false;
    int firmware_pair = 0; // the first of two products that are updated together
    bool resets_itself = false; // by its family's own way, not by the reset report
    bool keeps_profile_record = false; // the current profile is not written with report 5
    bool short_profile_record = false; // report 5 has three bytes
};

const product_traits &get_product_traits(int product_type); // defaults for a product that is not listed

// The feature report that returns a device to its factory settings.
QByteArray make_reset_report(int product_type);

// The device classes by product. Each family adds its own; the monitor makes devices from here.
class device_factories
{
public:
    using factory = monitor_device_i *(*)(int product_type);

    void add(std::initializer_list<int> product_types, factory make);
    monitor_device_i *make(int product_type) const; // null for a product without a device class

private:
    std::map<int, factory> m_factories;
};
