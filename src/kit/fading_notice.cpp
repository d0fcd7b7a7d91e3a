#include "kit/fading_notice.h"

#include "kit/windows.h"
#include "platform/clock.h"
#include "platform/desktop.h"

#include <QGraphicsDropShadowEffect>
#include <QGuiApplication>
#include <QLayout>
#include <QScreen>

fading_notice::fading_notice(int stay_ms, int fade_ms)
    : m_stay_ms(stay_ms)
    , m_fader(qMax(1, real_ms(fade_ms)))
{
    make_frameless(this, Qt::ToolTip, 8);
    setWindowFlags(windowFlags() | Qt::BypassWindowManagerHint | Qt::WindowStaysOnTopHint);
    m_stay.setSingleShot(true);
    m_fader.setUpdateInterval(80);
    connect(&m_stay, &QTimer::timeout, this, &fading_notice::fade);
    connect(&m_fader, &QTimeLine::valueChanged, this, [this](qreal gone) { setWindowOpacity(1 - gone); });
    connect(&m_fader, &QTimeLine::finished, this, &QWidget::hide);
}

void fading_notice::stay()
{
    if (m_stay_ms != until_clicked && isVisible() && !m_stay.isActive())
        m_stay.start(real_ms(m_stay_ms));
}

void fading_notice::fade()
{
    if (m_fader.state() == QTimeLine::Running)
        hide();
    else
        m_fader.start();
}

void fading_notice::stay_anew()
{
    m_stay.stop();
    m_fader.stop();
    setWindowOpacity(1);
    stay();
}

QPoint fading_notice::place_in(const QRect &free_area) const
{
    return {qMax(0, free_area.right() - width()), qMax(0, free_area.bottom() - height())};
}

void fading_notice::take_place()
{
    move(place_in(QGuiApplication::primaryScreen()->availableGeometry()));
}

// Where the desktop shows no transparency, the room for a shadow would be black.
void fading_notice::cast_shadow()
{
    QGraphicsDropShadowEffect *shadow = nullptr;
    if (is_transparency_shown()) {
        shadow = new QGraphicsDropShadowEffect;
        shadow->setOffset(2, 2);
        shadow->setBlurRadius(10);
        shadow->setColor(QColor(15, 15, 15));
    }
    m_card->setGraphicsEffect(shadow);
    layout()->setContentsMargins(shadow ? QMargins(8, 8, 12, 12) : QMargins());
    adjustSize();
}

void fading_notice::showEvent(QShowEvent *)
{
    if (m_card)
        cast_shadow();
    take_place();
    stay_anew();
}

// A text that grows must not leave the screen.
void fading_notice::resizeEvent(QResizeEvent *)
{
    take_place();
}

void fading_notice::hideEvent(QHideEvent *)
{
    m_stay.stop();
    m_fader.stop();
}

void fading_notice::enterEvent(QEvent *)
{
    m_stay.stop();
    m_fader.stop();
    setWindowOpacity(1);
}

void fading_notice::leaveEvent(QEvent *)
{
    stay();
}

void fading_notice::mouseReleaseEvent(QMouseEvent *)
{
    fade();
}
