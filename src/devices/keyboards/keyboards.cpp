#include "devices/keyboards/keyboards.h"

#include "devices/base/product_table.h"
#include "devices/keyboards/core_keyboard.h"
#include "devices/keyboards/fenk_keyboard.h"
#include "devices/keyboards/kaldor2_keyboard.h"
#include "devices/keyboards/kaldor_keyboard.h"
#include "devices/keyboards/lidu_keyboard.h"
#include "devices/keyboards/marqen_keyboard.h"
#include "devices/keyboards/mini_air_keyboard.h"
#include "devices/keyboards/pelto_keyboard.h"
#include "devices/keyboards/pro_keyboard.h"
#include "devices/keyboards/tavo_force_keyboard.h"
#include "devices/keyboards/vambo_orva_keyboard.h"
#include "foundation/product_types.h"

namespace
{
template <class Keyboard> monitor_device_i *make(int type)
{
    return new Keyboard(*find_keyboard_model(type));
}
} // namespace

// Each family adds a line.
void add_keyboards(device_factories &factories)
{
    factories.add({product::vambo, product::tavo_plus}, make<table_keyboard_c>);
    factories.add({product::vambo_orva}, make<vambo_orva_keyboard_c>);
    factories.add({product::kaldor, product::kaldor_100_orva}, make<kaldor_keyboard_c>);
    factories.add({product::fenk_mk_fx}, make<fenk_keyboard_c>);
    factories.add({product::lidu_membrane}, make<lidu_keyboard_c>);
    factories.add({product::marqen}, make<marqen_keyboard_c>);
    factories.add({product::tavo_plus_force}, make<tavo_force_keyboard_c>);
    factories.add({product::kaldor_tkl_pro},
        [](int type) -> monitor_device_i * { return new pro_keyboard_c(*find_pro_keyboard_model(type)); });
    factories.add({product::kaldor2_max, product::kaldor2_mini}, [](int type) -> monitor_device_i * {
        return new kaldor2_keyboard_c(*find_pro_keyboard_model(type));
    });
    factories.add({product::teskor},
        [](int type) -> monitor_device_i * { return new core_keyboard_c(*find_pro_keyboard_model(type)); });
    factories.add({product::kaldor2_mini_air},
        [](int type) -> monitor_device_i * { return new mini_air_keyboard_c(type); });
    factories.add({product::pelto, product::pelto_fx},
        [](int type) -> monitor_device_i * { return new pelto_keyboard_c(*find_pelto_model(type)); });
}
