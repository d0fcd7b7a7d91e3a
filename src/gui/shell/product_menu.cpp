#include "gui/shell/product_menu.h"

#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "foundation/ui_text.h"
#include "gui/shell/uninstall_question.h"
#include "persistence/settings.h"

#include <QFile>
#include <QMenu>
#include <QSettings>

void open_product_menu(int type, QPoint below, QWidget *parent, std::function<void()> on_uninstall)
{
    auto *menu = new QMenu(parent);
    menu->setObjectName("CSet_Product_State");
    menu->setAttribute(Qt::WA_DeleteOnClose);
    QObject::connect(menu->addAction(get_ui_text_by_key("Uninstall device")), &QAction::triggered, parent,
        [=] { (new uninstall_question(type, parent, on_uninstall))->ask(below); });
    menu->popup(below - QPoint(menu->sizeHint().width() / 2, 0));
    menu->setActiveAction(menu->actions().first());
}

// The agent takes the numbers of products, never folders, and looks up itself what belongs to them.
static void write_request(const QVector<int> &types)
{
    QSettings request(get_public_ini_path(), QSettings::IniFormat);
    request.setValue("privagent_kind", 0);
    request.setValue("uninstall_device_count", types.size());
    for (int i = 0; i < types.size(); ++i)
        request.setValue(QString("uninstall_device_type%1").arg(i), types[i]);
}

static void forget_updates(const QVector<int> &types)
{
    QSettings updates(global_func_c::get_update_path() + "update.ini", QSettings::IniFormat);
    for (const int type : types)
        updates.remove(global_func_c::get_alias_name(type));
}

static QString get_agent()
{
    return get_app_dir() + "privagent";
}

bool can_uninstall_products()
{
    return QFile::exists(get_agent());
}

void uninstall_products(const QVector<int> &types, QObject *context, std::function<void()> on_done)
{
    write_request(types);
    run_elevated(get_agent(), {}, context, [=](const program_result &result) {
        if (!result.started || result.exit_code != 0)
            return;
        forget_updates(types);
        on_done();
    });
}
