#pragma once

#include "tests/monitor/set_keyboard.h"

// From the moment at which the apply is sent.
template <class Keyboard> double time_of_apply(Keyboard &keyboard)
{
    QElapsedTimer time;
    QEventLoop answered;
    QObject::connect(
        &keyboard.gui.monitor, &record_channel::received, &answered, [&](const ipc_message &message) {
            if (message.record().command == MSC_PLEXA_UNLOCK)
                answered.quit();
        });
    keyboard.gui.send(keyboard.type, CSC_APPLY_SETTINGS, keyboard.state->write_answer());
    time.start();
    answered.exec();
    return time.nsecsElapsed() / 1e6;
}

// Nine of ten gaps between the frames that begin so are no longer; in milliseconds.
inline double usual_gap(const simulated_device &keyboard, const QByteArray &head)
{
    QVector<double> gaps;
    qint64 last = 0;
    for (const exchanged_report &seen : keyboard.log())
        if (seen.direction == exchanged_report::output && seen.report.mid(1).startsWith(head))
            gaps.append((seen.microseconds - std::exchange(last, seen.microseconds)) / 1e3);
    if (gaps.size() <= 2)
        return qInf();
    std::sort(gaps.begin() + 1, gaps.end());
    return gaps[gaps.size() * 9 / 10];
}
