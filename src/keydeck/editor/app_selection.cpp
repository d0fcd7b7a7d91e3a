#include "keydeck/editor/app_selection.h"

#include "foundation/ui_text.h"
#include "kit/colours.h"
#include "kit/host.h"
#include "kit/list_button.h"
#include "kit/style.h"

#include <QBoxLayout>
#include <QLabel>

namespace
{
bool wants_linking(int state)
{
    return state == app_unlinked || state == app_lacks_redirect || state == app_denied || state == app_silent;
}

QString link_text(int state)
{
    const QString text = state == app_linked ? get_ui_text(548).toLower()
        : state == app_connecting            ? get_ui_text(1009)
        : wants_linking(state)               ? get_ui_text(1034)
        : state == app_locked_away           ? get_ui_text(5522)
                                             : QString();
    return text.isEmpty() ? text : '[' + text + ']';
}

QString icon_of(third_party_app_function_i *app)
{
    return ":/graphics/app_icons/" + app->get_name().replace(' ', '_')
        + (app->is_installed() ? "" : "_not_available") + ".png";
}

QVector<list_button::entry> entries_of(const QList<third_party_app_function_i *> &apps)
{
    QVector<list_button::entry> entries;
    for (third_party_app_function_i *app : apps)
        entries.append({app->get_app_id(), 0, app->get_name(), icon_of(app)});
    return entries;
}
} // namespace

app_selection_fm_c::app_selection_fm_c(keydeck_mgr_i &manager, smart_function &function)
    : m_manager(manager)
    , m_function(function)
    , m_apps(manager.get_apps_for_function(function.get_func_id()))
    , m_caption(new QLabel)
    , m_icon(new QLabel)
    , m_choice(new list_button("btn_app", entries_of(m_apps)))
    , m_link(new QPushButton)
    , m_warning(new QLabel)
    , m_description(new QLabel)
{
    setObjectName("app_selection_fm_c");
    m_caption->setProperty("font_role", "EurostileHea 14");
    m_choice->setFixedWidth(170);
    m_link->setObjectName("btn_link");
    m_link->setCursor(Qt::PointingHandCursor);
    m_link->setStyleSheet("color: " + colour::accent.name());
    set_look(m_link, "flat");
    m_warning->setPixmap(QPixmap(":/graphics/Warning_Icon_small.png"));
    m_description->setObjectName("lb_description");
    m_description->setProperty("font_role", "EurostileHea 12");
    m_description->setWordWrap(true);
    m_description->setOpenExternalLinks(true);
    set_look(m_description, "hint");

    auto *line = new QHBoxLayout;
    line->setSpacing(10);
    for (QWidget *widget : std::initializer_list<QWidget *>{m_icon, m_choice, m_link, m_warning})
        line->addWidget(widget);
    line->addStretch();
    auto *lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(10);
    lines->addWidget(m_caption);
    lines->addLayout(line);
    lines->addWidget(m_description);

    for (third_party_app_function_i *app : m_apps)
        attach_listener_to(app, static_cast<listener_i *>(this));
    connect(m_choice, &list_button::chosen, this, [this](int app) {
        m_function.edit({m_function.settings().levels, app});
    });
    connect(m_link, &QPushButton::clicked, this, &app_selection_fm_c::open_setup);
    connect(&function, &smart_function::settings_changed, this, &app_selection_fm_c::show_app);
    attach_to_host(this);
    show_app();
}

app_selection_fm_c::~app_selection_fm_c()
{
    for (third_party_app_function_i *app : m_apps)
        detach_listener_from(app, static_cast<listener_i *>(this));
}

void app_selection_fm_c::show_app()
{
    third_party_app_function_i *app = m_manager.find_app(m_function.settings().app);
    m_caption->setText(get_ui_text(1052).toUpper() + ':');
    m_choice->show_entry(m_function.settings().app);
    m_icon->setPixmap(app ? QPixmap(icon_of(app)) : QPixmap());
    m_link->setText(app ? link_text(app->get_state()) : QString());
    m_warning->setVisible(app && app->get_state() != app_linked);
    m_description->setText(app ? app->get_description() : QString());
}

void app_selection_fm_c::open_setup()
{
    third_party_app_function_i *app = m_manager.find_app(m_function.settings().app);
    if (app && app->get_state() == app_locked_away)
        return app->start_authorize_procedure();
    if (!app || (app->get_state() != app_linked && !wants_linking(app->get_state())))
        return;
    const QPointer alive(this);
    app->show_setup_dialog(app->get_state() == app_linked ? 1 : 0);
    if (alive)
        show_app();
}
