#include "utility/function_controls/caps_lock_button.h"

#include "contracts/product_kernel.h"
#include "foundation/device_kind.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/menus.h"

#include <cstring>

static QString get_name(const parl_device_info_t &partner)
{
    char16_t name[sizeof(partner.name) / sizeof(char16_t) + 1] = {}; // a name that fills its field has no end
    memcpy(name, partner.name, sizeof(partner.name));
    return QString::fromUtf16(name);
}

caps_lock_button::caps_lock_button(product_kernel_i *product, setting<caps_lock_function> &shown)
    : m_product(product)
    , m_shown(shown)
{
    setObjectName("btn_drop_down");
    setFixedHeight(26);
    setProperty("look", "drop_down");
    setProperty("font_role", "EurostileHea 14");
    setProperty("elide_mode", Qt::ElideRight);
    m_shown.show_on(this, [this](const caps_lock_function &function) { show_function(function); });
    connect(this, &QPushButton::clicked, [this] { open_menu(); });
    attach_listener_to(get_parl_fx_kernel(), static_cast<listener_i *>(this));
    attach_to_host(this);
}

caps_lock_button::~caps_lock_button()
{
    close_menu(); // while it can still tell so
    detach_listener_from(get_parl_fx_kernel(), static_cast<listener_i *>(this));
}

// The menu

void caps_lock_button::open_menu()
{
    m_menu.reset(new standard_menu_c);
    m_menu->set_auto_width(false);
    query<standard_menu_i>(m_menu.get())->set_framed_header();
    query<listener_mgr_i>(m_menu.get())->attach_listener(this);

    m_menu->add_separator();
    add_entry(m_menu.get(), caps_lock_function::shift);
    add_partners(create_standard_menu(m_menu.get(), get_ui_text(650)));
    m_menu->add_separator();
    add_entry(m_menu.get(), caps_lock_function::caps_lock);
    add_entry(m_menu.get(), caps_lock_function::none);
    m_menu->popup_below(this);
}

void caps_lock_button::add_partners(menu_i *menu)
{
    add_entry(menu, caps_lock_function::keyboard_first);
    parl_fx_kernel_i *partners = get_parl_fx_kernel();
    if (!partners || !partners->device_count())
        return;
    menu->add_separator();
    for (int i = 0; i < partners->device_count(); ++i) {
        const parl_device_info_t *partner = partners->device_at(i);
        if (!partner || global_func_c::get_device_type(partner->product_id) != device_kind::mouse)
            continue;
        menu_i *functions = create_standard_menu(menu, "Vexlor Parl: " + get_name(*partner));
        add_entry(functions, caps_lock_function::partner_shift, partner);
        add_entry(functions, caps_lock_function::partner_shift_lock, partner);
        functions->add_separator();
        for (int level = 0; level < 5; ++level)
            add_entry(functions, caps_lock_function::partner_dpi + level, partner);
    }
}

void caps_lock_button::add_entry(menu_i *menu, int code, const parl_device_info_t *partner)
{
    const caps_lock_function function{code, partner ? partner->product_id : quint16(0)};
    menu_item_i *entry = create_btn_menu_item(menu, get_text(code, partner), code, 0,
        static_cast<menu_button_item_client_i *>(this), function.target);
    if (function == m_shown.value())
        entry->set_checked(true);
}

void caps_lock_button::clicked(menu_button_item_i *item)
{
    m_shown.edit({item->id(), quint16(query<menu_item_i>(item)->value())});
}

bool caps_lock_button::event(QEvent *event)
{
    if (event->type() == QEvent::UngrabMouse)
        close_menu();
    return elide_push_button_c::event(event);
}

void caps_lock_button::close_menu()
{
    if (m_menu && m_menu->is_open())
        m_menu->close_menu();
}

// The texts

void caps_lock_button::show_function(const caps_lock_function &function)
{
    parl_fx_kernel_i *partners = get_parl_fx_kernel();
    const parl_device_info_t *partner = partners ? partners->find_device(function.target) : nullptr;
    if (!partner && m_product) {
        // It is not connected now, but the profile remembers it.
        const void *record =
            m_product->key_parl_record(get_current_profile_index(), caps_lock_function::caps_lock);
        partner = record ? reinterpret_cast<const parl_device_info_t *>(static_cast<const char *>(record) + 1)
                         : nullptr;
    }
    setText(get_text(function.code, partner));
}

QString caps_lock_button::get_text(int code, const parl_device_info_t *partner) const
{
    switch (code) {
    case caps_lock_function::none:
        return get_ui_text(194);
    case caps_lock_function::caps_lock:
        return get_ui_text(652);
    case caps_lock_function::keyboard_first:
        return get_ui_text(165);
    case caps_lock_function::keyboard_second:
        return get_ui_text(166);
    case caps_lock_function::shift:
        return get_ui_text(164) + " "
            + (m_product ? global_func_c::get_disp_name(m_product->get_product_type()) : QString());
    }
    if (!partner)
        return {};
    if (code == caps_lock_function::partner_shift)
        return get_ui_text(164) + " " + get_name(*partner);
    if (code == caps_lock_function::partner_shift_lock)
        return get_ui_text(164) + " " + get_name(*partner) + " " + get_ui_text(651);
    const int level = code - caps_lock_function::partner_dpi;
    if (level < 0 || level > 4)
        return {};
    return get_ui_text(155) + " " + QString::number(partner->dpi_levels[level]) + " DPI";
}
