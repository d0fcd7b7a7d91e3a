#pragma once

#include <QPoint>
#include <QTimer>
#include <QVector>

#include <functional>
#include <optional>

// Watches how the user clicks. Two clicks in quick succession tell whether the pointer first went too far or
// not far enough; when one of the two clearly prevails over half a minute, the mice that take part are told
// to adapt their DPI.
class automatic_dpi_tool_c
{
public:
    explicit automatic_dpi_tool_c(std::function<void(bool add_dpi)> on_result);

    void on_pointer_move(int x, int y); // a few times a second
    void on_button_down(int x, int y);
    void calibrate(); // by itself every half minute

private:
    void judge(QPoint first, QPoint second);

    std::function<void(bool)> m_on_result;
    QTimer m_timer;
    qint64 m_clicked_at;
    QPoint m_start; // where the pointer came from
    std::optional<QPoint> m_click; // the first of a pair
    QVector<double> m_back; // lengths of corrections towards the start
    QVector<double> m_onward; // and beyond the first click
};
