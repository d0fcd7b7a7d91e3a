#include "utility/key_assignment/function_list.h"

#include "foundation/ui_text.h"
#include "kit/colours.h"
#include "kit/sharp_pictures.h"

#include <QDrag>
#include <QMenu>

// A row is painted, not a widget: nothing dies under its own code when the list is built anew.
struct function_list::row : QTreeWidgetItem {
    row(const QString &text, std::optional<function_entry> entry, quint8 group)
        : QTreeWidgetItem(QStringList(text))
        , entry(std::move(entry))
        , group(group)
    {
        setFlags(Qt::ItemIsEnabled);
        setSizeHint(0, {0, group == function_group::none ? 37 : 29});
    }

    bool is_used() const { return checkState(0) == Qt::Checked; }
    QVector<row *> rows() const
    {
        QVector<row *> all;
        for (int index = 0; index < childCount(); ++index)
            all.append(static_cast<row *>(child(index)));
        return all;
    }

    const std::optional<function_entry> entry; // a group has none
    const quint8 group;
};

static void paint_icon(QPainter &painter, const QString &name, const QPoint &centre)
{
    draw_around(painter, centre, QPixmap(":/graphics/key_assignment/button_icon/" + name + ".png"));
}

static void paint_text(QPainter &painter, const QString &text, const QRect &room, const QColor &color)
{
    painter.setPen(color);
    painter.drawText(
        room, Qt::AlignVCenter, painter.fontMetrics().elidedText(text, Qt::ElideRight, room.width()));
}

function_list::function_list()
{
    setObjectName("tree_wg");
    setProperty("font_role", "EurostileHea 13");
    setHeaderHidden(true);
    setRootIsDecorated(false);
    setExpandsOnDoubleClick(false);
    setSelectionMode(NoSelection);
    setFocusPolicy(Qt::TabFocus);
    setVerticalScrollMode(ScrollPerPixel);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    verticalScrollBar()->setContextMenuPolicy(Qt::NoContextMenu);
    setMouseTracking(true);
    connect(this, &QTreeWidget::currentItemChanged, this, &function_list::point_at_focus);
}

void function_list::show_groups(const QVector<function_group_entries> &groups)
{
    const int scrolled = verticalScrollBar()->value();
    QStringList open;
    for (int index = 0; index < topLevelItemCount(); ++index)
        if (topLevelItem(index)->isExpanded())
            open += topLevelItem(index)->text(0);
    std::optional<std::pair<quint8, QString>> current;
    if (const auto *before = static_cast<row *>(currentItem()))
        current = {before->group, before->text(0)};
    point_at(nullptr);
    clear();

    for (const auto &[id, title, entries] : groups) {
        QTreeWidgetItem *parent = invisibleRootItem();
        if (id != function_group::none)
            addTopLevelItem(parent = new row(title, {}, id));
        for (const function_entry &entry : entries)
            parent->addChild(new row(entry.text, entry, id));
        if (id != function_group::none)
            parent->setExpanded(open.contains(title));
    }
    if (!m_search.isEmpty())
        search(m_search);
    for (QTreeWidgetItemIterator item(this); *item; ++item)
        if (current == std::pair(static_cast<row *>(*item)->group, (*item)->text(0)))
            setCurrentItem(*item);
    doItemsLayout();
    verticalScrollBar()->setValue(scrolled);
}

void function_list::search(const QString &text)
{
    m_search = text;
    for (int index = 0; index < topLevelItemCount(); ++index) {
        auto *group = static_cast<row *>(topLevelItem(index));
        bool has_match = false;
        for (row *one : group->rows()) {
            one->setHidden(!one->text(0).contains(text, Qt::CaseInsensitive));
            has_match |= !one->isHidden();
        }
        group->setHidden(!group->entry && !text.isEmpty() && !has_match);
        group->setExpanded(!text.isEmpty() && has_match);
    }
}

void function_list::each_entry(const entry_test &which, const std::function<void(row &)> &action)
{
    for (QTreeWidgetItemIterator item(this); *item; ++item)
        if (auto &one = static_cast<row &>(**item); one.entry && which(*one.entry))
            action(one);
    viewport()->update();
}

