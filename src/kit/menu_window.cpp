#include "kit/menu_window.h"

#include "kit/colours.h"
#include "kit/host.h"
#include "kit/windows.h"
#include "platform/desktop.h"

#include <QAbstractButton>
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QScrollArea>
#include <QScrollBar>
#include <QWindow>

static constexpr int edge = 5;
static constexpr int search_height = 32;
static constexpr int tallest_sub_menu = 600;
static constexpr int scroll_bar_width = 12;

menu_window::menu_window(menu_c *menu, bool searches)
    : m_menu(menu)
    , m_scroll(new QScrollArea(this))
    , m_entries(new QWidget)
{
    setObjectName("standard_menu_c");
    setProperty("font_role", "EurostileHea 14");
    make_frameless(this, Qt::Tool, 4);
    setWindowFlag(Qt::WindowStaysOnTopHint);
    m_scroll->setWidget(m_entries);
    m_scroll->setFocusPolicy(Qt::NoFocus);
    m_scroll->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_scroll->setLayoutDirection(Qt::RightToLeft); // the scroll bar stands at the left
    m_entries->setLayoutDirection(Qt::LeftToRight);
    if (searches) {
        m_search = new QLineEdit(this);
        m_search->setMaxLength(40);
        m_search->setContextMenuPolicy(Qt::NoContextMenu);
        m_search->addAction(QIcon(":/kit/icons/search.svg"), QLineEdit::LeadingPosition);
        connect(m_search, &QLineEdit::textChanged, this, [this](const QString &text) {
            show_entries(text.isEmpty() ? m_menu->items() : find_entries(m_menu, text), get_room_below());
        });
    }
    m_open_child.setSingleShot(true);
    m_open_child.setInterval(300);
    connect(&m_open_child, &QTimer::timeout, this, &menu_window::open_child);
    m_leave.setSingleShot(true);
    m_leave.setInterval(10);
    connect(&m_leave, &QTimer::timeout, this, [this] {
        menu_i *child = query<menu_i>(m_hovered);
        if (child && !child->is_hovered() && !find_row(m_hovered)->underMouse())
            close_child();
    });
    attach_to_host(this);
}

void menu_window::open_at(QPoint global)
{
    m_button = nullptr;
    open(global);
}

void menu_window::open_over(QAbstractButton *button)
{
    m_button = button;
    connect(button, &QObject::destroyed, this, &menu_window::close_tree, Qt::UniqueConnection);
    m_menu->set_width(button->width());
    m_corner = button->mapToGlobal({0, 0});
    const int least = get_top() + get_content_height(m_menu->items().mid(0, 3)) + edge;
    if (get_room_below() < least)
        m_button = nullptr; // it goes where it has room
    open(m_corner);
}

void menu_window::open(QPoint global)
{
    close_child();
    // Only the first menu takes the focus.
    if (!isVisible())
        setWindowFlags(
            (windowFlags() & ~Qt::WindowType_Mask) | (m_menu->parent_menu() ? Qt::ToolTip : Qt::Tool));
    m_corner = global;
    if (m_search)
        m_search->clear();
    show_entries(m_menu->items(), m_button ? get_room_below() : get_free_screen_area(global).height());
    menu_i *parent = m_menu->parent_menu();
    m_corner =
        m_button ? global : place_menu(global, size(), get_screen_area(global), parent ? parent->width() : 0);
    move(m_corner);
    m_scroll->verticalScrollBar()->setValue(0);
    // A modal dialog keeps all input from windows that do not belong to it.
    const QWidget *dialog = QApplication::activeModalWidget();
    winId();
    windowHandle()->setTransientParent(dialog ? dialog->windowHandle() : nullptr);
    show();
    if (!parent)
        activateWindow();
    if (m_search)
        m_search->setFocus();
}

void menu_window::close_tree()
{
    m_open_child.stop();
    close_child();
    close();
}

bool menu_window::is_hovered()
{
    menu_i *child = query<menu_i>(m_hovered);
    return isVisible() && (underMouse() || (child && child->is_open() && child->is_hovered()));
}

int menu_window::get_top() const
{
    return edge + (m_button ? m_button->height() : 0) + (m_search ? search_height : 0);
}

int menu_window::get_room_below() const
{
    return get_free_screen_area(m_corner).bottom() + 1 - m_corner.y();
}

