#include "dormant/monitor/program_scanner.h"

#include <QtTest>

class program_scanner_test : public QObject, public program_scanner_client_i
{
    Q_OBJECT
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_scan_progress(int) override { }
    void on_scan_finished() override { ++m_scans; }
    void on_scan_stopped() override { }
    int m_scans = 0;

private slots:
    void games_are_found_once_and_dropped_when_they_are_gone()
    {
        QDir store(QDir::homePath() + "/.wine/drive_c/Program Files (x86)/Ubisoft");
        QVERIFY(store.mkpath("Ubisoft Game Launcher") && store.mkpath("Racer") && store.mkpath("Chess"));
        program_scanner_tool_c scanner(this);
        game_list games, others;
        scanner.scan(&games, &others);
        scanner.scan(&games, &others);
        QCOMPARE(m_scans, 2);
        QCOMPARE(games.size(), 2);
        QVERIFY(games[0].id != games[1].id);
        QVERIFY(store.rmdir("Chess"));
        scanner.scan(&games, &others);
        QCOMPARE(games.size(), 1);
        QCOMPARE(games[0].game_name, "Racer");
    }

    void apps_without_a_place_in_the_list_all_survive_saving()
    {
        const game_list saved = {
            {.id = 3, .game_type = 1, .platform_id = 70, .is_dlc = true, .game_name = "A"},
            {.id = 4, .game_name = "B"}};
        save_game_list(&saved, "games.ini");
        QSettings(get_game_path() + "games.ini", QSettings::IniFormat).setValue("5/ID", "abc");
        game_list loaded;
        load_game_list(&loaded, "games.ini");
        QCOMPARE(loaded, saved);
    }
};

QTEST_MAIN(program_scanner_test)
#include "program_scanner_test.moc"
