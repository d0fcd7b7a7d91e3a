#include "dormant/monitor/media_players.h"

#include "platform/clock.h"
#include "platform/input.h"
#include "platform/installed_programs.h"
#include "platform/processes.h"

#include <QCoreApplication>

void start_media_player(int player)
{
    static const QMap<int, QString> menu_names = {
        {MP_ITUNES, "iTunes"}, {MP_VLC, "VLC media player"}, {MP_WINAMP, "Winamp"}};
    if (player == MP_DEFAULT_PLAYER) {
        constexpr int hold = 300; // ms
        send_key(media_key::media_player, true);
        call_after(hold, qApp, [] { send_key(media_key::media_player, false); });
    }
    if (!menu_names.contains(player))
        return;
    if (const auto program = find_installed_program(menu_names[player]); program && !program->path.isEmpty())
        start_detached(program->path);
}
