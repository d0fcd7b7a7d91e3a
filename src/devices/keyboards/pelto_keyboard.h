#pragma once

#include "contracts/monitor_kernel.h"
#include "devices/base/device_face.h"
#include "devices/base/keyboard_device.h"
#include "devices/keyboards/pelto_link.h"
#include "products/keyboards/pelto_records.h"

#include <QSet>

// The Peltos. They hold one profile and know of no others: what the keyboard has when it arrives is taken for
// the profile in use, and another one is written when its turn comes. The protocol stands in pelto_link.h.
//
// The plain one says nothing by itself, so its typing is heard from the desktop. The FX has an event
// interface:
//
//     04 <0 profile, 1 light changed, 2 key down, 3 key up> <value> <value> 00
class pelto_keyboard_c final : public keyboard_device_c,
                               public device_face<hook_key_listener_i>,
                               private pelto_records
{
public:
    explicit pelto_keyboard_c(const pelto_model &model);

    bool follows_programs() override;
    void on_key_down(int usage) override { on_key(usage, true); }
    void on_key_up(int usage) override { on_key(usage, false); }

protected:
    void start_listening() override;
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void send_reset() override;

private:
    template <class Speak> auto job(Speak speak) const // with a pelto_link
    {
        return [speak, &model = m_model, events = m_events](device_link &device) {
            pelto_link link(device, model, *events);
            return speak(link);
        };
    }

    void take_profile(const pelto_profile &held);
    void take_macros(const pelto_profile &held);
    pelto_profile profile_in_use() const;
    void on_key(int key, bool is_down);

    const pelto_model &m_model;
    // Shared with the device's thread.
    const std::shared_ptr<hid_device *> m_events = std::make_shared<hid_device *>();
    int m_held_profile = 0;
    bool m_option = false;
    QSet<int> m_held_keys;
};
