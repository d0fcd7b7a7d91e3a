#include "platform/clock.h"
#include "platform/desktop.h"
#include "platform/installed_programs.h"
#include "platform/library.h"
#include "platform/processes.h"

#include <QtTest>
#include <QtWidgets>

// A program with a name of its own that does nothing until it is ended.
class idle_program
{
public:
    explicit idle_program(const QString &name, const QString &source = "/bin/sleep")
    {
        const QString path = m_folder.filePath(name);
        QFile::copy(QFileInfo(source).canonicalFilePath(), path);
        m_process.start(path, {"60"});
        m_process.waitForStarted();
    }
    ~idle_program()
    {
        m_process.kill();
        m_process.waitForFinished();
    }
    bool has_ended() { return m_process.waitForFinished(2000); }
    QString path() const { return m_process.program(); }

private:
    QTemporaryDir m_folder;
    QProcess m_process;
};

class processes_test : public QObject
{
    Q_OBJECT
private slots:
    void names_of_the_suite_and_of_this_system()
    {
        QCOMPARE(native_file_name("Vexlor_Plexa.exe"), QString("Vexlor_Plexa"));
        QCOMPARE(native_file_name("Vexlor_Plexa"), QString("Vexlor_Plexa"));
        QCOMPARE(native_file_name("data/keydeck/keydeck.dll"), QString("data/keydeck/libkeydeck.so"));
        QCOMPARE(native_file_name("/opt/plexa/tool.exe"), QString("/opt/plexa/tool"));
        QCOMPARE(native_file_name("C:\\Games\\obs64.exe"), QString("C:/Games/obs"));
    }

    void running_programs_are_found_by_their_whole_name()
    {
        idle_program program("Vexlor_Plexa_Monitor");
        QVERIFY(is_process_running("Vexlor_Plexa_Monitor.exe"));
        QVERIFY(is_process_running("Vexlor_Plexa_Monitor"));
        QVERIFY(!is_process_running("Vexlor_Plexa.exe"));
        QVERIFY(!is_process_running("vexlor_plexa_monitor"));
        QVERIFY(!is_process_running(""));

        const QByteArray desktop = qgetenv("XDG_RUNTIME_DIR");
        qputenv("XDG_RUNTIME_DIR", "/another/desktop");
        QVERIFY(!is_process_running("Vexlor_Plexa_Monitor"));
        qputenv("XDG_RUNTIME_DIR", desktop);

        QFile::remove(program.path()); // as an upgrade does
        QVERIFY(is_process_running("Vexlor_Plexa_Monitor"));
    }

    void a_program_is_ended_but_never_the_caller()
    {
        const QString own_name = QFileInfo(QCoreApplication::applicationFilePath()).fileName();
        QVERIFY(is_process_running(own_name));
        QVERIFY(find_other_processes(own_name).isEmpty());

        idle_program program("idle");
        const QVector<qint64> found = find_other_processes("idle");
        QCOMPARE(found.size(), 1);
        end_process(found.first(), false);
        QVERIFY(program.has_ended());
        QVERIFY(!is_process_running("idle"));
    }

    void a_program_gives_its_output_and_ends_in_time()
    {
        const program_result talk = run_program("/bin/sh", {"-c", "echo out; echo err >&2; exit 3"}, 5000);
        QVERIFY(talk.started && talk.finished);
        QCOMPARE(talk.exit_code, 3);
        QCOMPARE(talk.output, QByteArray("out\n"));
        QCOMPARE(talk.errors, QByteArray("err\n"));

        const program_result late = run_program("/bin/sh", {"-c", "echo half; exec sleep 60"}, 3000);
        QVERIFY(late.started && !late.finished);
        QCOMPARE(late.output, QByteArray("half\n"));

        QVERIFY(!run_program("/no/such/program", {}, 5000).started);
    }

    void the_main_thread_need_not_wait_for_a_program()
    {
        QVector<program_result> results;
        auto keep = [&](const program_result &result) { results.append(result); };
        run_program("/bin/sh", {"-c", "echo out"}, 5000, this, keep);
        QCOMPARE(results.size(), 0);
        QTRY_COMPARE(results.size(), 1);
        QVERIFY(results[0].finished);
        QCOMPARE(results[0].output, QByteArray("out\n"));

        run_program("/no/such/program", {}, 5000, this, keep);
        QTRY_COMPARE(results.size(), 2);
        QVERIFY(!results[1].started);

        run_program("sleep", {"60"}, 100, this, keep);
        QTRY_COMPARE(results.size(), 3);
        QVERIFY(results[2].started && !results[2].finished);
    }

