#include "kit/hover_bubbles.h"

#include "kit/colours.h"
#include "kit/hover_watcher.h"
#include "kit/windows.h"
#include "platform/desktop.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QMouseEvent>
#include <QPainter>

static QLabel *add_text(QWidget *window, const char *name, const char *text, const char *font_role)
{
    auto *label = new QLabel(text);
    label->setObjectName(name);
    label->setProperty("font_role", font_role);
    label->setTextFormat(Qt::PlainText);
    label->setAlignment(Qt::AlignCenter);
    auto *row = new QHBoxLayout(window);
    row->setContentsMargins(9, 0, 9, 0);
    row->addWidget(label);
    return label;
}

static QRect get_global_rect(const QWidget *widget)
{
    return {widget->mapToGlobal({0, 0}), widget->size()};
}

quick_info_fm_c::quick_info_fm_c()
    : callout(bottom)
    , m_text(add_text(this, "lb_info", "TEXT", "EurostileMed 13"))
    , m_hover(new hover_watcher(this))
{
    make_frameless(this, Qt::ToolTip);
    connect(m_hover, &hover_watcher::rested, this, &quick_info_fm_c::show_bubble);
    connect(m_hover, &hover_watcher::left, this, &quick_info_fm_c::close_bubble);
    attach_to_host(this);
}

void quick_info_fm_c::set_anchor(QWidget *anchor)
{
    if (QWidget *before = m_hover->anchor())
        before->removeEventFilter(this);
    m_hover->watch(anchor);
    if (anchor)
        anchor->installEventFilter(this);
}

// The right button does nothing on a widget with a bubble.
bool quick_info_fm_c::eventFilter(QObject *, QEvent *event)
{
    return event->type() == QEvent::MouseButtonPress
        && static_cast<QMouseEvent *>(event)->button() == Qt::RightButton;
}

void quick_info_fm_c::set_text(const QString &text)
{
    m_text->setText(text);
}

void quick_info_fm_c::show_bubble()
{
    const QRect anchor = get_global_rect(m_hover->anchor());
    adjustSize();
    point_at({anchor.center().x(), anchor.top()});
    show();
    m_wheel.set_locked(true);
}

void quick_info_fm_c::close_bubble()
{
    m_wheel.set_locked(false);
    close();
}

tool_tip_fm_c::tool_tip_fm_c()
    : m_label(add_text(this, "lb_text", "Text", "EurostileHea 12"))
    , m_hover(new hover_watcher(this))
{
    layout()->setContentsMargins(10, 3, 10, 3);
    make_frameless(this, Qt::ToolTip, 3);
    connect(m_hover, &hover_watcher::rested, this, &tool_tip_fm_c::show_tip);
    connect(m_hover, &hover_watcher::left, this, &tool_tip_fm_c::close_tip);
    attach_to_host(this);
}

void tool_tip_fm_c::set_anchor(QWidget *anchor, int placement, int gap)
{
    m_placement = placement;
    m_gap = gap;
    m_hover->watch(anchor);
}

void tool_tip_fm_c::set_text(const QString &text)
{
    m_label->setText(text);
}

void tool_tip_fm_c::show_tip()
{
    if (m_label->text().isEmpty())
        return;
    const QRect anchor = get_global_rect(m_hover->anchor());
    adjustSize();
    move(place_tool_tip(size(), anchor, m_placement, m_gap, get_free_screen_area(anchor.topLeft())));
    show();
    if (m_client)
        m_client->on_tool_tip_shown();
}

void tool_tip_fm_c::close_tip()
{
    if (!isVisible())
        return;
    close();
    if (m_client)
        m_client->on_tool_tip_closed();
}

void tool_tip_fm_c::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(colour::accent_dark);
    painter.setBrush(colour::window);
    painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
}

QPoint place_tool_tip(QSize size, const QRect &anchor, int placement, int gap, const QRect &screen)
{
    const int left = anchor.x() - size.width() - gap;
    const int right = anchor.x() + anchor.width() + gap;
    const int above = anchor.y() - size.height() - gap;
    const int below = anchor.y() + anchor.height() + gap;
    const int middle = anchor.y() + anchor.height() / 2 - size.height() / 2;

    QPoint corner = anchor.topLeft();
    switch (placement) {
    case tool_tip_fm_i::above:
        corner.setY(above > screen.top() ? above : below);
        break;
    case tool_tip_fm_i::below:
        corner.setY(below + size.height() < screen.bottom() ? below : above);
        break;
    case tool_tip_fm_i::left:
        corner = {left >= screen.left() ? left : right, middle};
        break;
    case tool_tip_fm_i::right:
        corner = {right + size.width() <= screen.right() ? right : left, middle};
        break;
    }
    if (corner.x() + size.width() > screen.right())
        corner.setX(screen.right() - size.width());
    return corner;
}
