#pragma once

#include <QMap>
#include <QTimer>

class trigger_timer_client_i
{
public:
    virtual void on_trigger_event(quint64 key) = 0;
};

// Many delayed or repeated jobs on one timer. A job has a key, a period and a count (-1: without end), and
// fires at the first tick at or after its time. The client may add and remove jobs while one fires, and a
// job that takes long holds up nobody else's.
class trigger_timer_c
{
public:
    trigger_timer_c();

    void attach(trigger_timer_client_i *client, int interval);
    void add_trigger(quint64 key, int period, int count); // one that is there keeps its time
    void remove_trigger(quint64 key);

protected:
    struct trigger {
        int period;
        int remaining;
        int count;
    };

    void start();

    QTimer m_timer;
    int m_interval = 100;
    QMap<quint64, trigger> m_triggers;

private:
    void on_timer_event();

    trigger_timer_client_i *m_client = nullptr;
};
