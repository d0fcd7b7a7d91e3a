#pragma once

#include "foundation/interface.h"

class QString;

// Hears of every change, whoever has made it.
class mic_monitor_change_client_i : public interface_i
{
public:
    static constexpr guid iid{"{C8467FF4-2403-433A-96B4-CAD60F9F599E}"};

    virtual void on_mic_monitor_vol_change(int percent) = 0;
    virtual void on_mic_monitor_vol_mute(bool is_muted) = 0;
};

// Lets users hear their own microphone in their headset. A headset is named by a part of the name of its
// sound devices; one that was not added reads as 0 and false. Answered by the monitor's kernel.
class mic_monitor_i : public interface_i
{
public:
    static constexpr guid iid{"{9A41D6E3-7B25-4C80-B1F7-3E58C0A2D96B}"};

    virtual void add_device(const QString &name) = 0; // muted at first
    virtual void remove_device(const QString &name) = 0;
    virtual void set_change_client(const QString &name, mic_monitor_change_client_i *client) = 0;
    virtual int monitor_volume(const QString &name) = 0; // percent
    virtual void set_monitor_volume(const QString &name, int percent) = 0;
    virtual bool is_monitor_muted(const QString &name) = 0;
    virtual void set_monitor_muted(const QString &name, bool is_muted) = 0;

    // Whether the user has switched off the speaker, or the microphone, of any headset of this name.
    virtual bool is_render_endpoint_disabled(const QString &name) = 0;
    virtual bool is_capture_endpoint_disabled(const QString &name) = 0;
};
