#pragma once

#include "contracts/ipc.h"
#include "platform/input.h"

#include <QElapsedTimer>

// The device service could tell the monitor of the keys, as it does of the mouse. The monitor watches the
// keyboard itself.
class key_reporter final : public QObject
{
    Q_OBJECT
public:
    key_reporter();

signals:
    void heard(const device_service_event_t &event);

private:
    void tell(int usage, bool pressed);

    input_watcher m_keys{input_watcher::keys};
    QElapsedTimer m_last_heard;
};
