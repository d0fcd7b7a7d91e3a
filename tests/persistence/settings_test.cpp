#include "foundation/save_ini.h"
#include "persistence/suite_settings.h"
#include "platform/clock.h"

#include <QDateTime>
#include <QDir>
#include <QFileInfo>
#include <QSemaphore>
#include <QTemporaryDir>
#include <QtTest>

#include <thread>

#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

class settings_test : public QObject
{
    Q_OBJECT

    QTemporaryDir folder;
    const QString path = folder.filePath("MOUSE");

private slots:
    void init() { QFile::remove(path); }

    void what_another_program_saves_during_a_reading_is_found()
    {
        const auto content = [](int value) {
            return "[General]\nlong=" + QByteArray(300000, 'x') + "\nvalue=" + QByteArray(value, '1');
        };
        QAtomicInt saved = 1;
        QVERIFY(save_file(path, content(1)));
        std::thread other_program([&] {
            for (int value = 2; value < 300; ++value) {
                save_file(path, content(value));
                saved = value;
                usleep(3000); // time for a few readings
            }
        });
        int lost = 0;
        while (saved < 299) {
            const int least = saved;
            const int found = settings_file(path).plain_value("value").toByteArray().size();
            lost += found < least;
        }
        other_program.join();
        QCOMPARE(lost, 0);
    }

    void a_value_is_read_as_it_was_saved_a_moment_ago()
    {
        const QTemporaryDir memory("/dev/shm/settings_test.XXXXXX"); // several savings in a millisecond
        const QString quick = memory.filePath("MOUSE");
        int wrong = 0;
        for (int i = 0; i < 200; ++i) {
            const int saved = 1 + i % 2;
            int found = 0;
            write_setting(quick, "StandbyTime", saved);
            wrong += !read_setting(quick, "StandbyTime", found) || found != saved;
        }
        QCOMPARE(wrong, 0);
    }

    void programs_that_save_at_once_lose_nothing()
    {
        const QString link = folder.filePath("link");
        write_setting(path, "StandbyTime", 7);
        QVERIFY(QFile::link(path, link));
        QVERIFY(QDir().mkpath(path + ".new/0")); // of a program that was killed while it saved
        constexpr int programs = 4, savings = 10;
        for (int program = 0; program < programs; ++program)
            if (fork() == 0) {
                for (int i = 0; i < savings; ++i)
                    save_ini(program % 2 ? path : link, {{QString("%1_%2").arg(program).arg(i), i}});
                _exit(0);
            }
        while (wait(nullptr) > 0) { }
        QCOMPARE(QSettings(path, QSettings::IniFormat).allKeys().size(), 1 + programs * savings);
        QVERIFY(QFileInfo(link).isSymLink());
        QCOMPARE(QDir(folder.path()).entryList({"MOUSE*"}), QStringList("MOUSE"));
        QFile::remove(link);
    }

    // Another program may fill the disk while a file is being saved.
    void a_file_that_was_cut_off_is_not_taken_data()
    {
        QTest::addColumn<int>("room");
        for (const int room : {0, 40, 4096, 16384, 20000})
            QTest::addRow("%d bytes", room) << room;
    }

    void a_file_that_was_cut_off_is_not_taken()
    {
        QFETCH(int, room);
        const QMap<QString, QVariant> large = {{"Names", QByteArray(30000, 'x')}, {"Other", 1}};
        rlimit usual;
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit full = {rlim_t(room), usual.rlim_max};
        signal(SIGXFSZ, SIG_IGN);
        for (const bool is_new : {true, false}) {
            if (!is_new)
                write_setting(path, "StandbyTime", 7);
            setrlimit(RLIMIT_FSIZE, &full);
            const QString failure = save_ini(path, large);
            setrlimit(RLIMIT_FSIZE, &usual);
            QVERIFY(!failure.isEmpty());
            QCOMPARE(QFile::exists(path), !is_new);
            QVERIFY(!settings_file(path).plain_value("Other").isValid()); // nor does a reading write it
        }
        int standby = 0;
        QVERIFY(read_setting(path, "StandbyTime", standby));
        QCOMPARE(standby, 7);
        QCOMPARE(save_ini(path, large), QString());
        QCOMPARE(settings_file(path).plain_value("Names"), large["Names"]);
        QCOMPARE(QDir(folder.path()).entryList({"MOUSE.*"}), QStringList());
    }

    void a_value_is_removed_from_a_file_that_is_not_there()
    {
        QCOMPARE(save_ini(path, {{"Names", {}}}), QString());
        QVERIFY(!QFile::exists(path));
    }

