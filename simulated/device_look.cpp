#include "simulated/device_look.h"

QRectF device_look::body() const
{
    if (!layout.body.isEmpty())
        return layout.body.boundingRect();
    if (!layout.size.isEmpty())
        return {{}, layout.size};
    switch (shape) {
    case pad:
        return {0, 0, 16, 8};
    case headset:
        return {0, 0, 8, 8};
    case microphone:
        return {0, 0, 4, 8};
    case dock:
        return {0, 0, 6, 8};
    default:
        return {0, 0, 5, 2};
    }
}

device_look keyboard_look(const key_layout &layout)
{
    device_look look{device_look::keyboard, layout};
    for (const layout_key &key : layout.keys) {
        const QPointF middle = key.place.center();
        look.leds.push_back({{middle.x() / layout.size.width(), middle.y() / layout.size.height()}, key.id});
    }
    return look;
}

device_look mouse_look(const key_layout &layout, int leds)
{
    device_look look{device_look::mouse, layout};
    const bool has_wheel_light = leds > 1, has_logo = leds > 0;
    const int in_stripes = leds - has_wheel_light - has_logo, in_left = (in_stripes + 1) / 2;
    if (has_wheel_light)
        look.leds.push_back({{0.5, 0.2}});
    for (int i = 0; i < in_stripes; ++i)
        look.leds.push_back({{i < in_left ? 0.14 : 0.86, 0.52 + 0.3 * (i % in_left + 0.5) / in_left}});
    if (has_logo)
        look.leds.push_back({{0.5, 0.78}});
    return look;
}
