#include "../monitor/running_monitor.h"
#include "contracts/agent_request.h"
#include "foundation/firmware_guard.h"
#include "foundation/system_helpers.h"
#include "gui/settings/hand_over.h"
#include "platform/processes.h"
#include "simulated/firmware/boot_loader.h"
#include "trial.h"
#include "updates/package.h"
#include "updates/update_list.h"
#include "updates/update_options.h"

#include <unistd.h>

// The real helper programs in a copy of the suite. Its configuration program only leaves a mark when started.
struct helper_trial : trial {
    helper_trial()
        : trial(true)
    {
        suite.put({{"Vexlor_Plexa", program_that_marks("old")}});
    }

    QByteArray program_that_marks(const QByteArray &mark) const
    {
        return "#!/bin/sh\necho " + mark + " \"$@\" >'" + place.filePath("mark").toUtf8() + "'\n";
    }
    QString mark() const { return read_file(place.filePath("mark")).trimmed(); }

    void start(const QString &program, const QStringList &arguments = {}, const QString &requester = {})
    {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("PLEXA_CLOCK_SPEED", "5");
        if (!requester.isEmpty()) { // what pkexec leaves
            environment.remove("XDG_DATA_HOME");
            environment.remove("DISPLAY");
            environment.insert("HOME", place.filePath("root"));
            environment.insert("PKEXEC_UID", requester);
        }
        helper.setProcessEnvironment(environment);
        helper.start(QDir(suite.folder()).filePath(program), arguments);
    }
    int run(const QString &program, const QStringList &arguments = {}, const QString &requester = {})
    {
        start(program, arguments, requester);
        return QTest::qWaitFor([this] { return helper.state() == QProcess::NotRunning; }, 120000)
            ? helper.exitCode()
            : -1;
    }

    // What the settings dialog does before it starts the installer.
    void hand_over(const QString &alias, const trial_installation::files &content)
    {
        const int type = global_func_c::get_product_type_by_alias(alias);
        record_latest_version(type, 194);
        record_package(type, 194, alias + ".7z");
        const QString package = read_update_entry(type).package();
        QFile::copy(suite.make_package(alias, 194, content), package);
        QVERIFY(write_installer_note(suite.folder()));
        QCOMPARE(
            unpack_package({package, alias, 194, suite.folder()}, get_install_path()), update_failure::none);
        prepare_installer(suite.folder());
    }

    QProcess helper;
};

static const QString own_id = QString::number(getuid());

static void ask_to_uninstall(const QVector<int> &types)
{
    agent_request request = {{"uninstall_device_count", types.size()}};
    for (int i = 0; i < types.size(); ++i)
        request[QString("uninstall_device_type%1").arg(i)] = types[i];
    write_agent_request(PK_UNINSTALL_MODULES, request);
}

class helper_programs_test : public QObject
{
    Q_OBJECT
private slots:
    void the_installer_has_its_note_before_the_packages_are_unpacked()
    {
        const trial trial;
        trial_installation::write_files(global_func_c::get_update_path(), {{"bad.7z", "no package"}});
        record_latest_version(product::suite, 194);
        record_package(product::suite, 194, "bad.7z");
        const auto hand_over = [] { return hand_over_to_installer([](int, int) {}); };

        const QString path = global_func_c::get_setting_path() + "patchrunner.ini";
        QVERIFY(QDir().mkpath(path)); // now it cannot be written
        QCOMPARE(hand_over(), update_failure::not_writable);
        QVERIFY(read_update_entry(product::suite).is_downloaded());

        QVERIFY(QDir().rmdir(path));
        QVERIFY(hand_over() != update_failure::none);
        QVERIFY(!read_update_entry(product::suite).is_downloaded());
        const QSettings note(path, QSettings::IniFormat);
        QCOMPARE(note.value("install_path").toString(), get_app_dir());
        QCOMPARE(note.value("my_docunment_plexa_path").toString(), global_func_c::get_user_data_path());
    }

    void the_installer_ends_the_suite_renews_it_and_starts_it()
    {
        helper_trial trial;
        option::auto_start.write(false);
        trial.suite.put({{"web_loader/old", "x"}});
        trial_installation::write_files(global_func_c::get_user_data_path(),
            {{"macro/Brel_Black/preset", "kept"}, {"setting/KALDOR_120_ORVA", "moved"},
                {"setting/PESK", "today"}});
        trial_installation::write_files(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation),
            {{"/VEXLOR/PLEXA/setting/PESK", "long ago"}, {"/VEXLOR/PLEXA/setting/PELTO", "found"}});
        running_monitor monitor(10, {}, trial.suite.folder());
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(!gui.news.isEmpty(), 30000);

