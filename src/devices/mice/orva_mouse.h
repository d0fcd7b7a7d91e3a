#pragma once

#include "devices/mice/lit_mouse.h"

// The Vask Orva has eleven LEDs, three rows of them on its sides. It reports every button that is pressed,
// for the effects that show its Flip-Shift keys.
class orva_mouse_c final : public lit_mouse_c, public orva_snake_device_i
{
public:
    explicit orva_mouse_c(const mouse_model &model);

    void *query_interface(const guid &id) override
    {
        return id == orva_snake_device_i::iid ? static_cast<orva_snake_device_i *>(this)
                                              : lit_mouse_c::query_interface(id);
    }
    void release() override { delete this; }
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
