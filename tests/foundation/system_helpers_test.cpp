#include "dormant/foundation/key_names.h"
#include "dormant/foundation/small_helpers.h"
#include "foundation/key_codes.h"
#include "foundation/system_helpers.h"
#include "platform/desktop.h"
#include "platform/input.h"

#include <QtTest>

#include <X11/Xlib.h>
#include <X11/extensions/Xrandr.h>

static void write(const QString &path, const QByteArray &text)
{
    QFile file(path);
    QVERIFY(file.open(QFile::WriteOnly));
    file.write(text);
}

static QByteArray read(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray("(missing)");
}

class system_helpers_test : public QObject
{
    Q_OBJECT
private slots:
    void texts_and_folders()
    {
        QCOMPARE(get_app_dir(), QCoreApplication::applicationDirPath() + "/");
        QCOMPARE(get_section_between("a<b>c</b>d<b>e", "<b>", "</b>"), QString("c"));
        QCOMPARE(get_section_between("a<b>c", "<b>", "</b>"), QString("c"));
        QCOMPARE(get_section_between("plain", "<b>", "</b>"), QString());

        auto *timer = new QTimer;
        stop_and_delete_timer(timer);
        QVERIFY(!timer);
        stop_and_delete_timer(timer);
    }

    void a_copy_takes_the_place_of_its_target_or_leaves_it_alone()
    {
        const QTemporaryDir folder;
        const QString source = folder.filePath("source"), target = folder.filePath("target");
        write(source, "new");
        write(target, "old");
        QFile::setPermissions(target, QFile::ReadOwner);

        copy_file_over(source, target);
        QCOMPARE(read(target), QByteArray("new"));
        copy_file_over(folder.filePath("missing"), target);
        QCOMPARE(read(target), QByteArray("new"));
        copy_file_over(target, target);
        QCOMPARE(read(target), QByteArray("new"));
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files), QStringList({"source", "target"}));
    }

    void a_folder_is_copied_with_all_below_it()
    {
        const QTemporaryDir folder;
        const QString source = folder.filePath("source/"), target = folder.filePath("deep/target/");
        copy_folder(source, target);
        QVERIFY(!QFile::exists(target));

        QVERIFY(QDir().mkpath(source + "a/b") && QDir().mkpath(source + "empty"));
        write(source + "one", "1");
        write(source + "a/b/two", "2");
        write(source + ".hidden", "3");
        copy_folder(source, target);
        QCOMPARE(read(target + "one"), QByteArray("1"));
        QCOMPARE(read(target + "a/b/two"), QByteArray("2"));
        QVERIFY(QFile::exists(target + "empty"));
        QVERIFY(!QFile::exists(target + ".hidden"));
    }

    void programs_are_stopped_by_name()
    {
        QVERIFY(find_and_stop_process("no_such_program.exe", false));

        const QTemporaryDir folder;
        const QString shell = folder.filePath("stubborn");
        QVERIFY(QFile::copy(QFileInfo("/bin/sh").canonicalFilePath(), shell));
        QProcess first, second;
        first.start(shell, {"-c", "trap '' TERM; echo ready; while :; do sleep 0.1; done"});
        second.start(shell, {"-c", "echo ready; while :; do sleep 0.1; done"});
        QVERIFY(first.waitForReadyRead() && second.waitForReadyRead());

        set_clock_speed(20);
        const bool is_stopped = find_and_stop_process("stubborn.exe", true);
        set_clock_speed(1);
        QVERIFY(is_stopped);
        QVERIFY(!is_process_running("stubborn.exe"));
        first.waitForFinished();
        second.waitForFinished();
    }

    void the_scale_factor_reaches_qt()
    {
        qputenv("QT_SCREEN_SCALE_FACTORS", "eDP-1=1.25");
        apply_scale_factor();
        QCOMPARE(qgetenv("QT_SCREEN_SCALE_FACTORS"), QByteArray("eDP-1=1.25"));
        QSettings("Vexlor", "PLEXA").setValue("scale_factor", "1.5");
        apply_scale_factor();
        QCOMPARE(qgetenv("QT_SCREEN_SCALE_FACTORS"), QByteArray("1.5"));
        qunsetenv("QT_SCREEN_SCALE_FACTORS");
    }

    // 200 % are wanted. A screen on which nothing fits has no say.
    void the_scale_leaves_room_for_the_window_on_every_screen()
    {
        const auto tell = [](const char *variable) {
            QProcess started;
            started.start(QCoreApplication::applicationFilePath(), {"tell scale", variable});
            started.waitForFinished();
            return started.readAllStandardOutput().trimmed();
        };
        const auto get_dpi = [&] { return tell("QT_FONT_DPI").toInt(); };
        QCOMPARE(
            QProcess::execute("xprop",
                {"-root", "-f", "RESOURCE_MANAGER", "8s", "-set", "RESOURCE_MANAGER", "Xft.dpi:\t192\n"}),
            0);
        QCOMPARE(get_dpi(), 150); // 1600 x 1000
        Display *display = XOpenDisplay(nullptr);
        for (const auto &[name, width, height] : {std::tuple("dial", 800, 480), {"laptop", 1280, 800}}) {
            XRRMonitorInfo screen = {
                XInternAtom(display, name, False), False, False, 0, 0, 0, width, height, width, height};
            XRRSetMonitor(display, DefaultRootWindow(display), &screen);
        }
        XSync(display, False);
        QCOMPARE(get_dpi(), 120);
        for (const auto &[wanted, multiplier, limited] :
            {std::tuple("laptop=2;screen=2;gone=1", "1", "laptop=1.25;screen=1.25;gone=1"),
                {"2;1;", "", "1.25;1;"}, {"2", "0", "1.25"}, {"2", "none", "1.25"}, {"2", "1.25", "1"}}) {
            qputenv("QT_SCREEN_SCALE_FACTORS", wanted);
            qputenv("QT_SCALE_FACTOR", multiplier);
            QCOMPARE(tell("QT_SCREEN_SCALE_FACTORS"), QByteArray(limited));
        }
        qunsetenv("QT_SCALE_FACTOR");
        qunsetenv("QT_SCREEN_SCALE_FACTORS");
        for (const char *name : {"dial", "laptop"})
            XRRDeleteMonitor(display, DefaultRootWindow(display), XInternAtom(display, name, False));
        XCloseDisplay(display);
        QCOMPARE(QProcess::execute("xprop", {"-root", "-remove", "RESOURCE_MANAGER"}), 0);
    }

    void desktop_settings_by_number()
    {
        set_keyboard_param(KP_DELAY, 3);
        QCOMPARE(get_keyboard_param(KP_DELAY), 3.0);
        set_keyboard_param(KP_CARET_BLINK, -1);
        QCOMPARE(get_keyboard_param(KP_CARET_BLINK), -1.0);
        QCOMPARE(get_keyboard_param(9), 0.0);

        const struct {
            int kind;
            double value, expected;
        } cases[] = {{MP_SPEED, 0.9, 1}, {MP_SPEED, 15.7, 15}, {MP_WHEEL_CHARACTERS, 0, 1},
            {MP_WHEEL_LINES, 4294967295.0, 4294967295.0}, {MP_DOUBLE_CLICK, 581, 581},
            {MP_ACCELERATION, 0, 0}, {MP_ACCELERATION, 1, 1}, {MP_TRAILS, 1, 7}, {MP_TRAILS, 2, 0},
            {MP_SWAPPED_BUTTONS, 1, 1}, {MP_SWAPPED_BUTTONS, 0, 0}, {7, 5, 0}, {-1, 5, 0}};
        for (const auto &one : cases) {
            set_mouse_param(one.kind, one.value);
            QCOMPARE(get_mouse_param(one.kind), one.expected);
        }
    }

    void sideways_scrolling_in_the_spreadsheet()
    {
        input_watcher watcher(input_watcher::keys);
        QList<int> keys;
        connect(&watcher, &input_watcher::key_pressed, this, [&](int usage) { keys += usage; });

        emulate_scroll_right("/usr/bin/excel.exe", 2);
        emulate_scroll_right("C:/Office/EXCEL.EXE", 2);
        QTRY_COMPARE(keys, QList<int>({0x47, 0x4F, 0x4F, 0x47}));
        keys.clear();
        emulate_scroll_left("C:/Office/EXCEL.EXE", 0);
        QTRY_COMPARE(keys, QList<int>({0x47, 0x47}));
    }

    void the_other_lighting_program()
    {
        QVERIFY(!is_zirco_installed());
        const QString menu = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation);
        QVERIFY(QDir().mkpath(menu));
        write(menu + "/zirco.desktop", "[Desktop Entry]\nName=Vexlor Zirco\nExec=zirco\n");
        QVERIFY(is_zirco_installed());
    }

    void scan_codes_and_usages()
    {
        QCOMPARE(usage_to_scan_code(0x04), quint16(0x001E));
        QCOMPARE(usage_to_scan_code(0xE6), quint16(0x2138));
        QCOMPARE(usage_to_scan_code(0xE0), quint16(0x001D));
        QCOMPARE(usage_to_scan_code(0x00), quint16(0));
        QCOMPARE(scan_code_to_usage(0x1D, 0x01), quint8(0xE4));
        QCOMPARE(scan_code_to_usage(0x45, 0x01), quint8(0x53));
        QCOMPARE(scan_code_to_usage(0x45, 0x00), quint8(0x48));
        QCOMPARE(scan_code_to_usage(0x38, 0x20), quint8(0xE2));
        QCOMPARE(scan_code_to_usage(0x2B, 0x00), quint8(0x31));
        QCOMPARE(scan_code_to_usage(0x7F, 0x00), quint8(0));
        for (const hid_scan_code &key : hid_scan_code_table)
            QCOMPARE(
                input_code_to_usage(usage_to_input_code(key.usage)), key.usage == 0x32 ? 0x31 : key.usage);
    }

    void names_of_keys_and_combinations()
    {
        QCOMPARE(get_key_name(0x3F, 0), QString("F5"));
        QCOMPARE(get_key_name(0x47, 0), QString("Num 7"));
        QCOMPARE(get_key_name(0x47, 1), QString("Home"));
        QCOMPARE(get_key_name(0x36, 0), QString("Right Shift"));
        QCOMPARE(get_key_name(0x36, 1), QString("Right Shift"));
        QCOMPARE(get_key_name(0x7F, 0), QString());
        QCOMPARE(get_usage_key_name(0x1C), QString("Y"));
        QCOMPARE(get_hook_key_name({.usage = 0x1C}), QString("Y"));

        QCOMPARE(get_hotkey_text(0x06, 0x3E), QString("Shift + Ctrl + F5"));
        QCOMPARE(get_hotkey_text(0x18, 0), QString("Alt + Win"));
        QCOMPARE(get_hotkey_text(0x00, 0x3E), QString("F5"));
        QCOMPARE(get_hotkey_text(0x01, 0x3E), QString());
    }

    void key_names_follow_the_layout()
    {
        QCOMPARE(QProcess::execute("setxkbmap", {"de"}), 0);
        QTRY_COMPARE(get_usage_key_name(0x1C), QString("Z"));
        QCOMPARE(get_usage_key_name(0x34), QString("Ä"));
        QCOMPARE(get_usage_key_name(0x2D), QString("ß"));
        QCOMPARE(get_usage_key_name(0x2E), QString("´"));
        QCOMPARE(get_usage_key_name(0x35), QString("^"));
        QCOMPARE(get_usage_key_name(0x3E), QString("F5"));
        QCOMPARE(QProcess::execute("setxkbmap", {"us"}), 0);
    }

    void letters_are_found_on_the_keys_that_type_them()
    {
        const struct {
            const char *layout;
            QMap<quint8, quint8> moved;
            int letters = 26;
        } keyboards[] = {{"de", {{0x1C, 0x1D}, {0x1D, 0x1C}}},
            {"fr", {{0x04, 0x14}, {0x14, 0x04}, {0x1A, 0x1D}, {0x1D, 0x1A}, {0x10, 0x33}}},
            {"tr", {{0x0C, 0x34}}}, // beside the I without a dot
            {"ru", {}, 0}, {"us", {}}};
        for (const auto &keyboard : keyboards) {
            QMap<quint8, quint8> expected;
            for (quint8 letter = 0x04; letter < 0x04 + keyboard.letters; ++letter)
                expected[letter] = keyboard.moved.value(letter, letter);
            QCOMPARE(QProcess::execute("setxkbmap", {keyboard.layout}), 0);
            QTRY_COMPARE(find_letter_keys(), expected);
        }
    }
};

int main(int argc, char **argv)
{
    if (argc > 1 && !qstrcmp(argv[1], "tell scale")) {
        follow_desktop_scale();
        puts(qgetenv(argv[2]));
        return 0;
    }
    QApplication application(argc, argv);
    system_helpers_test test;
    return QTest::qExec(&test, argc, argv);
}
#include "system_helpers_test.moc"
