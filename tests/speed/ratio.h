#pragma once

#include <QElapsedTimer>
#include <QtTest>

// Speed is told as a ratio to what is possible at best, so that it reads the same on every machine.

// The fastest of several rounds, in milliseconds.
template <class Work> double fastest(int rounds, const Work &work)
{
    qint64 best = std::numeric_limits<qint64>::max();
    for (int i = 0; i < rounds; ++i) {
        QElapsedTimer time;
        time.start();
        work();
        best = qMin(best, time.nsecsElapsed());
    }
    return best / 1e6;
}

// Prints the ratio beside its aim. One beyond the aim is no failure, since the machine may be busy:
// ./test repeats it at its end.
inline void compare_with_limit(const char *what, double milliseconds, double limit, double aim)
{
    const double ratio = milliseconds / limit;
    qInfo("%s: %.2f ms, %.2f times the limit (aim %.2f)%s", what, milliseconds, ratio, aim,
        ratio > aim ? " BEYOND ITS AIM" : "");
}
