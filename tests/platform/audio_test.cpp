#include "platform/audio.h"
#include "platform/processes.h"
#include "platform/sounds.h"

#include <QtTest>

static QByteArray wave(int milliseconds)
{
    const quint32 size = quint32(88 * milliseconds);
    QByteArray bytes("RIFF????WAVEfmt \x10\0\0\0\1\0\1\0\x44\xAC\0\0\x88\x58\1\0\2\0\x10\0data", 40);
    bytes.append(reinterpret_cast<const char *>(&size), 4);
    return bytes.append(int(size), 0);
}

class audio_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        // The sound server of the test's desktop may need a moment.
        QTRY_COMPARE(run_program("pactl", {"info"}, 5000).exit_code, 0);
    }

    void volume_and_mute_of_the_speaker()
    {
        audio_control control;
        QCOMPARE(control.level(audio_end::speaker), 0.0);
        QVERIFY(!control.set_level(audio_end::speaker, 0.5));
        QTRY_VERIFY(control.has_device(audio_end::speaker));
        QCOMPARE(control.devices(audio_end::speaker).size(), 1);

        QStringList changes;
        connect(&control, &audio_control::volume_changed, this, [&](audio_end end, double level, bool muted) {
            changes += QString("%1 %2 %3").arg(int(end)).arg(qRound(level * 100)).arg(muted);
        });
        QVERIFY(control.set_level(audio_end::speaker, 0.37));
        QTRY_COMPARE(changes, QStringList("0 37 0"));
        control.set_muted(audio_end::speaker, true);
        QTRY_COMPARE(changes.size(), 2);
        QVERIFY(control.is_muted(audio_end::speaker));

        changes.clear();
        QProcess::execute("pactl", {"set-sink-mute", "speakers", "0"}); // someone else
        QProcess::execute("pactl", {"set-sink-volume", "speakers", "80%"});
        QTRY_COMPARE(changes.value(changes.size() - 1), QString("0 80 0"));

        QVERIFY(!control.set_level(audio_end::speaker, 1.2));
        QVERIFY(control.set_level(audio_end::speaker, 0));
        QTRY_COMPARE(control.level(audio_end::speaker), 0.0);
        QVERIFY(control.set_level(audio_end::speaker, 1));
        QTRY_COMPARE(control.level(audio_end::speaker), 1.0);
    }

    void microphones_come_and_go()
    {
        audio_control control;
        QTRY_VERIFY(control.has_device(audio_end::speaker));
        QVERIFY(!control.has_device(audio_end::microphone));
        control.set_muted(audio_end::microphone, true);

        QList<int> defaults;
        QStringList devices;
        connect(
            &control, &audio_control::default_changed, this, [&](audio_end end) { defaults += int(end); });
        connect(&control, &audio_control::device_changed, this,
            [&](const QString &id, bool is_enabled) { devices += id + (is_enabled ? " on" : " off"); });
        QProcess::execute("pactl",
            {"load-module", "module-remap-source", "source_name=headset", "master=speakers.monitor"});
        QProcess::execute("pactl", {"set-default-source", "headset"});
        QTRY_COMPARE(defaults, QList<int>({1}));
        QTRY_COMPARE(devices, QStringList("headset on"));
        QVERIFY(control.has_device(audio_end::microphone));
        QCOMPARE(control.devices(audio_end::microphone).value(0).id, QString("headset"));

        QProcess::execute("pactl", {"unload-module", "module-remap-source"});
        QTRY_COMPARE(devices, QStringList({"headset on", "headset off"}));
        QVERIFY(!control.has_device(audio_end::microphone));
        QCOMPARE(control.level(audio_end::microphone), 0.0);
    }

    void a_sound_tells_when_it_is_over()
    {
        const QTemporaryDir folder;
        auto write = [&](const QString &name, const QByteArray &bytes) {
            QFile file(folder.filePath(name));
            file.open(QFile::WriteOnly);
            file.write(bytes);
            return file.fileName();
        };
        sound_player player;
        QSignalSpy finished(&player, &sound_player::finished);
        QElapsedTimer timer;
        timer.start();
        const QString beep = write("beep.wav", wave(300));
        player.play(beep, 50);
        QVERIFY(player.is_playing());
        QTRY_COMPARE(finished.count(), 1);
        QCOMPARE(finished[0][0].toString(), beep);
        QVERIFY(timer.elapsed() >= 250);

        const QByteArray whole = wave(50);
        const QString damaged[] = {folder.filePath("missing.wav"), write("empty.wav", {}),
            write("text.wav", "RIFF but nothing else"), write("head.wav", whole.left(30)),
            write("short.wav", whole.left(60)),
            write("odd.wav", whole.left(36) + QByteArray("data\xFF\xFF\xFF\xFFxyz"))};
        for (const QString &file : damaged) {
            finished.clear();
            player.play(file, 50);
            QTRY_COMPARE(finished.count(), 1);
        }

        finished.clear();
        const QString song = write("song.wav", wave(60000));
        player.play(song, 50);
        player.play(beep, 50);
        QTRY_COMPARE(finished.count(), 1);
        QCOMPARE(finished[0][0].toString(), beep);
        player.play(song, 50);
        player.stop();
        QVERIFY(!player.is_playing());
        QTest::qWait(200);
        QCOMPARE(finished.count(), 1);
    }

    // Last, because the sound server does not come back.
    void without_a_sound_server_everything_is_silent()
    {
        audio_control control;
        QTRY_VERIFY(control.has_device(audio_end::speaker));
        QProcess::execute("pactl", {"exit"});
        QTRY_VERIFY(!control.has_device(audio_end::speaker));
        QVERIFY(!control.set_level(audio_end::speaker, 0.5));
        QVERIFY(control.devices(audio_end::speaker).isEmpty());

        const QTemporaryDir folder;
        QFile file(folder.filePath("beep.wav"));
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(wave(50));
        file.close();
        sound_player player;
        QSignalSpy finished(&player, &sound_player::finished);
        player.play(file.fileName(), 100);
        QTRY_COMPARE(finished.count(), 1);
    }
};

QTEST_GUILESS_MAIN(audio_test)
#include "audio_test.moc"
