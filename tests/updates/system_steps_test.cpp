#include "auxiliary/agent/headset_driver.h"
#include "auxiliary/closer/removal.h"
#include "auxiliary/common/administrator.h"
#include "auxiliary/common/system_steps.h"
#include "auxiliary/installer/system_update.h"
#include "dormant/auxiliary/statistics_task.h"
#include "platform/clock.h"
#include "trial.h"
#include "updates/update_list.h"

// A system that has all that Linux lacks.
struct played_system final : system_setup {
    QMap<QString, QVector<driver>> drivers;
    QMap<QString, QString> tasks;
    QVariantMap values;
    QStringList done;

    bool has_driver_packages() override { return true; }
    QVector<driver> find_drivers(const QString &id) override { return drivers.value(id); }
    bool install_driver(const QString &, const QString &id) override { return note("install " + id); }
    bool remove_driver(const driver &one) override { return note("remove " + one.node); }
    bool has_task(const QString &name) override { return tasks.contains(name); }
    bool create_task(const QString &name, const QString &program) override
    {
        return !(tasks[name] = program).isEmpty();
    }
    bool remove_task(const QString &name) override { return tasks.remove(name); }
    QVariant machine_value(const QString &key) override { return values.value(key); }
    bool set_machine_value(const QString &key, const QVariant &value) override
    {
        return (values[key] = value).isValid();
    }

    bool note(const QString &step)
    {
        done += step;
        return true;
    }
};

class system_steps_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { set_clock_speed(100); }

    void the_system_hears_of_a_new_version()
    {
        const trial trial;
        const QString folder = trial.suite.folder(),
                      entry = "Microsoft/Windows/CurrentVersion/Uninstall/VEXLOR PLEXA/";
        const QString library = "data/x/alien_fx/AlienFX64_VID_F0A1&PID_2C20.dll";
        trial.suite.put({{"data/plexa/version.ini", "version=19475"}, {"Vexlor_dev_service", "#!"},
            {library, "x"}, {"virtual_hid/x64/synthhid.inf", "[Version]\nDriverVer=10/30/2020,1.0.0.3"}});
        record_latest_version(product::pesk, 194);
        played_system system;
        system.values = {{entry + "DisplayVersion", "1.93"}, {entry + "VersionMinor", "93"}};
        system.tasks = {{"Vexlor_Plexa_HWMonitor", "old"}, {"VEXLOR DEVICE SERVICE", "old"}};
        system.drivers = {{"*vinput*", {{.node = "vinput"}}},
            {"Brisvane\\synthhid", {{.package = "oem1.inf", .version = {1, 0, 0, 1}}}}};
        update_system(folder, system);

        QCOMPARE(system.done, (QStringList{"remove vinput", "install Brisvane\\synthhid"}));
        QCOMPARE(
            system.tasks, (QMap<QString, QString>{{"VEXLOR DEVICE SERVICE", folder + "Vexlor_dev_service"}}));
        QCOMPARE(system.values,
            (QVariantMap{{entry + "DisplayVersion", "1.94.750"}, {entry + "VersionMinor", "94"},
                {"AlienWare/System/AFXCapableDevices/VID_F0A1&PID_2C20/1.0/CommunicationDLL64",
                    folder + library}}));

        system.done.clear();
        system.drivers = {{"Brisvane\\synthhid", {{.package = "oem1.inf", .version = {1, 0, 0, 3}}}}};
        update_system(folder, system);
        QCOMPARE(system.done, QStringList());
    }

    void statistics_are_gathered_where_their_program_is()
    {
        const trial trial;
        played_system system;
        const QString folder = trial.suite.folder(), service = get_statistics_service(folder);
        add_statistics_task(system, folder);
        QVERIFY(system.tasks.isEmpty());
        trial.suite.put({{service.mid(folder.size()), "#!"}});
        add_statistics_task(system, folder);
        QCOMPARE(system.tasks, (QMap<QString, QString>{{"Vexlor_Plexa_HWMonitor", service}}));
        remove_statistics_task(system);
        QVERIFY(system.tasks.isEmpty());
    }

    void removal_takes_only_the_suites_drivers()
    {
        const trial trial;
        played_system system;
        system.tasks = {{"VEXLOR DEVICE SERVICE", "x"}, {"another's", "x"}};
        system.drivers = {{"*synthhid*", {{.node = "keys"}}},
            {"USB\\VID_0D8C&PID_0018", {{"theirs", "Other", "oem1.inf"}, {"ours", "C-Media", "oem2.inf"}}}};
        prepare_removal(system);
        QCOMPARE(system.done, (QStringList{"remove keys", "remove ours"}));
        QCOMPARE(system.tasks.keys(), {"another's"});
    }

    void a_headset_driver_needs_its_files()
    {
        const trial trial;
        system_setup here;
        played_system elsewhere;
        QCOMPARE(install_headset_driver(product::ixu_air_dongle, here), 3645);
        QCOMPARE(install_headset_driver(product::ixu_air_dongle, elsewhere), 3646);
        QCOMPARE(elsewhere.done, QStringList());
    }

    void an_agent_that_users_can_change_is_never_elevated()
    {
        const trial trial;
        QVERIFY(is_administrators_own("/bin/sh"));
        trial.suite.put({{"privagent", "#!/bin/sh\n"}});
        QFile::setPermissions(
            trial.suite.folder(), QFile::permissions(trial.suite.folder()) | QFile::WriteOther);
        QCOMPARE(
            run_as_administrator(trial.suite.folder(), PK_INSTALL_PACKAGES), update_failure::not_writable);
    }
};

QTEST_GUILESS_MAIN(system_steps_test)
#include "system_steps_test.moc"
