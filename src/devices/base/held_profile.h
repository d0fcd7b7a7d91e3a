#pragma once

#include "devices/base/numbered_reports.h"

// For a device that holds only the profile in use. The settings file keeps all five and which one that is;
// they begin as a delivered file says.
class held_profile
{
public:
    held_profile(monitor_device_c &device, const char *key, const char *first_settings);

    bool is_new() const; // to this computer: the settings file knows no profiles of it
    void load_first_settings();
    void save_choice(); // only which profile is in use

    // Writes the records of the profile in use: all of them when the device holds another one, otherwise
    // those that differ.
    void bring(const device_record_list &records);

    void assume(int profile) { m_held = profile; } // the device holds this one
    bool is_current() const;

private:
    monitor_device_c &m_device;
    const char *const m_key;
    const char *const m_first_settings;
    int m_held = 0;
};
