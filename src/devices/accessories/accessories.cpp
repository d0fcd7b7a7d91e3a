#include "devices/accessories/accessories.h"

#include "devices/accessories/charging_dock.h"
#include "devices/accessories/orva_pad.h"
#include "devices/accessories/wicka_microphone.h"
#include "devices/base/product_table.h"
#include "foundation/product_types.h"

void add_accessories(device_factories &factories)
{
    factories.add({product::vask_xp_air_dock},
        [](int type) -> monitor_device_i * { return new charging_dock_c(type); });
    factories.add({product::orva_pad}, [](int type) -> monitor_device_i * { return new orva_pad_c(type); });
    factories.add({product::wicka_microphone},
        [](int type) -> monitor_device_i * { return new wicka_microphone_c(type); });
}
