#include "utility/macro/macro_tree.h"

#include "foundation/ui_text.h"
#include "utility/macro/macro_row_painter.h"

#include <QLineEdit>
#include <QMouseEvent>
#include <QScrollBar>

using rows = macro_row_painter;

static QTreeWidgetItem *make_row(rows::kind kind, int id, const QString &name)
{
    auto *row = new QTreeWidgetItem({name});
    row->setFlags(Qt::ItemIsEnabled | Qt::ItemIsEditable);
    row->setData(0, rows::kind_role, kind);
    row->setData(0, rows::id_role, id);
    return row;
}

static int id_of(const QTreeWidgetItem *row)
{
    return row->data(0, rows::id_role).toInt();
}

static void toggle(QSet<int> &ids, int id)
{
    if (!ids.remove(id))
        ids.insert(id);
}

macro_tree::macro_tree(QWidget *parent)
    : QTreeWidget(parent)
{
    setItemDelegate(new macro_row_painter(this));
    setHeaderHidden(true);
    setIndentation(0);
    setItemsExpandable(false);
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setVerticalScrollMode(ScrollPerPixel);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
}

void macro_tree::show_draft(macro_draft &draft)
{
    m_draft = &draft;
    refresh();
}

void macro_tree::refresh()
{
    const int scrolled = verticalScrollBar()->value();
    clear();
    m_rows.clear();
    for (const macro_draft::group &group : m_draft->groups()) {
        QTreeWidgetItem *row = m_rows[group.id] = make_row(rows::group_row, group.id, group.name);
        row->addChild(make_row(rows::add_row, group.id, get_ui_text(641)));
        for (const auto &[id, record] : group.macros)
            row->addChild(m_rows[id] = make_row(rows::macro_row, id, record.name()));
        addTopLevelItem(row);
    }
    m_ticked &= QSet<int>(m_rows.keyBegin(), m_rows.keyEnd());
    if (!m_rows.contains(m_chosen))
        choose(0);
    show_marks();
    search(m_searched);
    doItemsLayout();
    verticalScrollBar()->setValue(scrolled);
    emit ticks_changed();
}

void macro_tree::show_marks()
{
    for (auto row = m_rows.cbegin(); row != m_rows.cend(); ++row) {
        const int id = row.key();
        (*row)->setData(0, rows::ticked_role, m_ticked.contains(id));
        (*row)->setData(0, rows::open_role, m_unfolded.contains(id) || id == m_chosen);
        if (!(*row)->parent())
            (*row)->setExpanded(m_unfolded.contains(id));
    }
}

// A first letter that no group has does not yet empty the tree.
void macro_tree::search(const QString &text)
{
    m_searched = text;
    const QList<QTreeWidgetItem *> found = findItems(text, Qt::MatchContains);
    const bool shows_all = found.isEmpty() && text.size() <= 1;
    for (int at = 0; at < topLevelItemCount(); ++at)
        topLevelItem(at)->setHidden(!shows_all && !found.contains(topLevelItem(at)));
}

// --- what the user does ---

void macro_tree::mousePressEvent(QMouseEvent *event)
{
    QTreeWidgetItem *row = itemAt(event->pos());
    if (!row || event->button() != Qt::LeftButton)
        return;
    const int kind = row->data(0, rows::kind_role).toInt();
    if (kind == rows::add_row)
        return add_macro(id_of(row));
    if (rows::tick_area(visualItemRect(row)).contains(event->pos()))
        tick(row);
    else if (kind == rows::group_row)
        toggle(m_unfolded, id_of(row));
    else
        choose(id_of(row));
    show_marks();
}

void macro_tree::mouseDoubleClickEvent(QMouseEvent *event)
{
    QTreeWidgetItem *row = itemAt(event->pos());
    if (!row || row->data(0, rows::kind_role) == rows::add_row)
        return;
    if (!rows::name_area(visualItemRect(row), indexFromItem(row)).contains(event->pos()))
        return mousePressEvent(event);
    if (!row->parent()) {
        toggle(m_unfolded, id_of(row)); // as it was before the first click
        show_marks();
    }
    start_rename(id_of(row));
}

// A group is ticked only together with all its macros.
void macro_tree::tick(QTreeWidgetItem *row)
{
    toggle(m_ticked, id_of(row));
    for (int at = 1; at < row->childCount(); ++at)
        if (m_ticked.contains(id_of(row->child(at))) != m_ticked.contains(id_of(row)))
            toggle(m_ticked, id_of(row->child(at)));
    if (row->parent() && !m_ticked.contains(id_of(row)))
        m_ticked.remove(id_of(row->parent()));
    emit ticks_changed();
}

void macro_tree::choose(int id)
{
    if (std::exchange(m_chosen, id) != id)
        emit macro_chosen();
}

void macro_tree::add_group()
{
    const int id = m_draft->add_group();
    m_unfolded.insert(id);
    refresh();
    start_rename(id);
}

void macro_tree::add_macro(int group_id)
{
    const int id = m_draft->add_macro(group_id);
    if (m_ticked.contains(group_id))
        m_ticked.insert(id);
    choose(id);
    refresh();
    start_rename(id);
}

void macro_tree::start_rename(int id)
{
    m_renamed = id;
    scrollToItem(m_rows[id]);
    editItem(m_rows[id]);
}

void macro_tree::commitData(QWidget *editor)
{
    const auto *field = static_cast<QLineEdit *>(editor);
    if (field->isModified() && m_rows.contains(m_renamed))
        m_rows[m_renamed]->setText(0, m_draft->rename(m_renamed, field->text()));
}
