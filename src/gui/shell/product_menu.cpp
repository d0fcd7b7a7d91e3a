#include "gui/shell/product_menu.h"

#include "contracts/agent_request.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "gui/settings/firmware_wait.h"
#include "gui/shell/uninstall_question.h"
#include "kit/message_box.h"
#include "persistence/settings.h"
#include "platform/processes.h"
#include "updates/update_list.h"

#include <QFileInfo>
#include <QMenu>

// An installation that is the administrator's changes only with his rights.
static bool lacks_administrator()
{
    if (QFileInfo(global_func_c::get_data_path()).isWritable() || can_run_elevated())
        return false;
    constexpr int notice = 370;
    show_message(get_ui_text(notice), get_ui_text(5540));
    return true;
}

void open_product_menu(int type, QPoint below, QWidget *parent, std::function<void()> on_uninstall)
{
    auto *menu = new QMenu(parent);
    menu->setObjectName("CSet_Product_State");
    menu->setAttribute(Qt::WA_DeleteOnClose);
    QObject::connect(
        menu->addAction(get_ui_text_by_key("Uninstall device")), &QAction::triggered, parent, [=] {
            if (!lacks_administrator() && !must_wait_for_firmware())
                (new uninstall_question(type, parent, on_uninstall))->ask(below);
        });
    menu->popup(below - QPoint(menu->sizeHint().width() / 2, 0));
    menu->setActiveAction(menu->actions().first());
}

void close_product_menu(QWidget *parent)
{
    for (QWidget *child : parent->findChildren<QWidget *>(QString(), Qt::FindDirectChildrenOnly))
        if (child->isWindow())
            child->close();
}

bool uninstall_products(const QVector<int> &types)
{
    agent_request request = {{"uninstall_device_count", types.size()}};
    for (int i = 0; i < types.size(); ++i)
        request[QString("uninstall_device_type%1").arg(i)] = types[i];
    if (!ask_agent(PK_UNINSTALL_MODULES, request))
        return false;

    settings_file updates(get_update_list_path());
    for (const int type : types)
        updates.set_plain_value(global_func_c::get_alias_name(type), {});
    return true;
}
