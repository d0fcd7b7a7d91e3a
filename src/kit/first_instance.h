#pragma once

#include <QLocalServer>

class QWidget;

// Starting a program once more brings the window of the running one to the front.

class first_instance
{
public:
    first_instance(const QString &program, QWidget *window);

private:
    QLocalServer m_server;
};

bool call_first_instance(const QString &program); // false when it does not answer

void bring_to_front(QWidget *window); // the keyboard goes to the dialog that is open above it
