#pragma once

#include "contracts/audio_parameters.h"
#include "foundation/interface.h"

#include <QString>
#include <QVector>

enum audio_driver_status_e {
    ADS_UP_TO_DATE = 0,
    ADS_OUTDATED = 1,
    ADS_NOT_INSTALLED = 2,
    ADS_FILE_MISSING = 3, // there is nothing to install
    ADS_UNKNOWN = 6, // until the program has told
};

// The maker's program that installs the audio driver of some headsets and sets its parameters. A target is
// the name of a headset. Its owner also answers listener_mgr_i.
class waves_driver_i : public interface_i
{
public:
    static constexpr guid iid{"{309BDA4A-64E3-42AF-9DBD-4113C7313118}"};

    virtual bool start_driver_app() = 0; // false when it cannot be started; true does not mean connected
    virtual bool is_connected() = 0;
    virtual int driver_status() = 0; // an audio_driver_status_e
    virtual void request_install() = 0;
    virtual void request_uninstall() = 0;
    virtual QString audio_target() = 0;
    virtual void set_audio_target(const QString &name) = 0;

    // False while the program is not connected.
    virtual bool send_entry_lists(const QString &target, const QVector<waves_entry_list_t> &entries) = 0;
    virtual bool set_parameters(const QString &target, const QVector<audio_parameter> &parameters) = 0;

    // Calls with the same delay are sent together, so many ms after the last of them. Of several values of
    // one parameter only the newest is sent.
    virtual void set_parameter_delayed(
        const QString &target, const audio_parameter &parameter, int delay) = 0;
};

class waves_driver_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{4A2EFED0-70AF-4909-87D0-6C88152E48B4}"};

    virtual void on_driver_status_updated() = 0;
    virtual void on_entry_lists_reported(QString /* target */, QVector<waves_entry_list_t>) { }
    virtual void on_parameters_reported(QString /* target */, QVector<audio_parameter>) { }
    virtual void on_set_parameter_finished(QString /* target */, QVector<audio_parameter>) { }
};

class waves_driver_installer_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{B84A52F9-56F4-449A-92DF-9D8EAA3F5140}"};

    virtual void on_install_report(int code) = 0;
};

// What the user is told about the driver and the sound devices of a headset. These pop-ups let the monitor go
// on: the calls return at once. What is open already does not open again.
class audio_driver_notice_i : public interface_i
{
public:
    static constexpr guid iid{"{E2B94C07-5A1D-4F68-9D3B-08C7A6F1E452}"};

    virtual void show_install() = 0;
    virtual void show_update() = 0;
    virtual void show_reboot() = 0;
    virtual void check_sound_devices(const QString &headset) = 0; // speaks of one that is switched off
};
