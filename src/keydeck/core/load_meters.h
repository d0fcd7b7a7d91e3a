#pragma once

#include <QFutureWatcher>
#include <QTimer>

#include <functional>
#include <map>

// Reads the loads that keys show, all together once a second and away from the main thread.
class load_meters final : public QObject
{
    Q_OBJECT
public:
    using meter = std::function<int()>;

    load_meters();
    ~load_meters() override { m_reading.waitForFinished(); }

    void start(int function, const meter &meter);
    void stop(int function);

signals:
    void measured(int function, int value);

private:
    void read();

    std::map<int, meter> m_meters;
    QTimer m_timer;
    QFutureWatcher<std::map<int, int>> m_reading;
};

load_meters::meter machine_meter(int function, int reading);
