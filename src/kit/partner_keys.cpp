#include "kit/partner_keys.h"

#include "contracts/partner_devices.h"
#include "kit/host.h"

static const parl_device_info_t *find_partner(quint16 product_id)
{
    parl_fx_kernel_i *partners = get_parl_fx_kernel();
    return partners && product_id ? partners->find_device(product_id) : nullptr;
}

parl_key_info_t make_partner_key(quint8 function, quint16 partner)
{
    parl_key_info_t key{.function = function};
    if (const parl_device_info_t *device = find_partner(partner)) {
        key.vendor_id = device->vendor_id;
        key.product_id = device->product_id;
        memcpy(key.reserved_5, device->name, sizeof device->name);
        follow_partner(key);
    }
    return key;
}

// In the key's record it lies at an odd address.
remembered_partner partner_of(const parl_key_info_t &key)
{
    remembered_partner partner;
    memcpy(&partner, key.reserved_5, sizeof partner);
    return partner;
}

bool follow_partner(parl_key_info_t &key)
{
    const parl_device_info_t *device = find_partner(key.product_id);
    quint8 *levels = key.reserved_5 + offsetof(remembered_partner, dpi_levels);
    if (!device || memcmp(levels, device->dpi_levels, sizeof device->dpi_levels) == 0)
        return false;
    memcpy(levels, device->dpi_levels, sizeof device->dpi_levels);
    return true;
}
