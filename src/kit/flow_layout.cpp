#include "kit/flow_layout.h"

#include <QWidget>

FlowLayout::FlowLayout(QWidget *parent, int margin, int horizontal_spacing, int vertical_spacing)
    : QLayout(parent)
    , m_horizontal_spacing(horizontal_spacing)
    , m_vertical_spacing(vertical_spacing)
{
    setContentsMargins(margin, margin, margin, margin);
}

FlowLayout::FlowLayout(int margin, int horizontal_spacing, int vertical_spacing)
    : FlowLayout(nullptr, margin, horizontal_spacing, vertical_spacing)
{
}

FlowLayout::~FlowLayout()
{
    qDeleteAll(m_items);
}

QLayoutItem *FlowLayout::takeAt(int index)
{
    return index >= 0 && index < m_items.size() ? m_items.takeAt(index) : nullptr;
}

void FlowLayout::setGeometry(const QRect &area)
{
    QLayout::setGeometry(area);
    lay_out(area, true);
}

QSize FlowLayout::minimumSize() const
{
    QSize size;
    for (const QLayoutItem *item : m_items)
        size = size.expandedTo(item->minimumSize());
    const QMargins margins = contentsMargins();
    return size + QSize(margins.left() + margins.right(), margins.top() + margins.bottom());
}

int FlowLayout::get_spacing(int stored, QStyle::PixelMetric metric) const
{
    if (stored >= 0)
        return stored;
    if (const QWidget *widget = qobject_cast<QWidget *>(parent()))
        return widget->style()->pixelMetric(metric, nullptr, widget);
    const auto *layout = qobject_cast<QLayout *>(parent());
    return layout ? layout->spacing() : -1;
}

int FlowLayout::lay_out(const QRect &area, bool move) const
{
    const QRect inside = area.marginsRemoved(contentsMargins());
    int x = inside.left(), y = inside.top(), line_height = 0;
    for (QLayoutItem *item : m_items) {
        const auto gap = [item](int spacing, Qt::Orientation orientation) {
            constexpr auto button = QSizePolicy::PushButton;
            if (spacing < 0 && item->widget())
                spacing = item->widget()->style()->layoutSpacing(button, button, orientation);
            return std::max(spacing, 0);
        };
        const QSize size = item->sizeHint();
        if (x + size.width() > inside.right() && line_height > 0) {
            x = inside.left();
            y += line_height + gap(vertical_spacing(), Qt::Vertical);
            line_height = 0;
        }
        if (move)
            item->setGeometry({{x, y}, size});
        x += size.width() + gap(horizontal_spacing(), Qt::Horizontal);
        line_height = std::max(line_height, size.height());
    }
    return y + line_height - area.top() + contentsMargins().bottom();
}
