#pragma once

#include "devices/mice/radio_writer.h"

// All that is said to one radio mouse through the library. It belongs to the device's thread; jobs share it.
class radio_session
{
public:
    static constexpr quint16 no_marker = 0xFFFF; // as after a reset

    struct contents {
        radio_records records;
        profile_setting_t profiles;
        quint16 marker; // of the settings file; the mouse has the same while it holds those settings
    };

    radio_session(const radio_model &model, int product_type);

    radio_library &library() { return m_library; }
    radio_writer &writer() { return m_writer; }

    bool load_radio_library(); // false when it is missing

    // Whether the mouse can be spoken to. The first time that it can, the library is made ready for it.
    bool reach_mouse(const radio_listener &listener);
    bool is_answering() const;

    // Brings mouse and settings file into agreement. Nothing when the mouse was lost on the way.
    std::optional<contents> read_device_info(device_link &device, contents stored, bool is_stored);
    bool write_changes(device_link &device, const contents &wanted); // false: the next one writes everything

    bool switch_profile(int profile);
    void adjust_dpi(int profile, int dpi, bool stays);

private:
    bool read_mouse_data(device_link &device, contents &read);
    void push_mouse_data(device_link &device, const contents &stored, quint16 own_marker);

    const radio_model &m_model;
    const bool m_is_receiver;
    radio_library m_library;
    radio_writer m_writer;
    bool m_is_announced = false; // to the library
    bool m_is_initialized = false;
};
