#pragma once

#include "contracts/smart_keys.h"

enum keydeck_side_e : int { SK_MONITOR = 1, SK_PLEXA = 2 };
enum keydeck_effect_e : int { SKE_FULLY_LIT = 1, SKE_BLINKING = 2, SKE_BREATHING = 3 };
enum keydeck_msg_type_e : quint32 { SKM_RUNNING_STATE = 1, SKM_FUNC_STATE, SKM_SETTINGS, SKM_SNAPSHOT };
constexpr quint16 SK_MGR_TARGET = 0xFFFF;

namespace app_id
{
enum id : int { none = -1, music = 4096, live_streaming, chat, game, studio };
}

// What a smart key can show and do. One serves all keyboards.
class keydeck_function_i : public interface_i
{
public:
    static constexpr guid iid{"{B6A4F2AB-C5CF-4FAA-B3C3-261807DAE754}"};

    virtual int get_func_id() = 0;
    virtual QString get_name() = 0;
    virtual QString get_detail() = 0;
    virtual void reset_to_default() = 0;
    virtual bool is_running() = 0; // a key of the monitor is bound to it
    virtual bool is_active() = 0; // it colours its keys
    virtual int get_effect() = 0;
    virtual int get_speed() = 0;
    virtual int get_brightness() = 0;
    virtual QColor get_color() = 0;
};

// Animates the keys of the functions.
class keydeck_effect_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{3C5610B2-61EA-44AD-B9BE-F611AAA08D42}"};

    virtual void stop_all() = 0;
};

class battery_keydeck_function_i : public interface_i
{
public:
    static constexpr guid iid{"{63A64BA0-827A-45F7-974A-9808140ACAFE}"};

    virtual int get_battery_value() = 0;
};

// Attached to the client of an outside program.
class third_party_app_function_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{4B8B97D7-DF2D-4F70-922E-3F78B204404E}"};

    virtual void on_app_authorized(int app) = 0;
    virtual void on_app_state_changed(int app) = 0;
    virtual void on_app_setup_changed(int app) = 0;
};

class third_party_app_keydeck_function_i : public interface_i
{
public:
    static constexpr guid iid{"{246BBC26-4CF7-4A9C-85F8-98BB20D0417D}"};

    virtual void set_app_id(int app) = 0;
    virtual int get_app_id() = 0;
};

// The faces of the clients.

class streaming_app_i : public interface_i
{
public:
    static constexpr guid iid{"{8E7B83A8-F6AF-453D-9D26-09F1346C1B53}"};

    virtual bool is_streaming() = 0;
    virtual void start_stream() = 0;
    virtual void stop_stream() = 0;
};

class instant_msg_app_i : public interface_i
{
public:
    static constexpr guid iid{"{13030BD6-EA39-4AC3-9EF4-B202CF73AD30}"};

    virtual bool has_new_message() = 0;
    virtual qint64 get_message_age() = 0; // in milliseconds of the suite's clock
    virtual void clear_message() = 0;
    virtual bool is_call_incoming() = 0;
    virtual bool is_in_call() = 0;
    virtual void accept_call() = 0;
    virtual void hang_up_call() = 0;
};

class discord_i : public interface_i
{
public:
    static constexpr guid iid{"{244F3D4A-DD9D-473A-B0F3-73AE5742E626}"};

    virtual void set_client_id(const QString &id) = 0;
    virtual void set_client_secret(const QString &secret) = 0;
    virtual QString get_client_id() = 0;
    virtual QString get_client_secret() = 0;
};

class steam_app_i : public interface_i
{
public:
    static constexpr guid iid{"{DB022390-8F60-486F-AD3C-58383A1706D0}"};

    virtual void set_username(const QString &name) = 0;
    virtual void set_password(const QString &password) = 0;
    virtual QString get_username() = 0;
    virtual QString get_password() = 0;
    virtual void set_verifycode(const QString &code) = 0;
    virtual void set_account(
        const QString &name, const QString &password, const QString &code) = 0; // and saves
};

class media_player_app_i : public interface_i
{
public:
    static constexpr guid iid{"{2013E7CB-83E2-49E6-B9EA-E01C5BD51363}"};

    virtual bool can_skip_next() = 0;
    virtual bool can_skip_prev() = 0;
    virtual bool is_playing() = 0;
    virtual bool is_paused() = 0;
};
