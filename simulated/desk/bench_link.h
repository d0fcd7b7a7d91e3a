#pragma once

#include <QJsonValue>
#include <QLocalSocket>

#include <functional>
#include <queue>

// Orders to the bench that plays the devices; see bench/shelf.h. Answers come in the order of asking.
class bench_link
{
public:
    using listener = std::function<void(const QJsonValue &answer)>;

    explicit bench_link(const std::function<void()> &lost);

    void ask(const QString &order, const listener &hear = {});
    bool is_waiting() const { return !m_listeners.empty(); }

private:
    void read();

    QLocalSocket m_socket;
    std::queue<listener> m_listeners;
};
