#include "utility/key_assignment/assignment_page.h"

#include "foundation/ui_text.h"
#include "kit/eliding.h"
#include "kit/host.h"
#include "kit/style.h"
#include "persistence/macros.h"
#include "platform/clock.h"
#include "utility/function_controls/control_panel.h"
#include "utility/key_assignment/key_item.h"
#include "utility/key_assignment/key_list_view.h"
#include "utility/key_assignment/macro_import.h"

#include <QButtonGroup>
#include <QDrag>
#include <QLineEdit>
#include <QStackedLayout>

namespace
{
constexpr int rest_time = 400; // ms; a pointer that only passes opens no popup

QLabel *make_heading(const char *name, int text)
{
    auto *heading = make_widget<QLabel>(name, text);
    heading->setProperty("font_role", "EurostileHea 14");
    set_look(heading, "caption");
    return heading;
}

QPushButton *make_icon_button(const QString &name, int text)
{
    auto *button = make_widget<QPushButton>("bt_" + name, text);
    button->setIcon(QIcon(":/graphics/key_assignment/button_icon/" + name + "/hover.png"));
    button->setMinimumHeight(32);
    return button;
}
} // namespace

assignment_page::assignment_page(std::unique_ptr<assignment_model> model, const function_catalogue &catalogue,
    const device_picture &picture, ctrl_funcs_box_fm_i &box)
    : m_model(std::move(model))
    , m_catalogue(catalogue)
    , m_source(picture)
    , m_box(box)
    , m_editor(*m_model)
    , m_functions(new function_list)
    , m_picture(new assignment_view(*m_model, picture))
{
    setObjectName("CKey_Assignment");
    auto *subtitle = make_widget<QLabel>("lb_sub_functions", 247);
    subtitle->setProperty("font_role", "EurostileHea 14");
    subtitle->setContentsMargins(104, 4, 0, 0);
    m_picture_side = make_picture_side();

    // The picture reaches up into the title: in a small window it needs every line.
    m_grid = new QGridLayout(this);
    m_grid->setContentsMargins(6, 0, 6, 4);
    m_grid->setHorizontalSpacing(10);
    m_grid->setVerticalSpacing(0);
    m_grid->addWidget(subtitle, 0, 0, 2, 1);
    m_grid->addLayout(make_view_choice(), 0, 1);
    m_grid->addWidget(make_function_column(), 2, 0);
    m_grid->addWidget(m_picture_side, 1, 1, 2, 1);
    m_grid->setRowMinimumHeight(1, 26);
    m_grid->setRowStretch(2, 1);
    m_grid->setColumnStretch(1, 1);
    setTabOrder(m_functions, m_picture);
    m_popup = new key_item(key_item::popup, m_editor, this);
    m_popup->hide();
    connect_picture();

    m_reload.setSingleShot(true);
    connect(&m_reload, &QTimer::timeout, this, &assignment_page::reload_functions);
    connect(&m_editor, &key_editor::changed, this, &assignment_page::reload_functions);
    for (interface_i *source :
        std::initializer_list<interface_i *>{get_common_data_mgr(), get_parl_fx_kernel()})
        if (auto *manager = query<listener_mgr_i>(source)) {
            manager->attach_listener(this);
            m_sources.append(manager);
        }
}

// The widgets use the model and the editor: they go first.
assignment_page::~assignment_page()
{
    if (m_functions->is_dragging())
        QDrag::cancel();
    for (listener_mgr_i *manager : qAsConst(m_sources))
        manager->detach_listener(this);
    qDeleteAll(findChildren<QWidget *>(QString(), Qt::FindDirectChildrenOnly));
}

// --- building ---

QLayout *assignment_page::make_view_choice()
{
    m_picture_button = make_icon_button("keyboard_view", 245);
    QPushButton *list_button = make_icon_button("list_view", 246);

    auto *title = new QHBoxLayout;
    title->setContentsMargins(0, 22, 0, 2);
    title->setSpacing(10);
    title->addStretch();
    auto *choice = new QButtonGroup(this);
    for (QPushButton *button : {m_picture_button, list_button}) {
        button->setCheckable(true);
        button->setMinimumWidth(160);
        choice->addButton(button);
        title->addWidget(button);
    }
    m_picture_button->setChecked(true);
    connect(list_button, &QPushButton::toggled, this, &assignment_page::show_list);
    return title;
}

