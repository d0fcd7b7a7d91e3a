#include "foundation/input_settings.h"
#include "platform/input.h"
#include "platform/key_capture.h"
#include "platform/keys.h"

#include <QtTest>
#include <QtWidgets>

#include <X11/XKBlib.h>
#include <X11/Xatom.h>
#include <X11/Xlib.h>
#include <X11/extensions/XInput2.h>

// What the watcher has reported, as one line.
class input_log : public QObject
{
public:
    explicit input_log(int wanted)
        : m_watcher(wanted)
    {
        auto add = [this](const QString &what) { m_entries += what; };
        auto at = [](QPoint position) { return QString(" %1,%2").arg(position.x()).arg(position.y()); };
        connect(&m_watcher, &input_watcher::key_pressed, this,
            [=](int usage) { add(QString("+%1").arg(usage, 0, 16)); });
        connect(&m_watcher, &input_watcher::key_released, this,
            [=](int usage) { add(QString("-%1").arg(usage, 0, 16)); });
        connect(&m_watcher, &input_watcher::button_pressed, this, [=](mouse_button button, QPoint position) {
            add(QString("press %1").arg(int(button)) + at(position));
        });
        connect(&m_watcher, &input_watcher::button_released, this, [=](mouse_button button, QPoint position) {
            add(QString("release %1").arg(int(button)) + at(position));
        });
        connect(&m_watcher, &input_watcher::wheel_turned, this,
            [=](int steps, QPoint) { add(QString("wheel %1").arg(steps)); });
        connect(&m_watcher, &input_watcher::pointer_moved, this,
            [=](QPoint position) { add("move" + at(position)); });
    }

    QString text() const { return m_entries.join("; "); }
    void clear() { m_entries.clear(); }
    bool is_watching() const { return m_watcher.is_watching(); }

private:
    input_watcher m_watcher;
    QStringList m_entries;
};

// What programs type and click comes from the server's XTEST devices.
static int find_real_device(Display *display, int use)
{
    int count = 0, found = 0;
    XIDeviceInfo *devices = XIQueryDevice(display, XIAllDevices, &count);
    for (int i = 0; i < count; ++i)
        if (devices[i].use == use && !strstr(devices[i].name, "XTEST"))
            found = devices[i].deviceid;
    XIFreeDeviceInfo(devices);
    return found;
}

class input_test : public QObject
{
    Q_OBJECT
private slots:
    void keys_are_seen_as_hid_usages()
    {
        input_log log(input_watcher::keys);
        QVERIFY(log.is_watching());
        QVERIFY(tap_key(0x04));
        QVERIFY(send_key(0xE5, true));
        QVERIFY(tap_key(0x59)); // 1 on the number pad
        QVERIFY(send_key(0xE5, false));
        QTRY_COMPARE(log.text(), QString("+4; -4; +e5; +59; -59; -e5"));

        log.clear();
        QVERIFY(tap_key(media_key::volume_up));
        QTRY_COMPARE(log.text(), QString("+80; -80"));
        QVERIFY(!tap_key(0xFF));
    }

    void keys_are_named_as_on_the_users_keyboard_also_after_a_program_has_typed()
    {
        Display *display = XOpenDisplay(nullptr);
        const QString keyboard = QString::number(find_real_device(display, XISlaveKeyboard));
        QCOMPARE(QProcess::execute("setxkbmap", {"-device", keyboard, "de"}), 0);
        QVERIFY(tap_key(0x04));
        QCOMPARE(get_usage_key_name(0x1C), QString("Z"));
        QCOMPARE(find_letter_keys().value(0x1D), quint8(0x1C));

        QCOMPARE(QProcess::execute("setxkbmap", {"us,de"}), 0);
        QCOMPARE(get_usage_key_name(0x1C), QString("Y"));
        XkbLockGroup(display, XkbUseCoreKbd, 1);
        XSync(display, False);
        QCOMPARE(get_usage_key_name(0x1C), QString("Z"));
        XkbLockGroup(display, XkbUseCoreKbd, 0);
        XCloseDisplay(display);
        QCOMPARE(QProcess::execute("setxkbmap", {"us"}), 0);
    }

    void a_key_held_down_is_reported_once()
    {
        write_input_setting(input_setting::repeat_delay, 0);
        input_log log(input_watcher::keys);
        send_key(0x05, true);
        QTest::qWait(700);
        send_key(0x05, false);
        QTRY_COMPARE(log.text(), QString("+5; -5"));
    }

