#include "dormant/monitor/game_state_effect.h"
#include "dormant/monitor/smart_lights.h"
#include "dormant/monitor/zirco_link.h"
#include "foundation/component_registry.h"
#include "platform/clock.h"

#include <QNetworkDatagram>
#include <QtTest>

// A game, smart lights and another lighting program, each played on this computer.
class outside_lighting_test : public QObject
{
    Q_OBJECT
private slots:
    void the_hero_of_a_game_shows_on_the_keys()
    {
        QVERIFY(component_ptr<effect_painter>(query<effect_painter>(create_dota_2_effect())));
        dota_2_effect_c effect(0);
        zone_grid keys(25, QVector<lighting_effect_t>(6));
        keys[3][4].enabled = 0;
        effect.start({.keys = keys});
        QTcpSocket game;
        game.connectToHost(QHostAddress::LocalHost, effect.endpoint().port());
        const auto post = [&game](const QByteArray &request) {
            game.write(request);
            return QTest::qWaitFor([&game] { return game.bytesAvailable() >= 116; }, 20000)
                && game.readAll().startsWith("HTTP/1.1 200 OK\r\n");
        };

        QVERIFY(post("no document"));
        QVERIFY(post("POST / HTTP/1.1\r\nHost: here\r\n\r\n"
                     R"({"hero": {"health": 800, "health_percent": "45", "mana_percent": 100}, "abilities": {
                        "ability0": {"ability_active": false}, "ability1": {"ability_active": true, "cooldown": 3},
                        "ability2": {"ability_active": true, "name": "seasonal_snow"},
                        "ability3": {"ability_active": 1, "passive": true}, "ability2000000000": {}, "ability-1": {},
                        "ability6": {"ability_active": true, "ultimate": true}},
                        "items": {"slot0": {"name": "empty"}, "slot1": {"name": "boots"}, "stash0": {}, "7": {}}})"));
        QCOMPARE(draw(effect.next_frame()),
            QStringList(
                {".GGGGGGGGg.............. ", ".BBBBBBBBBBBBBBBB....... ", "..Rw.M.................. ",
                    "........................ ", ".....M.................. ", "........................ "}));

        QVERIFY(post(R"({"hero": {"health": 600}})"));
        for (const char *ground : {"r", "r", "r", "."})
            QCOMPARE(draw(effect.next_frame())[0].left(10), ground + QString("GGGGGGGGg"));

