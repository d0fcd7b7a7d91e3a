#include "dormant/monitor/game_list.h"

#include "foundation/product_registry.h"
#include "platform/installed_programs.h"

#include <QDir>
#include <QFileIconProvider>
#include <QIcon>
#include <QSettings>

QString get_game_path()
{
    const QString folder = global_func_c::get_user_data_path() + "game/";
    QDir().mkpath(folder);
    return folder;
}

QString game_item_t::icon_path() const
{
    return get_game_path() + QString::number(id) + ".png";
}

static QIcon icon_of_program(const QString &path)
{
    const QIcon icon = get_menu_icon(path);
    return icon.isNull() ? QFileIconProvider().icon(QFileInfo(path)) : icon;
}

void game_item_t::save_icon_of(const QString &file) const
{
    const QIcon icon = file.endsWith(".ico") ? QIcon(file) : icon_of_program(file);
    icon.pixmap(256).save(icon_path());
}

void load_game_list(game_list *list, const QString &file_name)
{
    const QSettings file(get_game_path() + file_name, QSettings::IniFormat);
    for (const QString &group : file.childGroups()) {
        const auto read = [&](const char *key, const QVariant &missing) {
            return file.value(group + "/" + key, missing);
        };
        bool has_id = false, has_order = false;
        const game_item_t game = {read("ID", -1).toInt(&has_id), read("Order", -1).toInt(&has_order),
            read("Game_Type", 0).toInt(), read("Platform_ID", 0).toInt(), read("IS_DLC", false).toBool(),
            read("Game_Name", "N/A").toString(), read("Game_Path", "N/A").toString(),
            read("Scaned_Name", "N/A").toString()};
        if (has_id && has_order)
            list->append(game);
    }
}

void save_game_list(const game_list *list, const QString &file_name)
{
    QSettings file(get_game_path() + file_name, QSettings::IniFormat);
    file.clear();
    QSet<int> orders;
    for (const game_item_t &game : *list) {
        const QString suffix = orders.contains(game.order) ? QString("_%1").arg(game.id) : QString();
        orders.insert(game.order);
        file.beginGroup(QString::number(game.order) + suffix);
        file.setValue("ID", game.id);
        file.setValue("Game_Name", game.game_name);
        file.setValue("Game_Path", game.game_path);
        file.setValue("Order", game.order);
        file.setValue("Scaned_Name", game.scaned_name);
        file.setValue("Game_Type", game.game_type);
        file.setValue("Platform_ID", game.platform_id);
        file.setValue("IS_DLC", game.is_dlc);
        file.endGroup();
    }
}

void refresh_game_list(game_list *list)
{
    for (const game_item_t &game : game_list(*list)) {
        if (game.game_type == game_item_t::steam_app)
            continue;
        if (!QFile::exists(game.game_path))
            list->removeOne(game);
        else if (!QFile::exists(game.icon_path()))
            game.save_icon_of(game.game_path);
    }
}
