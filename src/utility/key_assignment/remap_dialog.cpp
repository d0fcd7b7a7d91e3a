#include "utility/key_assignment/remap_dialog.h"

#include "kit/style.h"
#include "platform/keys.h"
#include "utility/function_controls/control_panel.h"

static constexpr int text_title = 639, text_press_a_key = 640;

remap_dialog::remap_dialog(quint8 usage, const QString &name)
    : editor_dialog("CRemap_Key", text_title)
    , m_usage(usage)
{
    auto *picture = make_widget<QLabel>("lb_head");
    picture->setPixmap(QPixmap(":/graphics/key_assignment/select_key/remap.png"));
    auto *key = make_widget<QLabel>("lb_key");
    key->setTextFormat(Qt::PlainText);
    key->setText(name);
    key->setAlignment(Qt::AlignCenter);
    key->setMinimumSize(160, 32);
    set_look(key, "content");
    add_row({picture});
    add_row({make_widget<QLabel>("lb_description", text_press_a_key)});
    add_row({key});
    capture_keys([this, key](quint8 pressed) {
        m_usage = pressed;
        key->setText(get_usage_key_name(pressed));
    });
}

int remap_dialog::ask()
{
    return editor_dialog::ask(text_title, 0, 0);
}