QWidget *assignment_page::make_function_column()
{
    auto *column = make_widget<QWidget>("wd_function_list");
    column->setFixedWidth(270);
    set_look(column, "content");
    auto *search = make_widget<QLineEdit>("ed_search");
    search->setProperty("placeholder_id", 3397);
    search->setFixedHeight(28);
    search->addAction(QIcon(":/graphics/key_assignment/search.png"), QLineEdit::LeadingPosition);

    auto *rows = new QVBoxLayout(column);
    rows->setContentsMargins(10, 10, 8, 10);
    rows->addWidget(make_heading("lb_functions", 314));
    rows->addWidget(search);
    rows->addWidget(m_functions, 1);
    if (m_model->offers_macros()) {
        QPushButton *import = make_icon_button("preset_collection", 291);
        rows->addWidget(import);
        connect(import, &QPushButton::clicked, &m_editor, &key_editor::import_macros);
    }

    connect(search, &QLineEdit::textChanged, m_functions, &function_list::search);
    connect(m_functions, &function_list::pointed_at, this, &assignment_page::mark_keys);
    connect(m_functions, &function_list::chosen, this, [this](const function_entry &entry) {
        if (const std::optional<function_place> place = place_for(selected_key(), entry))
            m_editor.drop(*place, entry);
    });
    connect(m_functions, &function_list::timers_wanted, &m_editor, &key_editor::edit_timers);
    connect(m_functions, &function_list::group_removal_wanted, this, [this](const QString &name) {
        hide_imported_group(name);
        m_reload.start();
    });
    return column;
}

// The selected key has its room also while there is none: the picture does not jump at a click.
QWidget *assignment_page::make_picture_side()
{
    auto *hint = make_widget<QLabel>("lb_hint", 3359);
    hint->setAlignment(Qt::AlignCenter);
    set_look(hint, "hint");
    auto *selected = new QWidget;
    m_selected = new key_item(key_item::panel, m_editor, selected);
    m_flip_shift = make_widget<elide_label_c>("lb_flip_shift");
    m_flip_shift->write_elide_mode(Qt::ElideRight);
    set_look(m_flip_shift, "hint");
    auto *title = new QHBoxLayout;
    title->setSpacing(16);
    title->addWidget(make_heading("lb_selected_key", 511));
    title->addWidget(m_flip_shift, 1);
    auto *lines = new QVBoxLayout(selected);
    lines->setContentsMargins(12, 6, 12, 6);
    lines->setSpacing(2);
    lines->addLayout(title);
    lines->addWidget(m_selected);

    auto *below = new QWidget;
    below->setFixedHeight(104);
    set_look(below, "content");
    m_selection = new QStackedLayout(below);
    m_selection->addWidget(hint);
    m_selection->addWidget(selected);

    auto *side = make_widget<QWidget>("wd_view");
    auto *rows = new QVBoxLayout(side);
    rows->setContentsMargins({});
    rows->addWidget(m_picture, 1);
    rows->addWidget(below);
    return side;
}

void assignment_page::connect_picture()
{
    const auto point_at = [this](int key) {
        m_pointed_key = key;
        m_rest.start(real_ms(rest_time));
        if (m_popup->isVisible() && key != no_key && !m_functions->is_dragging())
            on_pointer_rested();
    };
    m_rest.setSingleShot(true);
    connect(&m_rest, &QTimer::timeout, this, &assignment_page::on_pointer_rested);
    connect(m_picture, &kb_layout_c::key_hover_entered, this, point_at);
    connect(m_picture, &kb_layout_c::key_hover_left, this, [=] { point_at(no_key); });
    connect(m_functions, &function_list::drag_ended, this, [this] {
        m_pointed_key = no_key;
        m_popup->hide();
    });

    connect(m_picture, &kb_layout_c::key_selection_changed, this, &assignment_page::show_selection);
    connect(m_picture, &kb_layout_c::dragged_over_key, this, [this](int key, QDropEvent *event) {
        const function_entry *entry = function_drag::entry_of(event);
        event->setAccepted(entry && place_for(quint16(key), *entry));
    });
    connect(m_picture, &kb_layout_c::dropped_on_key, this, [this](int key, QDropEvent *event) {
        const function_entry *entry = function_drag::entry_of(event);
        const std::optional<function_place> place = entry ? place_for(quint16(key), *entry) : std::nullopt;
        if (!place)
            return;
        event->accept();
        m_editor.drop(*place, *entry);
    });
    connect(&m_editor, &key_editor::dropped_on, this, [this](int key) {
        m_picture->set_all_selected(false);
        m_picture->set_key_selected(key, true); // shows what it does now
    });
}

// --- showing ---

void assignment_page::retranslate()
{
    constexpr int text_title = 67, text_info = 292;
    m_box.set_title(get_ui_text(text_title));
    m_box.set_info(get_ui_text(text_title), get_ui_text(text_info));
    reload_functions();
}

void assignment_page::reload_picture()
{
    constexpr int text_keyboard = 245, text_mouse = 3353;
    constexpr int text_held_key = 5480, text_held_button = 5481;
    const bool is_mouse = !m_source.drawn.body.isEmpty();
    set_ui_text(m_picture_button, is_mouse ? text_mouse : text_keyboard);
    set_ui_text(m_flip_shift, is_mouse ? text_held_button : text_held_key);
    if (is_mouse)
        m_picture_button->setIcon(QIcon(":/graphics/key_assignment/button_icon/mouse_view/hover.png"));
    if (m_source.drawn.keys.isEmpty()) {
        const QMargins margins = view_margins(m_model->product.get_product_type());
        m_picture->set_offset({0, (margins.top() - margins.bottom()) / 2});
    }
    m_picture->reload();
    m_picture->refresh();
    show_list(m_list);
}

