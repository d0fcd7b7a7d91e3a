#include "devices/headsets/headsets.h"

#include "devices/base/product_table.h"
#include "devices/headsets/ixu_air_headset.h"
#include "devices/headsets/qir_headset.h"
#include "devices/headsets/usb_headset.h"
#include "foundation/product_types.h"

template <class Headset> static monitor_device_i *make(int type)
{
    return new Headset(type);
}

void add_headsets(device_factories &factories)
{
    using namespace product;
    factories.add({tobu_orva}, make<usb_headset_c>);
    factories.add({ixu_air_headset, ixu_air_dongle}, make<ixu_air_headset_c>);
    factories.add({qir_max_air}, make<qir_headset_c>);
}
