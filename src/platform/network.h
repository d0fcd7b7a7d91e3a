#pragma once

#include <QObject>

bool is_internet_connected(); // some network leads out of this computer

class network_watcher final : public QObject
{
    Q_OBJECT
public:
    network_watcher();
    ~network_watcher() override;

signals:
    void changed(bool is_connected);

private:
    void read_notices();

    int m_socket;
    bool m_is_connected;
};
