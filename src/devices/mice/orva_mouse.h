#pragma once

#include "devices/mice/block_mouse.h"

// The Vask Orva has eleven LEDs, three rows of them on its sides. It reports every button that is pressed,
// for the effects that show its Flip-Shift keys.
class orva_mouse_c final : public block_mouse_c, public device_face<orva_snake_device_i>
{
public:
    explicit orva_mouse_c(const mouse_model &model);

    QVector<QPair<int, int>> snake_path(int) override;
    int snake_length(int) override { return 3; }

protected:
    void introduce() override { }
    void on_hid_report(const QByteArray &report) override;
    mouse_records as_held() const override; // its macros end with a sum

private:
    void on_buttons_report(quint16 pressed);
    void on_partner_key(const QByteArray &report);

    bool m_is_flip_shift_held = false; // for all devices
};
