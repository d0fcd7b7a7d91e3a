#pragma once

#include "foundation/interface.h"

#include <QList>
#include <QMap>

// Lets the objects of one program tell each other news without knowing each other.
class msg_observer_i : public interface_i
{
public:
    static constexpr guid iid{"{4F158AA6-3E7D-4227-A918-5B8F674879D5}"};

    virtual void on_msg_notify(uint id, QByteArray payload) = 0;
};

class message_center_i : public interface_i
{
public:
    static constexpr guid iid{"{2E76E252-FA8B-466C-A316-3C0A0C42E9BF}"};

    virtual void notify_observers(uint id, const QByteArray &payload) = 0;
    virtual void add_observer(uint id, msg_observer_i *observer) = 0;
    virtual void remove_observer(uint id, msg_observer_i *observer) = 0;
    virtual void remove_observer_all(msg_observer_i *observer) = 0;
};

class message_center_owner_i : public interface_i
{
public:
    static constexpr guid iid{"{FD37C14C-F14E-4BBB-9916-CC26EAB88304}"};

    virtual message_center_i *get_message_center() = 0; // null when it has none
};

// Observers are called at once, in the order in which they registered. An observer removes itself
// before it goes away.
class message_center_c final : public message_center_i
{
public:
    void *query_interface(const guid &id) override { return find_interface<message_center_i>(this, id); }
    void release() override { delete this; }
    void notify_observers(uint id, const QByteArray &payload) override;
    void add_observer(uint id, msg_observer_i *observer) override;
    void remove_observer(uint id, msg_observer_i *observer) override;
    void remove_observer_all(msg_observer_i *observer) override;

private:
    QMap<uint, QList<msg_observer_i *>> m_observers;
};
