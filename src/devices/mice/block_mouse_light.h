#pragma once

#include "devices/base/device_light.h"
#include "products/mice/mouse_records.h"

// The light of a block mouse. In some modes the mouse lights itself. In the others report 14 hands its lights
// over to the suite, which sends their colours as frames:
//
//     0E 06 <the suite is there> <the suite lights> 00 FF
class block_mouse_light
{
public:
    // For a mouse with commands of its own, which gets the bare colours of each frame.
    struct commands {
        std::function<void(device_link &, const QByteArray &colors)> send;
        std::function<bool(device_link &, bool is_by_suite)> hand_over;
    };
    block_mouse_light(monitor_device_c &device, const mouse_model &model, const mouse_records &records,
        const button_numbers &buttons, const commands &own = {});

    static QByteArray lights_itself() { return QByteArray("\x0E\6\0\0\0\xFF", 6); } // the suite has gone
    void hand_back();
    void stop_effect();
    void take_again() { m_light.restore(); }

    void on_dpi_stage(int stage);
    void on_flip_shift(bool is_pressed, int side) { m_light.input().on_flip_shift(is_pressed, side); }

    // Tells the effect of the first button with the Flip-Shift function that was pressed or released.
    struct flip_shift_key {
        std::function<bool(int button)> is_one;
        std::function<int(int button)> side;
    };
    void on_buttons_changed(quint16 pressed, const flip_shift_key &keys);

    // The newer mice report a bit for each button, which is off while it is pressed. The wheel has none.
    static quint16 pressed_buttons(quint16 released, int count)
    {
        constexpr int wheel = 0b11000;
        return quint16(~released & ((1 << count) - 1) & ~wheel);
    }

private:
    struct place {
        int column;
        int row;
        int led; // that is there, or whose colour it takes
        bool is_led;
    };

    light_rules make_rules(const mouse_model &model, const button_numbers &buttons, const commands &own);
    void add_leds();
    light_plan plan();
    void describe_effect(int mode);
    QByteArray compose(const orva_device_base_c::zone_map &zones);
    quint8 setting(int at) const;
    quint8 light_value(int at) const; // in the light record, if there is one

    monitor_device_c &m_device;
    const light_layout &m_layout;
    const mouse_records &m_records;
    device_light m_light;
    QVector<place> m_places;
    quint16 m_pressed = 0;
};
