#pragma once

#include "contracts/partner_devices.h"
#include "foundation/product_types.h"
#include "kit/form_page.h"
#include "kit/local_kernel.h"

// A product of which a control needs next to nothing: its type, its page of favourites, its profile's keys.
class product_stub final : public local_kernel, public form_page
{
public:
    explicit product_stub(int type = product::none)
        : local_kernel(type)
        , form_page(favorites_page, 0)
    {
    }

    bool has_favorites_page = true;
    const void *key_record = nullptr;
    QList<ctrl_funcs_i *> favorites;
    QList<ctrl_funcs_i *> resets;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, product_function_page_i>(this, id);
    }
    void release() override { }
    product_function_page_i *find_page(int id) override
    {
        return id == favorites_page && has_favorites_page ? this : nullptr;
    }
    void add_favorite(ctrl_funcs_i *control) override { favorites.append(control); }
    void remove_favorite(ctrl_funcs_i *control) override { favorites.removeAll(control); }
    const void *key_parl_record(quint8, int) override { return key_record; }
    void reset_control(ctrl_funcs_i *control) override { resets.append(control); }

private:
    static constexpr int favorites_page = 4;

    QWidget *make_form() override { return nullptr; } // nobody shows it
};

// The product that knows the devices of the maker's other programs.
class partner_list final : public local_kernel, public parl_fx_kernel_i
{
public:
    explicit partner_list(const QVector<parl_device_info_t> &devices)
        : local_kernel(product::parl)
        , devices(devices)
    {
    }

    QVector<parl_device_info_t> devices;

    void *query_interface(const guid &id) override
    {
        return find_interface<product_kernel_i, parl_fx_kernel_i, listener_mgr_i>(this, id);
    }
    void release() override { }
    int device_count() override { return devices.size(); }
    quint16 device_pid(int index) override { return devices[index].product_id; }
    const parl_device_info_t *device_at(int index) override { return &devices[index]; }
    const parl_device_info_t *find_device(quint16 id) override
    {
        for (const parl_device_info_t &device : devices)
            if (device.product_id == id)
                return &device;
        return nullptr;
    }

    void tell_of_change(quint16 id)
    {
        m_listeners.notify(&parl_fx_kernel_listener_i::on_device_modified, id);
    }
};
