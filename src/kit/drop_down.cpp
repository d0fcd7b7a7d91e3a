#include "kit/drop_down.h"

#include "kit/colours.h"
#include "kit/host.h"
#include "kit/sharp_pictures.h"
#include "kit/windows.h"
#include "platform/desktop.h"

#include <QKeyEvent>
#include <QListWidget>
#include <QPainter>
#include <QStyledItemDelegate>
#include <QTimer>

static constexpr int divider = 12; // between bar and entries
static constexpr int edge = 11; // behind the last entry
static constexpr int side = 5;
static constexpr int text_start = 12;

static int row_height(int button_height)
{
    return button_height - 6;
}

QRect place_drop_down(const QRect &button, int entries, bool upward, const QRect &screen)
{
    const int bottom = button.top() + button.height();
    const int room_above = bottom - screen.top();
    const int room_below = screen.top() + screen.height() - button.top();
    const int frame = button.height() + divider + edge;
    const int row = row_height(button.height());
    const int least = frame + qMin(entries, 2) * row; // with less, the list opens to the other side
    if ((upward ? room_above : room_below) < least && (upward ? room_below : room_above) >= least)
        upward = !upward;

    if (upward) {
        const int wanted = frame + entries * (row + 2); // upward lists leave a little air
        const int height = qMin(qMin(wanted, room_above), 600);
        return {button.left(), bottom - height, button.width(), height};
    }
    const int wanted = frame + entries * row;
    return {button.left(), button.top(), button.width(), qMin(wanted, qMax(room_below, button.height()))};
}

// Paints entries, and the bar, which shows the current one.
class combobox_fm_c::row_painter : public QStyledItemDelegate
{
public:
    explicit row_painter(combobox_fm_c *list)
        : QStyledItemDelegate(list)
        , m_list(list)
    {
    }

    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override
    {
        return {0, m_list->m_button ? row_height(m_list->m_button->height()) : 20};
    }

    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const override
    {
        const item entry = m_list->find(index.data(Qt::UserRole).toInt());
        const bool chosen = entry.id == m_list->m_current;
        const bool hovered =
            entry.enabled && option.state & (QStyle::State_MouseOver | QStyle::State_HasFocus);
        if (hovered) {
            painter->setPen(Qt::NoPen);
            painter->setBrush(colour::raised_hover);
            painter->drawRoundedRect(option.rect, 3, 3);
        }
        paint_entry(painter, option.rect.adjusted(text_start - side, 2, -4, -2), entry, hovered && !chosen,
            !entry.enabled ? colour::disabled
                : chosen   ? colour::accent
                : hovered  ? colour::title
                           : colour::text);
    }

    void paint_entry(
        QPainter *painter, QRect area, const item &entry, bool hovered, const QColor &colour) const
    {
        painter->setFont(m_list->m_button->font());
        painter->setPen(colour);
        if (!m_list->m_icon_size.isEmpty()) {
            QPixmap icon(hovered ? entry.hover_icon : entry.icon);
            const QRect place(area.topLeft(), QSize(m_list->m_icon_size.width(), area.height()));
            const QSize room = place.size().boundedTo(m_list->m_icon_size) * icon.devicePixelRatio();
            if (icon.width() > room.width() || icon.height() > room.height())
                icon = icon.scaled(room, Qt::KeepAspectRatio, Qt::SmoothTransformation);
            draw_around(*painter, place.center(), icon);
            area.setLeft(place.right() + m_list->m_icon_spacing);
        }
        const QString text = m_list->m_elide
            ? painter->fontMetrics().elidedText(entry.text, Qt::ElideRight, area.width())
            : entry.text;
        // The lines of Chinese fonts are taller than a row, but not their letters.
        painter->drawText(area, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextDontClip, text);
    }

private:
    combobox_fm_c *m_list;
};

combobox_fm_c::combobox_fm_c(bool upward)
    : m_upward(upward)
    , m_list(new QListWidget(this))
{
    setObjectName(upward ? "combobox_toper_fm_c" : "combobox_fm_c");
    make_frameless(this, Qt::Popup, 4);
    m_list->setItemDelegate(new row_painter(this));
    m_list->setMouseTracking(true);
    m_list->setLayoutDirection(Qt::RightToLeft); // the scroll bar stands at the left
    m_list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_list->setVerticalScrollMode(QAbstractItemView::ScrollPerPixel);
    m_list->installEventFilter(this);
    setFocusProxy(m_list);
    connect(m_list, &QListWidget::itemClicked, this, &combobox_fm_c::pick_row);
    attach_to_host(this);
}

void combobox_fm_c::init(QWidget *button, combobox_fm_client_i *client)
{
    m_button = qobject_cast<QAbstractButton *>(button);
    m_client = client;
    if (!m_button)
        return;
    m_button->installEventFilter(this);
    connect(m_button, &QObject::destroyed, this, &QWidget::close);
}

void combobox_fm_c::set_current_item(int id)
{
    m_current = id;
    update();
}

void combobox_fm_c::set_item_text(int id, const QString &text)
{
    const int index = index_of(id);
    if (index < 0)
        return;
    m_items[index].text = text;
    if (isVisible())
        build_rows();
}

int combobox_fm_c::add_item(
    const QString &text, const QString &icon, const QString &hover_icon, int id, int data)
{
    m_items.append({text, icon, hover_icon, id == -1 ? next_free_id() : id, data, true, true});
    return m_items.last().id;
}

