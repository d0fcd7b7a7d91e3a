#pragma once

#include <QThread>
#include <QTimer>

#include <functional>
#include <map>

// Reads the loads that keys show, all together once a second on a thread of its own. The main thread wakes
// only for a load that has changed.
class load_meters final : public QObject
{
    Q_OBJECT
public:
    using meter = std::function<int()>;

    load_meters();
    ~load_meters() override;

    void start(int function, const meter &meter);
    void stop(int function);

signals:
    void measured(int function, int value);

private:
    void read();

    QThread m_thread; // for what follows; it starts with the first meter
    QTimer m_timer;
    std::map<int, meter> m_meters;
    std::map<int, int> m_values;
};

load_meters::meter machine_meter(int function, int reading);
