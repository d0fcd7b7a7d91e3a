#include "platform/desktop.h"
#include "platform/installed_programs.h"
#include "platform/processes.h"
#include "platform/session.h"

#include <QFileInfo>
#include <QGuiApplication>
#include <QScreen>
#include <QStandardPaths>
#include <QUrl>

static bool show(const QUrl &url)
{
    return start_detached("xdg-open", {url.toString(QUrl::FullyEncoded)});
}

// On some disks every file counts as executable: only the content tells.
static bool is_program(const QFileInfo &info)
{
    QFile file(info.filePath());
    if (!info.isFile() || !info.isExecutable() || !file.open(QFile::ReadOnly))
        return false;
    const QByteArray start = file.read(4);
    return start
        == "\x7f"
           "ELF"
        || start.startsWith("#!");
}

bool open_file(const QString &path)
{
    const QFileInfo info(path);
    if (path.isEmpty() || !info.exists())
        return false;
    if (info.suffix() == "desktop")
        return start_menu_entry(path);
    if (is_program(info))
        return start_detached(info.absoluteFilePath(), {}, info.absolutePath());
    return show(QUrl::fromLocalFile(info.absoluteFilePath()));
}

bool open_address(const QString &url)
{
    const QUrl address = QUrl::fromUserInput(url);
    return address.isValid() && show(address);
}

static bool open_folder(QStandardPaths::StandardLocation kind)
{
    for (const QString &folder : QStandardPaths::standardLocations(kind))
        if (open_file(folder))
            return true;
    return false;
}

// Settings pages and tools: a command for each of the large desktops, then what others have, divided by "|".
struct desktop_page {
    int code;
    const char *gnome;
    const char *kde;
    const char *xfce;
    const char *others;
};

constexpr int sound_settings = 45, sound_devices = 0x100; // the latter no device can ask for

// clang-format off
static const desktop_page pages[] = {
    {9, "nautilus network:///", "dolphin remote:/", "thunar network:///", "caja network:///|nemo network:///"},
    {10, "gnome-control-center printers", "kcmshell5 kcm_printer_manager", "system-config-printer",
        "system-config-printer|cinnamon-settings printers"},
    {32, "gnome-control-center", "systemsettings", "xfce4-settings-manager",
        "cinnamon-settings|mate-control-center|lxqt-config"},
    {33, "gnome-control-center info-overview", "kcmshell5 kcm_about-distro", "xfce4-about",
        "cinnamon-settings info|mate-about|hardinfo"},
    {34, "gnome-system-monitor -p", "plasma-systemmonitor", "xfce4-taskmanager",
        "mate-system-monitor|lxtask|qps|xterm -e top"},
    {35, "gnome-control-center display", "kcmshell5 kcm_kscreen", "xfce4-display-settings",
        "cinnamon-settings display|mate-display-properties|lxqt-config-monitor|arandr"},
    {36, "gnome-control-center screen", "kcmshell5 kcm_screenlocker", "xfce4-screensaver-preferences",
        "cinnamon-settings screensaver|mate-screensaver-preferences|xscreensaver-demo"},
    {37, "gnome-control-center background", "kcmshell5 kcm_lookandfeel", "xfce4-appearance-settings",
        "cinnamon-settings themes|mate-appearance-properties|lxqt-config-appearance|lxappearance"},
    {38, "gnome-control-center datetime", "kcmshell5 kcm_clock", "time-admin",
        "cinnamon-settings calendar|mate-time-admin|lxqt-admin-time|time-admin"},
    {39, "gnome-control-center network", "kcmshell5 kcm_networkmanagement", "nm-connection-editor",
        "cinnamon-settings network|nm-connection-editor"},
    {40, "gnome-control-center", "systemsettings", "xfce4-settings-manager",
        "cinnamon-settings|mate-control-center|lxqt-config"},
    {41, "firewall-config", "kcmshell5 kcm_firewall", "firewall-config", "gufw|firewall-config"},
    {42, "dconf-editor", "dconf-editor", "xfce4-settings-editor", "dconf-editor"},
    {43, "gnome-logs", "ksystemlog", "gnome-logs", "mate-system-log|gnome-logs"},
    {44, "gnome-system-monitor -r", "plasma-systemmonitor", "xfce4-taskmanager",
        "mate-system-monitor|lxtask|qps|xterm -e top"},
    {sound_settings, "gnome-control-center sound", "kcmshell5 kcm_pulseaudio", "pavucontrol",
        "cinnamon-settings sound|mate-volume-control|pavucontrol-qt|pavucontrol"},
    {46, "gnome-control-center network", "kcmshell5 proxy", "nm-connection-editor",
        "cinnamon-settings network|nm-connection-editor"},
    {47, "gnome-control-center info-overview", "kinfocenter", "hardinfo", "hardinfo|xterm -hold -e glxinfo -B"},
    {sound_devices, "gnome-control-center sound", "kcmshell5 kcm_pulseaudio", "pavucontrol --tab=5",
        "cinnamon-settings sound|mate-volume-control|pavucontrol-qt --tab=5|pavucontrol --tab=5"},
    {48, "gnome-terminal", "konsole", "xfce4-terminal",
        "x-terminal-emulator|mate-terminal|qterminal|lxterminal|xterm"},
};
// clang-format on

static bool open_page(const desktop_page &page)
{
    const QString desktop = qEnvironmentVariable("XDG_CURRENT_DESKTOP").toUpper();
    QStringList commands = QString(page.others).split('|');
    for (const auto &[name, command] :
        {std::pair("GNOME", page.gnome), {"KDE", page.kde}, {"XFCE", page.xfce}})
        if (desktop.contains(name))
            commands.prepend(command);
    for (const QString &command : commands)
        if (!QStandardPaths::findExecutable(command.section(' ', 0, 0)).isEmpty())
            return start_command_line(command);
    return false;
}

bool run_desktop_function(int code)
{
    switch (code) {
    case 2:
        return open_folder(QStandardPaths::DesktopLocation);
    case 3: // there is no folder of favourites
        return open_folder(QStandardPaths::HomeLocation);
    case 4:
        return open_folder(QStandardPaths::FontsLocation) || open_file("/usr/share/fonts");
    case 5:
        return open_folder(QStandardPaths::DocumentsLocation);
    case 6:
        return open_folder(QStandardPaths::DownloadLocation);
    case 7:
        return open_folder(QStandardPaths::MusicLocation);
    case 8:
        return open_folder(QStandardPaths::PicturesLocation);
    case 11:
        return open_file("/usr");
    case 28:
        return hibernate(), true;
    case 29:
        return restart_computer(), true;
    case 30:
        return lock_session(), true;
    case 31:
        return log_off(), true;
    }
    for (const desktop_page &page : pages)
        if (page.code == code)
            return open_page(page);
    return false;
}

bool open_sound_settings()
{
    return run_desktop_function(sound_settings);
}

bool open_sound_devices()
{
    return run_desktop_function(sound_devices);
}

static QScreen *screen_at(const QPoint &point)
{
    QScreen *screen = QGuiApplication::screenAt(point);
    return screen ? screen : QGuiApplication::primaryScreen();
}

QRect get_screen_area(const QPoint &point)
{
    return screen_at(point)->geometry();
}

QRect get_free_screen_area(const QPoint &point)
{
    return screen_at(point)->availableGeometry();
}

void use_plain_x11()
{
    for (const auto &[name, value] :
        {std::pair("QT_QPA_PLATFORM", "xcb;wayland"), {"QT_XCB_GL_INTEGRATION", "none"}})
        if (!qEnvironmentVariableIsSet(name))
            set_own_variable(name, value);
}
