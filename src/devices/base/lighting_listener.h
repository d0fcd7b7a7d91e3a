#pragma once

#include "contracts/lighting.h"
#include "devices/base/trigger_timer.h"
#include "foundation/share_memory.h"

#include <functional>

class monitor_kernel_i;

// How an effect counts the buttons of a mouse.
struct button_numbers {
    int left = 0;
    int right = 1;
    int other = 1;
};

// Tells the effect that runs on a device what its user does: keys, buttons, wheel steps. What is held down is
// told again every 100 ms. Also changes the brightness of all devices for a device that has keys for it.
//
// The device owns one and answers for it in query_interface. Without effects nothing happens.
class orva_device_listener_c final : public orva_device_listener_i, private trigger_timer_client_i
{
public:
    using profile_getter = std::function<int()>;
    orva_device_listener_c(
        interface_i &device, profile_getter current_profile, const button_numbers &buttons = {});
    Q_DISABLE_COPY(orva_device_listener_c)

    void change_brightness(int difference);
    void set_global_brightness(int brightness); // other devices are not told

    // What a device does itself when the global brightness changes.
    std::function<void(int brightness)> on_brightness;

    void *query_interface(const guid &id) override { return m_device.query_interface(id); }
    void release() override { m_device.release(); }
    void send_kind7_event(int value) override;
    void send_kind5_event(int value) override;
    void send_kind2_event() override;
    void on_key_state(int pressed, int key) override;
    void on_button_event(int pressed, int message) override; // as the device service names it
    void on_step_event(int step) override;
    void on_mouse_move(int, int) override { }
    void on_flip_shift(int state, int key) override;
    void set_brightness(int brightness) override;
    int current_profile_index() override { return m_current_profile(); }

private:
    struct held_key {
        int state = 0;
        bool is_held = false;
    };

    monitor_kernel_i *kernel() const;
    orva_effect_controller_i *effects() const;
    bool send(int kind, int speed, int value, const QColor &color = Qt::white);
    void hold(int state, int key);
    void on_trigger_event(quint64 key) override;

    interface_i &m_device;
    const profile_getter m_current_profile;
    const button_numbers m_buttons;
    trigger_timer_c m_timer;
    QMap<int, held_key> m_held; // by key
    share_memory_pool_c m_pool;
};
