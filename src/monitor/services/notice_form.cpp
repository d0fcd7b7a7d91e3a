#include "monitor/services/notice_form.h"

#include "kit/style.h"
#include "kit/windows.h"

#include <QBoxLayout>

static QLabel *make_label(const char *name, const char *look)
{
    auto *label = new QLabel;
    label->setObjectName(name);
    label->setAlignment(Qt::AlignTop | Qt::AlignHCenter);
    label->setWordWrap(true);
    label->setProperty("font_role", "EurostileHea 14");
    set_look(label, look);
    return label;
}

notice_form::notice_form(const char *name)
    : m_content(new QWidget(this))
    , m_title(make_label("lb_title", "caption"))
    , m_comment(make_label("lb_comment", ""))
    , m_buttons(new QHBoxLayout)
{
    m_content->setObjectName(name);
    auto *rows = new QVBoxLayout(m_content);
    rows->setContentsMargins(32, 24, 32, 32);
    rows->setSpacing(20);
    rows->addStretch();
    rows->addWidget(m_title);
    rows->addWidget(m_comment);
    rows->addLayout(m_buttons);
    rows->addStretch();
    set_buttons(false, false);
    set_popup_size(645, 391);
    keep_above(this);
}

QString notice_form::translated(const char *english) const
{
    return QCoreApplication::translate(m_content->objectName().toLatin1(), english);
}

QPushButton *notice_form::add_button(const char *name, const char *caption)
{
    auto *button = new QPushButton(translated(caption));
    button->setObjectName(name);
    button->setMinimumSize(120, 24);
    button->setProperty("font_role", "EurostileHea 14");
    set_look(button, "action");
    m_buttons->addWidget(button, 0, Qt::AlignCenter);
    return button;
}

void notice_form::set_texts(const QString &title, const QString &comment)
{
    m_title->setText(title);
    m_title->setVisible(title != windowTitle()); // the frame says that one already
    m_comment->setText(comment);
}

void notice_form::open_notice()
{
    apply_language(detect_language());
    take_content(m_content, m_title->text());
    m_title->hide();
    show();
}
