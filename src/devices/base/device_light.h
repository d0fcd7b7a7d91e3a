#pragma once

#include "devices/base/frame_writer.h"
#include "devices/base/lighting_device.h"
#include "devices/base/lighting_listener.h"

#include <list>

class monitor_device_c;

// What the profile in use wants of the light.
struct light_plan {
    bool is_by_suite = false; // otherwise the device runs the effect itself
    bool takes_frames = false; // the computed colours go to the device
    std::optional<quint8> common_state = {}; // bit 7: all devices are lit together; below it, how
    QVector<int> zones = {}; // that run an effect each; none: the whole device runs one
    QByteArray announcement = {}; // a feature report in place of the rules' hand_over
    std::function<bool(device_link &)> hand_over = {}; // or anything else in its place
};

struct light_rules {
    // A group of LEDs that gets its colours in frames of its own: a mouse's zones, a keyboard's keys.
    struct stream {
        std::function<QByteArray(const orva_device_base_c::zone_map &)> compose; // empty: nothing to show
        int gap = 30; // ms at least from the start of a frame to that of the next
        int rest = 0; // and from its end
        std::function<bool(device_link &, const QByteArray &frame)> send; // on the device's thread
        bool repeats = false; // a frame that looks like the last is sent, too
    };

    int product_type = 0; // by which effects know the device; 0: its own
    button_numbers buttons = {};

    // Also describes effect and colours on the face, where the effects read them when they start.
    std::function<light_plan(orva_device_base_c &face)> plan;

    // On the device's thread: tells the device who lights it; false when it has not heard. Some need no word.
    std::function<bool(device_link &, bool is_by_suite)> hand_over = {};

    std::vector<stream> streams = {};
    std::function<bool()> outlasts_profile = {}; // the effect goes on in the profile that is in use now
    int start_delay = 1000; // ms from the first read to the first light; -1: the device begins it
    bool waits_after_failure = false; // after a frame that failed, for the user's next change
};

// The light of a device. It answers for the lighting faces, starts or stops the effect whenever the profile
// or the settings have changed, and brings the frames to the device, except during an apply or a reset.
// The family describes its LEDs once, on face().
class device_light
{
public:
    device_light(monitor_device_c &device, light_rules rules);

    orva_device_base_c &face() { return m_face; }
    orva_device_listener_c &input() { return m_input; } // what the user does, for the effect
    orva_effect_controller_i *effects() const; // null without the module

    void apply(); // brings device and effects in line with the profile
    void refresh(); // the running effects take new colours and brightness, and go on
    void compose_again(); // the effect's last colours, when what the family adds to them has changed
    void pause(); // no frames until the next apply
    void restore(); // after a pause; nothing before the light has started

    void flash(const QColor &color); // for a moment, over the running effect
    void flash_dpi_stage(int stage); // in the usual colour of the stage

private:
    void show(const orva_device_base_c::zone_map &zones);
    void on_frame_failed();
    void start_effects();
    void stop_effects();

    monitor_device_c &m_device;
    const light_rules m_rules;
    orva_device_listener_c m_input;
    orva_device_base_c m_face;
    std::list<frame_writer> m_writers; // one for each stream
    QTimer m_start;
    std::optional<light_plan> m_plan; // once the light has started
    orva_device_base_c::zone_map m_last_zones; // of that plan
    bool m_is_new_plan = false; // its first frame is sent even if it looks like the last
};
