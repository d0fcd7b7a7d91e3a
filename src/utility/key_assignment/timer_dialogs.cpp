#include "utility/key_assignment/timer_dialogs.h"

#include "contracts/popups.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/number_box.h"
#include "kit/style.h"
#include "persistence/record.h"
#include "utility/function_controls/control_panel.h"

#include <QPushButton>

namespace
{
constexpr int text_heading = 656, text_seconds = 659, text_info = 369;
constexpr int shortest = 15; // seconds

QLineEdit *make_name_field()
{
    auto *field = make_widget<QLineEdit>("edit_name");
    field->setMaxLength(8);
    field->setAlignment(Qt::AlignCenter);
    field->setContextMenuPolicy(Qt::NoContextMenu);
    field->setFixedSize(200, 30);
    return field;
}

QSpinBox *make_time_field()
{
    auto *field = new number_box("sb_time");
    field->setRange(shortest, 999);
    field->setButtonSymbols(QSpinBox::UpDownArrows);
    field->setFixedSize(100, 30);
    return field;
}

// With these widths the fields of all rows begin at one line.
QLabel *make_caption(const char *name, int text)
{
    auto *caption = make_widget<QLabel>(name, text, ":");
    caption->setFixedWidth(240);
    return caption;
}

QLabel *make_unit()
{
    auto *unit = make_widget<QLabel>("lb_sec", text_seconds, ".");
    unit->setFixedWidth(88);
    return unit;
}

QString name_of(const timer_data_t &timer)
{
    return read_text(timer.name, sizeof timer.name);
}
} // namespace

create_timer_fm_c::create_timer_fm_c()
    : editor_component("create_timer_fm_c", text_heading)
    , m_name(make_name_field())
    , m_seconds(make_time_field())
{
    add_row({make_caption("lb_name", 657), m_name});
    add_row({make_caption("lb_time", 658), m_seconds, make_unit()});
    add_note(660);
    m_content->setFocusProxy(m_name);
}

int create_timer_fm_c::exec()
{
    constexpr int text_title = 374;
    return ask(text_title, text_title, text_info, [this] { return !name().isEmpty(); });
}

edit_timer_fm_c::edit_timer_fm_c()
    : editor_component("edit_timer_fm_c", text_heading)
    , m_name(make_name_field())
    , m_seconds(make_time_field())
    , m_chooser(make_widget<QPushButton>("btn_drop_down"))
{
    auto *trash = make_widget<QPushButton>("btn_del");
    trash->setFixedSize(22, 22);
    trash->setAutoDefault(false);
    trash->setProperty("tip_id", 372);
    set_look(trash, "trash");
    m_chooser->setFixedSize(166, 30);
    m_chooser->setAutoDefault(false);
    set_look(m_chooser, "drop_down");
    add_row({make_caption("lb_name", 670), m_chooser, trash});
    add_row({make_caption("lb_time_2", 669), m_name});
    add_row({make_caption("lb_time", 668), m_seconds, make_unit()});
    add_note(671);
    m_content->setFocusProxy(m_name);

    m_list.init(m_chooser, this);
    connect(trash, &QPushButton::clicked, this, [this] { delete_timer(); });
    connect(m_name, &QLineEdit::textEdited, this, [this](const QString &name) { rename(name); });
    connect(m_seconds, qOverload<int>(&QSpinBox::valueChanged), this, [this](int seconds) {
        if (m_shown >= 0)
            m_timers[m_shown].value = seconds;
    });
}

void edit_timer_fm_c::add_timer(timer_data_t timer)
{
    m_timers.append(timer);
    m_list.add_item(name_of(timer), {}, {}, timer.id, 0);
}

const timer_data_t *edit_timer_fm_c::timer_at(int index)
{
    return index >= 0 && index < m_timers.size() ? &m_timers.at(index) : nullptr;
}

int edit_timer_fm_c::exec(edit_timer_fm_client_i *client)
{
    constexpr int text_title = 368;
    m_client = client;
    show_timer(0);
    return ask(text_title, text_title, text_info);
}

void edit_timer_fm_c::on_selection_changed(combobox_fm_i *, int id)
{
    for (int index = 0; index < m_timers.size(); ++index)
        if (m_timers[index].id == id)
            show_timer(index);
}

void edit_timer_fm_c::show_timer(int index)
{
    const timer_data_t timer = m_timers.value(index, {.value = shortest, .id = -1});
    m_shown = -1; // the fields must not write back what they cannot show
    m_list.set_current_item(timer.id);
    m_chooser->setText(name_of(timer));
    m_name->setText(name_of(timer));
    m_seconds->setValue(timer.value);
    m_shown = m_timers.isEmpty() ? -1 : index;
    for (QWidget *field : std::initializer_list<QWidget *>{m_chooser, m_name, m_seconds})
        field->setEnabled(m_shown >= 0);
}

// A timer without a name could not be found in the list: it keeps the last one.
void edit_timer_fm_c::rename(const QString &name)
{
    if (m_shown < 0 || name.isEmpty())
        return;
    timer_data_t &timer = m_timers[m_shown];
    write_text(timer.name, sizeof timer.name, cut_text(name, sizeof timer.name));
    m_list.set_item_text(timer.id, name);
    m_chooser->setText(name);
}

void edit_timer_fm_c::delete_timer()
{
    if (m_shown < 0 || !m_client || !may_delete(m_timers[m_shown].id))
        return;
    const int id = m_timers.takeAt(m_shown).id;
    m_deleted.append(id);
    m_list.remove_item(id);
    show_timer(0);
}

bool edit_timer_fm_c::may_delete(int id)
{
    if (!m_client->confirm_delete(id))
        return true;
    const auto question = create_component<request_fm_i>(component::request);
    const QString title = get_ui_text(370);
    return question
        && question->request(title, title, get_ui_text(371), get_ui_text(372), get_ui_text(373), false) == 1;
}
