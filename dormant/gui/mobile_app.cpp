#include "dormant/gui/mobile_app.h"

#include "foundation/product_types.h"
#include "gui/shell/control_center.h"

void show_mobile_app(control_center &center, bool is_shown)
{
    device_list devices = center.devices();
    if (is_shown)
        devices.connected += product::mobile_app;
    else
        devices.connected -= product::mobile_app;
    center.set_devices(devices);
}
