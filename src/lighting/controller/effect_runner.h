#pragma once

#include "lighting/controller/frame_outlet.h"
#include "lighting/painters/painter.h"

#include <QTimer>

#include <map>
#include <memory>

// Runs the effects of one device, one for the whole device or one for each of its zones, and sends it their
// frames. It sleeps while all of them are steady.
class effect_runner
{
public:
    static constexpr int whole_device = -1;

    explicit effect_runner(orva_device_i &device);

    void start(int zone, std::unique_ptr<effect_painter> painter); // in place of the zone's last one
    bool refresh(int zone); // false when nothing runs there
    void stop(int zone) { m_effects.erase(zone); }
    bool is_empty() const { return m_effects.empty(); }
    void on_key(int key, bool is_down);

private:
    static constexpr qint64 never = std::numeric_limits<qint64>::max();

    struct effect {
        std::unique_ptr<effect_painter> painter;
        zone_grid picture;
        qint64 due = never;
    };

    zone_settings settings_of(int zone) const;
    void paint(int zone, effect &running, qint64 now);
    void run();
    void sleep();

    orva_device_i &m_device;
    frame_outlet m_outlet;
    std::map<int, effect> m_effects; // by zone
    bool m_has_news = false; // a picture that was not sent yet
    qint64 m_quiet_until = 0;
    QTimer m_timer;
};
