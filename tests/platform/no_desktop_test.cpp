#include "foundation/input_settings.h"
#include "platform/audio.h"
#include "platform/input.h"
#include "platform/keys.h"
#include "platform/processes.h"
#include "platform/program_link.h"
#include "platform/session.h"

#include <QtTest>

// A service without a display, buses and sound server gets the honest answers, and at once.
class no_desktop_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        for (const char *name : {"DISPLAY", "DBUS_SESSION_BUS_ADDRESS"})
            qunsetenv(name);
        qputenv("XDG_RUNTIME_DIR", "/dev/null/nowhere"); // not even root can make it
        qputenv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=/nowhere");
        qputenv("PULSE_SERVER", "unix:/nowhere");
    }

    void nothing_is_there_and_nothing_breaks()
    {
        QVERIFY(!input_watcher(input_watcher::keys).is_watching());
        QVERIFY(!tap_key(0x04) && !tap_key(media_key::mute));
        QVERIFY(!send_button(mouse_button::left, true));
        QVERIFY(!get_lock_keys().num);
        QCOMPARE(get_usage_key_name(0x04), QString("A"));
        QVERIFY(find_letter_keys().isEmpty());

        QCOMPARE(get_foreground_process_path(), QString());
        QVERIFY(!get_foreground_program().is_desktop);
        QCOMPARE(get_programs_with_windows(), QStringList());

        write_input_setting(input_setting::repeat_speed, 12);
        QCOMPARE(read_input_setting(input_setting::repeat_speed), 12.0);

        session_watcher session;
        QVERIFY(!session.is_locked());
        lock_session();
        log_off();

        program_link link("One", "Other");
        QVERIFY(!link.is_peer_present() && !link.send({}));

        audio_control audio;
        QTest::qWait(50);
        QVERIFY(!audio.has_device(audio_end::speaker));
        audio.set_muted(audio_end::speaker, true);
    }
};

QTEST_GUILESS_MAIN(no_desktop_test)
#include "no_desktop_test.moc"
