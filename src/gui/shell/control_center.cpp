#include "gui/shell/control_center.h"

control_center::control_center() = default;
control_center::~control_center() = default;

QVector<int> control_center::known_products() const
{
    return {};
}

bool control_center::is_firmware_package_present(int) const
{
    return false;
}

void control_center::add_product(int) { }
void control_center::remove_product(int) { }
void control_center::send_command(quint32) { }
void control_center::send_command(quint32, qint16) { }
void control_center::send_to_monitor(product_kernel_i *, quint32, const QString &) { }
void control_center::send_to_monitor(quint16, quint32, const QString &) { }

void control_center::announce_current_product(product_kernel_i *previous)
{
    emit current_product_changed();
    m_listeners.notify(&ctrl_center_listener_i::on_current_product_changed, previous);
}

bool control_center::apply_all()
{
    return false;
}

common_data_mgr_i *control_center::get_common_data_mgr()
{
    return nullptr;
}

orva_effect_controller_i *control_center::get_effect_controller()
{
    return nullptr;
}

text_provider_i *control_center::get_text_table()
{
    return nullptr;
}

product_kernel_i *control_center::get_product_kernel(int)
{
    return nullptr;
}

product_kernel_i *control_center::get_current_product_kernel()
{
    return get_product_kernel(m_current_product);
}

QList<int> control_center::get_product_types()
{
    return {};
}

int control_center::get_current_profile()
{
    return 0;
}

QWidget *control_center::get_profile_slot_widget(quint8)
{
    return nullptr;
}

bool control_center::is_main_form_dark()
{
    return false;
}

void control_center::select_product(product_kernel_i *product)
{
    if (product)
        emit product_wanted(product->get_product_type());
}

void control_center::set_current_profile(quint8) { }
void control_center::set_main_form_dark(bool, bool, bool) { }
void control_center::set_dark_text(const QString &) { }

void control_center::set_wheel_enabled(bool enabled)
{
    emit wheel_switched(enabled);
}
