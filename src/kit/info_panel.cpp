#include "kit/info_panel.h"

#include "kit/colours.h"
#include "kit/info_bubble.h"
#include "kit/place.h"
#include "kit/sharp_pictures.h"

#include <QMouseEvent>
#include <QPainter>
#include <QShortcut>

info_fm_c::info_fm_c()
    : m_escape(new QShortcut(Qt::Key_Escape, this))
{
    m_escape->setEnabled(false);
    connect(m_escape, &QShortcut::activated, this, &info_fm_c::close_bubble);
    setObjectName("info_fm_c");
    setMinimumSize(16, 16);
    resize(16, 16);
}

info_fm_c::~info_fm_c() = default;

void info_fm_c::attach_to(QWidget *container)
{
    if (container)
        fill_place(container, this);
    else
        setParent(nullptr);
}

void info_fm_c::set_icon(const QString &normal_image, const QString &hover_image)
{
    m_normal_image.load(normal_image);
    m_hover_image.load(hover_image);
    update();
}

// Only a pointer that moves asks for the bubble. Beneath one that rests, a page may be scrolling.
void info_fm_c::enterEvent(QEvent *)
{
    setMouseTracking(true);
    update();
}

void info_fm_c::mouseMoveEvent(QMouseEvent *event)
{
    if (!hasMouseTracking() || event->source() == Qt::MouseEventSynthesizedByApplication)
        return;
    setMouseTracking(false);
    if (!m_bubble)
        m_bubble = std::make_unique<ctrl_info_fm_c>(m_bubble_at_right ? callout::left : callout::top);
    const QPoint anchor = mapToGlobal({width(), height() / 2});
    m_bubble->set_max_width(m_max_width);
    m_bubble->show_info(m_title, m_text, anchor.x(), anchor.y());
    m_escape->setEnabled(true);
}

void info_fm_c::leaveEvent(QEvent *)
{
    close_bubble();
    update();
}

void info_fm_c::hideEvent(QHideEvent *)
{
    close_bubble();
}

void info_fm_c::close_bubble()
{
    m_escape->setEnabled(false);
    if (m_bubble)
        m_bubble->close_info();
}

void info_fm_c::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    const QPixmap &image = underMouse() ? m_hover_image : m_normal_image;
    if (!image.isNull()) {
        const QSize size = get_shown_size(image);
        painter.drawPixmap((width() - size.width()) / 2, (height() - size.height()) / 2, image);
        return;
    }
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(QRectF(rect()).center());
    painter.setPen(QPen(underMouse() ? colour::accent : colour::hint, 1.3));
    painter.drawEllipse(QPointF(0, 0), 6.5, 6.5);
    painter.drawLine(QPointF(0, -0.5), QPointF(0, 3));
    painter.drawPoint(QPointF(0, -3));
}
