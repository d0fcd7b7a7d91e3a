#include "utility/key_assignment/hotkey_dialog.h"

#include "foundation/key_codes.h"
#include "utility/function_controls/control_panel.h"

#include <QLineEdit>

static constexpr struct {
    const char *box;
    const char *text;
    quint8 flag;
    quint8 left_key; // the right one is four further on
} modifier_rows[] = {
    {"cb_shift", "Shift", 2, 0xE1},
    {"cb_ctrl", "Ctrl", 4, 0xE0},
    {"cb_win", "Win", 16, 0xE3},
    {"cb_alt", "Alt", 8, 0xE2},
};
static constexpr int text_title = 645;

assign_hotkey_fm_c::assign_hotkey_fm_c()
    : editor_component("assign_hotkey_fm_c", text_title)
    , m_key(make_widget<QLineEdit>("edit_key"))
{
    constexpr int text_enter_it = 646, text_single_key = 644;
    for (const auto &row : modifier_rows) {
        m_boxes.append(make_widget<QCheckBox>(row.box));
        m_boxes.last()->setText(row.text);
        m_boxes.last()->setMinimumWidth(76);
        connect(m_boxes.last(), &QCheckBox::toggled, this, [this] { on_modifiers_changed(); });
    }
    m_key->setReadOnly(true);
    m_key->setAlignment(Qt::AlignCenter);
    m_key->setFixedSize(130, 32);
    m_content->setFocusProxy(m_key);
    add_row({make_widget<QLabel>("lb_text1", text_enter_it, ":")});
    add_row({m_boxes[0], m_boxes[1], m_boxes[2], m_boxes[3]});
    add_row({m_key, make_widget<QLabel>("lb_text2", text_single_key)});
    capture_keys([this](quint8 usage) {
        if (!is_ticked(usage))
            set_key(usage);
    });
}

int assign_hotkey_fm_c::exec(hotkey_data_t *record, int code, int most_modifiers)
{
    constexpr int text_info_title = 647, text_info = 76;
    if (!record)
        return 0;
    m_most_modifiers = most_modifiers;
    set_key(0);
    for (int index = 0; index < m_boxes.size(); ++index)
        m_boxes[index]->setChecked(record->modifiers & modifier_rows[index].flag);
    const int answer = ask(text_title, text_info_title, text_info, [this] { return modifiers() || m_usage; });
    if (answer == 1)
        *record = {quint8(code), modifiers(), m_usage};
    return answer;
}

QString assign_hotkey_fm_c::shortcut_text()
{
    return get_hotkey_text(modifiers(), m_usage);
}

quint8 assign_hotkey_fm_c::modifiers() const
{
    quint8 flags = 0;
    for (int index = 0; index < m_boxes.size(); ++index)
        if (m_boxes[index]->isChecked())
            flags |= modifier_rows[index].flag;
    return flags;
}

bool assign_hotkey_fm_c::is_ticked(quint8 usage) const
{
    return std::ranges::any_of(modifier_rows, [&](const auto &row) {
        return modifiers() & row.flag && (usage == row.left_key || usage == row.left_key + 4);
    });
}

void assign_hotkey_fm_c::set_key(quint8 usage)
{
    m_usage = usage;
    m_key->setText(get_usage_key_name(usage));
}

void assign_hotkey_fm_c::on_modifiers_changed()
{
    const bool has_room = std::ranges::count_if(m_boxes, &QCheckBox::isChecked) < m_most_modifiers;
    for (QCheckBox *box : qAsConst(m_boxes))
        box->setEnabled(has_room || box->isChecked());
    if (is_ticked(m_usage))
        set_key(0);
}
