#include "utility/key_assignment/editor_dialog.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/style.h"
#include "utility/function_controls/control_panel.h"

editor_dialog::editor_dialog(const char *name, int heading)
    : m_content(new QWidget(this))
    , m_rows(new QVBoxLayout(m_content))
{
    setObjectName(name);
    m_rows->setContentsMargins(28, 20, 28, 24);
    m_rows->setSpacing(16);
    m_rows->addStrut(500);
    auto *title = make_widget<QLabel>("lb_title", heading);
    title->setProperty("font_role", "EurostileHea 14");
    set_look(title, "caption");
    m_rows->addWidget(title);
}

void editor_dialog::add_row(std::initializer_list<QWidget *> widgets)
{
    auto *row = new QHBoxLayout;
    m_rows->addLayout(row);
    row->setSpacing(12);
    row->addStretch();
    for (QWidget *widget : widgets) {
        widget->setProperty("font_role", "EurostileHea 13");
        row->addWidget(widget);
    }
    row->addStretch();
}

void editor_dialog::add_note(int text)
{
    auto *note = make_widget<QLabel>("lb_text", text);
    note->setProperty("font_role", "EurostileHea 13");
    note->setWordWrap(true);
    note->setFixedWidth(500);
    set_look(note, "hint");
    m_rows->addWidget(note);
}

void editor_dialog::capture_keys(const std::function<void(quint8 usage)> &on_pressed)
{
    m_capture.emplace();
    connect(&*m_capture, &key_capture::failed, [] { qDebug("Hook failed"); });
    connect(&*m_capture, &key_capture::captured, [on_pressed](const captured_key &key) {
        if (key.pressed)
            on_pressed(key.usage);
    });
}

void editor_dialog::showEvent(QShowEvent *event)
{
    popup_frame::showEvent(event);
    if (m_capture)
        m_capture->start(windowHandle());
}

int editor_dialog::ask(int title, int info_title, int info, std::function<bool()> may_accept)
{
    attach_to_host(this); // now that all rows are there
    if (auto *heading = m_content->findChild<QLabel *>("lb_title"); heading->text() == get_ui_text(title))
        heading->hide(); // the frame says it already
    if (info)
        set_info(get_ui_text(info_title), get_ui_text(info));
    return run(m_content, get_ui_text(title), std::move(may_accept));
}
