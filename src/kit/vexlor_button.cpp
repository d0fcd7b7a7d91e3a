#include "kit/vexlor_button.h"

#include "kit/sharp_pictures.h"
#include "kit/vexlor_scaled_button.h"

#include <QMouseEvent>
#include <QPainter>

vexlor_button_c::vexlor_button_c(QWidget *parent)
    : QPushButton(parent)
{
}

vexlor_button_c::vexlor_button_c(const QString &text, QWidget *parent)
    : QPushButton(text, parent)
    , m_press_color(255, 68, 131)
    , m_hover_color(255, 68, 131)
{
}

void vexlor_button_c::set_normal_color(const QColor &colour)
{
    m_normal_color = colour;
    m_outline.jump_to(colour);
    update();
}

void vexlor_button_c::enterEvent(QEvent *event)
{
    if (isEnabled())
        m_outline.glide_to(m_hover_color);
    QPushButton::enterEvent(event);
}

void vexlor_button_c::leaveEvent(QEvent *event)
{
    if (isEnabled())
        m_outline.glide_to(m_normal_color);
    QPushButton::leaveEvent(event);
}

void vexlor_button_c::mousePressEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton)
        m_press_alpha.glide_to(25);
    QPushButton::mousePressEvent(event);
}

void vexlor_button_c::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton)
        m_press_alpha.glide_to(0);
    QPushButton::mouseReleaseEvent(event);
}

static QColor with_alpha(QColor colour, int alpha)
{
    colour.setAlpha(alpha);
    return colour;
}

void vexlor_button_c::paintEvent(QPaintEvent *)
{
    const QColor disabled = with_alpha(m_disabled_color, 50);
    QPainter painter(this);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.setPen(!isEnabled() ? disabled : hasFocus() ? m_hover_color : m_outline.value());
    painter.setBrush(isEnabled() ? QBrush(with_alpha(m_press_color, m_press_alpha.value())) : Qt::NoBrush);
    const QRectF pill = QRectF(rect()).adjusted(1.5, 1.5, -1.5, -1.5);
    painter.drawRoundedRect(pill, pill.height() / 2, pill.height() / 2);

    QRectF text_area = rect();
    if (m_style != NO_ICON && !icon().isNull()) {
        const QPixmap pixmap = icon().pixmap(iconSize(), isEnabled() ? QIcon::Normal : QIcon::Disabled);
        const double icon_start = m_style == LEFT ? m_icon_gap : width() - m_icon_gap - iconSize().width();
        painter.drawImage(QPointF(icon_start, (height() - get_shown_size(pixmap).height()) / 2),
            tint_icon(pixmap, isEnabled() ? m_hover_color : disabled));
        const int beside = iconSize().width() + 22;
        text_area.adjust(m_style == LEFT ? beside : 24, 0, m_style == LEFT ? -24 : -beside, 0);
    }
    painter.setPen(isEnabled() ? with_alpha(m_text_color, 170) : disabled);
    painter.drawText(text_area, Qt::AlignCenter, text());
}