        trial.hand_over("plexa", {{"Vexlor_Plexa", trial.program_that_marks("new")}});
        QCOMPARE(trial.run(get_install_path() + "patchrunner"), 0);
        QTRY_COMPARE(trial.mark(), QString("new"));
        QVERIFY(!monitor.is_running());
        QCOMPARE(trial.installed_version(), 194);
        QVERIFY((suite_option{"patchrunner_finish", false}.read()));
        QVERIFY(!option::auto_start.read());
        QVERIFY(!QFile::exists(trial.suite.folder() + "web_loader"));
        QCOMPARE(QDir(global_func_c::get_update_path()).entryList({"*.7z"}), QStringList());
        const QString user = global_func_c::get_user_data_path();
        QVERIFY(!QFile::exists(user + "setting/patchrunner.ini"));
        QCOMPARE(read_file(user + "macro/preset") + read_file(user + "setting/KALDOR_ORVA")
                + read_file(user + "setting/PESK") + read_file(user + "setting/PELTO"),
            QByteArray("keptmovedtodayfound"));
    }

    void a_connected_mouse_gets_the_firmware_of_its_package()
    {
        helper_trial trial;
        const auto mouse = make_mouse("vask_orva"), other = make_mouse("vizor");
        for (block_mouse *one : {mouse.get(), other.get()}) {
            one->set_firmware_version(104);
            one->plug();
        }
        trial.hand_over("VASK_ORVA", trial.suite.built_module("VASK_ORVA"));
        QCOMPARE(trial.run(get_install_path() + "patchrunner"), 0);
        QCOMPARE(mouse->firmware_version(), 105);
        QCOMPARE(other->firmware_version(), 104);
        QCOMPARE(trial.installed_version("VASK_ORVA"), 194);
    }

    void an_installer_that_is_told_to_end_writes_the_mouse_to_its_end()
    {
        helper_trial trial;
        const auto mouse = make_mouse("vask_orva");
        mouse->set_firmware_version(104);
        mouse->plug();
        trial.hand_over("VASK_ORVA", trial.suite.built_module("VASK_ORVA"));
        trial.start(get_install_path() + "patchrunner");
        QTRY_VERIFY_WITH_TIMEOUT(mouse->loader()->is_active(), 60000);
        trial.helper.terminate();
        QTRY_COMPARE_WITH_TIMEOUT(trial.helper.state(), QProcess::NotRunning, 60000);
        QCOMPARE(trial.helper.exitStatus(), QProcess::NormalExit);
        mouse->wait_until_settled();
        QCOMPARE(mouse->firmware_version(), 105);
    }

    void after_a_failure_the_old_suite_returns()
    {
        helper_trial trial;
        trial.hand_over("plexa", {{"Vexlor_Plexa", trial.program_that_marks("new")}});
        trial_installation::write_files(
            get_install_path(), {{"Vexlor_Plexa", trial.program_that_marks("bad")}});
        trial.start(get_install_path() + "patchrunner");
        QTRY_COMPARE_WITH_TIMEOUT(trial.mark(), QString("old"), 60000);
        QCOMPARE(trial.installed_version(), 193);
        QVERIFY((suite_option{"patchrunner_finish", false}.read()));
        trial.helper.kill(); // its message waits for the user
        trial.helper.waitForFinished();

        QCOMPARE(trial.run(get_install_path() + "patchrunner"), 1); // without a note it touches nothing
    }

    void the_agent_removes_modules_and_nothing_else()
    {
        helper_trial trial;
        const QString data = trial.suite.folder() + "data/";
        trial_installation::write_files(trial.place.filePath("elsewhere/"), {{"file", "stays"}});
        QDir(data + "PELTO").removeRecursively();
        QFile::link(trial.place.filePath("elsewhere"), data + "PELTO");
        ask_to_uninstall({product::pesk, product::suite, product::none, 9999, product::pelto});
        QCOMPARE(trial.run("privagent"), 0);
        QTRY_COMPARE(trial.mark(), QString("old"));
        QVERIFY(!QFile::exists(data + "PESK") && !QFileInfo(data + "PELTO").isSymLink());
        QVERIFY(QFile::exists(data + "plexa") && QFile::exists(trial.place.filePath("elsewhere/file")));
    }

    void the_agent_starts_the_recovery_tool()
    {
        helper_trial trial;
        trial.suite.put({{"Vexlor_Recover_Tool", trial.program_that_marks("tool")}});
        write_agent_request(PK_START_RECOVER_TOOL, {{"vid", 0xF0A1}, {"pid", 0x10005}, {"type", 12}});
        QCOMPARE(trial.run("privagent"), 0);
        QTRY_COMPARE(trial.mark(), QString("tool 61601 5 12"));
    }

    void the_elevated_agent_trusts_only_a_private_request()
    {
        helper_trial trial;
        const QString request = get_public_ini_path(), module = trial.suite.folder() + "data/PESK";
        const auto is_refused = [&](const QString &kind = "0", const QString &user = own_id) {
            return trial.run("privagent", {kind}, user) != 0 && QFile::exists(module);
        };
        ask_to_uninstall({product::pesk});
        const QByteArray text = read_file(request);
        QVERIFY(is_refused("4"));
        QVERIFY(is_refused("0", QString::number(getuid() + 1)));
        QFile::setPermissions(request, QFile::permissions(request) | QFile::WriteOther);
        QVERIFY(is_refused());
        QFile::setPermissions(request, QFile::ReadOwner | QFile::WriteOwner);
        QFile::rename(request, request + ".real");
        QFile::link(request + ".real", request);
        QVERIFY(is_refused());
        QFile::remove(request);
        save_file(get_public_ini_path(), QByteArray(text).replace("kind=0", "kind=abc"));
        QVERIFY(is_refused());

        save_file(request, text);
        QCOMPARE(trial.run("privagent", {"0"}, own_id), 0);
        QVERIFY(!QFile::exists(module));
        QVERIFY(!QFile::exists(trial.place.filePath("root")) && read_log("privagent").isEmpty());
    }

    void the_elevated_agent_checks_what_it_installs()
    {
        helper_trial trial;
        const QString rule = "70-vexlor-plexa.rules",
                      known_rule = trial.place.filePath("udev/rules.d/" + rule);
        trial_installation::write_files(trial.place.path() + '/', {{"udev/rules.d/" + rule, "old"}});
        trial.hand_over("plexa", {{"note", "true"}, {rule, "new"}});
        write_agent_request(PK_INSTALL_PACKAGES);
        trial_installation::write_files(get_install_path(), {{"note", "fake"}});
        QCOMPARE(trial.run("privagent", {"10"}, own_id), int(update_failure::forged));
        QCOMPARE(read_file(known_rule), QByteArray("old"));
        trial_installation::write_files(get_install_path(), {{"note", "true"}});
        QCOMPARE(trial.run("privagent", {"10"}, own_id), 0);
        QCOMPARE(trial.installed_version(), 194);
        QCOMPARE(read_file(known_rule), QByteArray("new")); // so that users can open the new devices
    }

    void the_closer_ends_the_suite_and_keeps_the_users_files()
    {
        helper_trial trial;
        option::auto_start.write(false);
        QSettings("Vexlor", "PLEXA").setValue("scale_factor", 2);
        running_monitor monitor(10, {}, trial.suite.folder());
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(!gui.news.isEmpty(), 30000);
        QProcess tool;
        tool.start(trial.suite.folder() + "Vexlor_Recover_Tool", QStringList());
        QVERIFY(tool.waitForStarted());

        // A device whose firmware is half written would not start any more.
        firmware_guard updater;
        QVERIFY(updater.take({product::pesk}));
        trial.start("taskcloser");
        QTRY_VERIFY_WITH_TIMEOUT(read_log("taskcloser").contains("old files finish"), 30000);
        QVERIFY(!monitor.has_ended(1000) && tool.state() == QProcess::Running);
        updater.release();
        QTRY_COMPARE_WITH_TIMEOUT(trial.helper.state(), QProcess::NotRunning, 60000);
        QVERIFY(monitor.has_ended());
        QTRY_COMPARE(tool.state(), QProcess::NotRunning);
        QVERIFY(!QFile::exists(QSettings("Vexlor", "PLEXA").fileName()));
        QVERIFY(!option::auto_start.read());
    }
};

QTEST_GUILESS_MAIN(helper_programs_test)
#include "helper_programs_test.moc"
