#pragma once

#include <QList>
#include <QString>

// An installed game. Lists and icons lie in the folder "game" of the user's data.
struct game_item_t {
    enum type { on_disk, steam_app };

    int id = -1; // names its icon
    int order = -1; // -1: not shown
    int game_type = on_disk;
    int platform_id = 0;
    bool is_dlc = false;
    QString game_name;
    QString game_path;
    QString scaned_name; // by which a later scan knows it again

    QString icon_path() const;
    void save_icon_of(const QString &file) const;
    bool operator==(const game_item_t &) const = default;
};
using game_list = QList<game_item_t>;

QString get_game_path(); // created when missing
void load_game_list(game_list *list, const QString &file_name);
void save_game_list(const game_list *list, const QString &file_name);
void refresh_game_list(game_list *list); // drops what has left the disk, and makes missing icons
