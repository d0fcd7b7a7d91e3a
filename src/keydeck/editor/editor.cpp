#include "keydeck/editor/editor.h"

#include "foundation/ui_text.h"
#include "keydeck/core/manager.h"
#include "keydeck/editor/function_form.h"
#include "kit/colours.h"
#include "kit/host.h"
#include "kit/popup_frame.h"
#include "kit/style.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QScrollArea>
#include <QTreeWidget>

namespace
{
constexpr int id_role = Qt::UserRole; // of a function; 0 for a group

const struct {
    int title;
    std::vector<int> functions;
} groups[] = {
    {965, {SKF_VOLUME_UP, SKF_VOLUME_DOWN, SKF_MUTE_VOL, SKF_MUTE_MIC}},
    {967, {SKF_INSTANT_MSG, SKF_INSTANT_CALL}},
    {974, {SKF_PLAY_PAUSE, SKF_NEXT_TRACK, SKF_PREV_TRACK}},
    {977, {SKF_CPU_USAGE, SKF_GPU_USAGE, SKF_RAM_USAGE, SKF_MOUSE_BATTERY, SKF_HEADSET_BATTERY}},
    {984, {SKF_STREAMING}},
    {987, {SKF_PROFILE1, SKF_PROFILE2, SKF_PROFILE3, SKF_PROFILE4, SKF_PROFILE5}},
    {991, {SKF_VEXLOR}},
};

QLabel *make_heading(const char *name)
{
    auto *label = new QLabel;
    label->setObjectName(name);
    label->setProperty("font_role", "EurostileHea 14");
    label->setFixedHeight(26);
    set_look(label, "caption");
    return label;
}

// The mark stays with the function on show while groups are opened and closed.
class function_list final : public QTreeWidget
{
    QItemSelectionModel::SelectionFlags selectionCommand(
        const QModelIndex &row, const QEvent *event) const override
    {
        return row.parent().isValid() ? QTreeWidget::selectionCommand(row, event)
                                      : QItemSelectionModel::NoUpdate;
    }
};
} // namespace

keydeck_mgr_fm_c::keydeck_mgr_fm_c(keydeck_mgr_c &manager)
    : m_manager(manager)
    , m_list(new function_list)
    , m_name(make_heading("lb_keydeck_function_2"))
    , m_content(new QScrollArea)
{
    setObjectName("keydeck_mgr_fm_c");
    m_content->setObjectName("scrollArea");
    m_content->setWidgetResizable(true);
    m_content->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    set_look(m_content, "panel");
    auto *right = new QVBoxLayout;
    right->addWidget(m_name);
    right->addWidget(m_content);

    auto *columns = new QHBoxLayout(this);
    columns->setContentsMargins(12, 6, 12, 12);
    columns->setSpacing(14);
    columns->addLayout(make_list(), 300);
    columns->addLayout(right, 662);
    resize(978, 563);
    attach_to_host(this);
}

// Return ends a number or a search, and must not reach the frame's OK.
void keydeck_mgr_fm_c::keyPressEvent(QKeyEvent *event)
{
    event->setAccepted(event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter);
}