void function_list::set_used(const entry_test &which, bool used)
{
    each_entry(which, [used](row &one) { one.setCheckState(0, used ? Qt::Checked : Qt::Unchecked); });
}

void function_list::set_available(const entry_test &which, bool available)
{
    each_entry(which, [available](row &one) {
        one.setDisabled(
            one.entry->code != function_code::edit_timers && (!available || one.entry->is_too_long));
    });
}

// --- the pointer ---

function_list::row *function_list::row_at(const QPoint &point) const
{
    return static_cast<row *>(itemAt(point));
}

void function_list::point_at(row *pointed)
{
    if (std::exchange(m_pointed, pointed) == pointed)
        return;
    QVector<function_entry> entries;
    if (pointed)
        for (const row *one : pointed->entry ? QVector{pointed} : pointed->rows())
            entries.append(*one->entry);
    const bool is_draggable = pointed && pointed->entry && pointed->entry->code != function_code::edit_timers;
    viewport()->setCursor(is_draggable ? Qt::OpenHandCursor : Qt::ArrowCursor);
    viewport()->setToolTip(is_draggable ? "<nobr>" + pointed->text(0).toHtmlEscaped() : QString());
    viewport()->update();
    emit pointed_at(entries);
}

bool function_list::open(row &one)
{
    if (!one.entry)
        one.setExpanded(!one.isExpanded());
    else if (one.entry->code == function_code::edit_timers)
        emit timers_wanted();
    else
        return false;
    return true;
}

void function_list::mousePressEvent(QMouseEvent *event)
{
    row *pressed = row_at(event->pos());
    if (!pressed || event->button() != Qt::LeftButton || open(*pressed))
        return;
    m_pressed = pressed->entry;
    m_press_point = event->pos();
}

void function_list::mouseMoveEvent(QMouseEvent *event)
{
    if (!m_pressed)
        point_at(row_at(event->pos()));
    else if ((event->pos() - m_press_point).manhattanLength() >= QApplication::startDragDistance())
        drag(*std::exchange(m_pressed, {}));
}

void function_list::wheelEvent(QWheelEvent *event)
{
    QTreeWidget::wheelEvent(event);
    point_at(row_at(event->position().toPoint())); // the rows have moved, the pointer has not
}

// --- the keys ---

void function_list::point_at_focus()
{
    point_at(hasFocus() ? static_cast<row *>(currentItem()) : nullptr);
}

void function_list::focusInEvent(QFocusEvent *event)
{
    QTreeWidget::focusInEvent(event);
    point_at_focus();
}

void function_list::focusOutEvent(QFocusEvent *event)
{
    QTreeWidget::focusOutEvent(event);
    point_at_focus();
}

void function_list::keyPressEvent(QKeyEvent *event)
{
    constexpr int choosing_keys[] = {Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space};
    if (!std::ranges::count(choosing_keys, event->key()))
        return QTreeWidget::keyPressEvent(event);
    if (auto *current = static_cast<row *>(currentItem()); current && !open(*current))
        emit chosen(*current->entry);
}

// --- dragging ---

// What is in the hand was meant for a key of the profile that was shown.
bool function_list::event(QEvent *event)
{
    if (event->type() == QEvent::UngrabMouse && m_is_dragging)
        QDrag::cancel();
    return QTreeWidget::event(event);
}

// The device may be unplugged, and the list gone, before the user lets go.
void function_list::drag(function_entry entry)
{
    const QRect place(0, 0, std::min(fontMetrics().horizontalAdvance(entry.text) + 20, 260), 25);
    QPixmap picture(place.size() * devicePixelRatioF());
    picture.setDevicePixelRatio(devicePixelRatioF());
    picture.fill(colour::accent_dark);
    QPainter painter(&picture);
    painter.setFont(font());
    paint_text(painter, entry.text, place.adjusted(9, 0, -5, 0), colour::title);
    painter.end();

    auto *drag = new QDrag(this);
    drag->setMimeData(new function_drag(entry));
    drag->setPixmap(picture);
    drag->setHotSpot({-10, place.height() + 12}); // it hides neither the key nor what the key shows
    const QPointer<function_list> alive = this;
    m_is_dragging = true;
    drag->exec(Qt::MoveAction);
    if (!alive)
        return;
    m_is_dragging = false;
    point_at(nullptr);
    emit drag_ended();
}

