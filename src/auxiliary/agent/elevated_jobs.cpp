#include "auxiliary/agent/elevated_jobs.h"

#include "auxiliary/common/administrator.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "persistence/settings.h"
#include "updates/installation.h"

#include <QDir>

#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

static void say(const QString &text)
{
    puts(qUtf8Printable(text));
}

static uid_t get_requester()
{
    bool is_number = false;
    const uid_t user = qgetenv("PKEXEC_UID").toUInt(&is_number);
    return is_number ? user : getuid();
}

// pkexec keeps the user's environment from us, and that may have moved his data. His own program, which has
// asked, knows where to. Whatever it says, only a request that belongs to him is accepted.
static QString find_data_folder(uid_t user)
{
    const passwd *account = getpwuid(user);
    QString home = account ? account->pw_dir : "", data;
    QFile environment(QString("/proc/%1/environ").arg(getppid()));
    if (QFileInfo(environment).ownerId() == user && environment.open(QFile::ReadOnly))
        for (const QByteArray &variable : environment.readAll().split('\0')) {
            if (variable.startsWith("HOME=/"))
                home = variable.mid(5);
            if (variable.startsWith("XDG_DATA_HOME=/"))
                data = variable.mid(14);
        }
    return (data.isEmpty() ? home + "/.local/share" : data) + "/Vexlor/plexa/";
}

update_failure remove_modules(const QVector<int> &types, const std::function<void(const QString &)> &tell)
{
    update_failure failure = update_failure::none;
    for (const int type : types) {
        const QString path = global_func_c::get_product_data_path(type);
        const bool is_gone = remove_entry(path);
        tell(QString(is_gone ? "Remove module, path = %1" : "Remove module failed, path = %1").arg(path));
        if (!is_gone)
            failure = update_failure::not_writable;
    }
    return failure;
}

static bool run_commands(const QVector<QStringList> &commands)
{
    qputenv("PATH", "/usr/sbin:/usr/bin:/sbin:/bin");
    bool is_done = true;
    for (const QStringList &command : commands) {
        const program_result result = run_program(command.first(), command.mid(1), 30000);
        say(command.join(' ') + QString(": %1 ").arg(result.exit_code) + result.errors);
        is_done &= result.exit_code == 0;
    }
    return is_done;
}

// The rule that lets users open their devices names them. The system reads its own copy, beside the folder of
// the programs, which packages do not reach.
static void renew_device_rule(const QString &installation)
{
    const QString name = "70-vexlor-plexa.rules",
                  copy = QDir::cleanPath(installation + "../udev/rules.d/" + name);
    QByteArray rule, known;
    if (!QFile::exists(copy) || !load_file(installation + name, rule) || !load_file(copy, known)
        || rule == known)
        return;
    say("Renew " + copy);
    if (save_file(copy, rule))
        run_commands(
            {{"udevadm", "control", "--reload"}, {"udevadm", "trigger", "--subsystem-match=hidraw"}});
}

// The drivers of virtual devices are part of the kernel. What may lack is the module, or the rule's effect.
static update_failure offer_virtual_devices(const QString &module)
{
    const bool is_done = run_commands({{"modprobe", module}, {"udevadm", "control", "--reload"},
        {"udevadm", "trigger", "--settle", "--sysname-match=" + module}});
    return is_done ? update_failure::none : update_failure::not_started;
}

static update_failure install(const QString &unpacked, const QString &installation)
{
    const update_failure failure = install_packages(unpacked, installation);
    if (failure == update_failure::none)
        renew_device_rule(installation);
    return failure;
}

update_failure do_elevated_job(privagent_kind_e kind)
{
    const uid_t user = get_requester();
    if (user != geteuid() && !is_administrators_own(get_app_dir() + "privagent")) {
        say("This installation does not belong to the administrator.");
        return update_failure::not_writable;
    }
    const QString data = find_data_folder(user);
    const std::optional<received_request> request = read_request(data + "request/PLEXA.ini", user);
    if (!request || request->kind() != kind) { // another request may have come while the system asked
        say("Uac file missing, path = " + data + "request/PLEXA.ini");
        return update_failure::not_started;
    }
    umask(022);
    global_func_c::load_settings_xml(get_app_dir() + "settings.xml");
    switch (kind) {
    case PK_UNINSTALL_MODULES:
        return remove_modules(request->modules(), say);
    case PK_REINSTALL_SCPVBUS_DRIVER:
        return offer_virtual_devices("uinput");
    case PK_REINSTALL_VIRTUAL_HID_DRIVER:
        return offer_virtual_devices("uhid");
    case PK_INSTALL_PACKAGES:
        return install(data + "install/", get_app_dir());
    default:
        return update_failure::not_started;
    }
}
