#pragma once

#include "foundation/interface.h"

#include <QtGlobal>

#pragma pack(push, 1)
// A device that another program of the maker shares with this one. Its name fills up to 20 characters and
// has no end then; copy the levels out before use: inside other records they lie at odd addresses.
struct parl_device_info_t {
    quint16 vendor_id;
    quint16 product_id;
    char16_t name[20];
    qint32 dpi_levels[5];
};

// What a key of one device does on others.
namespace partner_function
{
enum code : quint8 {
    all_flip_shift = 0x8C,
    all_flip_shift_lock = 0x8D,
    flip_shift = 0xF5,
    flip_shift_lock = 0xF6,
    lock_aim = 0xF7, // with the first DPI stage
    last_lock_aim = 0xFB,
};
}

// A key of one device that acts on another one.
struct parl_key_record_s {
    quint16 source_vendor_id;
    quint16 source_product_id;
    quint8 function; // see partner_function
    quint16 target_vendor_id;
    quint16 target_product_id;
    quint8 key_state; // 0 pressed
};
#pragma pack(pop)
static_assert(sizeof(parl_device_info_t) == 64 && sizeof(parl_key_record_s) == 10);

// The list of partner devices: another face of the product kernel of type 6, which also answers
// listener_mgr_i. Records stay valid until their device goes.
class parl_fx_kernel_i : public interface_i
{
public:
    static constexpr guid iid{"{DC52EB02-28BC-4A3A-AF55-0710A98BF869}"};

    virtual int device_count() = 0;
    virtual quint16 device_pid(int index) = 0;
    virtual const parl_device_info_t *device_at(int index) = 0;
    virtual const parl_device_info_t *find_device(quint16 product_id) = 0;
};

class parl_fx_kernel_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{BEF6D6E4-30A0-499D-939C-C3404EAF179C}"};

    virtual void on_device_added(quint16 product_id) = 0;
    virtual void on_device_removed(quint16 product_id) = 0;
    virtual void on_device_modified(quint16 product_id) = 0;
};
