#pragma once

#include "simulated/devices/block_mouse.h"

// A block mouse with a battery: the level stands in byte 7 of report 9, and function report 1 tells of a
// change.
class vask_air_mouse final : public block_mouse
{
public:
    using block_mouse::block_mouse;
    ~vask_air_mouse() override { unplug(); }

    void drain_silently(int percent) { m_battery = percent; }

    QVector<desk_control> controls() const override { return {{"Battery", m_battery, 100}}; }
    void set_control(const QString &, int percent) override
    {
        m_battery = percent;
        tell(1, quint8(percent));
    }

protected:
    QByteArray on_get_feature(int interface, quint8 id, int size) override
    {
        QByteArray report = block_mouse::on_get_feature(interface, id, size);
        if (id == 9 && report.size() > 7)
            report[7] = char(m_battery);
        return report;
    }

private:
    std::atomic<int> m_battery = 80;
};
