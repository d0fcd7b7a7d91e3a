#include "devices/mice/mice.h"

#include "devices/base/product_table.h"
#include "devices/mice/block_mouse.h"
#include "devices/mice/brel_mouse.h"
#include "devices/mice/command_mouse.h"
#include "devices/mice/halm_orva_mouse.h"
#include "devices/mice/melo_mouse.h"
#include "devices/mice/nuvo_se_mouse.h"
#include "devices/mice/nuvo_ultra_mouse.h"
#include "devices/mice/orva_mouse.h"
#include "devices/mice/ostra_mouse.h"
#include "devices/mice/radio_mouse.h"
#include "devices/mice/vask_air_mouse.h"
#include "devices/mice/vask_pro_mouse.h"
#include "devices/mice/vask_xp_mouse.h"
#include "foundation/product_types.h"

namespace
{
template <class Mouse> monitor_device_i *make(int type)
{
    return new Mouse(*find_mouse_model(type));
}

template <const command_protocol &protocol()> monitor_device_i *make_command_mouse(int type)
{
    return new command_mouse_c(type, protocol());
}
} // namespace

// Each family adds a line.
void add_mice(device_factories &factories)
{
    using namespace product;
    factories.add({vask_nuvo_vizor, vask_emp, halm_gray, pesk}, make<block_mouse_c>);
    factories.add(
        {zinth_pro_air, vask_xp_air}, [](int type) -> monitor_device_i * { return new radio_mouse_c(type); });
    factories.add({ostra}, make<ostra_mouse_c>);
    factories.add({brel_black}, make<brel_mouse_c>);
    factories.add({halm_orva_black}, make<halm_orva_mouse_c>);
    factories.add({vask_orva}, make<orva_mouse_c>);
    factories.add({melo_100, rt100}, make<melo_mouse_c>);
    factories.add({vask_nuvo_ultra_icafe}, make<nuvo_ultra_mouse_c>);
    factories.add({vask_pro}, make<vask_pro_mouse_c>);
    factories.add({vask_xp}, make<vask_xp_mouse_c>);
    factories.add({vask_air}, make<vask_air_mouse_c>);
    factories.add({vask_nuvo_se}, make<nuvo_se_mouse_c>);
    factories.add({melo_200}, make_command_mouse<melo_200_protocol>);
    factories.add({vask_pro_air}, make_command_mouse<ror_avo_protocol>);
    factories.add({nuvo_sel}, make_command_mouse<nuvo_sel_protocol>);
    factories.add({nuvo_air},
        [](int type) -> monitor_device_i * { return new command_mouse_c(type, nuvo_air_protocol(type)); });
}
