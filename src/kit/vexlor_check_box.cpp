#include "kit/vexlor_check_box.h"

#include <QPainter>
#include <QPainterPath>

vexlor_check_box_c::vexlor_check_box_c(QWidget *parent)
    : QCheckBox(parent)
{
    setMinimumSize(100, 20);
    connect(this, &QCheckBox::toggled, this, [this](bool checked) { m_tick.glide_to(checked); });
}

vexlor_check_box_c::vexlor_check_box_c(const QString &text, QWidget *parent)
    : vexlor_check_box_c(parent)
{
    setText(text);
    m_disabled_color = {77, 80, 83};
    m_checked_color = {70, 93, 254};
}

// The higher the font, the further the box stands from the edge.
QSize vexlor_check_box_c::sizeHint() const
{
    const int height = qMax(QCheckBox::sizeHint().height(), minimumHeight());
    return {height / 2 + m_box_size + fontMetrics().horizontalAdvance(text()), height};
}

void vexlor_check_box_c::enterEvent(QEvent *event)
{
    m_hover.glide_to(1);
    QCheckBox::enterEvent(event);
}

void vexlor_check_box_c::leaveEvent(QEvent *event)
{
    m_hover.glide_to(0);
    QCheckBox::leaveEvent(event);
}

static QColor with_alpha(QColor colour, double alpha)
{
    colour.setAlphaF(alpha);
    return colour;
}

static QPainterPath make_tick(const QRectF &box)
{
    const double size = box.width();
    QPainterPath tick(box.topLeft() + QPointF(size / 4.32, size / 2.109));
    tick.lineTo(box.topLeft() + QPointF(size / 2.7598, size / 1.52));
    tick.lineTo(box.topLeft() + QPointF(size / 1.323, size / 3.42));
    return tick;
}

void vexlor_check_box_c::paintEvent(QPaintEvent *)
{
    constexpr double dim = 1.0 / 3;
    constexpr double disabled = 0.25;
    const double tick = m_tick.value();
    const double hover = isEnabled() ? qMax(m_hover.value(), hasFocus() ? 1.0 : 0.0) : 0;
    const double lit = dim + (1 - dim) * hover; // an unchecked box wakes up under the pointer

    const int half = height() / 2;
    const int side = m_box_size;
    const int centre = m_box_style == 1 ? width() - half : half;
    const QRectF box(centre - side / 2, half - side / 2, side, side);

    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(isEnabled() ? QPen(with_alpha(m_unchecked_color, lit * (1 - tick)), 1 + hover * (1 - tick))
            : isChecked()      ? QPen(Qt::NoPen)
                               : QPen(with_alpha(m_disabled_color, disabled)));
    painter.setBrush(
        isEnabled() ? with_alpha(m_checked_color, tick) : with_alpha(m_disabled_color, disabled * tick));
    painter.drawRoundedRect(box, 2, 2);

    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(with_alpha(Qt::white, isEnabled() ? tick : disabled * tick), 1.5));
    painter.drawPath(make_tick(box));

    painter.setPen(with_alpha(m_text_color, isEnabled() ? qMax(lit, tick) : disabled));
    const int text_start = m_box_style == 1 ? 0 : centre + side;
    painter.drawText(QRect(text_start, 0, width() - side - side / 2, height()),
        (m_box_style == 1 ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignVCenter, text());
}
