#include "utility/profile_manager/profile_list.h"

#include <QScrollBar>

profile_list::profile_list(const char *name)
    : m_mark(new QWidget(viewport()))
{
    setObjectName(name);
    setFocusPolicy(Qt::NoFocus);
    viewport()->setAutoFillBackground(false);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    verticalScrollBar()->setContextMenuPolicy(Qt::NoContextMenu);
    verticalScrollBar()->setSingleStep(row_step / 3);
    m_mark->setObjectName("wg_indicator");
    m_mark->setAttribute(Qt::WA_StyledBackground); // it has only a border
    m_mark->hide();
}

void profile_list::show_profiles(const QVector<shown_profile> &profiles, bool can_remove)
{
    m_profiles = profiles;
    m_can_remove = can_remove;
    for (const auto &[index, row] : m_rows)
        row->show_profile(profiles.value(index), can_remove);
    arrange();
}

void profile_list::arrange()
{
    if (!isVisible())
        return; // its size is not known yet
    QScrollBar *bar = verticalScrollBar();
    bar->setPageStep(viewport()->height());
    bar->setRange(0, std::max(0, m_profiles.size() * row_step - viewport()->height()));
    bar->setEnabled(bar->maximum() > 0);
    const int end =
        std::min(m_profiles.size(), (bar->value() + viewport()->height() + row_step - 1) / row_step);
    for (int index = bar->value() / row_step; index < end; ++index)
        if (!m_rows.contains(index)) {
            profile_row *row = m_rows[index] = new profile_row(viewport());
            row->show_profile(m_profiles[index], m_can_remove);
            emit row_made(row);
        }
    for (const auto &[index, row] : m_rows)
        row->setGeometry(0, index * row_step - bar->value(), viewport()->width(), profile_row::row_height);
}

void profile_list::scroll_to_end()
{
    verticalScrollBar()->setValue(verticalScrollBar()->maximum());
}

int profile_list::find_place(const QPoint &global, drop_place kind) const
{
    const QPoint point = viewport()->mapFromGlobal(global);
    if (!viewport()->rect().adjusted(0, -row_step / 2, 0, row_step / 4).contains(point))
        return -1;
    const int y = point.y() + verticalScrollBar()->value();
    return kind == drop_place::row ? std::clamp(y / row_step, 0, m_profiles.size() - 1)
                                   : std::clamp((y + row_step / 2) / row_step, 0, m_profiles.size());
}

void profile_list::mark_place(int place, drop_place kind)
{
    const int height = kind == drop_place::row ? row_step : 2;
    const int y =
        std::clamp(place * row_step - verticalScrollBar()->value() - 1, 0, viewport()->height() - height);
    m_mark->setGeometry(0, y, viewport()->width(), height);
    m_mark->setVisible(place >= 0 && kind != drop_place::none);
    m_mark->raise();
}
