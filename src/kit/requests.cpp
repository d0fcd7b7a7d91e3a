#include "kit/requests.h"

#include "foundation/ui_text.h"
#include "kit/host.h"
#include "ui_media_select.h"
#include "ui_request.h"
#include "ui_website.h"

#include <QUrl>

// Builds the designer form that the frame will hold.
template <class Form> static QWidget *make_content(Form &form, QWidget *frame)
{
    auto *content = new QWidget(frame);
    content->hide();
    form.setupUi(content);
    return content;
}

request_fm_c::request_fm_c()
{
    Ui::request_fm_c form;
    m_content = make_content(form, this);
    m_title = form.lb_title;
    m_comment = form.lb_comment;
    attach_to_host(this);
}

int request_fm_c::request(const QString &popup_title, const QString &info_title, const QString &info_text,
    const QString &title, const QString &comment, bool hide_cancel)
{
    m_title->setText(title);
    m_comment->setText(comment);
    constexpr int widest_line = 580; // that the form has room for
    m_comment->setWordWrap(false);
    const bool is_long = m_comment->sizeHint().width() > widest_line;
    m_comment->setWordWrap(is_long);
    m_comment->setMinimumSize(
        is_long ? QSize(widest_line, m_comment->heightForWidth(widest_line)) : QSize(0, 0));
    set_info(info_title, info_text);
    set_buttons(true, !hide_cancel);
    return popup_frame::run(m_content, popup_title);
}

website_fm_c::website_fm_c()
{
    Ui::website_fm_c form;
    m_content = make_content(form, this);
    m_address = form.edit_web;
    m_content->setFocusProxy(m_address);
    attach_to_host(this);
}

void website_fm_c::retranslate()
{
    if (m_address)
        m_address->clear();
}

int website_fm_c::run()
{
    constexpr int title = 757;
    return popup_frame::run(m_content, get_ui_text(title), [this] { return QUrl(url()).isValid(); });
}

QString website_fm_c::url()
{
    return m_address->text();
}

MediaSelectDialog::MediaSelectDialog()
{
    Ui::MediaSelectDialog form;
    m_content = make_content(form, this);
    m_chooser = form.pushButton;

    m_players.init(m_chooser, this);
    int player = 0;
    for (const char *name : {"Windows Media player", "iTunes", "VLC Media player", "Winamp"})
        m_players.add_item(name, {}, {}, player++, 0);
    attach_to_host(this);
}

int MediaSelectDialog::select_player(int current)
{
    m_selected = current;
    m_players.set_current_item(current);
    if (const QString name = m_players.item_text(current); !name.isEmpty())
        m_chooser->setText(name);
    constexpr int title = 5230;
    return run(m_content, get_ui_text(title));
}
