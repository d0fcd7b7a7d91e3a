#pragma once

#include <QtGlobal>

// What the suite and the audio-driver program say to each other.

inline constexpr char audio_driver_file[] = "waves_driver/Vexlor_Waves_Driver"; // among the suite's data

#pragma pack(push, 1)
struct audio_parameter {
    enum kind_t : quint16 { number_report = 0, number = 1, mode_report = 2, mode = 3 };

    quint16 reserved = 0;
    quint16 kind = number;
    quint32 id = 0;
    qint16 endpoint = 0;
    double value = 0;
};
#pragma pack(pop)

struct waves_entry_list_t {
    char bytes[36] = {}; // only the program knows their meaning
};

namespace waves_link
{
// The program keeps a link for each of its two clients.
struct client {
    quint64 kind;
    const char *name, *program_name;
    quint64 hello, goodbye;
};
inline constexpr client monitor = {1, "waves_monitor", "waves_driver", 1, 3};
inline constexpr client window = {2, "waves_window", "waves_driver_for_window", 2, 4};

enum message : quint32 { broadcast = 1, control, data };
enum code : quint64 {
    parameters = 7806,
    entries = 7807,
    target = 7808,
    status = 7809,
    install_report = 7810
};
enum request : quint64 { uninstall = 4, install = 5 }; // go with the code of the status
} // namespace waves_link
