#include "../monitor/running_monitor.h"
#include "platform/processes.h"
#include "trial.h"

#include <sys/stat.h>

// The suite as "cmake --install" leaves it, far from the folder in which it was built.
class delivery_test : public QObject
{
    Q_OBJECT
    QTemporaryDir m_place;
    const QString m_prefix = QDir(m_place.path()).canonicalPath() + "/a prefix/";
    const QString m_folder = m_prefix + "lib/vexlor-plexa/";

    QStringList find_files(const QString &folder, const QString &pattern) const
    {
        QStringList files;
        for (QDirIterator file(
                 folder, {pattern}, QDir::Files | QDir::NoSymLinks, QDirIterator::Subdirectories);
             file.hasNext();)
            files += file.next();
        return files;
    }

    QString read_value(const QString &entry, const QString &key) const
    {
        return QString(read_file(m_prefix + entry)).section('\n' + key + '=', 1).section('\n', 0, 0);
    }

    QStringList read_command(const QString &entry) const
    {
        return QProcess::splitCommand(read_value(entry, "Exec"));
    }

    qint64 find_installed_process(const QString &name) const // 0 when it does not run
    {
        for (const qint64 pid : find_other_processes(name))
            if (QFile::symLinkTarget(QString("/proc/%1/exe").arg(pid)) == m_folder + name)
                return pid;
        return 0;
    }

    bool has_loaded(qint64 pid, const QString &module) const
    {
        return read_file(QString("/proc/%1/maps").arg(pid))
            .contains((m_folder + "lib" + module + ".so").toUtf8());
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        qputenv("PLEXA_CLOCK_SPEED", "5");
        qunsetenv("DESTDIR");
        const mode_t usual = umask(077); // of careful users, who install for all others, too
        // With the component named, the list of a real installation stays as it is.
        const program_result result = run_program(CMAKE_PROGRAM,
            {"--install", SUITE_FOLDER "/..", "--prefix", m_prefix.chopped(1), "--component", "Unspecified"},
            600000);
        umask(usual);
        QVERIFY2(result.exit_code == 0, result.errors);
    }

    void cleanup()
    {
        for (const char *program : {"Vexlor_Plexa_Monitor", "Vexlor_dev_service"})
            if (const qint64 pid = find_installed_process(program))
                end_process(pid, true);
    }

    void every_program_is_there_and_the_system_knows_of_them()
    {
        for (const char *program : {"Vexlor_Plexa", "Vexlor_Plexa_Monitor", "Vexlor_dev_service",
                 "Vexlor_Recover_Tool", "privagent", "patchrunner", "taskcloser", "synthhid"})
            QVERIFY2(QFileInfo(m_folder + program).isExecutable(), program);
        for (const char *file : {"70-vexlor-plexa.rules", "vexlor-plexa.png", "libellipsis_designer.so"})
            QVERIFY2(!find_files(m_prefix, file).isEmpty(), file);
        QCOMPARE(read_command("etc/xdg/autostart/vexlor-plexa-monitor.desktop"),
            (QStringList{m_folder + "Vexlor_Plexa_Monitor", "0"}));
        QVERIFY(read_file(m_prefix + "share/polkit-1/actions/example.vexlor.plexa.policy")
                    .contains(('>' + m_folder + "privagent<").toUtf8()));
    }

    void every_user_may_read_what_one_has_installed()
    {
        for (const char *folder : {"lib/vexlor-plexa", "lib/udev", "share", "etc"})
            for (QDirIterator entry(m_prefix + folder, QDir::AllEntries | QDir::NoDotAndDotDot,
                     QDirIterator::Subdirectories);
                 entry.hasNext();)
                QVERIFY2(QFileInfo(entry.next()).permission(QFile::ReadOther), qPrintable(entry.filePath()));
    }

