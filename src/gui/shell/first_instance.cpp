#include "gui/shell/first_instance.h"

#include "foundation/system_helpers.h"

#include <QLocalSocket>

static QString get_server_name()
{
    return get_runtime_file("VexlorPlexa");
}

first_instance::first_instance(const std::function<void()> &on_second_start)
{
    QLocalServer::removeServer(get_server_name()); // of a program that crashed
    m_server.listen(get_server_name());
    connect(&m_server, &QLocalServer::newConnection, this, [this, on_second_start] {
        while (QLocalSocket *caller = m_server.nextPendingConnection())
            caller->deleteLater();
        on_second_start();
    });
}

bool call_first_instance()
{
    QLocalSocket socket;
    socket.connectToServer(get_server_name());
    return socket.waitForConnected(1000);
}
