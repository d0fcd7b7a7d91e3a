#pragma once

#include "foundation/interface.h"

#include <QString>

enum vol_type_e : int { VT_SYSTEM = 0, VT_MICROPHONE = 1 };

// Volume and mute changes of the desktop, in whole percent, on the main thread.
class vol_change_client_i : public interface_i
{
public:
    static constexpr guid iid{"{62F9C44D-418E-4372-98DE-FE5876591F30}"};

    virtual void on_vol_device_changed(vol_type_e type) = 0;
    virtual void on_vol_change(vol_type_e type, int volume, int previous) = 0;
    virtual void on_vol_mute(vol_type_e type, bool mute) = 0;
};

// Answered by the monitor's kernel.
class volume_control_i : public interface_i
{
public:
    static constexpr guid iid{"{E1C92F6B-5B0E-4C47-9D3A-7F2B8A6C1D94}"};

    virtual int volume(vol_type_e type) = 0;
    virtual bool is_muted(vol_type_e type) = 0;
    virtual void set_volume(vol_type_e type, int volume) = 0;
    virtual void set_muted(vol_type_e type, bool mute) = 0;
};

// Answered by devices that show whether the speakers are muted.
class system_volume_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{ECF06DFF-8061-4A16-A428-1D6FDA3211AE}"};

    virtual void on_system_volume_changed(quint8 mute) = 0;
};

// For what attaches to the kernel.
class master_volume_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{5ADCD080-0CC6-4301-8554-234620215E23}"};

    virtual void on_master_volume_changed(int volume, int previous) = 0;
    virtual void on_microphone_volume_changed(int volume, int previous) = 0;
};

// For what attaches to the kernel: a speaker or microphone has come or gone.
class device_state_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{182354EE-3716-4200-9673-EBECA8353F64}"};
    enum state : quint32 { active = 1, disabled = 2 };

    virtual void on_device_state_changed(QString id, quint32 state) = 0;
};
