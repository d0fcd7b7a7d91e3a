#pragma once

#include "contracts/lighting.h"
#include "contracts/monitor_kernel.h"
#include "contracts/smart_keys.h"
#include "contracts/volume.h"
#include "devices/base/automatic_dpi.h"
#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/message_center.h"
#include "foundation/share_memory.h"
#include "monitor/common_settings.h"
#include "monitor/device_arrival.h"
#include "monitor/device_list.h"
#include "monitor/device_service.h"
#include "monitor/device_sync.h"
#include "monitor/ipc_server.h"
#include "monitor/successor.h"
#include "platform/input.h"

#include <QTimer>

struct device_service_event_t;

// The heart of the monitor: it owns the devices and everything that they share, and brings them, the
// configuration program and the services together. Services and modules that are not there are null.
//
// kernel.cpp            start and end, devices, services, language
// kernel_messages.cpp   what the configuration program is told, and what it asks for
class monitor_kernel_c final : public QObject,
                               public monitor_kernel_i,
                               public device_start_observer_i,
                               public listener_mgr_i,
                               public language_listener_mgr_i,
                               public message_center_owner_i,
                               public battery_status_observer_i,
                               public vol_change_client_i
{
    Q_OBJECT
public:
    monitor_kernel_c();
    ~monitor_kernel_c() override;

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    void init() override;

    device_arrival &arrival() { return m_arrival; }
    device_list &devices() { return m_devices; }
    device_sync &sync() { return m_sync; }

    // What clients ask for
    void on_gui_connected();
    void notify_gui_disconnected();
    void apply_common_data(const QString &key);
    void set_global_brightness(const QString &key);
    void replug_device(const QString &key);
    void on_device_service_event(const device_service_event_t &event);

    // For the searcher of updates
    void send_download_progress(qint64 received, qint64 total);
    void send_search_update_finish(const QVector<int> &types);
    void set_open_update_pending() { m_is_open_update_pending = true; }
    bool is_any_listed_device_present() const; // one that needs the audio driver, served or not

    QList<quint16> successor_product_ids() const; // of the served devices that it could serve, too

    int device_count() override { return m_devices.size(); }
    monitor_device_i *device_at(int index) override { return m_devices.at(index); }
    monitor_device_i *find_device(quint16 vendor, quint16 product) override;
    monitor_device_i *find_device_by_type(quint16 vendor, int product_type) override;

    monitor_ipc_server_i *ipc_server() override { return &m_server; }
    void send_data(int channel, int command, const QString &text) override;
    void share_with_gui(int channel, int command, const QByteArray &bytes);
    void post_parl_message(int id, const QByteArray &bytes) override { m_sync.post(id, bytes); }
    void on_receiving_cmd(const ipc_data_s &record) override;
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
    QVector<macro_group_t> *macro_list() override { return &m_common.macros; }
    common_data_t *common_data() override { return &m_common.desktop; }
    keydeck_mgr_i *keydeck_mgr() override { return m_keydeck.get(); }
    void open_plexa() override;
    dinput_controller_i *dinput_controller() override;
    void show_value_indicator(int value, int maximum, int minimum, const QString &text) override;
    void step_dpi_all(bool up) override { m_devices.notify(&mouse_device_i::on_wheel_change_dpi, up); }

    void on_lock_status(int status) override;
    void on_os_power_status(int state) override;
    int windows_release_id() override { return 0; }

    orva_effect_controller_i *effect_controller() override { return m_effects.get(); }
    int broadcast_brightness(monitor_device_i *caller) override;
    void on_device_info_read(monitor_device_i *device) override;
    void rehook_keyboard() override { } // the desktop tells of keys without a hook
    void send_cursor_rect(bool enable, const QRect &rect) override;

    void on_device_checked(monitor_device_i *device) override { m_arrival.on_device_checked(device); }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }
    message_center_i *get_message_center() override { return &m_message_center; }
    void on_battery_status(monitor_device_i *device, int level, bool charging) override;
    void on_vol_device_changed(vol_type_e type) override;
    void on_vol_change(vol_type_e type, int volume, int previous) override;
    void on_vol_mute(vol_type_e type, bool mute) override;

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
    void choose_battery_owner(quint16 gone_product);
    void load_translation();
    void follow_keyboard();
    void restore_devices();
    void search_updates();
    void send_common_data();

    message_center_c m_message_center;
    listener_list m_listeners;
    share_memory_pool_c m_pool;
    common_settings m_common;
    int m_language = 0;
    QTranslator m_translator;

    device_list m_devices;
    device_arrival m_arrival;
    QSet<int> m_fw_ok_products;
    QMap<uint, int> m_values; // of the products, for the configuration program
    QMap<int, quint16> m_battery_owners; // by the kind of device: whose battery the smart keys show
    automatic_dpi_tool_c m_automatic_dpi;
    input_watcher m_keyboard;
    QTimer m_unlock_timer;

    CIPC_Server m_server;
    device_service m_device_service;
    device_sync m_sync;
    QByteArray m_parl_data; // the key that a device is about to send
    successor_bridge m_successor;
    bool m_is_open_update_pending = false;
    QTimer m_update_timer;
    QTimer m_save_macros_timer;

    template <class Interface>
    using module_object = std::unique_ptr<Interface, std::function<void(Interface *)>>;
    module_object<orva_effect_controller_i> m_effects;
    module_object<keydeck_mgr_i> m_keydeck;
    std::vector<component_ptr<interface_i>> m_services;
};
