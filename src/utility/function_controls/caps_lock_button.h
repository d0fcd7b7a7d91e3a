#pragma once

#include "contracts/menus.h"
#include "contracts/partner_devices.h"
#include "foundation/component_registry.h"
#include "foundation/form_base.h"
#include "kit/eliding.h"
#include "kit/host.h"
#include "utility/function_controls/setting.h"

class product_kernel_i;

// What the key does, and on which device: 0 is the keyboard itself, others are partners.
struct caps_lock_function {
    enum : int {
        none = 0,
        caps_lock = 57,
        keyboard_first = 140,
        keyboard_second = 141,
        partner_shift = 245,
        partner_shift_lock = 246,
        partner_dpi = 247, // to 251, one for each level
        shift = 255,
    };
    int code = caps_lock;
    quint16 target = 1;

    bool operator==(const caps_lock_function &) const = default;
};

// Shows the function; its menu also offers what the partner devices can do.
class caps_lock_button final : public elide_push_button_c,
                               public form_base_c,
                               public menu_button_item_client_i,
                               public menu_listener_i,
                               public parl_fx_kernel_listener_i
{
public:
    caps_lock_button(product_kernel_i *product, setting<caps_lock_function> &shown);
    ~caps_lock_button() override;

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, language_listener_i, menu_button_item_client_i, menu_listener_i,
            parl_fx_kernel_listener_i>(this, id);
    }
    void release() override { delete this; }
    void retranslate() override { show_function(m_shown.value()); }

    void clicked(menu_button_item_i *item) override;
    void on_menu_shown(menu_i *) override { m_wheel_lock.set_locked(true); }
    void on_menu_closed(menu_i *) override { m_wheel_lock.set_locked(false); }

    // The menu is made anew each time it opens: what is open now is out of date.
    void on_device_added(quint16) override { close_menu(); }
    void on_device_removed(quint16) override { close_menu(); }
    void on_device_modified(quint16) override { close_menu(); }

protected:
    bool event(QEvent *event) override;

private:
    void open_menu();
    void close_menu();
    void add_entry(menu_i *menu, int code, const parl_device_info_t *partner = nullptr);
    void add_partners(menu_i *menu);
    void show_function(const caps_lock_function &function);
    QString get_text(int code, const parl_device_info_t *partner) const;

    product_kernel_i *const m_product;
    setting<caps_lock_function> &m_shown;
    component_ptr<menu_i> m_menu;
    page_wheel_lock m_wheel_lock;
};
