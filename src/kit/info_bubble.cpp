#include "kit/info_bubble.h"

#include "kit/windows.h"

#include <QLabel>
#include <QVBoxLayout>

static constexpr int arrow_distance = 41;
static constexpr int widest_window = 500;

static QLabel *add_label(QWidget *parent, const char *name, const char *look, const char *font_role)
{
    auto *label = new QLabel(parent);
    label->setObjectName(name);
    label->setProperty("look", look);
    label->setProperty("font_role", font_role);
    label->setTextFormat(Qt::PlainText);
    label->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    label->setWordWrap(true);
    parent->layout()->addWidget(label);
    return label;
}

ctrl_info_fm_c::ctrl_info_fm_c(edge arrow_edge)
    : callout(arrow_edge, arrow_edge == left ? centred : arrow_distance)
    , m_arrow_edge(arrow_edge)
{
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(8, 2, 8, 4);
    column->setSpacing(6);
    m_title = add_label(this, "lb_title", "caption", "EurostileHea 15");
    m_comment = add_label(this, "lb_comment", "hint", "EurostileMed 13");
    make_frameless(this, Qt::ToolTip);
    attach_to_host(this);
}

void ctrl_info_fm_c::show_info(const QString &title, const QString &comment, int x, int y)
{
    const int width = text_width(title, comment);
    for (QLabel *label : {m_title, m_comment}) {
        label->setText(label == m_title ? title : comment);
        label->setFixedWidth(width);
        label->setFixedHeight(label->heightForWidth(width));
    }
    adjustSize();
    constexpr int half_icon = 11;
    if (m_arrow_edge == left)
        point_at({x + 5, y});
    else
        point_at({x - 5, y + half_icon}, 2 * half_icon);
    show();
    m_wheel.set_locked(true);
}

void ctrl_info_fm_c::close_info()
{
    m_wheel.set_locked(false);
    close();
}

int ctrl_info_fm_c::info_width(const QString &title, const QString &comment)
{
    return text_width(title, comment) + frame_width();
}

int ctrl_info_fm_c::text_width(const QString &title, const QString &comment) const
{
    if (m_arrow_edge == left && m_wanted_width > 0)
        return m_wanted_width;
    const int natural = qMax(
        m_title->fontMetrics().size(0, title).width(), m_comment->fontMetrics().size(0, comment).width());
    const int window = m_wanted_width > 0 ? m_wanted_width : widest_window;
    return qMin(natural + 2, window - frame_width());
}

int ctrl_info_fm_c::frame_width() const
{
    const QMargins frame = contentsMargins() + layout()->contentsMargins();
    return frame.left() + frame.right();
}
