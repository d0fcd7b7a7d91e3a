#include "dormant/devices/brel_labels.h"

#include "foundation/key_codes.h"
#include "persistence/record.h"

#include <QCoreApplication>
#include <QtEndian>

namespace
{
enum button_function : quint8 {
    key_combination = 5,
    macro = 48,
    timer = 49,
    lock_aim_stages = 51, // to 55
    lock_aim_value = 124,
    even_sensitivity = 118, // with five steps to either side
    profiles = 191, // to 195
};

constexpr struct {
    quint8 function;
    const char *name;
} button_names[] = {
    {0, "Disabled"},
    {1, "Click"},
    {2, "Menu"},
    {3, "Universal scrolling"},
    {7, "Browser Forwards"},
    {8, "Browser Backwards"},
    {9, "Tilt Left"},
    {10, "Tilt Right"},
    {13, "Scroll Up"},
    {14, "Scroll Down"},
    {15, "Open application"},
    {16, "Profile cycle"},
    {17, "Next profile"},
    {18, "Previous profile"},
    {20, "DPI Cycle"},
    {21, "DPI Up"},
    {22, "DPI Down"},
    {23, "Sensitivity cycle"},
    {24, "Sensitivity up"},
    {25, "Sensitivity down"},
    {27, "Open Plexa"},
    {33, "Previous Track"},
    {34, "Next Track"},
    {35, "Play/Pause"},
    {36, "Stop"},
    {37, "Mute master volume"},
    {38, "Volume up"},
    {39, "Volume down"},
    {50, "Stop Timer"},
    {65, "Flip-Shift[+]"},
    {66, "Glide-Wheel Sensitivity"},
    {67, "Glide-Wheel Profile"},
    {68, "Glide-Wheel DPI"},
    {69, "Glide-Wheel Volume"},
    {70, "Glide-Wheel Alt-Tab"},
    {71, "Glide-Wheel Aero Flip 3D"},
    {81, "Flip-Shift[+] (other found VEXLOR devices)"},
    {83, "Flip-Shift[+] All devices"},
    {98, "Home"},
    {99, "End"},
    {100, "Page Up"},
    {101, "Page Down"},
    {111, "Caps Lock"},
    {126, "Default Browser"},
    {127, "Browser Favorites"},
    {128, "Browser Search"},
    {129, "Browser Home"},
    {130, "Browser Stop"},
    {131, "Browser Refresh"},
    {132, "New Tab"},
    {133, "New Window"},
    {134, "Computer"},
    {135, "Calculator"},
    {136, "Default Email Program"},
    {137, "Open document"},
    {138, "Open folder"},
    {139, "Open website"},
    {140, "Mute microphone"},
    {141, "Desktop"},
    {142, "Favorites"},
    {143, "Fonts"},
    {144, "My Documents"},
    {145, "My Downloads"},
    {146, "My Music"},
    {147, "My Pictures"},
    {148, "Network"},
    {149, "Printers"},
    {150, "System"},
    {167, "System: Hibernate"},
    {168, "System: Reboot"},
    {169, "System: Lock"},
    {170, "System: Log-off"},
    {171, "Control Panel"},
    {172, "System Panel"},
    {173, "Task Manager"},
    {174, "Screen Settings"},
    {175, "Screensaver"},
    {176, "Themes"},
    {177, "Date & Time"},
    {178, "Network Settings"},
    {179, "Admin Panel"},
    {180, "Windows Firewall"},
    {181, "Regedit"},
    {182, "Event Monitor"},
    {183, "Performance Monitor"},
    {184, "Sound Settings"},
    {185, "Internet Settings"},
    {186, "DirectX Diagnostics"},
    {187, "Command Line"},
    {188, "System: Shut Down"},
    {189, "System: Sleep"},
    {190, "System: Wake"},
};

QString translated(const char *english)
{
    return QCoreApplication::translate("orlo_device_c", english);
}

QString timer_label(const button_timers &timers, int button, const timer_finder &find_timer)
{
    if (!timers.contains(button))
        return {};
    const timer_data_t *known = find_timer(timers[button].timer_id);
    return known ? read_text(known->name, sizeof known->name) : "Timer";
}

int dpi_of(const mouse_state &brel, int profile, int stage)
{
    constexpr int when_unknown = 200;
    return profile < brel.m_profile.count ? brel.model().dpi.get(brel.m_settings[profile], stage)
                                          : when_unknown;
}
} // namespace

QString brel_button_label(const mouse_state &brel, int profile, int button, const timer_finder &find_timer)
{
    const button_layout &layout = brel.model().button;
    if (profile < 0 || profile >= profile_count || button < 0 || button >= layout.count)
        return {};
    const auto *entry =
        reinterpret_cast<const quint8 *>(brel.m_buttons.at(profile).data() + layout.place_of(button));
    const int function = entry[0];
    for (const auto &named : button_names)
        if (named.function == function)
            return named.name;
    if (qAbs(function - even_sensitivity) <= 5)
        return translated("Sensitivity") + QString::number(function - even_sensitivity);
    if (const int stage = function - lock_aim_stages; stage >= 0 && stage < dpi_stage_count)
        return QString("%1 %2 %3")
            .arg(translated("Lock-Aim"))
            .arg(dpi_of(brel, profile, stage))
            .arg(translated("DPI"));
    if (const int other = function - profiles; other >= 0 && other < profile_count)
        return get_text(brel.m_profile_datas.at(other).name);

    switch (function) {
    case key_combination:
        return get_hotkey_text(entry[1], entry[2]);
    case macro:
        return read_text(brel.m_macros.at(profile).at(button).member_name, sizeof(macro_data_t::member_name));
    case timer:
        return timer_label(brel.m_button_timers.at(profile), button, find_timer);
    case lock_aim_value:
        return QString("Lock-Aim %1 DPI").arg(qFromLittleEndian<quint16>(entry + 1));
    }
    return {};
}

int brel_color_index(const mouse_state &brel, quint8 red, quint8 green, quint8 blue)
{
    constexpr int color_size = 4;
    const char wanted[] = {char(red), char(green), char(blue)};
    const QByteArray &colors = brel.m_custom_colors;
    for (int index = 0; index < colors.size() / color_size; ++index)
        if (memcmp(colors.constData() + index * color_size, wanted, sizeof wanted) == 0)
            return index;
    return -1;
}
