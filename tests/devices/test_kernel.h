#pragma once

#include "contracts/ipc.h"
#include "contracts/monitor_device.h"
#include "contracts/monitor_kernel.h"
#include "contracts/volume.h"
#include "foundation/custom_event.h"
#include "foundation/listener.h"
#include "foundation/share_memory.h"

// A service of the kernel.
struct muted_speakers final : volume_control_i {
    void *query_interface(const guid &id) override { return find_interface<volume_control_i>(this, id); }
    void release() override { }
    int volume(vol_type_e) override { return 50; }
    bool is_muted(vol_type_e type) override { return type == VT_SYSTEM; }
    void set_volume(vol_type_e, int) override { }
    void set_muted(vol_type_e, bool) override { }
};

// A kernel that writes down what devices tell it.
class test_kernel final : public monitor_kernel_i, public device_start_observer_i, public monitor_ipc_server_i
{
public:
    struct message {
        int channel;
        int command;
        QByteArray data; // from the shared block that the text names
    };
    QVector<message> messages;
    QSet<int> accepted;
    int checked = 0; // devices that have told their firmware, or failed to
    int applied = 0;
    int read = 0;
    int update_notices = 0;
    int opened = 0; // the configuration program
    QByteArray parl_data;
    timer_data_t timer{{}, 0, 7};

    // Services that a test may bring along.
    macro_player_i *macros = nullptr;
    QVector<macro_group_t> *macros_of_user = nullptr;
    dinput_controller_i *gamepad = nullptr;
    orva_effect_controller_i *effects = nullptr;
    interface_i *service = nullptr; // for all other faces

    QVector<QByteArray> sent(int command) const
    {
        QVector<QByteArray> found;
        for (const message &sent : messages)
            if (sent.command == command)
                found.append(sent.data);
        return found;
    }

    void *query_interface(const guid &id) override
    {
        if (id == macro_player_i::iid)
            return macros;
        if (void *face = service ? service->query_interface(id) : nullptr)
            return face;
        return find_interface<monitor_kernel_i, device_start_observer_i, monitor_ipc_server_i>(this, id);
    }
    void release() override { }
    void on_device_checked(monitor_device_i *) override { ++checked; }

    void send_data(int channel, int command, const QString &text) override
    {
        messages.append({channel, command, read_share_memory(text)});
    }
    void send_data(int, const IPC_Command_Info &) override { }
    void send_data(int, const QByteArray &) override { }
    bool is_gui_connected() override { return true; }
    bool is_connected(int) override { return true; }
    void disconnect(int) override { }
    monitor_ipc_server_i *ipc_server() override { return this; }

    void add_fw_ok_product(int type) override { accepted.insert(type); }
    void remove_fw_ok_product(int type) override { accepted.remove(type); }
    bool is_fw_ok_product(int type) override { return accepted.contains(type); }
    void show_update_notify() override { ++update_notices; }
    void after_device_apply(monitor_device_i *) override { ++applied; }
    void on_macros_joined(monitor_device_i *) override { ++read; }
    void set_parl_data(const QByteArray &record) override { parl_data = record; }
    timer_data_t *find_timer(int id) override { return id == timer.id ? &timer : nullptr; }

    void init() override { }
    int device_count() override { return 0; }
    monitor_device_i *device_at(int) override { return nullptr; }
    monitor_device_i *find_device(quint16, quint16) override { return nullptr; }
    monitor_device_i *find_device_by_type(quint16, int) override { return nullptr; }
    void post_parl_message(int, const QByteArray &) override { }
    void on_receiving_cmd(const ipc_data_s &) override { }
    void sync_device_list() override { }
    void set_language(int) override { }
    int language() override { return 0; }
    void send_language(int) override { }
    void send_device_parl_info(monitor_device_i *) override { }
    void set_value(int, int) override { }
    void send_parl_device_info(quint16) override { }
    void flush_parl_data() override { }
    QVector<macro_group_t> *macro_list() override { return macros_of_user; }
    common_data_t *common_data() override { return nullptr; }
    keydeck_mgr_i *keydeck_mgr() override { return nullptr; }
    void open_plexa() override { ++opened; }
    dinput_controller_i *dinput_controller() override { return gamepad; }
    void show_value_indicator(int, int, int, const QString &) override { }
    void step_dpi_all(bool) override { }
    void on_lock_status(int) override { }
    void on_os_power_status(int) override { }
    int windows_release_id() override { return 0; }
    orva_effect_controller_i *effect_controller() override { return effects; }
    int broadcast_brightness(monitor_device_i *) override { return 0; }
    void rehook_keyboard() override { }
    void send_cursor_rect(bool, const QRect &) override { }
};
