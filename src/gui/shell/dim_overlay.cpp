#include "gui/shell/dim_overlay.h"

#include "foundation/fonts.h"
#include "kit/host.h"

#include <QLabel>
#include <QPainter>

static constexpr int animation_size = 120;

dim_overlay::dim_overlay(QWidget *window, const darkness &dark)
    : QWidget(window)
    , m_alpha(dark.alpha)
{
    setObjectName("m_dark");
    if (dark.has_animation)
        m_animation = create_component<animation_tool_i>(component::frame_animation);
    if (!m_animation)
        return;
    m_animation->set_frames("://graphics/control/loading_animation/Form 1-Circle_", "png", 60, -1, nullptr);
    m_animation->widget()->setParent(this);
    m_animation->start(25);
    if (dark.text.isEmpty())
        return;
    m_text = new QLabel(dark.text, this);
    m_text->setObjectName("lb_dark_description");
    m_text->setProperty("look", "caption");
    m_text->setAlignment(Qt::AlignCenter);
    m_text->setFont(get_font({.family = "EurostileHea", .pixel_size = 30}, get_host_language()));
}

void dim_overlay::set_darkness(const darkness &dark)
{
    m_alpha = dark.alpha;
    if (m_text)
        m_text->setText(dark.text);
    update();
}

void dim_overlay::place(const QRect &area)
{
    setGeometry(area);
    QRect animation(0, 0, animation_size, animation_size);
    animation.moveCenter(rect().center());
    if (m_animation)
        m_animation->widget()->setGeometry(animation);
    if (m_text)
        m_text->setGeometry(0, animation.top() - 50, width(), 40);
}

void dim_overlay::paintEvent(QPaintEvent *)
{
    QPainter(this).fillRect(rect(), QColor(0, 0, 0, m_alpha));
}
