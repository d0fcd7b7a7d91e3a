#include "kit/first_instance.h"

#include "foundation/system_helpers.h"

#include <QApplication>
#include <QLocalSocket>
#include <QWidget>

first_instance::first_instance(const QString &program, QWidget *window)
{
    const QString name = get_runtime_file(program);
    QLocalServer::removeServer(name); // of a program that crashed
    m_server.listen(name);
    QObject::connect(&m_server, &QLocalServer::newConnection, window, [this, window] {
        while (QLocalSocket *caller = m_server.nextPendingConnection())
            caller->deleteLater();
        bring_to_front(window);
    });
}

bool call_first_instance(const QString &program)
{
    QLocalSocket socket;
    socket.connectToServer(get_runtime_file(program));
    return socket.waitForConnected(1000);
}

void bring_to_front(QWidget *window)
{
    window->setWindowState(window->windowState() & ~Qt::WindowMinimized);
    window->show();
    window->raise();
    QWidget *dialog = QApplication::activeModalWidget();
    (dialog ? dialog : window)->activateWindow();
}
