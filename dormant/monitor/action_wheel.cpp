#include "dormant/monitor/action_wheel.h"

#include "foundation/system_helpers.h"
#include "kit/windows.h"
#include "platform/desktop.h"

#include <QFile>
#include <QPainter>

namespace
{
constexpr int item_count = 8; // clockwise, from the right
constexpr int dpi_step = 200;
constexpr qreal item_angle = 360 / item_count;
constexpr QPoint middle(175, 175);
constexpr int ring_radius = 95;
constexpr int dead_radius = ring_radius - 40;
constexpr int label_radius = ring_radius + 10;

void make_disc(QWidget *disc, const char *name, QSize size, const QString &stops)
{
    disc->setObjectName(name);
    disc->resize(size);
    disc->setStyleSheet("background: qradialgradient(cx:0.5, cy:0.5, radius:0.5, fx:0.5, fy:0.5, " + stops
        + ", stop:1 transparent)");
}

void center_on(QWidget *widget, QPoint point)
{
    widget->move(point - QPoint(widget->width() / 2, widget->height() / 2));
}
} // namespace

action_wheel_c::action_wheel_c(monitor_kernel_i *kernel)
    : m_kernel(kernel)
{
    setObjectName("action_wheel_c");
    setFixedSize(2 * middle.x(), 2 * middle.y());
    make_frameless(this, Qt::ToolTip);
    setWindowFlags(windowFlags() | Qt::BypassWindowManagerHint | Qt::WindowStaysOnTopHint);
    make_disc(m_ring, "wg_wheel", {191, 201},
        "stop:0.52 transparent, stop:0.565 rgba(82,121,76,33), stop:0.65 rgba(159,235,148,64), "
        "stop:0.721925 rgba(255,238,150,129), stop:0.77 rgba(255,128,128,204), stop:0.89 "
        "rgba(191,128,255,64)");
    make_disc(m_marker, "wg_point", {51, 51},
        "stop:0.1 white, stop:0.2 rgba(255,176,176,167), stop:0.3 rgba(255,151,151,92), "
        "stop:0.4 rgba(255,125,125,51), stop:0.5 rgba(255,76,76,205), stop:0.52 rgba(255,76,76,205), "
        "stop:0.6 rgba(255,180,180,84)");
    center_on(m_ring, middle);
}

void action_wheel_c::post_show()
{
    QMetaObject::invokeMethod(this, &action_wheel_c::open, Qt::QueuedConnection);
}

void action_wheel_c::post_hide()
{
    QMetaObject::invokeMethod(this, &action_wheel_c::choose, Qt::QueuedConnection);
}

void action_wheel_c::open()
{
    const QRect screen = get_screen_area(QCursor::pos());
    move(screen.topLeft() + QPoint((screen.width() - width()) / 2, (screen.height() - height()) / 2));
    confine_pointer(true);
    center_on(m_marker, middle);
    show();
}

void action_wheel_c::choose()
{
    const QString sound = get_app_dir() + QString("wave/%1_DPI.wav").arg(marked_dpi());
    if (isVisible() && QFile::exists(sound))
        m_player.play(sound, 100);
    hide();
    confine_pointer(false);
}

void action_wheel_c::confine_pointer(bool is_confined)
{
    if (m_kernel)
        m_kernel->send_cursor_rect(is_confined, m_ring->geometry().translated(pos()));
}

bool action_wheel_c::on_cursor_moved(int x, int y)
{
    if (!isVisible())
        return false;
    QLineF way(pos() + middle, QPoint(x, y));
    const bool is_outside = int(way.length()) > ring_radius;
    if (is_outside) {
        way.setLength(ring_radius);
        QCursor::setPos(way.p2().toPoint());
    }
    follow_pointer();
    return is_outside;
}

void action_wheel_c::follow_pointer()
{
    center_on(m_marker, QCursor::pos() - pos());
    update();
}

int action_wheel_c::marked_dpi() const
{
    const QLineF way(middle, QCursor::pos() - pos());
    if (way.length() <= dead_radius || way.length() > label_radius)
        return 0;
    return (qRound((360 - way.angle()) / item_angle) % item_count + 1) * dpi_step;
}

void action_wheel_c::paintEvent(QPaintEvent *)
{
    QFont font("EurostileHea");
    font.setPixelSize(15);
    QPainter painter(this);
    painter.setFont(font);
    const int marked = marked_dpi();
    for (int item = 0; item < item_count; ++item) {
        const int dpi = (item + 1) * dpi_step;
        const QString label = QString("DPI %1").arg(dpi);
        const QPoint anchor = middle + QLineF::fromPolar(label_radius, -item * item_angle).p2().toPoint();
        painter.setPen(dpi == marked ? Qt::red : Qt::white);
        painter.drawText(anchor - QPoint(painter.fontMetrics().horizontalAdvance(label) / 2, 0), label);
    }
}