int combobox_fm_c::insert_item(
    int before_id, const QString &text, const QString &icon, const QString &hover_icon, int id, int data)
{
    const int index = index_of(before_id);
    if (index < 0)
        return add_item(text, icon, hover_icon, id, data);
    if (id == -1)
        id = next_free_id();
    m_items.insert(index, {text, icon, hover_icon, id, data, true, true});
    return id;
}

void combobox_fm_c::remove_item(int id)
{
    const int index = index_of(id);
    if (index < 0)
        return;
    m_items.remove(index);
    if (isVisible())
        build_rows();
}

void combobox_fm_c::clear_items()
{
    m_items.clear();
    m_list->clear();
}

void combobox_fm_c::set_item_visible(int id, bool visible)
{
    const int index = index_of(id);
    if (index >= 0)
        m_items[index].visible = visible;
}

void combobox_fm_c::set_item_enabled(int id, bool enabled)
{
    const int index = index_of(id);
    if (index < 0)
        return;
    m_items[index].enabled = enabled;
    if (isVisible())
        build_rows();
}

int combobox_fm_c::index_of(int id) const
{
    for (int i = 0; i < m_items.size(); ++i)
        if (m_items[i].id == id)
            return i;
    return -1;
}

int combobox_fm_c::next_free_id() const
{
    int id = 1;
    while (index_of(id) >= 0)
        ++id;
    return id;
}

static bool is_one_of(QEvent *event, std::initializer_list<int> keys)
{
    return event->type() == QEvent::KeyPress
        && std::find(keys.begin(), keys.end(), static_cast<QKeyEvent *>(event)->key()) != keys.end();
}

bool combobox_fm_c::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == m_list) {
        if (!m_list->currentItem() || !is_one_of(event, {Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space}))
            return false;
        pick_row(m_list->currentItem());
        return true;
    }
    if (!m_button || !m_button->isEnabled())
        return false;
    if (is_one_of(event, {Qt::Key_Down, Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space})) {
        open();
        return true;
    }
    if (event->type() == QEvent::MouseButtonRelease) {
        const auto *mouse = static_cast<QMouseEvent *>(event);
        if (mouse->button() == Qt::LeftButton && m_button->rect().contains(mouse->pos()))
            open();
    }
    return false;
}

void combobox_fm_c::open()
{
    build_rows();
    show();
    m_list->setFocus();
}

void combobox_fm_c::build_rows()
{
    m_list->clear();
    for (const item &entry : qAsConst(m_items)) {
        if (!entry.visible)
            continue;
        auto *row = new QListWidgetItem(entry.text, m_list);
        row->setData(Qt::UserRole, entry.id);
        row->setToolTip(entry.text);
        row->setFlags(entry.enabled ? Qt::ItemIsEnabled | Qt::ItemIsSelectable : Qt::NoItemFlags);
        if (entry.id == m_current)
            m_list->setCurrentItem(row);
    }

    const QRect button(m_button->mapToGlobal({0, 0}), m_button->size());
    const QRect place =
        place_drop_down(button, m_list->count(), m_upward, get_free_screen_area(button.topLeft()));
    setGeometry(place);
    m_opens_above = place.top() < button.top();
    const QRect entries = m_opens_above ? rect().adjusted(side, edge, -side, -bar().height() - divider)
                                        : rect().adjusted(side, bar().height() + divider, -side, -edge);
    m_list->setGeometry(entries);
    m_list->scrollToItem(m_list->currentItem());
}

void combobox_fm_c::pick_row(QListWidgetItem *row)
{
    // Not within the event of the list: the client may release everything.
    QTimer::singleShot(0, this, [this, id = row->data(Qt::UserRole).toInt()] { pick(id); });
}

void combobox_fm_c::pick(int id)
{
    const item entry = find(id);
    if (!entry.enabled)
        return;
    set_current_item(id);
    const QPointer<combobox_fm_c> alive = this;
    if (m_client)
        m_client->on_selection_changed(this, id);
    if (!alive)
        return;
    if (m_button) {
        m_button->setText(entry.text);
        if (!m_upward)
            m_button->setToolTip(entry.text);
    }
    QTimer::singleShot(10, this, &QWidget::close);
}

QRect combobox_fm_c::bar() const
{
    const int height = m_button ? m_button->height() : 0;
    return {0, m_opens_above ? this->height() - height : 0, width(), height};
}

void combobox_fm_c::mouseReleaseEvent(QMouseEvent *event)
{
    if (bar().contains(event->pos()))
        close();
}

void combobox_fm_c::paintEvent(QPaintEvent *)
{
    if (!m_button)
        return;
    QPainter painter(this);
    paint_list_background(painter, rect());

    const int line = m_opens_above ? bar().top() - divider / 2 : bar().bottom() + divider / 2;
    painter.setPen(colour::line);
    painter.drawLine(QPointF(text_start, line + 0.5), QPointF(width() - text_start, line + 0.5));

    const auto *rows = static_cast<row_painter *>(m_list->itemDelegate());
    rows->paint_entry(&painter, bar().adjusted(text_start, 0, -26, 0), find(m_current), false, colour::title);
    QIcon(m_opens_above ? ":/kit/icons/arrow_down.svg" : ":/kit/icons/arrow_up.svg")
        .paint(&painter, width() - 20, bar().center().y() - 4, 10, 10);
}
