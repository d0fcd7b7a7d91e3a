#include "gui/profiles_settings/authorize_bubble.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/smart_keys.h"
#include "foundation/ui_text.h"
#include "kit/clickable_label.h"
#include "kit/colours.h"
#include "kit/host.h"
#include "kit/windows.h"

#include <QGridLayout>

static keydeck_mgr_i *get_keydeck_mgr()
{
    auto *owner = query<keydeck_mgr_owner_i>(get_host());
    return owner ? owner->keydeck_mgr() : nullptr;
}

static QList<third_party_app_function_i *> get_waiting_apps()
{
    constexpr int waits_for_user = 2;
    QList<third_party_app_function_i *> waiting;
    keydeck_mgr_i *manager = get_keydeck_mgr();
    for (int i = 0; manager && i < manager->get_app_count(); ++i)
        if (auto *app = manager->get_app(i); app && app->get_state() == waits_for_user)
            waiting += app;
    return waiting;
}

keydeck_authorize_fm_c::keydeck_authorize_fm_c(QWidget *parent)
    : callout(top, 41, parent)
{
    setObjectName("keydeck_authorize_fm_c");
    make_frameless(this, Qt::Tool);
    auto *rows = new QGridLayout(this);
    rows->setContentsMargins(6, 4, 6, 4);
    rows->setHorizontalSpacing(8);
    rows->setVerticalSpacing(2);
}

bool keydeck_authorize_fm_c::has_apps_to_authorize()
{
    return !get_waiting_apps().isEmpty();
}

void keydeck_authorize_fm_c::show_popup(int x, int y)
{
    build_rows();
    attach_to_host(this); // fonts
    adjustSize();
    point_at({x - 5, y + 30});
    show();
    activateWindow();
}

void keydeck_authorize_fm_c::build_rows()
{
    const auto apps = get_waiting_apps();
    if (apps.isEmpty())
        return;
    for (QLabel *old : findChildren<QLabel *>())
        delete old;
    for (third_party_app_function_i *app : apps)
        add_row(app);
}

static void set_up_label(QLabel *label)
{
    label->setProperty("font_role", "EurostileHea 12");
    label->setProperty("look", "hint");
}

void keydeck_authorize_fm_c::add_row(third_party_app_function_i *app)
{
    const QString name = app->get_name();
    auto *icon = new QLabel;
    icon->setPixmap(QPixmap(":/graphics/keydeck/app_icons/" + QString(name).replace(' ', '_') + ".png"));
    icon->setFixedSize(26, 26);
    icon->setAlignment(Qt::AlignCenter);

    auto *label = new QLabel(name);
    set_up_label(label);
    auto *link = new clickable_label_c(nullptr);
    set_up_label(link);
    link->setText(QString("%1 <span style=\"text-decoration: underline; color:%3;\">%2</span>")
                      .arg(get_ui_text(1011), get_ui_text(1010), colour::accent.name()));
    connect(link, &clickable_label_c::clicked, this, [id = app->get_app_id()] {
        keydeck_mgr_i *manager = get_keydeck_mgr();
        if (auto *waiting = manager ? manager->find_app(id) : nullptr)
            waiting->start_authorize_procedure();
    });

    auto *rows = static_cast<QGridLayout *>(layout());
    const int row = rows->rowCount();
    rows->addWidget(icon, row, 0);
    rows->addWidget(label, row, 1);
    rows->addWidget(link, row + 1, 0, 1, 2);
}

bool keydeck_authorize_fm_c::event(QEvent *event)
{
    if (event->type() == QEvent::WindowDeactivate)
        close();
    return callout::event(event);
}
