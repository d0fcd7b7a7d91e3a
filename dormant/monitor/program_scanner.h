#pragma once

#include "dormant/monitor/game_list.h"
#include "foundation/interface.h"

#include <QObject>

class program_scanner_client_i : public interface_i
{
public:
    virtual void on_scan_progress(int position) = 0; // among the Steam apps, from 1
    virtual void on_scan_finished() = 0;
    virtual void on_scan_stopped() = 0;
};

// Finds installed games: those of known launchers and stores in the user's Wine folder, and the apps of
// Steam, of which a web service says whether they are games.
class program_scanner_tool_c final : public QObject
{
public:
    explicit program_scanner_tool_c(program_scanner_client_i *client)
        : m_client(client)
    {
    }

    // New games join the first list; what the second holds is known already. Returns before the end.
    void scan(game_list *games, game_list *extra_games);
    void stop_scan() { m_stop_requested = true; }

private:
    void scan_disk();
    void add_game(const QString &name, const QString &path);
    void ask_about_app(int position);
    void read_answer(int app);
    void finish();
    game_list known_games() const { return *m_games + *m_extra_games; }
    int new_game_id() const;

    program_scanner_client_i *const m_client;
    game_list *m_games = nullptr;
    game_list *m_extra_games = nullptr;
    QList<int> m_steam_apps;
    int m_first_new_app = 0; // in m_games
    bool m_stop_requested = false;
};
