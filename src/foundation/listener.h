#pragma once

#include "foundation/interface.h"

#include <QVector>

class listener_mgr_i;

class listener_i : public interface_i
{
public:
    static constexpr guid iid{"{6026A654-3A3C-4C6A-9F0E-93927DE0D13C}"};

    virtual void on_mgr_released(listener_mgr_i *manager) = 0;
};

class listener_mgr_i : public interface_i
{
public:
    static constexpr guid iid{"{6FD16F73-26E6-4534-AA4A-C68176A6549F}"};

    virtual void attach_listener(listener_i *listener) = 0;
    virtual void detach_listener(listener_i *listener) = 0;
};

// Attach or detach an object at its host, when the host has a listener manager and the object listens.
void attach_listener_to(interface_i *host, interface_i *object);
void detach_listener_from(interface_i *host, interface_i *object);

// The listeners of one manager. Listeners may come and go while they are being notified.
class listener_list
{
public:
    void attach(listener_i *listener)
    {
        if (listener && !m_listeners.contains(listener))
            m_listeners.append(listener);
    }

    void detach(listener_i *listener) { m_listeners.removeOne(listener); }

    // Calls an operation of one interface on every listener that has it:
    //     m_listeners.notify(&language_listener_i::on_language_changed, this, previous);
    template <class Interface, class Result, class... Parameters, class... Arguments>
    void notify(Result (Interface::*operation)(Parameters...), const Arguments &...arguments) const
    {
        visit<Interface>([&](Interface *listener) { (listener->*operation)(arguments...); });
    }

    // For those who want to know what the listeners answer.
    template <class Interface, class Action> void visit(const Action &action) const
    {
        const QVector<listener_i *> now = m_listeners;
        for (listener_i *listener : now)
            if (m_listeners.contains(listener))
                if (Interface *face = query<Interface>(listener))
                    action(face);
    }

    // The manager goes: tells every listener, so that none detaches from it later.
    void release(listener_mgr_i *manager)
    {
        while (!m_listeners.isEmpty()) // one may take others with it
            m_listeners.takeFirst()->on_mgr_released(manager);
    }

private:
    QVector<listener_i *> m_listeners;
};
