#include "foundation/system_helpers.h"

#include "foundation/input_settings.h"
#include "foundation/log.h"
#include "platform/desktop.h"
#include "platform/input.h"
#include "platform/installed_programs.h"

#include <QDir>
#include <QFileInfo>
#include <QSettings>
#include <QStandardPaths>

#include <filesystem>

#include <unistd.h>

QString get_app_dir()
{
    // The application object may not exist yet.
    static const QString folder = QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path() + "/";
    return folder;
}

// Below "su -" programs do not have the variable, and below "su" that of another user.
static QString find_runtime_folder()
{
    QString folder;
    if (qEnvironmentVariableIsSet("XDG_RUNTIME_DIR"))
        folder = QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation);
    if (folder.isEmpty())
        folder = "/run/user/" + QString::number(getuid());
    if (QFileInfo(folder).isWritable())
        return folder;
    folder = QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation);
    QDir().mkpath(folder); // a new user has none
    return folder;
}

QString get_runtime_file(const QString &name)
{
    static const QString folder = find_runtime_folder();
    return folder + '/' + name;
}

// The copy is made beside the target and takes its place only when it is whole.
static void replace_file(const QString &source, const QString &target, bool echo)
{
    const QString copy = target + ".new";
    const QFileInfo from(source);
    if (from.exists() && from == QFileInfo(target))
        return;
    QFile::remove(copy);
    if (!QFile::copy(source, copy)) {
        write_log("file copy fail", echo);
        write_log("source = " + source, echo);
        write_log("target = " + target, echo);
        if (!from.exists())
            write_log("source file not exist", echo);
        QFile::remove(copy);
        return;
    }
    std::error_code error;
    std::filesystem::rename(copy.toStdString(), target.toStdString(), error);
    if (error) {
        write_log("file remove fail", echo);
        write_log("target = " + target, echo);
        QFile::remove(copy);
    }
}

void copy_file_over(const QString &source, const QString &target)
{
    replace_file(source, target, true);
}

void copy_folder(const QString &source, const QString &target)
{
    const QDir folder(source);
    for (const QString &name : folder.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Unsorted)) {
        QDir().mkpath(target + name);
        copy_folder(source + name + "/", target + name + "/");
    }
    for (const QString &name : folder.entryList(QDir::Files, QDir::Unsorted)) {
        QDir().mkpath(target);
        replace_file(source + name, target + name, false);
    }
}

bool find_and_stop_process(const QString &name, bool log)
{
    auto tell = [&](const char *text) {
        if (log)
            write_log(QString(text).arg(name), false);
    };
    tell("Try to find and stop process : %1");
    if (find_other_processes(name).isEmpty())
        return true;
    for (int pass = 0; pass < 5; ++pass) {
        tell("Process %1 found, try to stop it...");
        for (const qint64 pid : find_other_processes(name))
            end_process(pid, pass >= 2); // it may first end in order
        for (int waited = 0; waited < 1000; waited += 20) {
            if (find_other_processes(name).isEmpty()) {
                tell("Process %1 stopped.");
                return true;
            }
            wait_ms(20);
        }
    }
    return false;
}

void apply_scale_factor()
{
    const QString tool = get_app_dir() + "set_scale_factor";
    if (QFile::exists(tool)) {
        if (is_process_running("set_scale_factor"))
            return;
        run_program(tool, {}, 30000);
    }
    const QString factor = QSettings("Vexlor", "PLEXA").value("scale_factor").toString();
    if (!factor.isEmpty())
        set_own_variable("QT_SCREEN_SCALE_FACTORS", factor.toUtf8());
    else
        follow_desktop_scale();
}

void set_keyboard_param(int kind, int value)
{
    if (kind == KP_DELAY) // counted the other way round
        write_input_setting(input_setting::repeat_delay, 3 - value);
    else if (kind == KP_SPEED)
        write_input_setting(input_setting::repeat_speed, value);
    else if (kind == KP_CARET_BLINK)
        write_input_setting(input_setting::caret_blink_ms, value);
}

double get_keyboard_param(int kind)
{
    if (kind == KP_DELAY)
        return 3 - read_input_setting(input_setting::repeat_delay);
    if (kind == KP_SPEED)
        return read_input_setting(input_setting::repeat_speed);
    return kind == KP_CARET_BLINK ? read_input_setting(input_setting::caret_blink_ms) : 0;
}

static const input_setting mouse_settings[] = {input_setting::pointer_speed, input_setting::wheel_characters,
    input_setting::wheel_lines, input_setting::double_click_ms, input_setting::pointer_precision,
    input_setting::pointer_trails, input_setting::swapped_buttons};

void set_mouse_param(int kind, double value)
{
    if (kind < MP_SPEED || kind > MP_SWAPPED_BUTTONS)
        return;
    double whole = std::trunc(value);
    if (kind <= MP_DOUBLE_CLICK && whole == 0)
        whole = 1;
    if (kind == MP_TRAILS)
        whole = value == 1.0 ? 7 : 0;
    write_input_setting(mouse_settings[kind], whole);
}

double get_mouse_param(int kind)
{
    return kind < MP_SPEED || kind > MP_SWAPPED_BUTTONS ? 0 : read_input_setting(mouse_settings[kind]);
}

// With Scroll Lock on, the arrow keys of this program move the sheet and not the cursor.
static void emulate_scroll(const QString &program_path, int count, quint8 arrow)
{
    const quint8 scroll_lock = 0x47, num_lock = 0x53;

    if (QFileInfo(program_path).fileName() != "EXCEL.EXE")
        return;
    const lock_keys before = get_lock_keys();
    if (before.num)
        tap_key(num_lock);
    if (!before.scroll)
        tap_key(scroll_lock);
    for (int i = 0; i < count; ++i)
        tap_key(arrow);
    if (!before.scroll)
        tap_key(scroll_lock);
    if (before.num)
        tap_key(num_lock);
}

void emulate_scroll_left(const QString &program_path, int count)
{
    emulate_scroll(program_path, count, 0x50);
}

void emulate_scroll_right(const QString &program_path, int count)
{
    emulate_scroll(program_path, count, 0x4F);
}

bool is_zirco_installed()
{
    return find_installed_program("VEXLOR ZIRCO").has_value();
}
