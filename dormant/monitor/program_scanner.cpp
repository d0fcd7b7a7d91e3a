#include "dormant/monitor/program_scanner.h"

#include "dormant/foundation/small_helpers.h"
#include "foundation/log.h"
#include "foundation/system_helpers.h"
#include "platform/network.h"

#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>
#include <QSettings>

namespace
{
const struct {
    const char *game; // null for a store, in whose folder each game has its own
    QStringList paths; // the first that exists counts
} places[] = {
    {"League of Legends",
        {"Program Files (x86)/GarenaLoLTW/LoLTWLauncher.exe", "Riot Games/League of Legends/lol.launcher.exe",
            "Program Files/腾讯游戏/英雄联盟/TCLS/Client.exe"}},
    {nullptr, {"Program Files (x86)/Origin Games"}},
    {"StarCraft II", {"Program Files (x86)/StarCraft II/StarCraft II Launcher.exe"}},
    {"Diablo III", {"Program Files (x86)/Diablo III/Diablo III Launcher.exe"}},
    {"Heroes of the Storm", {"Program Files (x86)/Heroes of the Storm/Heroes of the Storm Launcher.exe"}},
    {"Overwatch", {"Program Files (x86)/Overwatch/Overwatch Launcher.exe"}},
    {nullptr, {"Program Files (x86)/Ubisoft"}},
};
constexpr char game_service[] = "https://games.brisvane.example/info?apps=%1&prettyprint=1";

QString get_steam_path()
{
    return QDir::homePath() + "/.steam/steam";
}

QString get_answer_path()
{
    return get_game_path() + "steam_web_page.txt";
}

QList<int> read_steam_apps()
{
    QList<int> apps;
    for (const QString &file : QDir(get_steam_path() + "/steamapps").entryList({"appmanifest_*.acf"}))
        apps.append(get_section_between(file, "_", ".").toInt());
    return apps;
}

// An answer to an earlier question must not be taken for the next one.
void instruct_loader(const QString &url)
{
    QFile::remove(get_answer_path());
    QSettings loader("Vexlor", "PLEXA_Downloader");
    loader.setValue("url", url);
    loader.setValue("dest_file", url.isEmpty() ? QString("") : get_answer_path());
}
} // namespace

void program_scanner_tool_c::scan(game_list *games, game_list *extra_games)
{
    m_games = games;
    m_extra_games = extra_games;
    m_stop_requested = false;
    scan_disk();
    m_first_new_app = games->size();
    m_steam_apps = is_internet_connected() ? read_steam_apps() : QList<int>();
    ask_about_app(0);
}

void program_scanner_tool_c::scan_disk()
{
    const QDir drive(QDir::homePath() + "/.wine/drive_c");
    for (const auto &[game, paths] : places) {
        const auto found =
            std::ranges::find_if(paths, [&](const QString &path) { return drive.exists(path); });
        if (found == paths.end())
            continue;
        const QString path = drive.filePath(*found);
        if (game)
            add_game(game, path);
        else
            for (const QFileInfo &folder : QDir(path).entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot))
                if (folder.fileName() != "Ubisoft Game Launcher")
                    add_game(folder.fileName(), folder.filePath());
    }
}

void program_scanner_tool_c::add_game(const QString &name, const QString &path)
{
    if (std::ranges::count(known_games(), path, &game_item_t::scaned_name) == 0)
        m_games->append({.id = new_game_id(),
            .order = m_games->size(),
            .game_name = name,
            .game_path = path,
            .scaned_name = path});
}

int program_scanner_tool_c::new_game_id() const
{
    const game_list known = known_games();
    int id = 0;
    while (std::ranges::count(known, id, &game_item_t::id) > 0)
        ++id;
    return id;
}

void program_scanner_tool_c::ask_about_app(int position)
{
    const game_list known = known_games();
    while (position < m_steam_apps.size()
        && std::ranges::count(known, m_steam_apps[position], &game_item_t::platform_id))
        ++position;
    if (position == m_steam_apps.size() || m_stop_requested)
        return finish();

    instruct_loader(QString(game_service).arg(m_steam_apps[position]));
    run_program(get_app_dir() + native_file_name("web_loader/web_engine.exe"), {}, 30000, this,
        [=, this](const program_result &) {
            if (m_client)
                m_client->on_scan_progress(position + 1);
            read_answer(m_steam_apps[position]);
            ask_about_app(position + 1);
        });
}

void program_scanner_tool_c::read_answer(int app)
{
    QFile file(get_answer_path());
    if (!file.open(QFile::ReadOnly))
        return write_log("scan game file: dest file not exist, " + file.fileName());
    QJsonParseError error;
    const QJsonDocument answer = QJsonDocument::fromJson(file.readAll(), &error);
    if (error.error)
        return write_log("scan game file: web page json error, " + error.errorString());
    if (answer["success"].toVariant().toString() != "1")
        return;

    const QJsonValue about = answer["apps"][QString::number(app)]["common"];
    const QString name = about["name"].toString();
    const bool is_game = about["type"].toString().toLower() == "game";
    m_games->append({new_game_id(), is_game ? m_games->size() : -1, game_item_t::steam_app, app, !is_game,
        name, get_steam_path(), name});
    const QString icon =
        QFileInfo(about["clienticon"].toString()).fileName(); // never a way out of the folder
    if (is_game)
        m_games->last().save_icon_of(get_steam_path() + "/steam/games/" + icon + ".ico");
}

void program_scanner_tool_c::finish()
{
    if (!m_steam_apps.isEmpty())
        instruct_loader("");
    if (m_stop_requested) {
        for (const game_item_t &app : m_games->mid(m_first_new_app))
            QFile::remove(app.icon_path());
    } else {
        refresh_game_list(m_games);
        refresh_game_list(m_extra_games);
    }
    if (m_client)
        m_stop_requested ? m_client->on_scan_stopped() : m_client->on_scan_finished();
}