void function_list::contextMenuEvent(QContextMenuEvent *event)
{
    constexpr int text_remove = 634;
    const row *clicked = row_at(event->pos());
    if (!clicked || clicked->entry || clicked->group != function_group::imported_macros)
        return;
    auto *menu = new QMenu(this);
    menu->setObjectName("CFunction_List_Pop_Menu");
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->addAction(get_ui_text(text_remove), this,
            [this, name = clicked->text(0)] { emit group_removal_wanted(name); })
        ->setObjectName("bt_remove");
    menu->popup(event->globalPos());
}

bool function_list::viewportEvent(QEvent *event)
{
    if (event->type() == QEvent::Leave)
        point_at_focus();
    return event->type() != QEvent::ToolTip && QTreeWidget::viewportEvent(event);
}

// --- painting ---

void function_list::drawRow(
    QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const
{
    const row &shown = *static_cast<row *>(itemFromIndex(index));
    const QRect place(0, option.rect.y(), viewport()->width() - 2, option.rect.height());
    painter->save();
    painter->setFont(font());
    painter->setRenderHint(QPainter::Antialiasing);
    if (shown.entry)
        paint_entry(*painter, shown, place.adjusted(shown.parent() ? 18 : 0, 2, 0, shown.parent() ? -2 : -7));
    else
        paint_group(*painter, shown, place);
    painter->restore();
}

void function_list::paint_entry(QPainter &painter, const row &shown, const QRect &place) const
{
    const bool is_pointed = &shown == m_pointed;
    const quint16 code = shown.entry->code;
    const int middle = place.center().y();
    painter.setPen(is_pointed ? colour::line_hover : colour::line);
    const bool is_usable = !shown.isDisabled();
    painter.setBrush(is_pointed ? colour::raised_hover : is_usable ? colour::raised : colour::window);
    painter.drawRoundedRect(QRectF(place).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
    if (code != function_code::edit_timers)
        paint_icon(painter,
            !is_usable       ? "not_drag"
                : is_pointed ? "drag_item/hover"
                             : "drag_item/normal",
            {place.left() + 12, middle});
    QRect room = place.adjusted(25, 0, shown.is_used() ? -22 : -4, 0);
    if (shown.entry->is_too_long) {
        constexpr int text_too_long = 4900;
        const QString remark = get_ui_text(text_too_long);
        const int width = std::min(fontMetrics().horizontalAdvance(remark) + 4, room.width() / 2);
        paint_text(painter, remark, room.adjusted(room.width() - width, 0, 0, 0), colour::hint);
        room.adjust(0, 0, -width - 6, 0);
    }
    paint_text(painter, shown.text(0), room,
        !is_usable       ? colour::disabled
            : is_pointed ? colour::title
                         : colour::text);
    if (code == function_code::volume_knob)
        paint_icon(painter, "dial_wheel", {place.right() - 34, middle});
    if (shown.is_used())
        paint_icon(painter,
            function_code::type_of(code) == function_code::smart_key ? "keydeck_used" : "used",
            {place.right() - 12, middle});
}

void function_list::paint_group(QPainter &painter, const row &shown, const QRect &place) const
{
    const int middle = place.center().y();
    paint_icon(painter, shown.isExpanded() ? "group_item/arrow_open" : "group_item/arrow_close", {9, middle});
    paint_text(painter, shown.text(0), place.adjusted(22, 0, -24, 0),
        &shown == m_pointed || shown.isExpanded() ? colour::title : colour::text);
    if (std::ranges::any_of(shown.rows(), &row::is_used))
        paint_icon(painter, shown.group == function_group::smart_keys ? "keydeck_used" : "used",
            {place.right() - 12, middle});
}
