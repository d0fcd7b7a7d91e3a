#include "devices/keyboards/keyboards.h"

#include "devices/base/product_table.h"
#include "devices/keyboards/kaldor_keyboard.h"
#include "devices/keyboards/table_keyboard.h"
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
    factories.add({product::vambo}, make<table_keyboard_c>);
    factories.add(
        {product::kaldor_100_orva, product::kaldor_orva, product::kaldor_tkl}, make<kaldor_keyboard_c>);
}
