#include "monitor/services/value_indicator.h"

#include <QPainter>

value_indicator_fm_c::value_indicator_fm_c()
    : fading_notice(1500, 1500)
{
    setObjectName("value_indicator_fm_c");
    setFixedSize(65, 140);
    set_fade_step(40);
}

void value_indicator_fm_c::show_value(double value, double maximum, double minimum, const QString &text)
{
    m_number = int(value);
    m_level = maximum == minimum ? 0 : std::clamp((value - minimum) / (maximum - minimum), 0.0, 1.0);
    set_text(text);
    show();
}

void value_indicator_fm_c::set_text(const QString &text)
{
    m_text = text;
    update();
    stay_anew();
}

void value_indicator_fm_c::paintEvent(QPaintEvent *)
{
    constexpr int travel = 68; // of the knob
    constexpr int knob = 11;
    const QRect track(27, 20, knob, travel + knob);
    const int height = int(m_level * travel + 0.5);

    QPainter painter(this);
    painter.fillRect(rect(), QColor(0, 0, 0, 228));
    painter.fillRect(track, QColor(106, 106, 106));
    painter.fillRect(track.adjusted(0, track.height() - height, 0, 0), QColor(0, 118, 215));
    painter.fillRect(track.left(), track.top() + travel - height, knob, knob, Qt::white);

    QFont font("Arial");
    font.setPixelSize(12);
    painter.setFont(font);
    painter.setPen(Qt::white);
    const QString label = m_text.isEmpty() ? QString::number(m_number) : m_text;
    painter.drawText((width() - painter.fontMetrics().horizontalAdvance(label)) / 2, 122, label);
}

void value_indicator::show(double value, double maximum, double minimum, const QString &text)
{
    if (!m_window)
        m_window = std::make_unique<value_indicator_fm_c>();
    m_window->show_value(value, maximum, minimum, text);
}
