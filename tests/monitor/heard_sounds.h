#pragma once

#include <QProcess>
#include <QtTest>

#include <functional>

// Whether the speakers play something while this happens ten times.
inline bool is_heard(const std::function<void()> &happens)
{
    QProcess ear;
    ear.start("parec", {"--device=speakers.monitor", "--latency-msec=20", "--rate=8000", "--channels=1"});
    (void)ear.waitForReadyRead(); // it hears the silence, too
    for (int time = 0; time < 10; ++time) {
        QTest::qWait(50);
        happens();
    }
    QTest::qWait(300);
    ear.kill();
    (void)ear.waitForFinished();
    const QByteArray sound = ear.readAll();
    return sound.size() > 1000 && sound.count('\0') < sound.size();
}
