#pragma once

#include <QLocalServer>

#include <functional>

// Starting the program once more brings the running one to the front.

class first_instance final : public QObject
{
public:
    explicit first_instance(const std::function<void()> &on_second_start);

private:
    QLocalServer m_server;
};

bool call_first_instance(); // false when it does not answer
