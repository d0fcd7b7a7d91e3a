#include "monitor/services/automatic_dpi.h"

#include "platform/clock.h"

#include <QLineF>

#include <cmath>
#include <numeric>

namespace
{
constexpr int period = 30000; // ms
constexpr int pair_interval = 500;
constexpr int least_samples = 5;
constexpr double least_share = 0.4;
constexpr double tolerance = 45; // degrees
constexpr double longest = 100; // pixels

// How many lie at least one standard deviation from the mean.
int count_deviating(const QVector<double> &lengths)
{
    if (lengths.isEmpty())
        return 0;
    const double mean = std::accumulate(lengths.begin(), lengths.end(), 0.0) / lengths.size();
    double squares = 0;
    for (const double length : lengths)
        squares += (length - mean) * (length - mean);
    const double deviation = std::sqrt(squares / lengths.size());
    return int(std::count_if(lengths.begin(), lengths.end(),
        [&](double length) { return deviation > 0 && std::abs(length - mean) / deviation >= 1; }));
}
} // namespace

automatic_dpi_tool_c::automatic_dpi_tool_c(std::function<void(bool)> on_result)
    : m_on_result(std::move(on_result))
    , m_clicked_at(now_ms())
{
    QObject::connect(&m_timer, &QTimer::timeout, &m_timer, [this] { calibrate(); });
    m_timer.start(real_ms(period));
}

void automatic_dpi_tool_c::on_pointer_move(int x, int y)
{
    if (!m_click)
        m_start = {x, y};
}

void automatic_dpi_tool_c::on_button_down(int x, int y)
{
    const bool is_late = now_ms() - std::exchange(m_clicked_at, now_ms()) > pair_interval;
    if (m_click && !is_late)
        judge(*std::exchange(m_click, {}), {x, y});
    else
        m_click = QPoint(x, y);
}

void automatic_dpi_tool_c::judge(QPoint first, QPoint second)
{
    const QLineF approach(m_start, first);
    const QLineF correction(second, first);
    if (approach.length() > longest || correction.length() >= longest)
        return;
    const double angle = correction.angleTo(approach);
    if (angle < tolerance || angle > 360 - tolerance)
        m_back.append(correction.length());
    else if (std::abs(angle - 180) < tolerance)
        m_onward.append(correction.length());
}

void automatic_dpi_tool_c::calibrate()
{
    const QVector<double> back = std::exchange(m_back, {});
    const QVector<double> onward = std::exchange(m_onward, {});
    if (back.size() + onward.size() <= least_samples)
        return;
    const int too_far = count_deviating(back);
    const int not_far_enough = count_deviating(onward);
    const int more = std::max(too_far, not_far_enough);
    if (too_far != not_far_enough && more > least_share * (too_far + not_far_enough))
        m_on_result(not_far_enough > too_far);
}