void assignment_page::reload_functions()
{
    m_reload.stop();
    m_functions->show_groups(
        list_functions(m_catalogue, m_model->product.get_product_type(), m_model->offers_macros()));
    refresh();
}

void assignment_page::refresh()
{
    m_used.clear();
    for (const function_place place : m_model->used_places())
        m_used.append({place.key, m_model->function(place)});
    const auto is_used = [this](const function_entry &entry) {
        return std::ranges::any_of(m_used, [&](const auto &used) { return used.second.is(entry); });
    };
    m_functions->set_used(function_list::every, false);
    m_functions->set_used(is_used, true);
    m_model->report_used();

    m_picture->refresh();
    if (m_list)
        m_list->refresh();
    show_selection();
}

void assignment_page::show_list(bool as_list)
{
    delete std::exchange(m_list, nullptr);
    m_picture_side->setVisible(!as_list);
    if (as_list) {
        m_list = new key_list_view(m_editor, *m_picture);
        set_look(m_list, "content");
        m_grid->addWidget(m_list, 2, 1);
    }
    show_selection();
}

quint16 assignment_page::selected_key() const
{
    return m_list ? no_key : quint16(m_picture->selected_keys().value(0, no_key));
}

void assignment_page::show_selection()
{
    const quint16 key = selected_key();
    m_selected->set_key(key, m_picture->legend_pixmap(key));
    m_selection->setCurrentIndex(key != no_key);
    m_popup->hide();
    m_functions->set_available(function_list::every, true);
    m_model->offer_for(key, *m_functions);
    if (key == no_key)
        return;
    m_functions->set_available([=, this](const auto &entry) { return !place_for(key, entry); }, false);
    m_flip_shift->setVisible(look_of(key).has_flip_shift_line);
}

void assignment_page::mark_keys(const QVector<function_entry> &entries)
{
    QVector<int> keys;
    for (const auto &[key, function] : qAsConst(m_used))
        for (const function_entry &entry : entries)
            if (function.is(entry))
                keys.append(key);
    m_picture->set_marked(keys);
}

// --- the pointer over the picture ---

key_look assignment_page::look_of(quint16 key) const
{
    return look_of_key(m_model->product.get_product_type(), key, m_model->facts(key));
}

// None is there for no_key, and for a key that always does the same.
const kb_layout_key_c *assignment_page::assignable_key(int id) const
{
    const kb_layout_key_c *key = m_picture->key(id);
    return key && key->is_selectable ? key : nullptr;
}

// The first line of the key that takes the function. The other one is reached through the popup.
std::optional<function_place> assignment_page::place_for(quint16 key, const function_entry &entry)
{
    if (!assignable_key(key))
        return {};
    for (const key_line &line : look_of(key).lines)
        if (line.layer && line.is_shown && line.is_enabled && m_editor.accepts({*line.layer, key}, entry))
            return function_place{*line.layer, key};
    return {};
}

// Only a drag can enter the popup; otherwise the pointer reaches the keys beneath it.
void assignment_page::on_pointer_rested()
{
    const QPoint pointer = mapFromGlobal(QCursor::pos());
    const bool is_drag = m_functions->is_dragging();
    if (is_drag && m_popup->isVisible() && m_popup->geometry().contains(pointer))
        return m_rest.start(real_ms(rest_time));
    const kb_layout_key_c *key = assignable_key(m_pointed_key);
    if (!key || (key->is_selected && !is_drag))
        return m_popup->hide();

    m_popup->set_key(quint16(m_pointed_key));
    m_popup->setAttribute(Qt::WA_TransparentForMouseEvents, !is_drag);
    m_popup->layout()->activate();
    const QPoint origin = m_picture->mapTo(this, m_picture->image_rect().topLeft());
    const QRect beside =
        (key->caption.contains(pointer - origin) ? key->caption : key->rect).translated(origin);
    const bool has_room = beside.right() + 2 + m_popup->width() <= width();
    m_popup->move(has_room ? beside.right() + 2 : beside.left() - m_popup->width() - 1,
        beside.center().y() - m_popup->height() / 2);
    m_popup->show();
    m_popup->raise();
}

// --- the program around it ---

void *assignment_page::query_interface(const guid &id)
{
    return find_interface<listener_i, language_listener_i, macro_listener_i, timer_listener_i,
        parl_fx_kernel_listener_i, ctrl_center_listener_i>(this, id);
}

void assignment_page::on_mgr_released(listener_mgr_i *manager)
{
    m_sources.removeAll(manager);
    form_base_c::on_mgr_released(manager);
}

bool assignment_page::on_macros_changed(QList<macro_change_t>)
{
    m_reload.start();
    return false;
}

void assignment_page::on_product_removed(int product_type)
{
    if (product_type == m_model->product.get_product_type())
        emit m_editor.closing();
}
