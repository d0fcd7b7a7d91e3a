#pragma once

#include "contracts/volume.h"
#include "devices/base/device_light.h"
#include "devices/keyboards/lit_keys.h"
#include "devices/keyboards/smart_key_panel.h"
#include "products/keyboards/mini_air_records.h"

// The lights of a Kaldor2 Mini Air. The keyboard runs the colour wave itself and keeps the colours of the
// fully lit mode; every other effect comes in frames. The strip of second LEDs repeats the colours of its
// keys, except where a smart function has something to show.
class mini_air_light final : device_face<os_power_status_listener_i>
{
public:
    mini_air_light(monitor_device_c &device, mini_air_records &records, std::function<bool()> is_linked);

    smart_key_panel &smart_keys() { return m_smart_keys; }
    orva_device_listener_c &input() { return m_light.input(); }
    int effect() const { return value(mini_air::effect_at); }

    void restore() { m_light.restore(); }
    void pause();
    void refresh(); // the keyboard has drawn over what the computer showed

    // What the user does on the keyboard.
    void step_effect(bool is_forward);
    void take_effect(quint8 effect, quint8 theme);
    void take_preset_color(quint8 number);
    void step_brightness(bool is_up);
    void take_brightness(quint8 level, bool is_up);
    void send_key_colors();

    device_worker::job farewell() const;

private:
    void on_os_power_status(int state) override;

    quint8 value(mini_air::backlight_place at) const
    {
        return m_records.light(m_device.current_profile(), at);
    }
    void set_value(mini_air::backlight_place at, quint8 value);
    void tell_gui(int command);
    void gather_brightness();
    void tell_brightness();
    void on_common_brightness(int brightness);

    light_plan plan();
    lit_keys::description describe_keys() const;
    device_worker::job announce_effect();
    device_worker::job keep_own_colors();
    QByteArray compose(const orva_device_base_c::zone_map &zones);
    smart_key_panel::rules rules_of_smart_keys();
    QVector<QColor> strip_colors() const;
    void show_strip();

    monitor_device_c &m_device;
    mini_air_records &m_records;
    const std::function<bool()> m_is_linked;
    lit_keys m_lit_keys{m_device};
    smart_key_panel m_smart_keys{m_device, mini_air::model(), rules_of_smart_keys()};
    frame_writer m_strip;
    device_light m_light;
    QVector<QColor> m_colors; // by LED, as last shown
    bool m_has_started = false;
    bool m_is_display_off = false;
    QTimer m_repeat; // of a light that has no frames of its own
    QTimer m_gathering; // of quick changes of the brightness
    int m_brightness_step = 0; // for the brightness of all devices
    std::optional<qint64> m_level_sent_at;
};
