#include "utility/function_controls/control_box.h"

#include "kit/eliding.h"
#include "kit/host.h"
#include "kit/info_panel.h"
#include "kit/place.h"

#include <QCheckBox>
#include <QEvent>
#include <QLabel>
#include <QLayout>
#include <QMouseEvent>
#include <QPushButton>

template <class Widget> static Widget *make_part(QWidget *parent, const char *name, int width, int height)
{
    auto *widget = new Widget(parent);
    widget->setObjectName(name);
    widget->setFixedSize(width, height);
    return widget;
}

ctrl_funcs_box_fm_c::ctrl_funcs_box_fm_c()
    : m_content(new QWidget)
    , m_icon(make_part<QWidget>(this, "wg_icon", 67, 67))
    , m_slash(make_part<QWidget>(this, "wg_slash", 16, 16))
    , m_title(new elide_label_c(this))
    , m_info_place(make_part<QWidget>(this, "wg_info", 10, 16))
    , m_favorite(make_part<QCheckBox>(this, "cb_favorite", 15, 16))
    , m_reset(make_part<QPushButton>(this, "btn_reset", 15, 16))
    , m_info(new info_fm_c)
{
    setObjectName("ctrl_funcs_box_fm_c");
    setAttribute(Qt::WA_TranslucentBackground);

    auto *surface = new QWidget;
    surface->setObjectName("wg_ctrl_box");
    surface->setProperty("look", "panel");
    m_content->setObjectName("wg_content");
    fill_place(surface, m_content);
    surface->layout()->setContentsMargins(frame, frame, frame, frame);
    fill_place(this, surface);
    surface->lower();

    m_title->setObjectName("lb_func_name");
    m_title->setProperty("look", "title");
    m_title->setProperty("font_role", "EurostileHea 15 scaled");
    m_title->setProperty("elide_mode", Qt::ElideRight);

    const QString icon = ":/graphics/controls/Info-Icon_%1.png";
    m_info->setMinimumSize(0, 0);
    m_info->set_icon(icon.arg("normal"), icon.arg("over_active"));
    m_info->attach_to(m_info_place);

    m_icon->installEventFilter(this);
    connect(m_reset, &QPushButton::clicked, [this] { ask_for_reset(); });
    connect(m_favorite, &QCheckBox::clicked, [this](bool favorite) {
        if (m_control)
            m_control->set_favorite(favorite);
    });
    attach_to_host(this);
}

void *ctrl_funcs_box_fm_c::query_interface(const guid &id)
{
    void *face = find_interface<ctrl_funcs_box_fm_i, reset_to_default_fm_client_i>(this, id);
    return face ? face : form_base_c::query_interface(id);
}

void ctrl_funcs_box_fm_c::set_icon(const QString &path)
{
    m_icon->setStyleSheet("border-image: url(" + path + ");");
}

void ctrl_funcs_box_fm_c::set_title(const QString &text)
{
    m_title->setText(text);
    m_title->setToolTip(text);
}

void ctrl_funcs_box_fm_c::set_info(const QString &title, const QString &text)
{
    m_info->set_title(title);
    m_info->set_text(text);
}

void ctrl_funcs_box_fm_c::set_favorite(bool favorite)
{
    m_favorite->setChecked(favorite);
}

void ctrl_funcs_box_fm_c::set_info_visible(bool visible)
{
    m_info_place->setVisible(visible);
    place_header();
}

void ctrl_funcs_box_fm_c::set_reset_visible(bool visible)
{
    m_reset->setVisible(visible);
    place_header();
}

void ctrl_funcs_box_fm_c::set_favorite_visible(bool visible)
{
    m_favorite->setVisible(visible);
    place_header();
}

void ctrl_funcs_box_fm_c::place(QWidget *parent, QWidget *panel)
{
    if (panel)
        fill_place(m_content, panel);
    fill_place(parent, this);
    show();
}

void ctrl_funcs_box_fm_c::ask_for_reset()
{
    if (!m_question)
        m_question = std::make_unique<reset_to_default_fm_c>();
    m_question->show_reset_panel(m_reset, this);
}

void ctrl_funcs_box_fm_c::on_reset_answer(int answer)
{
    if (answer != 1 || !m_control)
        return;
    auto *client = m_reset_client ? m_reset_client : query<ctrl_funcs_box_fm_client_i>(m_control);
    if (client)
        client->request_reset();
}

// A click on the icon belongs to the control, if it wants it.
bool ctrl_funcs_box_fm_c::eventFilter(QObject *object, QEvent *event)
{
    if (object != m_icon || event->type() != QEvent::MouseButtonRelease
        || static_cast<QMouseEvent *>(event)->button() != Qt::LeftButton)
        return QWidget::eventFilter(object, event);
    if (auto *client = query<ctrl_funcs_box_fm_event_client_i>(m_control))
        client->on_icon_clicked();
    return true;
}

void ctrl_funcs_box_fm_c::resizeEvent(QResizeEvent *)
{
    place_header();
    m_info->set_max_width(width());
}

void ctrl_funcs_box_fm_c::showEvent(QShowEvent *)
{
    place_header();
}

void ctrl_funcs_box_fm_c::place_header()
{
    m_icon->move(17, 18);
    m_slash->move(101, 19);
    m_title->setGeometry(121, 16, m_content->width() - 181, 20);

    // From the right edge inwards; a hidden button leaves no gap.
    const int places[] = {19, 40, 64};
    int shown = 0;
    for (QWidget *button :
        {m_info_place, static_cast<QWidget *>(m_reset), static_cast<QWidget *>(m_favorite)})
        if (!button->isHidden())
            button->move(width() - places[shown++], 7);
}