int menu_window::get_natural_width() const
{
    int widest = 0;
    for (menu_item_i *item : m_menu->items()) {
        const int icon = item->has_icon() ? 27 : 8;
        const int arrow = query<menu_i>(item) ? 16 : 4;
        widest = qMax(widest, fontMetrics().horizontalAdvance(item->text()) + icon + arrow + 8);
    }
    return qMax(widest + 2 * edge, m_button ? m_button->width() : 0);
}

void menu_window::show_entries(const QList<menu_item_i *> &entries, int room)
{
    const QVector<row> before = m_rows;
    for (const row &shown : before)
        if (!entries.contains(shown.item) || !shown.item->is_visible())
            drop_entry(shown.item);

    const int content = get_content_height(entries);
    if (m_menu->parent_menu())
        room = qMin(room, tallest_sub_menu);
    const int height = qMin(get_top() + content + edge, qMax(room, get_top() + edge));
    const bool scrolls = height < get_top() + content + edge;
    const int width = !m_menu->is_auto_width() ? m_menu->configured_width()
                                               : get_natural_width() + (scrolls ? scroll_bar_width : 0);
    setFixedSize(width, height);
    if (m_search)
        m_search->setGeometry(edge, get_top() - search_height, width - 2 * edge, search_height - 6);
    m_scroll->setGeometry(edge, get_top(), width - 2 * edge, height - get_top() - edge);
    const int row_width = width - 2 * edge - (scrolls ? scroll_bar_width : 0);
    m_entries->setFixedSize(row_width, content);

    const QString name = m_menu->text().replace(' ', '_').replace('\\', '_');
    QList<menu_item_i *> placed;
    for (int i = 0; i < entries.size(); ++i) {
        menu_item_i *item = entries[i];
        if (!item->is_visible())
            continue;
        QWidget *widget = find_row(item);
        if (!widget) {
            widget = new QWidget(m_entries);
            widget->installEventFilter(this);
            m_rows.append({widget, item});
            item->attach_to_row(widget);
        }
        widget->setObjectName(name + QString::number(i));
        placed.append(item);
        widget->setGeometry(0, get_content_height(placed) - item->height(), row_width, item->height());
        widget->show();
        item->set_search_host(m_search ? m_menu : nullptr);
    }
    update();
}

QWidget *menu_window::find_row(menu_item_i *item) const
{
    for (const row &shown : m_rows)
        if (shown.item == item)
            return shown.widget;
    return nullptr;
}

void menu_window::drop_entry(menu_item_i *item)
{
    if (m_hovered == item)
        close_child();
    for (int i = 0; i < m_rows.size(); ++i) {
        if (m_rows[i].item != item)
            continue;
        QWidget *widget = m_rows.takeAt(i).widget;
        item->set_search_host(nullptr);
        item->detach_from_row(widget);
        widget->hide();
        widget->deleteLater(); // its own click may still be under way
        return;
    }
}

void menu_window::enter_row(menu_item_i *item)
{
    menu_i *child = query<menu_i>(item);
    if (m_hovered == item && child && child->is_open())
        return;
    close_child();
    m_hovered = item;
    if (!child)
        return;
    child->set_highlight(true);
    m_open_child.start();
}

void menu_window::open_child()
{
    if (QWidget *row = find_row(m_hovered); row && row->underMouse())
        open_child_beside(row, this);
}

void menu_window::open_child_beside(QWidget *row, QWidget *opener)
{
    if (menu_i *child = query<menu_i>(m_hovered))
        child->popup_as_child(m_corner + row->mapTo(this, {row->width() - 2, -edge}), opener);
}

void menu_window::close_child()
{
    m_open_child.stop();
    menu_i *child = query<menu_i>(std::exchange(m_hovered, nullptr));
    if (!child)
        return;
    child->set_highlight(false);
    if (child->is_open())
        child->close_menu();
}

bool menu_window::event(QEvent *event)
{
    if (event->type() == QEvent::WindowDeactivate)
        QTimer::singleShot(10, this, [this] {
            if (!isActiveWindow() && !is_hovered())
                close_tree();
        });
    return QWidget::event(event);
}

bool menu_window::eventFilter(QObject *widget, QEvent *event)
{
    const auto *key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event) : nullptr;
    if (widget == m_key_source)
        return key && pass_on(*key);
    if (event->type() == QEvent::Leave)
        m_leave.start();
    if (event->type() != QEvent::Enter && !key)
        return false;
    const auto entered = std::find_if(
        m_rows.begin(), m_rows.end(), [widget](const row &shown) { return shown.widget == widget; });
    if (entered == m_rows.end())
        return false;
    if (key)
        return follow_key(*entered, key->key());
    enter_row(entered->item);
    return false;
}