    void what_a_crash_has_left_is_brought_back_once()
    {
        const QString cut = global_func_c::get_setting_path() + "MOUSE", whole = suite_settings_path();
        write_setting(cut, "StandbyTime", 7);
        write_setting(whole, "StandbyTime", 8);
        QVERIFY(QFile::rename(cut, cut + ".before") && save_file(cut, "[General]\nStand"));
        QCOMPARE(link(QFile::encodeName(whole), QFile::encodeName(whole + ".before")), 0);
        bring_back_settings();
        int standby = 0;
        QVERIFY(read_setting(cut, "StandbyTime", standby));
        QCOMPARE(standby, 7);
        QVERIFY(read_setting(whole, "StandbyTime", standby));
        QCOMPARE(standby, 8);
        QCOMPARE(QDir(global_func_c::get_setting_path()).entryList({"*.before"}), QStringList());
    }

    void what_found_no_room_is_soon_tried_again()
    {
        const QByteArray large(3000, 'x');
        int failures = 0;
        observe_savings([&](const QString &, const QString &failure) { failures += !failure.isEmpty(); });
        set_clock_speed(100);
        const auto wait_for_next_try = [] {
            QCoreApplication::processEvents(); // its ten seconds begin
            wait_ms(11000);
        };

        rlimit usual;
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit full = {1000, usual.rlim_max};
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &full);
        write_setting(path, "Kept", large);
        write_setting(path, "Replaced", large);
        wait_for_next_try();
        (void)settings_file(path).plain_value("Kept"); // waits until it has failed
        setrlimit(RLIMIT_FSIZE, &usual);

