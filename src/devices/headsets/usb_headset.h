#pragma once

#include "devices/base/device_light.h"
#include "devices/headsets/sdk_headset.h"

// Tobu Orva and Ixu on their cable. The SDK shows a steady colour and plays the colour cycle; the colours of
// all other effects go to the headset itself, as output report FF 04 00 00 red green blue.
class usb_headset_c final : public sdk_headset_c
{
public:
    explicit usb_headset_c(int product_type);

private:
    light_plan plan(orva_device_base_c &face);
    QByteArray compose(const orva_device_base_c::zone_map &frame);
    void show_steady(const QColor &color);

    device_light m_light;
};