// --- keys ---

// Into a sub-menu and out of it.
bool menu_window::follow_key(const row &chosen, int key)
{
    if (m_key_source && (key == Qt::Key_Left || key == Qt::Key_Escape)) {
        close_tree();
        return true;
    }
    constexpr int opening_keys[] = {Qt::Key_Right, Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space};
    if (!query<menu_i>(chosen.item) || !std::ranges::count(opening_keys, key))
        return false;
    enter_row(chosen.item);
    m_open_child.stop();
    open_child_beside(chosen.widget, focusWidget());
    return true;
}

// All keys reach the first menu, which has the focus.
void menu_window::take_keys_of(QWidget *row)
{
    m_key_source = row;
    row->installEventFilter(this);
    focusNextPrevChild(true);
}

bool menu_window::pass_on(const QKeyEvent &event)
{
    QKeyEvent own(event);
    if (QWidget *row = focusWidget())
        QApplication::sendEvent(row, &own);
    update();
    return true;
}

void menu_window::hideEvent(QHideEvent *)
{
    if (m_key_source)
        m_key_source->removeEventFilter(this);
    m_key_source = nullptr;
    // Entries may be released while the menu is closed.
    while (!m_rows.isEmpty())
        drop_entry(m_rows.last().item);
    m_menu->notify_closed();
}

void menu_window::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Escape)
        close_tree();
    if (event->key() == Qt::Key_Up || event->key() == Qt::Key_Down)
        focusNextPrevChild(event->key() == Qt::Key_Down);
}

void menu_window::mouseReleaseEvent(QMouseEvent *event)
{
    if (m_button && event->pos().y() < m_button->height())
        close_tree();
}

void menu_window::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    paint_list_background(painter, rect());
    if (!m_button)
        return;

    const QRect header(0, 0, width(), m_button->height());
    painter.setPen(colour::line);
    painter.drawLine(QPointF(edge, header.height() + 0.5), QPointF(width() - edge, header.height() + 0.5));
    QFont font = m_button->font();
    font.setStyle(m_header_style);
    painter.setFont(font);
    painter.setPen(colour::title);
    painter.drawText(header.adjusted(12, 0, -26, 0), Qt::AlignLeft | Qt::AlignVCenter,
        painter.fontMetrics().elidedText(m_button->text(), Qt::ElideRight, width() - 38));
    QIcon(":/kit/icons/arrow_up.svg").paint(&painter, width() - 20, header.center().y() - 4, 10, 10);
}

static void collect_entries(menu_i *menu, const QString &text, QList<menu_item_i *> &found)
{
    if (!query<menu_item_i>(menu)->is_searchable())
        return;
    for (int i = 0; i < menu->count(); ++i) {
        menu_item_i *item = menu->item_at(i);
        if (!item->is_visible() || !item->is_searchable() || found.contains(item))
            continue;
        menu_i *sub_menu = query<menu_i>(item);
        const bool has_entries = !sub_menu || sub_menu->count() > 0;
        if (has_entries && item->text().contains(text, Qt::CaseInsensitive))
            found.append(item);
        if (sub_menu)
            collect_entries(sub_menu, text, found);
    }
}

QList<menu_item_i *> find_entries(menu_i *menu, const QString &text)
{
    QList<menu_item_i *> found;
    collect_entries(menu, text, found);
    return found;
}

int get_content_height(const QList<menu_item_i *> &entries)
{
    int height = 0;
    menu_item_i *above = nullptr;
    for (menu_item_i *item : entries) {
        if (!item->is_visible())
            continue;
        if (above)
            height += above->height() == 2 || item->height() == 2 ? 2 : 8;
        height += item->height();
        above = item;
    }
    return height;
}

QPoint place_menu(QPoint wanted, QSize size, const QRect &screen, int parent_width)
{
    QPoint corner = wanted;
    if (corner.y() + size.height() > screen.top() + screen.height())
        corner.setY(qMax(screen.top(), screen.top() + screen.height() - size.height()));
    if (corner.x() + size.width() > screen.left() + screen.width())
        corner.setX(parent_width ? corner.x() - parent_width - size.width() + 12
                                 : screen.left() + screen.width() - size.width());
    return corner;
}
