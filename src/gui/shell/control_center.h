#pragma once

#include "contracts/common_data.h"
#include "contracts/ctrl_center_kernel.h"
#include "contracts/product_kernel.h"
#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "gui/shell/device_list.h"

#include <QObject>

// The heart of the configuration program: it knows the devices, keeps a kernel for each connected product,
// speaks with the monitor, and is the host that pages, product kernels and modules attach to.
// It knows no window: what users see follows its signals.
class control_center final : public QObject, public ctrl_center_kernel_i, public listener_mgr_i
{
    Q_OBJECT
public:
    control_center();
    ~control_center() override;

    // Devices
    const device_list &devices() const { return m_devices; }
    QVector<int> known_products() const; // those that can have a kernel, ascending
    bool is_firmware_package_present(int type) const;

    // Product kernels
    void set_page_parent(QWidget *parent) { m_page_parent = parent; } // where they show their pages
    void add_product(int type); // gives a connected product its kernel, if its module is there
    void remove_product(int type); // tells the listeners now, and releases the kernel later

    // The selected product. The product list first names it, so that everybody finds its kernel, and then
    // announces it: the page host builds its tabs, and the listeners hear of it.
    int current_product() const { return m_current_product; }
    void set_current_product(int type) { m_current_product = type; } // 0 for none
    void announce_current_product(product_kernel_i *previous);

    // Records to the monitor on the channel of this program
    void send_command(quint32 command);
    void send_command(quint32 command, qint16 product_type);

    // ctrl_center_kernel_i and listener_mgr_i
    void *query_interface(const guid &id) override
    {
        return find_interface<ctrl_center_kernel_i, listener_mgr_i>(this, id);
    }
    void release() override { } // its life is that of the program
    void send_to_monitor(product_kernel_i *product, quint32 command, const QString &key) override;
    void send_to_monitor(quint16 channel, quint32 command, const QString &key) override;
    bool apply_all() override;
    common_data_mgr_i *get_common_data_mgr() override;
    orva_effect_controller_i *get_effect_controller() override;
    text_provider_i *get_text_table() override;
    product_kernel_i *get_product_kernel(int product_type) override;
    product_kernel_i *get_current_product_kernel() override;
    QList<int> get_product_types() override;
    int get_current_profile() override;
    QWidget *get_profile_slot_widget(quint8 slot) override;
    bool is_main_form_dark() override;
    void select_product(product_kernel_i *product) override;
    void set_current_profile(quint8 slot) override;
    void set_main_form_dark(bool dark, bool whole_window, bool animation) override;
    void set_dark_text(const QString &text) override;
    void set_wheel_enabled(bool enabled) override;
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

signals:
    void devices_changed(); // see devices()
    void updates_found(const QByteArray &results); // by a search for newer versions
    void product_wanted(int type); // the product list selects it
    void current_product_changed(); // the page host builds its tabs
    void wheel_switched(bool enabled); // whether the mouse wheel scrolls the page
    void settings_wanted(int page);

private:
    device_list m_devices;
    int m_current_product = 0;
    QWidget *m_page_parent = nullptr;
    listener_list m_listeners;
};
