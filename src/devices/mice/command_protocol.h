#pragma once

#include "contracts/profile_records.h"
#include "devices/base/device_link.h"
#include "devices/base/firmware_version.h"
#include "devices/base/life_cycle_log.h"
#include "products/mice/mouse_records.h"

class command_mouse_c;

// What a command mouse holds, as a job takes it along.
struct mouse_contents : mouse_records {
    QByteArray m_wireless;
    profile_setting_t m_profile;
    quint16 m_check_code = 0; // mouse and settings file hold the same settings when both have it; 0: none

    // After a read.
    bool m_is_to_be_saved = true;
    std::optional<int> m_level = {}; // of the battery

    const QByteArray &settings() const { return m_settings.at(m_profile.current); }
};

// What a question has brought to light.
struct mouse_status {
    std::optional<int> level = {}; // as the mouse counts it
    std::optional<bool> is_charging = {};
    std::optional<int> signal = {};
    std::optional<bool> is_linked = {};
};

struct receiver_check {
    std::optional<int> mouse_version = {}; // none while it is away
    bool needs_supported_mouse = false; // or it is not served
    bool is_faulty = false;
};

// How one kind of command mouse is spoken to. It keeps no state. Whatever takes a device_link runs on the
// device's thread, waits for the answers, and logs what fails.
class command_protocol
{
public:
    struct poll {
        mouse_status (*ask)(device_link &);
        int period; // ms
        bool is_asked_at_once = false;
        int times = -1; // without end
    };

    struct traits {
        life_cycle_log log = {};
        mouse_status (*ask_link)(device_link &) = nullptr; // of a receiver
        int link_period = 2000; // ms, once the mouse was read
        std::vector<poll> cable_polls = {};
        std::vector<poll> receiver_polls = {}; // while the mouse is there
        bool rests_with_display = false; // no questions for the link while that is off
        bool resets_after_update = false;
        bool tells_reset_end = false; // in a report of its own: see is_reset_end
        int dark_at = -1; // at this level of the battery and below it, a receiver sends no colours
        bool keeps_level_while_charging = false; // the mouse cannot measure it then
        const char *new_level_text = nullptr; // for the log
    };

    explicit command_protocol(traits own)
        : rules(std::move(own))
    {
    }
    virtual ~command_protocol() = default;

    const traits rules;

    // The settings. False when something is missing; the rest has happened.
    virtual bool read(device_link &, mouse_contents &) const = 0;
    // Only a mouse that may have been used elsewhere meanwhile needs this.
    virtual bool read_after_absence(device_link &, mouse_contents &) const { return false; }
    virtual bool write(device_link &, mouse_contents &) const = 0; // nothing when the mouse has it all
    virtual bool reset(device_link &) const = 0;
    virtual bool is_reset_end(const QByteArray & /* report */) const { return false; }
    virtual void after_reset(device_link &) const { }

    // The commands that would write all of it, by the names under which the link remembers them.
    virtual QMap<QByteArray, QByteArray> as_held(const mouse_contents &) const = 0;

    virtual receiver_check check_receiver(device_link &, const std::optional<fw_info_t> &) const
    {
        return {};
    }
    // With the product type of the receiver, which may be this device.
    virtual void pair(device_link &, int /* receiver */, bool /* is_this */) const { }
    virtual void greet(device_link &) const { } // after a read
    virtual void say_farewell(device_link &, const mouse_contents &, bool has_adapted_dpi) const = 0;

    virtual void switch_profile(device_link &, const mouse_contents &, bool from_device) const = 0;
    virtual QByteArray profile_news(const profile_setting_t &profile) const { return write_all(profile); }
    virtual bool hand_light_over(device_link &, bool /* is_by_suite */) const { return true; }
    // The colours are red, green and blue of each LED.
    virtual void send_colors(device_link &, const QByteArray &colors) const = 0;
    virtual void send_adapted_dpi(device_link &, const mouse_contents &) const { }
    virtual void send_stage(device_link &, const mouse_contents &) const { } // chosen on another device
    virtual bool takes_stage() const { return false; }

    // For the keys of other devices. Without a stage the mouse returns to its own.
    virtual void flip(device_link &, bool /* is_pressed */, bool /* is_own_key_held */) const { }
    virtual void toggle_flip_lock(device_link &) const { }
    virtual void lock_aim(device_link &, const mouse_contents &, std::optional<int> /* stage */) const { }

    // On the main thread: any input report, late answers too.
    virtual void hear(const QByteArray &report, command_mouse_c &mouse) const = 0;
};

constexpr int toggled_lock(int state) // one that is neither on nor off stays
{
    return state > 1 ? state : !state;
}

const command_protocol &melo_200_protocol();
const command_protocol &ror_avo_protocol();
const command_protocol &nuvo_sel_protocol();
const command_protocol &nuvo_air_protocol(int product_type);
