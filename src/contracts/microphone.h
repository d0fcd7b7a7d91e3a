#pragma once

#include "foundation/interface.h"

#include <QString>

class mic_recorder_i;

class mic_recorder_client_i
{
public:
    virtual void on_recorder_state_changed(
        mic_recorder_i *recorder) = 0; // recording or playing began or ended

protected:
    ~mic_recorder_client_i() = default;
};

// component::microphone_recorder: lets users hear their own microphone.
class mic_recorder_i : public interface_i
{
public:
    static constexpr guid iid{"{3DBF4617-7B0A-4571-A4F6-C4BF42A3749D}"};

    virtual void set_client(mic_recorder_client_i *client) = 0;
    virtual bool select_devices(const QString &name) = 0; // a part of the name of both ends of a headset
    // Milliseconds. On its own, playing starts after the delay, counted from the start of the recording.
    virtual bool record(qint64 duration, int play_delay, int reserved, bool auto_play) = 0;
    virtual bool play_recording() = 0;
    virtual void stop() = 0;
};
