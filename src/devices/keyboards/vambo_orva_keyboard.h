#pragma once

#include "devices/base/device_light.h"
#include "devices/keyboards/table_keyboard.h"

// The Vambo with six coloured zones, side by side. It can only shine steadily by itself; every other effect
// comes in frames:
//
//     18 18 FF FF <red, green, blue of each zone> <sum>
//
// Its dial changes brightness, effect and colour, which the suite has to carry out.
class vambo_orva_keyboard_c final : public table_keyboard_c, public device_face<orva_snake_device_i>
{
public:
    explicit vambo_orva_keyboard_c(const keyboard_model &model);

    void activate_driver_status(bool active) override;
    QVector<QPair<int, int>> snake_path(int) override;
    int snake_length(int) override { return 3; }

protected:
    void on_hid_report(const QByteArray &report) override;
    void tell_light_news(int command) override;
    QVector<QByteArray> farewell_reports() override;

private:
    light_plan plan();
    QByteArray frame(const orva_device_base_c::zone_map &zones) const;
    void set_level(quint8 level);
    void set_hue(quint8 index);

    device_light m_light;
};
