#include "kit/vexlor_scaled_button.h"

#include <QMouseEvent>
#include <QPainter>

static constexpr int gap = 8; // beside the content, and between icon and text

vexlor_scaled_button_c::vexlor_scaled_button_c(QWidget *parent)
    : QPushButton(parent)
{
    connect(this, &QPushButton::toggled, this, [this] { m_color.glide_to(get_rest_color()); });
}

void vexlor_scaled_button_c::set_normal_color(const QColor &colour)
{
    m_normal_color = colour;
    m_color.jump_to(colour);
}

void vexlor_scaled_button_c::set_content_alignment(int alignment)
{
    m_alignment = alignment;
    update();
}

void vexlor_scaled_button_c::glide_to(const QColor &colour, double scale)
{
    m_color.glide_to(colour);
    m_scale.glide_to(scale);
}

void vexlor_scaled_button_c::enterEvent(QEvent *event)
{
    glide_to(isChecked() ? m_select_color : m_hover_color, m_scaled_rate);
    QPushButton::enterEvent(event);
}

void vexlor_scaled_button_c::leaveEvent(QEvent *event)
{
    glide_to(get_rest_color(), 1);
    QPushButton::leaveEvent(event);
}

void vexlor_scaled_button_c::mousePressEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton)
        glide_to(m_select_color, 1);
    QPushButton::mousePressEvent(event);
}

void vexlor_scaled_button_c::mouseReleaseEvent(QMouseEvent *event)
{
    const QPointer<vexlor_scaled_button_c> alive = this; // a close button may be gone after its click
    QPushButton::mouseReleaseEvent(event);
    if (alive && event->button() == Qt::LeftButton)
        glide_to(get_rest_color(), underMouse() ? m_scaled_rate : 1);
}

QImage tint_icon(const QPixmap &icon, const QColor &colour)
{
    QImage image = icon.toImage().convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(image.rect(), colour);
    return image;
}

void vexlor_scaled_button_c::paintEvent(QPaintEvent *)
{
    const bool has_icon = !icon().isNull();
    const int icon_width = has_icon ? iconSize().width() : 0;
    const int text_width = fontMetrics().horizontalAdvance(text());
    const int between = has_icon && text_width ? gap : 0;
    const int content = icon_width + between + text_width;
    const double start = m_alignment == left ? gap
        : m_alignment == right               ? width() - gap - content
                                             : (width() - content) / 2;
    const bool icon_first = layoutDirection() == Qt::LeftToRight;

    QPainter painter(this);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.setPen(m_color.value());
    painter.drawText(QRectF(start + (icon_first ? icon_width + between : 0), 0, text_width, height()),
        Qt::AlignCenter, text());
    if (!has_icon)
        return;
    const QPixmap pixmap = icon().pixmap(
        iconSize(), isEnabled() ? QIcon::Normal : QIcon::Disabled, isChecked() ? QIcon::On : QIcon::Off);
    QRectF area({}, QSizeF(pixmap.size()) / pixmap.devicePixelRatio() * m_scale.value());
    area.moveCenter({start + (icon_first ? 0 : text_width + between) + icon_width / 2.0, height() / 2.0});
    painter.drawImage(area, tint_icon(pixmap, m_color.value()));
}