QLayout *keydeck_mgr_fm_c::make_list()
{
    QLabel *heading = make_heading("lb_keydeck_function");
    heading->setProperty("text_id", 963);
    auto *field = new QLineEdit;
    field->setObjectName("edit_search");
    field->setContextMenuPolicy(Qt::NoContextMenu);
    field->addAction(QIcon(":/kit/icons/search.svg"), QLineEdit::LeadingPosition);
    connect(field, &QLineEdit::textChanged, this, &keydeck_mgr_fm_c::search);
    connect(field, &QLineEdit::editingFinished, field, &QWidget::clearFocus);

    m_list->setObjectName("tree_wg");
    m_list->setProperty("font_role", "EurostileHea 14");
    m_list->setHeaderHidden(true);
    m_list->setRootIsDecorated(false);
    m_list->setExpandsOnDoubleClick(false);
    m_list->setIndentation(14);
    m_list->setIconSize({26, 26});
    QPixmap blank(26, 26);
    blank.fill(Qt::transparent);
    m_list->setStyleSheet("QTreeView::branch { background: transparent; }");
    for (const auto &group : groups) {
        auto *row = new QTreeWidgetItem(m_list);
        row->setFlags(Qt::ItemIsEnabled);
        row->setForeground(0, colour::title);
        row->setIcon(0, QIcon(":/graphics/arrow_close.png"));
        for (const int id : group.functions) {
            auto *function = new QTreeWidgetItem(row);
            function->setData(0, id_role, id);
            function->setIcon(0, QIcon(blank));
        }
    }
    const auto show_arrow = [](QTreeWidgetItem *row) {
        row->setIcon(
            0, QIcon(row->isExpanded() ? ":/graphics/arrow_open.png" : ":/graphics/arrow_close.png"));
    };
    connect(m_list, &QTreeWidget::itemExpanded, this, show_arrow);
    connect(m_list, &QTreeWidget::itemCollapsed, this, show_arrow);
    connect(m_list, &QTreeWidget::itemClicked, this, [](QTreeWidgetItem *row) {
        if (!row->parent())
            row->setExpanded(!row->isExpanded());
    });
    connect(m_list, &QTreeWidget::currentItemChanged, this, [this](QTreeWidgetItem *row) {
        if (row && row->parent())
            show_function(row->data(0, id_role).toInt());
    });

    auto *left = new QVBoxLayout;
    left->addWidget(heading);
    left->addWidget(field);
    left->addWidget(m_list);
    return left;
}

void keydeck_mgr_fm_c::retranslate()
{
    for (int i = 0; i < m_list->topLevelItemCount(); ++i) {
        QTreeWidgetItem *group = m_list->topLevelItem(i);
        group->setText(0, get_ui_text(groups[i].title));
        for (int row = 0; row < group->childCount(); ++row)
            group->child(row)->setText(
                0, m_manager.find(groups[i].functions[size_t(row)])->get_name().toUpper());
    }
    show_name();
}

// A single letter that nothing matches hides nothing.
void keydeck_mgr_fm_c::search(const QString &text)
{
    const auto matches = [&text](const QTreeWidgetItem *row) {
        return row->text(0).contains(text, Qt::CaseInsensitive);
    };
    bool is_any_found = false;
    for (QTreeWidgetItemIterator row(m_list, QTreeWidgetItemIterator::NoChildren); *row; ++row)
        is_any_found |= matches(*row);
    const bool shows_all = text.isEmpty() || (!is_any_found && text.size() == 1);

    for (int i = 0; i < m_list->topLevelItemCount(); ++i) {
        QTreeWidgetItem *group = m_list->topLevelItem(i);
        bool has_match = false;
        for (int row = 0; row < group->childCount(); ++row) {
            has_match |= matches(group->child(row));
            group->child(row)->setHidden(!shows_all && !matches(group->child(row)));
        }
        group->setHidden(!shows_all && !has_match);
        if (!shows_all && is_any_found)
            group->setExpanded(has_match);
    }
}

void keydeck_mgr_fm_c::show_function(int id)
{
    if (std::exchange(m_shown, id) == id)
        return;
    smart_function &function = *m_manager.find(id);
    m_content->setWidget(new function_form(m_manager, function, form_of(function.row())));
    show_name();
}

void keydeck_mgr_fm_c::show_name()
{
    smart_function *function = m_manager.find(m_shown);
    m_name->setText(function ? function->get_name().toUpper() + function->get_detail() : get_ui_text(963));
    if (function)
        return;
    auto *hint = new QLabel(get_ui_text(964));
    hint->setAlignment(Qt::AlignCenter);
    hint->setWordWrap(true);
    hint->setMargin(80);
    set_look(hint, "hint");
    m_content->setWidget(hint);
}

void run_editor(keydeck_mgr_c &manager)
{
    popup_frame frame;
    frame.set_buttons(true, false);
    frame.setSizeGripEnabled(true);
    frame.set_info(get_ui_text(963), get_ui_text(964));
    const QPointer editor = new keydeck_mgr_fm_c(manager);
    QObject::connect(&manager, &keydeck_mgr_c::ending, &frame, [&] {
        delete editor; // while the functions that it shows still live
        frame.reject();
    });
    frame.run(editor, get_ui_text(962));
    delete editor;
}
