#pragma once

#include "foundation/interface.h"

#include <QString>

inline constexpr char audio_driver_file[] = "waves_driver/Vexlor_Waves_Driver"; // among the suite's data

#pragma pack(push, 1)
struct audio_parameter {
    enum kind_t : quint16 { number = 1, mode = 3 };

    quint16 reserved = 0;
    quint16 kind = number;
    quint32 id = 0;
    qint16 endpoint = 0;
    double value = 0;
};
#pragma pack(pop)

// What the audio-driver program can be asked for. Who answers waves_driver_i answers this, too.
class waves_control_i : public interface_i
{
public:
    static constexpr guid iid{"{5F0B7C52-1E6A-4D39-A8C4-93D27B61E0F8}"};

    virtual void request_install() = 0;
    virtual void request_uninstall() = 0;

    // For the headset of this name. All with one delay go together, that long after the last of them; of
    // several values of a parameter only the last.
    virtual void set_parameter_delayed(
        const QString &target, const audio_parameter &parameter, int delay) = 0;
};

class waves_driver_installer_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{B84A52F9-56F4-449A-92DF-9D8EAA3F5140}"};

    virtual void on_install_report(int code) = 0;
};

// The messages between the suite and the program.
namespace waves_link
{
inline constexpr char program[] = "waves_driver", monitor[] = "waves_monitor";
enum message : quint32 { broadcast = 1, control, data };
enum code : quint64 {
    announce = 0,
    hello = 1,
    goodbye = 3,
    parameters = 7806,
    target = 7808,
    status = 7809,
    install_report = 7810
};
enum request : quint64 { uninstall = 4, install = 5 }; // go with the code of the status
} // namespace waves_link
