#include "lighting/spatial/desk.h"

#include "foundation/log.h"

#include <QDebug>
#include <QPolygon>

#include <cmath>

namespace
{
constexpr int tobu_headset = 0x39D0; // has its own cell, and takes no room on the desk

QString with_pid(const char *text, int pid)
{
    return QString(text).arg(pid, 0, 16);
}
} // namespace

void desk::load(const QString &layout_path)
{
    write_log("Orva engine load VEKDevices json", false);
    m_devices.clear();
    for (const auto &[pid, layout] : read_layout_file(layout_path).toStdMap())
        m_devices[pid].layout = layout;
}

void desk::init_devices(const QVector<int> &pids)
{
    write_log("Orva engine init devices.", false);
    place_devices(pids, true);
    write_log("Orva engine init devices finished.", false);
}

void desk::update_devices(const QVector<int> &pids)
{
    write_log("Orva engine UpdateDevices.", false);
    if (pids.isEmpty()) {
        write_log("PID size can't less than 1.");
        return;
    }
    place_devices(pids, false);
    write_log("Orva engine UpdateDevices finished.", false);
}

void desk::place_devices(const QVector<int> &pids, bool is_first_time)
{
    m_pids = pids;
    const bool is_shared = pids.size() > 2 || (pids.size() == 2 && !pids.contains(tobu_headset));
    for (const int pid : pids) {
        if (!m_devices.contains(pid)) {
            write_log(with_pid("%1 is not in VEKDevices.json.", pid), false);
            continue;
        }
        if (is_first_time)
            write_log(with_pid("Orva engine init device, PID = %1", pid), false);
        write_log(with_pid("Device(%1) create projector.", pid), false);
        device &placed = m_devices[pid];
        placed.cells = place_leds(placed.layout, is_shared);
        placed.led_data = placed.led_data.value_or(QByteArray());
    }
}

const desk::device *desk::find(int pid) const
{
    const auto found = m_devices.find(pid);
    return found == m_devices.end() ? nullptr : &found->second;
}

void desk::show(const picture &shown)
{
    for (auto &[pid, each] : m_devices)
        if (m_pids.contains(pid))
            each.led_data = project(shown, each.layout, each.cells);
}

QByteArray desk::led_data(int pid) const
{
    const device *asked = find(pid);
    if (asked && asked->led_data)
        return *asked->led_data;
    qDebug().noquote() << with_pid(
        asked ? "Device {%1} not initialized" : "GetLedData failed, can't find %1", pid);
    return {};
}

// --- where the LEDs are ---

QPoint desk::led_point(int led_or_key, int pid) const
{
    const device *asked = find(pid);
    if (!asked) {
        write_log(with_pid("Try to GetLedPoint, but %1 is not in the list.", pid), false);
        return nowhere;
    }
    const device_layout &layout = asked->layout;
    int index = std::max(led_or_key, 0);
    if (layout.key_codes.isEmpty())
        index = std::min(index, layout.led_numbers.size() - 1);
    const int key = layout.key_codes.indexOf(index);
    return asked->cells.value(key >= 0 ? key : layout.led_numbers.value(index), nowhere);
}

QVector<QPoint> desk::cells_of(const QVector<int> &pids) const
{
    QVector<QPoint> cells;
    for (const auto &[pid, each] : m_devices)
        if (pids.contains(pid) && m_pids.contains(pid))
            cells += each.cells;
    return cells;
}

QRect desk::led_bounds() const
{
    const QPolygon cells = cells_of(m_pids);
    return cells.isEmpty() ? picture_area : cells.boundingRect().adjusted(0, 0, -1, -1);
}

int desk::led_span() const
{
    const QRect bounds = led_bounds();
    return std::max(bounds.width(), bounds.height());
}

bool desk::is_one_mouse() const
{
    QVector<device_layout::kind_type> kinds;
    for (const auto &[pid, each] : m_devices)
        if (m_pids.contains(pid))
            kinds.append(each.layout.kind);
    return kinds == QVector{device_layout::mouse};
}

QList<int> desk::led_numbers(int pid) const
{
    if (const device *asked = find(pid))
        return asked->layout.led_numbers;
    qDebug().noquote() << with_pid("Get led enumeration failed, PID = %1", pid);
    return {};
}

QStringList desk::map_text() const
{
    const QVector<QPoint> leds = cells_of(m_pids);
    QStringList lines;
    for (int y = -1; y <= picture_area.height(); ++y) {
        QString line;
        for (int x = -1; x <= picture_area.width(); ++x)
            line += !picture_area.contains(x, y) ? "# " : leds.contains({x, y}) ? "X " : "  ";
        lines.append(line);
    }
    return lines;
}

QVector<QByteArray> desk::grid_of(int pid) const
{
    QVector<QByteArray> grid(picture_area.width(), QByteArray(picture_area.height(), 0));
    for (const QPoint cell : cells_of({pid}))
        if (picture_area.contains(cell))
            grid[cell.x()][cell.y()] = 1;
    return grid;
}

double distance(QPointF a, QPointF b)
{
    return std::hypot(a.x() - b.x(), a.y() - b.y());
}
