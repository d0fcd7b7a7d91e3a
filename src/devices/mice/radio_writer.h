#pragma once

#include "contracts/profile_records.h"
#include "devices/base/device_link.h"
#include "devices/mice/radio_library.h"
#include "products/mice/radio_records.h"

// Writes the records of a radio mouse, one call for each value, on the device's thread. It remembers what the
// mouse holds, so that an apply writes only what differs.
//
// Calls between SetBatchEnable(1) and (0) are a batch. The mouse keeps a profile once it has been told one
// more value outside the batch: its first button, or its DPI stage.
class radio_writer
{
public:
    radio_writer(const radio_library &library, const radio_model &model);

    void assume(const radio_records &records, const profile_setting_t &profiles); // the mouse holds these
    void forget(); // nobody knows what it holds
    void follow_stage(int profile, int stage); // the mouse has gone to it
    void follow_profile(int profile) { m_profiles.current = quint8(profile); }

    // Everything, inside the caller's batch.
    void apply_mouse_data(device_link &device, const radio_records &wanted, int profiles);
    bool write_changes(device_link &device, const radio_records &wanted, const profile_setting_t &profiles);

private:
    bool write_profile_choice(const profile_setting_t &wanted);
    void write_changed_macros(device_link &device, const radio_records &wanted, int profiles);
    bool write_changed_buttons(const radio_records &wanted, int profiles);
    void apply_main_settings(const radio_records &wanted, int profiles);
    void apply_wireless_settings(const radio_records &wanted);
    bool write_debounce(const radio_records &wanted);

    bool write_settings(const radio_records &wanted, int profile, bool is_first_time); // false: none differs
    void write_colors(const QByteArray &record, int profile, int count);
    bool write_button(const radio_records &wanted, int profile, int button);
    bool has_taken(const QVector<int> &buttons, const QByteArray &wanted, int profile) const;
    bool is_button_held(const radio_records &wanted, int profile, int button) const;
    void batch(bool is_open) { m_library.call("SetBatchEnable", is_open); }
    bool succeeded(int result, const char *what) const;

    const radio_library &m_library;
    const radio_model &m_model;
    radio_records m_held;
    profile_setting_t m_profiles = {.count = 0}; // of which the mouse holds the records; none when unknown
};
