#pragma once

#include "contracts/gamepad.h"
#include "contracts/monitor_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/listener.h"
#include "monitor/input/gamepad_state.h"
#include "monitor/input/input_driver.h"
#include "platform/library.h"

#include <QTimer>

// Keeps a virtual gamepad plugged in while a device has gamepad functions, and feeds it.
class dinput_controller_c final : public QObject,
                                  public dinput_controller_i,
                                  public listener_i,
                                  public hook_key_listener_i
{
    Q_OBJECT
public:
    explicit dinput_controller_c(listener_mgr_i *keys); // who tells of the desktop's keys
    ~dinput_controller_c() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<dinput_controller_i, listener_i, hook_key_listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_mgr_released(listener_mgr_i *) override { m_key_source = nullptr; }

    void add_device(dinput_device_i *device) override;
    void remove_device(dinput_device_i *device) override;
    void on_device_report(dinput_device_i *device, const void *report, int length) override;
    void refresh_device(dinput_device_i *device) override;
    void on_key_down(int usage) override;
    void on_key_up(int usage) override;

signals:
    void vibration_changed(quint16 left, quint16 right); // as the game wants it

private:
    struct source {
        bool is_enabled = false;
        gamepad_state::report report = gamepad_state::resting;
    };

    void follow_devices();
    void plug_in();
    void wait_for_driver();
    void send_state();
    void on_vibration_timer();

    listener_mgr_i *m_key_source;
    input_driver m_driver = input_driver::for_gamepad();
    std::optional<loaded_library> m_library;
    component_ptr<vexlor_xinput_i> m_pad; // only while it is plugged in
    QMap<dinput_device_i *, source> m_sources;
    gamepad_keys m_keys;
    QSet<int> m_held_usages;
    QTimer m_install_timer;
    int m_tries_left = 0;
    QTimer m_vibration_timer;
    std::pair<short, short> m_vibration;
};
