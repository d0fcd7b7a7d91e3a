#pragma once

#include "contracts/docking.h"
#include "devices/base/computer_set_device.h"
#include "devices/base/device_face.h"
#include "devices/base/device_light.h"
#include "products/accessories/dock_records.h"

// The dock of the Vask XP Air: four LEDs, which show a light of its own or what the mouse tells them. It
// holds one profile, and takes feature reports without an answer:
//
//     1  the suite is there (FF), the suite lights (FF)
//     2  the profile
//     3  a frame: red, green, blue and intensity of each LED
//     8  the time-out of newer firmware
class charging_dock_c final : public computer_set_device_c,
                              public device_face<vask_xp_air_docking_i>,
                              private dock_records
{
public:
    explicit charging_dock_c(int product_type);

    void activate_driver_status(bool active) override;
    bool get_dpi_levels(int *) override { return true; }

    bool set_sync_colors(const QVector<QColor> &colors) override;
    void send_sync_check(bool follows_mouse, int product_type) override;
    void on_vask_xp_air_disconnect() override;

private:
    void read_device_info() override;
    void write_changes() override;
    device_worker::job farewell() override;

    void search_pairing_device();
    void follow_mouse(int product_type); // 0: none
    bool needs_fed_effect() const { return m_firmware.info().mcu_ver <= 109; } // to show frames
    light_plan apply_lighting_mode(orva_device_base_c &face);

    vask_xp_air_mouse_i *m_mouse = nullptr;
    int m_followed = 0; // the product type of the mouse whose light it shows
    bool m_is_first_frame = false; // of that mouse
    device_light m_light;
    frame_writer m_mouse_frames;
};
