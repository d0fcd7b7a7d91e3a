#pragma once

#include "devices/base/frame_writer.h"
#include "devices/base/lighting_device.h"
#include "devices/base/lighting_listener.h"
#include "devices/mice/block_mouse.h"

// A block mouse with lights. In some modes it lights itself. In the others report 14 hands its lights over
// to the suite, which sends their colours as frames:
//
//     0E 06 <the suite is there> <the suite lights> 00 FF
class lit_mouse_c : public block_mouse_c
{
public:
    explicit lit_mouse_c(const mouse_model &model, const button_numbers &buttons = {0, 0, 0});

    void *query_interface(const guid &id) override;
    void stop_filter_thread() override;
    void activate_driver_status(bool active) override;

protected:
    void after_read_device_info() override;
    device_record_list device_records() override;
    void on_profile_id_changed(int profile, bool from_device) override;
    void before_device_apply() override { m_frames.pause(); }
    void after_device_apply() override { apply_lighting(); }
    void after_driver_reset() override;
    QVector<QByteArray> farewell_reports() override;
    bool set_dpi_stage(int stage) override;

    // Tells the effect of the first button with the Flip-Shift function that was pressed or released.
    struct flip_shift_key {
        std::function<bool(int button)> is_one;
        std::function<int(int button)> side;
    };
    void on_buttons_changed(quint16 pressed, const flip_shift_key &keys);

    orva_device_listener_c m_input;

private:
    struct place {
        int column;
        int row;
        int led; // that is there, or whose colour it takes
        bool is_led;
    };

    void add_leds();
    void apply_lighting(); // brings mouse and effects in line with the profile
    void describe_effect();
    void show_frame(const orva_device_base_c::zone_map &frame);
    void on_frame_failed();
    int light_mode() const;
    quint8 light_value(int at) const; // in the light record, if there is one
    bool is_lit_by_suite() const;
    bool wants_frames() const;
    QByteArray control_report(bool by_suite) const;
    orva_effect_controller_i *effects();

    orva_device_base_c m_light;
    QVector<place> m_places;
    frame_writer m_frames;
    bool m_is_lit = false; // once the lights were brought in line
    bool m_is_lit_anew = false;
    quint16 m_pressed = 0;
};
