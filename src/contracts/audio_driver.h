#pragma once

#include "foundation/interface.h"

class QString;

enum audio_driver_status_e {
    ADS_UP_TO_DATE = 0,
    ADS_OUTDATED = 1,
    ADS_NOT_INSTALLED = 2,
    ADS_FILE_MISSING = 3, // there is nothing to install
    ADS_UNKNOWN = 6, // until the program has told
};

// The maker's program that installs the audio driver of some headsets. Its owner also answers
// listener_mgr_i.
class waves_driver_i : public interface_i
{
public:
    static constexpr guid iid{"{309BDA4A-64E3-42AF-9DBD-4113C7313118}"};

    virtual bool start_driver_app() = 0; // false when it cannot be started; true does not mean connected
    virtual bool is_connected() = 0;
    virtual int driver_status() = 0; // an audio_driver_status_e
};

class waves_driver_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{4A2EFED0-70AF-4909-87D0-6C88152E48B4}"};

    virtual void on_driver_status_updated() = 0;
};

// What the user is told about the driver and the sound devices of a headset. These pop-ups let the monitor go
// on: the calls return at once. What is open already does not open again; others follow when it is closed.
class audio_driver_notice_i : public interface_i
{
public:
    static constexpr guid iid{"{E2B94C07-5A1D-4F68-9D3B-08C7A6F1E452}"};

    virtual void show_install() = 0;
    virtual void show_update() = 0;
    virtual void show_reboot() = 0;
    virtual void show_disabled(
        const QString &headset, bool speaker, bool microphone, const QString &title, const QString &text) = 0;
};