        QSemaphore next_try;
        after_savings([&] {
            next_try.acquire();
            write_setting(path, "Replaced", QByteArray("new"));
        });
        wait_for_next_try();
        next_try.release();
        const QVariant replaced = settings_file(path).plain_value("Replaced"); // waits for the try, too
        set_clock_speed(1);
        observe_savings({});
        QCOMPARE(replaced.toByteArray(), write_all(QByteArray("new")));
        QCOMPARE(QSettings(path, QSettings::IniFormat).value("Kept").toByteArray(), write_all(large));
        QCOMPARE(failures, 2); // the user hears of each once
    }

    void on_a_full_disk_the_old_files_stay()
    {
        const QString whole = folder.filePath("whole");
        write_setting(path, "StandbyTime", 7);
        QVERIFY(save_file(whole, "old"));
        QStringList failures;
        observe_savings([&](const QString &, const QString &failure) { failures += failure; });

        rlimit usual;
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit full = {1000, usual.rlim_max}; // bytes that a file may have
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &full);
        settings_file file(path);
        file.write("Name", QByteArray(3000, 'x'));
        const bool is_saved = file.save() | int(save_file(whole, QByteArray(3000, 'x')));
        write_setting(path, "Kept", QByteArray(3000, 'x'));
        write_setting(path, "Replaced", QByteArray(3000, 'x'));
        setrlimit(RLIMIT_FSIZE, &usual);
        observe_savings({});

        QVERIFY(!is_saved);
        QCOMPARE(failures.count(qt_error_string(EFBIG)), 4);
        int standby = 0;
        QByteArray bytes;
        const settings_file reader(path);
        QVERIFY(reader.read("StandbyTime", standby) && load_file(whole, bytes));
        QCOMPARE(standby, 7);
        QCOMPARE(bytes, QByteArray("old"));

        QVERIFY(read_setting(path, "Kept", bytes)); // this program does not fall back to what the file has
        QCOMPARE(bytes, QByteArray(3000, 'x'));

        write_setting(path, "Replaced", QByteArray("new"));
        wait_for_savings(); // with room again
        QVERIFY(reader.read("Kept", bytes)); // although it has opened the old file
        QVERIFY(read_setting(path, "Kept", bytes));
        QCOMPARE(bytes, QByteArray(3000, 'x'));
        QVERIFY(read_setting(path, "Replaced", bytes));
        QCOMPARE(bytes, QByteArray("new"));
        QVERIFY(!settings_file(path).plain_value("Name").isValid()); // its caller knows that it is not saved
    }

    void damaged_settings_are_kept_aside_data()
    {
        QTest::addColumn<QByteArray>("content");
        QTest::addColumn<bool>("has_standby");
        QTest::newRow("zeros after a power cut") << QByteArray(5000, '\0') << false;
        QTest::newRow("another kind of file") << QByteArray("\x89PNG\r\n\x1A\n\0=[", 11) << false;
        QTest::newRow("a line without sense")
            << QByteArray("[General]\nStandbyTime=@ByteArray(\\0\\0\\0\\a)\nlangu\n") << true;
        QTest::newRow("half a value")
            << QByteArray("[General]\nStandbyTime=@ByteArray(\\0\\0\\0\\a)\nlanguage=@ByteArray(\\0\\0)\n")
            << true;
    }

    void damaged_settings_are_kept_aside()
    {
        QFETCH(QByteArray, content);
        QVERIFY(save_file(path, content));
        int language = 0;
        for (const int wanted : {1, 2}) {
            read_setting(path, "language", language);
            settings_file file(path);
            file.write("language", wanted);
            QVERIFY(file.save());
        }
        int standby = 0;
        QVERIFY(read_setting(path, "language", language));
        QCOMPARE(language, 2);
        QTEST(read_setting(path, "StandbyTime", standby), "has_standby");

        QDir kept(folder.path(), "MOUSE.damaged_*");
        QCOMPARE(kept.entryList().size(), 1);
        QByteArray kept_content;
        QVERIFY(load_file(kept.filePath(kept.entryList().first()), kept_content));
        QCOMPARE(kept_content, content);
        QVERIFY(kept.remove(kept.entryList().first()));
    }

    void values_keep_their_bytes()
    {
        write_setting(path, "StandbyTime", 7);
        write_setting(path, "auto_reset", true);
        const QSettings ini(path, QSettings::IniFormat);
        QCOMPARE(ini.value("StandbyTime").toByteArray(), QByteArray::fromHex("00000007"));
        QCOMPARE(ini.value("auto_reset").toByteArray(), QByteArray::fromHex("01"));
        write_language_setting(4);
        const QSettings suite(suite_settings_path(), QSettings::IniFormat);
        QCOMPARE(suite.value("language").toByteArray(), QByteArray::fromHex("0000000404000000"));

        int standby = 0;
        QVERIFY(read_setting(path, "StandbyTime", standby));
        QCOMPARE(standby, 7);
        QVERIFY(read_setting(path, "auto_reset", standby)); // too short for a number
        for (QDir kept(folder.path(), "MOUSE.damaged_*"); const QString &file : kept.entryList())
            kept.remove(file);
        QCOMPARE(standby, 0);

        const QDateTime time(QDate(2024, 3, 5), QTime(14, 7, 9));
        QDateTime time_read;
        write_setting(path, "last_check_time_for_update", time);
        QVERIFY(read_setting(path, "last_check_time_for_update", time_read));
        QCOMPARE(time_read, time);
    }

    void a_missing_value_changes_nothing()
    {
        int value = 5;
        QVERIFY(!read_setting(path, "language", value));
        QVERIFY(!QFile::exists(path));
        QSettings(path, QSettings::IniFormat).setValue("language", QByteArray());
        QVERIFY(!read_setting(path, "language", value));
        QCOMPARE(value, 5);
    }

    void a_plain_flag_reads_as_one()
    {
        QSettings(path, QSettings::IniFormat).setValue("hardware_issue", 1);
        bool issue = false;
        QVERIFY(read_setting(path, "hardware_issue", issue));
        QVERIFY(issue);
    }

    void a_protected_file_is_written_and_stays_readable()
    {
        write_setting(path, "language", 1);
        QFile::setPermissions(path, QFile::ReadOwner | QFile::ReadGroup);
        write_setting(path, "language", 2);
        int language = 0;
        QVERIFY(read_setting(path, "language", language));
        QCOMPARE(language, 2);
        QVERIFY(QFile::permissions(path).testFlag(QFile::ReadOwner));
        QVERIFY(QFile::permissions(path).testFlag(QFile::WriteOwner));
    }

    void a_failure_is_noticed()
    {
        settings_file nowhere("/proc/none/MOUSE");
        nowhere.write("language", 1);
        QVERIFY(!nowhere.save());
        QVERIFY(!save_file("/proc/none/list", "bytes"));
    }

    void what_is_saved_later_is_found_at_once()
    {
        const QVector<int> large(500000, 7);
        for (int i = 0; i < 3; ++i) {
            settings_file file(path);
            file.write("large", large);
            file.write("last", i);
            file.save_later();
            if (i == 1)
                write_setting(path, "last", 9);
        }
        int last = 0;
        QVERIFY(read_setting(path, "last", last));
        QCOMPARE(last, 2);
    }

    void other_files_need_no_patience()
    {
        write_setting(path, "language", 1);
        const QVector<int> large(500000, 7);
        const QString last = path + "20";
        for (int i = 1; i <= 20; ++i) {
            settings_file file(path + QString::number(i));
            file.write("large", large);
            file.save_later();
        }
        int language = 0;
        QVERIFY(read_setting(path, "language", language));
        write_setting(path, "language", 2);
        QVERIFY(!QFile::exists(last));
        wait_for_savings();
        QVERIFY(QFile::exists(last));
    }

    void requests_are_private()
    {
        const QString requests = get_public_ini_path();
        QSettings(requests, QSettings::IniFormat).setValue("privagent_kind", 1);
        const auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ExeGroup | QFile::ReadOther
            | QFile::WriteOther | QFile::ExeOther;
        QCOMPARE(QFile::permissions(requests) & others, QFile::Permissions());
        QCOMPARE(QFile::permissions(QFileInfo(requests).path()) & others, QFile::Permissions());
    }

    void a_file_can_be_one_value()
    {
        QStringList groups{"before"};
        read_data_file(path, groups);
        QCOMPARE(groups, QStringList{"before"});
        write_data_file(path, QStringList{"A", "B"});
        read_data_file(path, groups);
        QCOMPARE(groups, (QStringList{"A", "B"}));
        QCOMPARE(QFileInfo(path).size(), 16);
    }
};

QTEST_GUILESS_MAIN(settings_test)
#include "settings_test.moc"