    void buttons_wheel_and_moves()
    {
        QCursor::setPos(100, 200);
        QTRY_COMPARE(QCursor::pos(), QPoint(100, 200));
        input_log log(input_watcher::buttons);
        QVERIFY(send_button(mouse_button::right, true) && send_button(mouse_button::right, false));
        for (const int wheel : {4, 4, 5, 7}) // twice up, down, and to the side
            QVERIFY(send_button(mouse_button(wheel), true) && send_button(mouse_button(wheel), false));
        QTRY_COMPARE(log.text(), QString("press 3 100,200; release 3 100,200; wheel 1; wheel 1; wheel -1"));

        input_log moves(input_watcher::moves);
        QProcess::execute("xdotool", {"mousemove_relative", "5", "6"});
        QTRY_COMPARE(moves.text(), QString("move 105,206"));
    }

    void lock_keys_tell_their_state()
    {
        QVERIFY(!get_lock_keys().num && !get_lock_keys().caps);
        tap_key(0x53);
        QTRY_VERIFY(get_lock_keys().num);
        QVERIFY(!get_lock_keys().caps);
        tap_key(0x53);
        QTRY_VERIFY(!get_lock_keys().num);
    }

    void a_dialog_captures_every_key()
    {
        QWidget dialog;
        QLineEdit edit(&dialog);
        QShortcut shortcut(QKeySequence("Ctrl+K"), &dialog);
        QSignalSpy shortcuts(&shortcut, &QShortcut::activated);
        key_capture capture;
        QString log;
        connect(&capture, &key_capture::captured, this, [&](const captured_key &key) {
            log += QString(key.pressed ? "+" : "-") + QString::number(key.usage, 16) + " ";
        });
        dialog.winId();
        capture.start(dialog.windowHandle());
        QVERIFY(!capture.is_active());
        dialog.show();
        dialog.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&dialog));
        QTRY_VERIFY(capture.is_active());

        send_key(0xE4, true); // right Ctrl
        tap_key(0x0E); // K
        send_key(0xE4, false);
        send_key(0xE2, true); // Alt + Tab is the window manager's
        tap_key(0x2B);
        send_key(0xE2, false);
        tap_key(0xE5);
        QTRY_COMPARE(log, QString("+e4 +e -e -e4 +e2 +2b -2b -e2 +e5 -e5 "));
        QCOMPARE(shortcuts.count(), 0);
        QCOMPARE(edit.text(), QString());

        dialog.hide();
        QVERIFY(!capture.is_active());
        QTRY_VERIFY(!dialog.isActiveWindow());
        dialog.show();
        dialog.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&dialog));
        edit.setFocus();
        QTRY_VERIFY(tap_key(0x0E) && !edit.text().isEmpty());
        QVERIFY(edit.text().startsWith('k'));
    }

    void settings_read_back()
    {
        auto keeps = [](input_setting setting, double value) {
            write_input_setting(setting, value);
            return read_input_setting(setting) == value;
        };
        for (int speed = 0; speed <= 31; ++speed)
            QVERIFY2(keeps(input_setting::repeat_speed, speed), qPrintable(QString::number(speed)));
        for (int delay = 0; delay <= 3; ++delay)
            QVERIFY(keeps(input_setting::repeat_delay, delay));
        QVERIFY(keeps(input_setting::caret_blink_ms, 700));
        QCOMPARE(QApplication::cursorFlashTime(), 1400);
        QVERIFY(keeps(input_setting::caret_blink_ms, -1));
        QCOMPARE(QApplication::cursorFlashTime(), 0);
        QVERIFY(keeps(input_setting::double_click_ms, 581));
        QCOMPARE(QApplication::doubleClickInterval(), 581);
        QVERIFY(keeps(input_setting::wheel_lines, 4294967295.0));
        QVERIFY(keeps(input_setting::pointer_trails, 7));
        QVERIFY(keeps(input_setting::pointer_speed, 14));
        QCOMPARE(QSettings("Vexlor", "desktop").value("pointer_speed").toInt(), 14);
    }

    void key_repeat_is_back_in_the_next_session_and_on_a_new_keyboard()
    {
        Display *display = XOpenDisplay(nullptr);
        const int keyboard = find_real_device(display, XISlaveKeyboard);
        const auto set_rate = [display](int device, unsigned delay) {
            XkbSetAutoRepeatRate(display, unsigned(device), delay, 40);
            XSync(display, False);
        };
        const auto delay_of = [display](int device) {
            unsigned delay = 0, interval = 0;
            XkbGetAutoRepeatRate(display, unsigned(device), &delay, &interval);
            return delay;
        };

        QSettings("Vexlor", "desktop").remove("repeat_delay");
        set_rate(XkbUseCoreKbd, 660);
        write_input_setting(input_setting::repeat_delay, 0);
        QTRY_COMPARE(delay_of(XkbUseCoreKbd), 250u);
        set_rate(XkbUseCoreKbd, 1000);
        {
            const input_settings_keeper keeper;
            QCOMPARE(read_input_setting(input_setting::repeat_delay), 3.0); // the desktop's later choice
        }
        set_rate(XkbUseCoreKbd, 660);
        const input_settings_keeper keeper;
        QTRY_COMPARE(delay_of(XkbUseCoreKbd), 250u);

        set_rate(keyboard, 660);
        QCOMPARE(delay_of(keyboard), 660u);
        XIAnyHierarchyChangeInfo another = {.add = {XIAddMaster, const_cast<char *>("second"), True, True}};
        XIChangeHierarchy(display, &another, 1);
        XSync(display, False);
        QTRY_COMPARE(delay_of(keyboard), 250u);
        XCloseDisplay(display);
    }

    void swapped_buttons_are_swapped_for_everyone()
    {
        write_input_setting(input_setting::swapped_buttons, 1);
        QWidget window;
        window.setGeometry(100, 100, 300, 300);
        window.show();
        QVERIFY(QTest::qWaitForWindowExposed(&window));
        QCursor::setPos(window.geometry().center());
        send_button(mouse_button::left, true);
        QTRY_COMPARE(QGuiApplication::mouseButtons(), Qt::MouseButtons(Qt::RightButton));
        send_button(mouse_button::left, false);
        QTRY_COMPARE(QGuiApplication::mouseButtons(), Qt::MouseButtons(Qt::NoButton));
        write_input_setting(input_setting::swapped_buttons, 0);
        QCOMPARE(read_input_setting(input_setting::swapped_buttons), 0.0);
    }

    // The driver of real mice offers its settings as device properties.
    void speed_and_precision_reach_the_mouse_driver()
    {
        Display *display = XOpenDisplay(nullptr);
        const Atom speed = XInternAtom(display, "libinput Accel Speed", False);
        const Atom profile = XInternAtom(display, "libinput Accel Profile Enabled", False);
        const int mouse = find_real_device(display, XISlavePointer);
        float value = 0.5;
        unsigned char flags[2] = {1, 0};
        XIChangeProperty(display, mouse, speed, XInternAtom(display, "FLOAT", False), 32, PropModeReplace,
            reinterpret_cast<unsigned char *>(&value), 1);
        XIChangeProperty(display, mouse, profile, XA_INTEGER, 8, PropModeReplace, flags, 2);
        XSync(display, False);

        QCOMPARE(read_input_setting(input_setting::pointer_speed), 15.0);
        QCOMPARE(read_input_setting(input_setting::pointer_precision), 1.0);
        for (int wanted = 1; wanted <= 20; ++wanted) {
            write_input_setting(input_setting::pointer_speed, wanted);
            QCOMPARE(read_input_setting(input_setting::pointer_speed), double(wanted));
        }
        write_input_setting(input_setting::pointer_precision, 0);
        QCOMPARE(read_input_setting(input_setting::pointer_precision), 0.0);

        Atom type = None;
        int format = 0;
        unsigned long items = 0, left = 0;
        unsigned char *data = nullptr;
        XIGetProperty(
            display, mouse, speed, 0, 1, False, AnyPropertyType, &type, &format, &items, &left, &data);
        QCOMPARE(*reinterpret_cast<float *>(data), 1.0f);
        XFree(data);
        XIGetProperty(
            display, mouse, profile, 0, 1, True, AnyPropertyType, &type, &format, &items, &left, &data);
        QCOMPARE(QByteArray(reinterpret_cast<char *>(data), int(items)), QByteArray("\0\1", 2));
        XFree(data);

        // A mouse that was unplugged begins anew.
        const auto begin_anew = [&] {
            value = 0;
            XIChangeProperty(display, mouse, speed, XInternAtom(display, "FLOAT", False), 32, PropModeReplace,
                reinterpret_cast<unsigned char *>(&value), 1);
            XIChangeProperty(display, mouse, profile, XA_INTEGER, 8, PropModeReplace, flags, 2);
            XSync(display, False);
        };
        write_input_setting(input_setting::pointer_speed, 15);
        begin_anew();
        const input_settings_keeper keeper;
        QCOMPARE(read_input_setting(input_setting::pointer_speed), 15.0);
        QCOMPARE(read_input_setting(input_setting::pointer_precision), 0.0);
        begin_anew();
        XIAnyHierarchyChangeInfo another = {.add = {XIAddMaster, const_cast<char *>("another"), True, True}};
        XIChangeHierarchy(display, &another, 1);
        XSync(display, False);
        QTRY_COMPARE(read_input_setting(input_setting::pointer_speed), 15.0);
        QCOMPARE(read_input_setting(input_setting::pointer_precision), 0.0);

        XIDeleteProperty(display, mouse, speed);
        XCloseDisplay(display);
    }
};

QTEST_MAIN(input_test)
#include "input_test.moc"
