#include "devices/mice/mice.h"

#include "devices/base/product_table.h"
#include "devices/mice/block_mouse.h"
#include "devices/mice/brel_mouse.h"
#include "devices/mice/ostra_mouse.h"
#include "foundation/product_types.h"

namespace
{
template <class Mouse> monitor_device_i *make(int type)
{
    return new Mouse(*find_mouse_model(type));
}
} // namespace

// Each family adds a line.
void add_mice(device_factories &factories)
{
    using namespace product;
    factories.add({vask_nuvo_vizor, vask_emp, halm_gray, halm_white, halm_black, pesk}, make<block_mouse_c>);
    factories.add({ostra, ostra_stand}, make<ostra_mouse_c>);
    factories.add({brel_black, brel_white}, make<brel_mouse_c>);
}
