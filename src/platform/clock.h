#pragma once

#include <QtGlobal>

#include <functional>

class QObject;

// The suite's one clock. Pauses, delays and time limits go through it, so that a test can let time pass
// faster: it sets the speed here or, for programs that it starts, in the environment variable
// PLEXA_CLOCK_SPEED. A QTimer is started with real_ms(...); only the short delays of widgets, such as that
// of a menu, take their real time.

qint64 now_ms(); // steady, counts from any moment; measures durations
int real_ms(int ms); // how long a wait of so many milliseconds really lasts
int sleep_ms(int ms); // blocks the calling thread; returns 0. Never on the main thread
void wait_ms(int ms); // the calling thread goes on serving its events meanwhile

// Runs the action once on the context's thread; not at all when the context is gone by then.
void call_after(int ms, QObject *context, std::function<void()> action);

void set_clock_speed(double speed); // 1 is real time
