#include "utility/key_assignment/key_item.h"

#include "foundation/key_codes.h"
#include "foundation/ui_text.h"
#include "kit/eliding.h"
#include "kit/host.h"
#include "kit/style.h"
#include "utility/function_controls/control_panel.h"
#include "utility/key_assignment/function_slot.h"
#include "utility/key_assignment/key_editor.h"

#include <QPainter>
#include <QPushButton>

static constexpr int tile_size = 70;

key_item::key_item(kind shown_as, key_editor &editor, QWidget *parent)
    : QFrame(parent)
    , m_kind(shown_as)
    , m_editor(editor)
    , m_grid(new QGridLayout)
{
    constexpr const char *names[] = {"CSelect_Key", "CList_Key_Item", "CAssign_Func"};
    setObjectName(names[m_kind]);
    auto *all = new QHBoxLayout(this);
    all->setContentsMargins(m_kind == popup ? QMargins(10, 6, 6, 6) : QMargins());
    all->setSpacing(m_kind == panel ? 16 : 8);
    if (m_kind == popup) {
        set_look(this, "callout");
        all->setSizeConstraint(QLayout::SetFixedSize);
    } else {
        m_tile = make_widget<QLabel>("lb_key");
        m_tile->setFixedSize(tile_size, tile_size);
        m_tile->setAlignment(Qt::AlignCenter);
        all->addWidget(m_tile);
    }

    all->addLayout(m_grid, 1);
    m_grid->setSpacing(m_kind == row ? 4 : 6);
    m_grid->setColumnStretch(1, 1);
    m_grid->setColumnMinimumWidth(1, m_kind == popup ? 230 : 0);
    m_grid->setAlignment(Qt::AlignVCenter);
    m_lines = {add_line(0, "primary"), add_line(1, "second")};
    attach_to_host(this);
}

key_item::line_widgets key_item::add_line(int number, const QString &name)
{
    constexpr int text_remap = 308, text_default = 307, text_delete = 731;
    auto *caption = make_widget<elide_label_c>("lb_" + name);
    if (m_kind != panel) // there the function leaves it the room
        caption->write_elide_mode(Qt::ElideRight);
    line_widgets line{caption, new function_slot(m_editor)};
    set_look(line.caption, "hint");
    line.slot->setObjectName("wd_" + name);
    line.slot->setProperty("font_role", "EurostileHea 13");
    m_grid->addWidget(line.caption, number, 0);
    m_grid->addWidget(line.slot, number, 1);
    if (m_kind == popup)
        return line;

    line.remap = make_button("bt_remap", "remap", text_remap);
    line.trash = make_button("bt_" + name + "_del", "trash", text_delete);
    line.restore = make_button("bt_" + name + "_default", "restore", text_default);
    for (int column = 2; QPushButton * button : {line.remap, line.restore, line.trash})
        m_grid->addWidget(button, number, column++);
    const function_slot *slot = line.slot;
    connect(line.remap, &QPushButton::clicked, this, [this] { m_editor.remap(m_key); });
    connect(line.trash, &QPushButton::clicked, this, [=, this] { m_editor.remove(slot->place()); });
    connect(line.restore, &QPushButton::clicked, this, [=, this] { m_editor.restore(slot->place()); });
    return line;
}

// The panel has room for words.
QPushButton *key_item::make_button(const QString &name, const char *look, int text)
{
    if (m_kind == panel && look != QByteArray("trash"))
        return make_widget<QPushButton>(name, text);
    auto *button = make_widget<QPushButton>(name);
    button->setProperty("tip_id", text);
    button->setFixedSize(22, 22);
    set_look(button, look);
    return button;
}

void key_item::set_key(quint16 key, const QPixmap &legend)
{
    m_key = key;
    m_legend = legend;
    refresh();
}

void key_item::refresh()
{
    if (m_key == no_key)
        return;
    assignment_model &model = m_editor.model;
    const key_look look = look_of_key(model.product.get_product_type(), m_key, model.facts(m_key));
    show_line(m_lines[0], look.lines[0]);
    show_line(m_lines[1], look.lines[1]);
    if (m_tile)
        show_tile(look);
}

void key_item::show_line(const line_widgets &widgets, const key_line &line)
{
    const bool is_shown = m_kind == popup ? line.is_in_popup : line.is_shown;
    const auto show = [&](QWidget *widget, bool is_wanted) {
        if (!widget)
            return;
        widget->setVisible(is_shown && is_wanted);
        widget->setEnabled(line.is_enabled);
    };
    show(widgets.caption, true);
    show(widgets.slot, true);
    show(widgets.remap, line.layer == key_layer::remap);
    show(widgets.trash, line.layer && line.can_delete);
    show(widgets.restore, line.layer.has_value());
    if (!is_shown)
        return;
    const int number = int(&widgets - m_lines.data());
    if (widgets.remap) // the function takes the room of a button that is not there
        m_grid->addWidget(widgets.slot, number, 1, 1, widgets.remap->isHidden() ? 2 : 1);

    const QString caption = get_ui_text(line.caption).replace(" :", "\u00A0:"); // never a line of its own
    widgets.caption->setText(m_kind == row ? line.marker : caption);
    widgets.caption->setProperty("tip_id", m_kind == row ? line.marker_tip : line.caption);
    widgets.caption->setToolTip(get_ui_text(widgets.caption->property("tip_id").toInt()));

    assignment_model &model = m_editor.model;
    if (!line.layer)
        return widgets.slot->show_function({}, get_usage_key_name(model.default_remap(m_key)), false);
    const function_place place{*line.layer, m_key};
    if (place.layer == key_layer::remap && model.remap(m_key))
        return widgets.slot->show_function(place, model.remap_name(m_key), false);
    const key_function function = place.layer == key_layer::remap ? key_function() : model.function(place);
    const bool is_empty = function.word.code == function_code::none;
    widgets.slot->show_function(
        place, is_empty && m_kind == popup ? get_ui_text(line.placeholder) : function.text(), is_empty);
}

// On one half of a screen the captions take two lines: in one, they and the buttons would be cut.
void key_item::resizeEvent(QResizeEvent *)
{
    constexpr int usual_width = 638; // of this panel, in a window that nobody has resized
    constexpr int two_lines = 30;
    if (m_kind != panel)
        return;
    const bool is_narrow = width() < usual_width;
    for (const line_widgets &line : m_lines) {
        line.caption->setWordWrap(is_narrow);
        line.caption->setMinimumHeight(is_narrow ? two_lines : 0);
    }
}

void key_item::show_tile(const key_look &look)
{
    const qreal ratio = devicePixelRatioF();
    QPixmap tile = QPixmap(look.tile);
    if (tile.isNull())
        return;
    tile = tile.scaled(m_tile->size() * ratio, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    tile.setDevicePixelRatio(ratio);
    if (!look.is_knob) {
        const QSize free = tile.size() / ratio - m_legend.size() / m_legend.devicePixelRatio();
        QPainter(&tile).drawPixmap(free.width() / 2, free.height() / 2 - 3, m_legend);
    }
    m_tile->setPixmap(tile);
}