    void the_README_removes_all_files_by_their_names()
    {
        const QRegularExpression removed("vexlor.plexa|/libellipsis_designer.so$");
        for (const QString &file : find_files(m_prefix, "*"))
            QVERIFY2(file.mid(m_prefix.size()).contains(removed), qPrintable(file));
    }

    void every_module_has_its_entries_and_no_stand_in_is_among_them()
    {
        const QMap<QString, QByteArrayList> entries = {
            {"utility", {"init_module", "exit_module", "hid_enumerate"}},
            {"translator", {"init_module", "exit_module"}},
            {"product_pages", {"init_module", "exit_module"}},
            {"keydeck",
                {"create_monitor_keydeck_mgr", "release_monitor_keydeck_mgr", "create_plexa_keydeck_mgr",
                    "release_plexa_keydeck_mgr"}},
            {"fwflash", {"create", "hid_enumerate"}},
            {"orva", {"create_orva_effect_ctrl", "release_orva_effect_ctrl"}},
            {"OrvaEffect", {"create_orva_effect", "release_orva_effect"}},
            {"VexlorXInput", {"create_vexlor_xinput", "release_vexlor_xinput"}},
            {"resource", {}},
            {"plexa_resource", {}},
            {"plexa_resource2", {}},
            {"fwflash_resource", {}},
        };
        QStringList libraries = find_files(m_folder, "*.so");
        for (const QString &name : entries.keys()) {
            QLibrary module(m_folder + "lib" + name + ".so");
            module.setLoadHints(QLibrary::ResolveAllSymbolsHint);
            QVERIFY2(module.load(), qPrintable(module.errorString()));
            for (const QByteArray &entry : entries[name])
                QVERIFY2(module.resolve(entry), entry);
            libraries.removeOne(m_folder + "lib" + name + ".so");
        }
        QCOMPARE(libraries, QStringList());
    }

    void the_entry_of_the_menu_starts_the_whole_suite()
    {
        const auto mouse = make_mouse("vask_orva");
        mouse->plug();
        QProcess window;
        window.setProcessChannelMode(QProcess::ForwardedChannels);
        const QString entry = "share/applications/vexlor-plexa.desktop";
        window.start(read_command(entry).value(0), QStringList());
        QTRY_VERIFY_WITH_TIMEOUT(get_programs_with_windows().contains(m_folder + "Vexlor_Plexa"), 120000);
        // By its class a desktop without a tray finds the window again when the user chooses the entry.
        const QString window_class = read_value(entry, "StartupWMClass");
        QVERIFY(!window_class.isEmpty());
        QCOMPARE(QProcess::execute("xdotool", {"search", "--class", '^' + window_class + '$'}), 0);
        QTRY_VERIFY_WITH_TIMEOUT(find_installed_process("Vexlor_dev_service"), 120000); // for the lit mouse
        const qint64 monitor = find_installed_process("Vexlor_Plexa_Monitor");
        QTRY_VERIFY_WITH_TIMEOUT(has_loaded(monitor, "orva"), 60000);
        for (const char *module : {"resource", "plexa_resource", "translator", "utility", "product_pages"})
            QTRY_VERIFY2_WITH_TIMEOUT(has_loaded(window.processId(), module), module, 60000);

        end_process(monitor, false);
        QTRY_COMPARE_WITH_TIMEOUT(window.state(), QProcess::NotRunning, 60000);
        QCOMPARE(window.exitStatus(), QProcess::NormalExit);
    }

    void the_recovery_tool_opens()
    {
        QProcess tool;
        tool.start(m_folder + "Vexlor_Recover_Tool", QStringList());
        QTRY_VERIFY_WITH_TIMEOUT(get_programs_with_windows().contains(tool.program()), 120000);
        QVERIFY(has_loaded(tool.processId(), "fwflash_resource"));
        tool.kill();
        QVERIFY(tool.waitForFinished());
    }
};

QTEST_GUILESS_MAIN(delivery_test)
#include "delivery_test.moc"