        effect.start({.keys = zone_grid(2, QVector<lighting_effect_t>(3, {.enabled = 0}))});
        QCOMPARE(draw(effect.next_frame()), QStringList({".G", ".B", ".."}));
    }

    void smart_lights_are_found_and_coloured()
    {
        QUdpSocket searched, lamp;
        QTcpServer strip;
        QVERIFY(searched.bind(QHostAddress(QHostAddress::LocalHost))
            && lamp.bind(QHostAddress(QHostAddress::LocalHost)) && strip.listen(QHostAddress::LocalHost));
        yeelighting_c lights({QHostAddress::LocalHost, QHostAddress::LocalHost, searched.localPort(),
            strip.serverPort(), lamp.localPort(), 0});
        lights.set_lamp15_rgb(9, 9, 9); // nobody is there yet
        lights.start_polling();
        QTRY_VERIFY_WITH_TIMEOUT(searched.hasPendingDatagrams(), 20000);
        const QNetworkDatagram search = searched.receiveDatagram();
        QCOMPARE(search.data().size(), 165);
        QVERIFY(search.data().endsWith("ST: wifi_bulb"));

        searched.writeDatagram(
            search.makeReply("Location: yeelight://127.0.0.1:55443\r\nid: 0x1f\r\nmodel: strip6\r\n"));
        searched.writeDatagram(search.makeReply("Location: yeelight://127.0.0.1:55443\r\nmodel: lamp15\r\n"));
        QTRY_VERIFY_WITH_TIMEOUT(lamp.hasPendingDatagrams() && strip.hasPendingConnections(), 20000);
        const QNetworkDatagram request = lamp.receiveDatagram();
        QCOMPARE(request.data(), "{\"id\":1,\"method\":\"udp_sess_new\",\"params\":[]}\r\n");
        for (const char *reply : {R"({"id":2, "params":{"token":"other"}})",
                 R"({"id":1, "params":{"token":"a", "b":"c"}})", R"({"id":1, "params":{"token":"5ec"}})"})
            lamp.writeDatagram(request.makeReply(reply));
        int blue = 0;
        QByteArray command;
        QVERIFY(QTest::qWaitFor(
            [&] {
                lights.set_lamp15_rgb(1, 0, ++blue % 256);
                command = lamp.hasPendingDatagrams() ? lamp.receiveDatagram().data() : "";
                return !command.isEmpty() && !command.contains(R"("token":"")");
            },
            20000));
        QVERIFY(command.startsWith(R"({"id":1,"method":"bg_set_rgb","params":[65)"));
        QVERIFY(command.endsWith(", \"smooth\", 50], \"token\":\"5ec\"}\r\n"));

        QTcpSocket *line = strip.nextPendingConnection();
        set_clock_speed(0.0001);
        lights.set_strip6_rgb(0, 1, 0);
        lights.set_strip6_rgb(0, 2, 0); // too soon
        set_clock_speed(100);
        QByteArray lines;
        QVERIFY(QTest::qWaitFor(
            [&] {
                lights.set_strip6_rgb(0, 3, 0);
                return (lines += line->readAll()).count('\n') == 2;
            },
            20000));
        set_clock_speed(1);
        const QString pattern = "{\"id\":0x1f,\"method\":\"set_rgb\",\"params\":[%1, \"smooth\", 800]}\r\n";
        QCOMPARE(QString(lines), pattern.arg(256) + pattern.arg(768));
    }

    void zirco_is_answered()
    {
        using monitor = zirco_msg_controller_c;
        monitor controller([] { return QVector<quint16>{0x2C50}; });
        program_link zirco("Zirco", "PlexaLighting");
        QList<link_message> heard;
        connect(&zirco, &program_link::received, [&](const link_message &message) { heard << message; });
        QTRY_VERIFY(zirco.is_peer_present());
        controller.request_take_over(5); // it has not introduced itself
        QVERIFY(QTest::qWaitFor(
            [&] {
                return !heard.isEmpty() || !zirco.send({monitor::broadcast, 0, 77});
            },
            20000));

        for (const quint64 request : {0x20102, 0x102, 0x10102, 0x10000})
            zirco.send({monitor::device_control, 0, request});
        const auto controls = [&] {
            QStringList texts;
            for (const link_message &message : heard)
                if (message.number == monitor::device_control)
                    texts << QString("%1:%2").arg(message.code).arg(message.value, 0, 16);
            return texts.join(' ');
        };
        QTRY_COMPARE_WITH_TIMEOUT(controls(), "1:1000102 1:1010102 1:10000", 20000);
        QVERIFY(heard[0].number == monitor::broadcast && heard[0].code == 1);
        QVERIFY(heard[1].code == 0xF0A1 && heard[1].data == "\x50\x2C");
        controller.request_take_over(0);
        controller.request_give_back(0x102);
        QTRY_VERIFY_WITH_TIMEOUT(controls().endsWith("1:10000 0:10102"), 20000);
    }

private:
    static QStringList draw(const zone_grid &frame)
    {
        const QMap<QRgb, char> letters = {{0xFF000000, '.'}, {0xFF00FF00, 'G'}, {0xFF003200, 'g'},
            {0xFF0000FF, 'B'}, {0xFFFF0000, 'R'}, {0xFF800000, 'r'}, {0xFFFF00FF, 'M'}, {0xFF323232, 'w'}};
        QStringList rows;
        for (int y = 0; y < frame[0].size(); ++y) {
            rows << QString();
            for (const QVector<lighting_effect_t> &column : frame)
                rows.last() +=
                    alpha_of(column[y]) ? letters.value(to_color(column[y].color).rgba(), '?') : ' ';
        }
        return rows;
    }
};

QTEST_MAIN(outside_lighting_test)
#include "outside_lighting_test.moc"
