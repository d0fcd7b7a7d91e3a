#pragma once

#include "platform/device_watcher.h"

#include <QTimer>

#include <vector>

// Tells when a device that is being updated, or its partner, has lost its cable, and when it has it again.
// Between firmware and boot loader they leave by themselves, but only for a moment.
class cable_watch final : public QObject
{
    Q_OBJECT
public:
    explicit cable_watch(int type); // the device that the user chose; its partner is watched, too

signals:
    void unplugged(int type);
    void plugged_again(int type);

private:
    void look();
    int find_missing() const; // 0: none
    bool is_there(int type) const;

    std::vector<int> m_updated;
    device_watcher m_devices;
    QTimer m_patience;
    int m_unplugged = 0; // 0: none
};
