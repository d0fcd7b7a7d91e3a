#pragma once

#include <QEvent>
#include <QVariant>

// Carries one value to an object in another thread. The type says what happened, and means something
// only to the class that receives it; numbers start at 1000.
class custom_event_c : public QEvent
{
public:
    explicit custom_event_c(int type, const QVariant &payload = {})
        : QEvent(Type(type))
        , payload(payload)
    {
    }

    QVariant payload;
};

// A command of the monitor's channel with its text, as a rule the key of a shared block.
struct IPC_Command_Info {
    int command = 0;
    QString text;
};
Q_DECLARE_METATYPE(IPC_Command_Info)
