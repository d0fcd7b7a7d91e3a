#pragma once

#include "foundation/interface.h"

#include <QColor>
#include <QList>
#include <QMap>
#include <QString>

class QDataStream;
class keydeck_effect_mgr_i;
class keydeck_function_i;
class message_center_i;
class third_party_app_function_i;

// One record between the managers of the monitor and of the configuration program.
#pragma pack(push, 1)
struct keydeck_ipc_data_s {
    quint16 target = 0; // a function, an app, or 0xFFFF for the manager itself
    quint32 message = 0;
    char data[256] = {}; // the key of a shared block

    QString key() const { return QString::fromUtf8(data, int(qstrnlen(data, sizeof data))); }
};
#pragma pack(pop)
static_assert(sizeof(keydeck_ipc_data_s) == 262);

// A keyboard that shows smart-key functions on its keys.
class keydeck_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{6B384E73-2314-408B-B342-A9EBE210920F}"};

    virtual void on_skf_value_changed(int function, int value) = 0;
    virtual void on_skf_color_changed(int function, QColor color) = 0; // at every step of an animation
    virtual void on_skf_color_setting_changed(int function, QColor color) = 0;
};

// Battery functions take a level in percent, or one of these.
enum keydeck_battery_value : int { SKB_CHARGING = 101, SKB_GONE = 102 };

enum keydeck_func_id_e : int {
    SKF_PROFILE1 = 1,
    SKF_PROFILE2,
    SKF_PROFILE3,
    SKF_PROFILE4,
    SKF_PROFILE5,
    SKF_CYCLE_PROFILE,
    SKF_VEXLOR,
    SKF_MUTE_MIC,
    SKF_MUTE_VOL,
    SKF_NEXT_TRACK,
    SKF_PREV_TRACK,
    SKF_PLAY_PAUSE,
    SKF_VOLUME_UP,
    SKF_VOLUME_DOWN,
    SKF_INSTANT_CALL = 17,
    SKF_INSTANT_MSG = 18,
    SKF_STREAMING = 20,
    SKF_MOUSE_BATTERY,
    SKF_KEYBOARD_BATTERY,
    SKF_HEADSET_BATTERY,
    SKF_CPU_USAGE,
    SKF_GPU_USAGE,
    SKF_RAM_USAGE,
};

// The smart-key manager, one in the monitor and one in the configuration program.
class keydeck_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{702011BD-0322-418A-B86F-D2453C11E1F6}"};

    virtual int get_side() = 0; // 1 monitor, 2 configuration program
    virtual bool is_function_supported(int function) = 0;
    virtual void add_key(int function, keydeck_listener_i *keyboard) = 0;
    virtual void remove_key(int function, keydeck_listener_i *keyboard) = 0;
    virtual void remove_key_from_all(keydeck_listener_i *keyboard) = 0;
    virtual keydeck_function_i *get_function(int function) = 0; // null when there is none
    virtual keydeck_effect_mgr_i *get_effect_mgr() = 0;
    virtual message_center_i *get_message_center() = 0;
    virtual QColor get_function_color(int function) = 0;
    virtual QMap<int, bool> get_active_map() = 0;
    virtual void set_function_active(int function, bool active) = 0;
    virtual void reset_all_functions() = 0;
    virtual void reset_function(int function) = 0;
    virtual void set_function_value(int function, int value, keydeck_listener_i *caller) = 0; // or null
    virtual void send_message(keydeck_ipc_data_s message) = 0;
    virtual void show_editor() = 0;
    virtual int get_app_count() = 0;
    virtual third_party_app_function_i *get_app(int index) = 0;
    virtual third_party_app_function_i *find_app(int app) = 0;
    virtual QList<third_party_app_function_i *> get_apps_for_function(int function) = 0;

    virtual ~keydeck_mgr_i() = default;

    virtual void on_peer_connected() = 0;
    virtual void on_mgr_message(keydeck_ipc_data_s message) = 0;
};

// How far the user has come with linking an outside program.
enum app_state : int {
    app_unlinked = 0,
    app_linked = 1,
    app_connecting = 2,
    app_wants_code = 3,
    app_lacks_redirect = 4,
    app_denied = 5,
    app_silent = 6, // it does not answer
    app_locked_away = 7, // the key ring keeps what the link needs
};

// The client of an outside program or service, one in the monitor and one in the configuration program.
class third_party_app_function_i : public interface_i
{
public:
    static constexpr guid iid{"{2DB4744D-666C-4ECE-8700-D22233FC07AB}"};

    virtual void set_mgr(keydeck_mgr_i *manager) = 0;
    virtual QString get_name() = 0;
    virtual QString get_description() = 0;
    virtual bool is_installed() = 0; // the outside program, on this computer
    virtual int get_app_id() = 0;
    virtual int get_state() = 0; // an app_state
    virtual void start_authorize_procedure() = 0;
    virtual QList<int> get_function_ids() = 0;
    virtual void write_state(QDataStream &out) = 0;
    virtual void read_state(QDataStream &in) = 0;
    virtual void on_message(keydeck_ipc_data_s message) = 0;
    virtual bool start() = 0;
    virtual void stop() = 0;
    virtual void show_setup_dialog(int page) = 0;
};