    void a_detached_program_gets_its_arguments_as_they_are()
    {
        const QTemporaryDir folder;
        qputenv("DESKTOP_SCALE", "2");
        set_own_variable("DESKTOP_SCALE", "1");
        set_own_variable("OWN_DRAWING", "none");
        QCOMPARE(qgetenv("DESKTOP_SCALE") + qgetenv("OWN_DRAWING"), QByteArray("1none"));
        QVERIFY(start_command_line("/bin/sh -c \"echo $1 $DESKTOP_SCALE$OWN_DRAWING > '"
            + folder.filePath("a b") + "'\" name \"x;y\""));
        QFile file(folder.filePath("a b"));
        QTRY_VERIFY(file.exists() && file.size() > 0);
        QVERIFY(file.open(QFile::ReadOnly));
        QCOMPARE(file.readAll(), QByteArray("x;y 2\n"));
        QVERIFY(!start_detached("/no/such/program"));
        QVERIFY(!start_command_line(""));
    }

    void the_program_in_front()
    {
        QTRY_VERIFY(get_foreground_program().is_desktop);
        QCOMPARE(get_programs_with_windows(), QStringList());

        QWidget window;
        window.show();
        window.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        QTRY_COMPARE(get_foreground_process_path(), QCoreApplication::applicationFilePath());
        QVERIFY(!get_foreground_program().is_desktop);
        QCOMPARE(get_programs_with_windows(), {QCoreApplication::applicationFilePath()});

        window.close();
        QTRY_VERIFY(get_foreground_program().is_desktop);
    }

    void programs_in_the_menu()
    {
        const QString menu = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
        QVERIFY(QDir().mkpath(menu + "/more"));
        write(menu + "/more/zirco.desktop",
            "[Desktop Entry]\nName=Vexlor Zirco\nName[de]=Anders\nExec=/bin/sleep --now "
            "%U\nIcon=/no/picture\n"
            "[Desktop Action new]\nName=Second\nExec=/bin/false\n");

        const auto found = find_installed_program("VEXLOR ZIRCO");
        QVERIFY(found.has_value());
        QCOMPARE(found->name, QString("Vexlor Zirco"));
        QCOMPARE(found->path, QString("/bin/sleep"));

        const QTemporaryDir folder;
        write(folder.filePath("note.desktop"),
            "[Desktop Entry]\nName=Note\nExec=touch \"" + folder.filePath("a note").toUtf8() + "\" %f\n");
        QVERIFY(open_file(folder.filePath("note.desktop")));
        QTRY_VERIFY(QFile::exists(folder.filePath("a note")));

        QVERIFY(!find_installed_program("Vexlor Zirco 2"));
        QVERIFY(!find_installed_program("Vexlor"));
        QVERIFY(!find_installed_program("Second"));
        QVERIFY(!find_installed_program(""));
    }

    void a_library_is_complete_or_names_what_is_missing()
    {
        loaded_library library("libm.so.6", {"cos", "sin"});
        QVERIFY(library.is_complete());
        QCOMPARE(library.function<double(double)>("cos")(0), 1.0);
        QVERIFY(loaded_library("libm.so.6", {"cos", "cosy"}).error().contains("cosy"));
        QVERIFY(!loaded_library("/no/such/library.so").is_complete());
    }

    void facts_about_the_computer()
    {
        QVERIFY(is_wow64());
        QVERIFY(get_boot_time().isValid());
        QVERIFY(get_boot_time() < QDateTime::currentDateTime());
    }

    void a_test_can_let_time_pass_faster()
    {
        QElapsedTimer real;
        real.start();
        set_clock_speed(100);
        const qint64 start = now_ms();
        int order = 0;
        call_after(3000, this, [&] { order = 1; });
        sleep_ms(1000);
        wait_ms(4000);
        set_clock_speed(1);
        QCOMPARE(order, 1);
        QVERIFY(now_ms() - start >= 5000);
        QVERIFY(real.elapsed() < 5000);
        QCOMPARE(real_ms(500), 500);
    }

private:
    static void write(const QString &path, const QByteArray &text)
    {
        QFile file(path);
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(text);
    }
};

QTEST_MAIN(processes_test)
#include "processes_test.moc"
