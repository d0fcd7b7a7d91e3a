#include "kit/popup_frame.h"

#include "kit/host.h"
#include "kit/info_panel.h"
#include "kit/place.h"
#include "kit/windows.h"
#include "ui_popup_frame.h"

#include <QScreen>

popup_frame::popup_frame()
    : m_form(std::make_unique<Ui::popup_frame>())
    , m_info(new info_fm_c)
{
    m_form->setupUi(this);
    make_frameless(this, Qt::Dialog, 8);
    new window_mover(this);
    m_info->attach_to(m_form->wg_info);
    connect(m_form->btn_ok, &QPushButton::clicked, this, [this] {
        if (!m_may_accept || m_may_accept())
            accept();
    });
    for (const QPushButton *button : {m_form->btn_close, m_form->btn_cancel})
        connect(button, &QPushButton::clicked, this, &QDialog::reject);
    set_info({}, {});
    connect( // queued: Qt first gives the screen its new size
        screen(), &QScreen::logicalDotsPerInchChanged, this, &popup_frame::fit_screen, Qt::QueuedConnection);
    attach_to_host(this);
}

popup_frame::~popup_frame() = default;

void popup_frame::set_info(const QString &title, const QString &text)
{
    m_info->set_title(title);
    m_info->set_text(text);
    m_form->wg_info->setVisible(!title.isEmpty() || !text.isEmpty());
}

void popup_frame::set_buttons(bool ok, bool cancel)
{
    m_form->btn_ok->setVisible(ok);
    m_form->btn_cancel->setVisible(cancel);
}

void popup_frame::set_buttons_enabled(bool enabled)
{
    m_form->wg_buttons->setEnabled(enabled);
    m_form->btn_close->setEnabled(enabled);
}

void popup_frame::set_popup_size(int width, int height)
{
    setFixedSize(width, height);
    m_has_size = true;
}

// Forms are drawn at the size they want; other widgets know what they need.
static QSize get_wanted_size(const QWidget *content)
{
    return content->testAttribute(Qt::WA_Resized) ? content->size() : content->sizeHint().expandedTo({0, 0});
}

void popup_frame::take_content(QWidget *content, const QString &title)
{
    m_form->lb_head->setText(title);
    setWindowTitle(title);
    if (!m_has_size)
        m_form->wg_content->setMinimumSize(get_wanted_size(content));
    fill_place(m_form->wg_content, content);
    if (content->focusProxy()) // where the user begins
        content->setFocus();
    fit_screen();
    adjustSize();
    place_over_main_window(this);
}

// The buttons stay within reach: the content gets less room than it wants.
void popup_frame::fit_screen()
{
    layout()->activate();
    const QSize surplus = (layout()->totalMinimumSize() - get_popup_room().size()).expandedTo({0, 0});
    m_form->wg_content->setMinimumSize(m_form->wg_content->minimumSize() - surplus);
    m_form->wg_contain->updateGeometry(); // a hidden window does not hear of changes further inside
    layout()->activate();
}

int popup_frame::run(QWidget *content, const QString &title, std::function<bool()> may_accept)
{
    if (!content)
        return -1;
    m_may_accept = std::move(may_accept);
    take_content(content, title);
    return QDialog::exec(); // components have an operation of this name
}
