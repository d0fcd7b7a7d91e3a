#pragma once

#include "contracts/lighting.h"
#include "contracts/monitor_kernel.h"
#include "contracts/smart_keys.h"
#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/message_center.h"
#include "monitor/base/service_host.h"
#include "monitor/common_settings.h"
#include "monitor/device_arrival.h"
#include "monitor/device_sync.h"
#include "monitor/successor.h"

#include <QTimer>

// The heart of the monitor: it owns the devices, the services and the loaded modules, and lets them find each
// other. Services and modules that are not there are null. What can be a service is one: see services.cpp.
class monitor_kernel_c final : public QObject,
                               public monitor_kernel_i,
                               public device_start_observer_i,
                               public listener_mgr_i,
                               public language_listener_mgr_i,
                               public message_center_owner_i
{
    Q_OBJECT
public:
    monitor_kernel_c();
    ~monitor_kernel_c() override;

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    void init() override;

    service_host &host() { return m_host; }
    device_arrival &arrival() { return m_arrival; }
    served_devices &devices() { return m_host.devices; }
    device_sync &sync() { return m_sync; }

    bool needs_audio_driver() const; // for a connected device, served or not

    int device_count() override { return m_host.devices.size(); }
    monitor_device_i *device_at(int index) override { return m_host.devices.at(index); }
    monitor_device_i *find_device(quint16 vendor, quint16 product) override;
    monitor_device_i *find_device_by_type(quint16 vendor, int product_type) override;

    monitor_ipc_server_i *ipc_server() override { return &m_host.clients; }
    void send_data(int channel, int command, const QString &text) override;
    void post_parl_message(int id, const QByteArray &bytes) override { m_sync.post(id, bytes); }
    void on_receiving_cmd(const ipc_data_s &record) override { m_host.clients.dispatch({record, {}}); }
    void sync_device_list() override;

    void add_fw_ok_product(int product_type) override { m_fw_ok_products.insert(product_type); }
    void remove_fw_ok_product(int product_type) override { m_fw_ok_products.remove(product_type); }
    bool is_fw_ok_product(int product_type) override { return m_fw_ok_products.contains(product_type); }
    void show_update_notify() override;

    void set_language(int language) override;
    int language() override { return m_language; }
    void send_language(int language) override;
    int get_language() override { return m_language; }

    void after_device_apply(monitor_device_i *device) override;
    void send_device_parl_info(monitor_device_i *device) override { m_sync.send_device(device); }
    void set_value(int key, int value) override { m_values[uint(key)] = value; }
    void set_parl_data(const QByteArray &record) override { m_parl_data = record; }
    void send_parl_device_info(quint16 product) override;
    void flush_parl_data() override;

    timer_data_t *find_timer(int id) override;
    QVector<macro_group_t> *macro_list() override { return &m_common.data.macros; }
    common_data_t *common_data() override { return &m_common.data.desktop; }
    keydeck_mgr_i *keydeck_mgr() override { return m_keydeck.get(); }
    void open_plexa() override;
    dinput_controller_i *dinput_controller() override;
    void show_value_indicator(int value, int maximum, int minimum, const QString &text) override;
    void step_dpi_all(bool up) override { m_host.devices.notify(&mouse_device_i::on_wheel_change_dpi, up); }

    void on_lock_status(int status) override;
    void on_os_power_status(int state) override;
    int windows_release_id() override { return 0; }

    orva_effect_controller_i *effect_controller() override { return m_effects.get(); }
    int broadcast_brightness(monitor_device_i *caller) override;
    void on_macros_joined(monitor_device_i *) override { m_common.on_macros_joined(); }
    void rehook_keyboard() override { } // the desktop tells of keys without a hook
    void send_cursor_rect(bool enable, const QRect &rect) override;

    void on_device_checked(monitor_device_i *device) override { m_arrival.on_device_checked(device); }
    void attach_listener(listener_i *listener) override { m_host.listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_host.listeners.detach(listener); }
    message_center_i *get_message_center() override { return &m_message_center; }

private:
    template <class Interface> Interface *service()
    {
        for (const auto &service : m_services)
            if (Interface *face = query<Interface>(service.get()))
                return face;
        return nullptr;
    }

    void on_device_added(monitor_device_i *device);
    void on_device_removed(int type, quint16 vendor, quint16 product);
    void follow_clients();
    void on_gui_connected();
    void load_translation();
    void restore_devices();

    message_center_c m_message_center;
    service_host m_host;
    common_settings m_common;
    int m_language = 0;
    QTranslator m_translator;

    device_arrival m_arrival;
    QSet<int> m_fw_ok_products;
    QMap<uint, int> m_values; // of the products, for the configuration program
    QTimer m_unlock_timer;

    device_sync m_sync;
    QByteArray m_parl_data; // the key that a device is about to send
    successor_bridge m_successor;

    template <class Interface>
    using module_object = std::unique_ptr<Interface, std::function<void(Interface *)>>;
    module_object<orva_effect_controller_i> m_effects;
    module_object<keydeck_mgr_i> m_keydeck;
    std::vector<component_ptr<interface_i>> m_services;
};
