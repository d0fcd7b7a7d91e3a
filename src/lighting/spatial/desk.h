#pragma once

#include "lighting/spatial/projector.h"

#include <QStringList>

#include <map>

// The devices that the layout file knows, by USB product id, and where those that are there lie in the
// picture.
class desk
{
public:
    static constexpr QPoint nowhere{-1, -1};
    static constexpr int knob_keyboard = 0x307A; // the full-size Kaldor

    void load(const QString &layout_path);
    void init_devices(const QVector<int> &pids);
    void update_devices(const QVector<int> &pids); // an empty list changes nothing

    void show(const picture &shown);
    QByteArray led_data(int pid) const; // of the last picture that the device was there for

    QPoint led_point(int led_or_key, int pid) const;
    QRect led_bounds() const; // as wide and high as the outermost LEDs are apart
    int led_span() const; // the longer side of these
    bool is_one_mouse() const;
    const QVector<int> &pids() const { return m_pids; }

    QList<int> led_numbers(int pid) const;
    QStringList map_text() const;
    QVector<QByteArray> grid_of(int pid) const; // [x][y] is 1 under an LED

private:
    struct device {
        device_layout layout;
        QVector<QPoint> cells;
        std::optional<QByteArray> led_data; // once it was there
    };

    void place_devices(const QVector<int> &pids, bool is_first_time);
    const device *find(int pid) const;
    QVector<QPoint> cells_of(const QVector<int> &pids) const; // of those among them that are there

    std::map<int, device> m_devices;
    QVector<int> m_pids;
};

double distance(QPointF a, QPointF b);
