#pragma once

#include "foundation/custom_event.h"

#include <QCoreApplication>

// Hands a value to an object in its own thread: later, in order, from any thread, at once for the sender.
// An object inside the value is passed as a QPointer, never bare: it may be gone by then.
template <class T> void post_custom_event(QObject *receiver, int type, const T &value)
{
    static_assert(!std::is_pointer_v<T>);
    QCoreApplication::postEvent(receiver, new custom_event_c(type, QVariant::fromValue(value)));
}
