#include "dormant/keydeck/aes_cipher.h"
#include "dormant/keydeck/browser_sign_in.h"
#include "dormant/keydeck/chat_extras.h"
#include "dormant/keydeck/clients.h"
#include "dormant/keydeck/studio_hotkeys.h"
#include "dormant/keydeck/studio_recording.h"
#include "foundation/product_registry.h"
#include "keydeck/core/manager.h"
#include "keydeck/services/setup_page.h"
#include "keydeck/services/studio_link.h"
#include "platform/clock.h"
#include "simulated/programs/named_process.h"
#include "simulated/programs/small_web_server.h"
#include "simulated/programs/studio_program.h"
#include "tests/utility/control_center.h"

#include <QTcpSocket>
#include <QtTest>

#define WAIT_FOR(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 30000)

namespace
{
manager_parts with(third_party_app_base_c *client)
{
    manager_parts parts;
    parts.apps.emplace_back(client);
    return parts;
}

// A service that signs in with the code "a+b", and what a browser does for it.
struct sign_in_service {
    explicit sign_in_service(const QString &group)
        : server([this](const auto &request) { return serve(request); })
    {
        for (const QString path : {"authorize", "token"})
            server.offer_as(group + '/' + path, '/' + path);
        server.offer_as(group + "/api", "");
    }

    small_web_server::answer serve(const small_web_server::request &request)
    {
        if (request.target.path() == "/token") {
            token_requests.append(request);
            if (request.form["code"] == "a+b")
                return {200, {{"access_token", token}, {"refresh_token", "again"}}};
            return request.form["refresh_token"] == "again"
                ? small_web_server::answer{200, {{"access_token", token}}}
                : small_web_server::answer{400};
        }
        if (request.headers["authorization"] != "Bearer " + token.toUtf8())
            return {401, {{"error", QJsonObject{{"status", 401}}}}};
        return {200, QJsonDocument::fromJson(answers.value(request.target.toEncoded())).object()};
    }

    void call_back(const QString &state) const
    {
        QTcpSocket browser;
        browser.connectToHost(QHostAddress::LocalHost,
            quint16(QUrl(asked.queryItemValue("redirect_uri", QUrl::FullyDecoded)).port()));
        browser.write(
            "GET /callback?state=" + state.toUtf8() + "&code=a%2Bb HTTP/1.1\r\nHost: localhost\r\n\r\n");
        (void)QTest::qWaitFor([&] { return browser.state() == QTcpSocket::UnconnectedState; }, 30000);
    }

    void sign_in(browser_client &client, keydeck_mgr_c &manager)
    {
        client.open_in_browser = [this](const QString &address) {
            return asked = QUrlQuery(QUrl(address)), true;
        };
        QCoreApplication::processEvents(); // the client reads what is stored
        manager.find_app(client.get_app_id())->on_message({quint16(client.get_app_id()), 1});
        call_back("forged");
        QCOMPARE(token_requests.size(), 0);
        call_back(asked.queryItemValue("state"));
        call_back(asked.queryItemValue("state"));
        WAIT_FOR(client.get_state() == app_linked);
        QCOMPARE(token_requests.size(), 1);
        client.start();
    }

    small_web_server server;
    QString token = "first";
    QUrlQuery asked;
    QVector<small_web_server::request> token_requests;
    QMap<QByteArray, QByteArray> answers;
};
} // namespace

class further_services_test : public QObject
{
    Q_OBJECT

    control_center center;
    const shared_secrets secrets = std::make_shared<secret_store>();

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(5);
    }

    void the_music_client_signs_in_and_outlives_its_token()
    {
        sign_in_service service("Spotify");
        service.answers["/v1/me/player"] =
            R"({"is_playing": true, "actions": {"disallows": {"skipping_prev": true}}})";
        auto *client = static_cast<browser_client *>(create_spotify_c(secrets));
        keydeck_mgr_c manager(SK_MONITOR, with(client));
        service.sign_in(*client, manager);
        QCOMPARE(service.asked.queryItemValue("scope"), "user-read-playback-state");
        QCOMPARE(service.token_requests.value(0).headers["authorization"],
            "Basic "
                + QByteArray("7d3e0c95ab14f62e8c07d5a1e9b3f408:e5a1f7c3d9082b4e6f1a3c5d7e9b0a24").toBase64());
        auto *player = query<media_player_app_i>(manager.find_app(app_id::music));
        WAIT_FOR(player->is_playing() && player->can_skip_next() && !player->can_skip_prev());

        service.token = "second";
        service.answers["/v1/me/player"] = R"({"is_playing": false})";
        WAIT_FOR(player->is_paused() && player->can_skip_prev());
        QCOMPARE(service.token_requests.size(), 2);
    }

    void loudness_is_told_on_the_scale_of_the_chat()
    {
        QCOMPARE(to_chat_loudness(1), 20.054);
        QVERIFY(std::abs(to_chat_loudness(100) - 100.009) < 0.001);
        QVERIFY(std::abs(to_chat_loudness(200) - 200.304) < 0.001);
        QCOMPARE(from_chat_loudness(20.054), 1.0);
        QCOMPARE(to_chat_loudness(0) + from_chat_loudness(-1), 0.0);
    }

    void pictures_of_chat_users_are_fetched_once()
    {
        QByteArray picture;
        QBuffer file(&picture);
        QImage(3, 2, QImage::Format_RGB32).save(&file, "PNG");
        QTcpServer server;
        QVERIFY(server.listen(QHostAddress::LocalHost));
        QByteArrayList requests;
        connect(&server, &QTcpServer::newConnection, this, [&] {
            QTcpSocket *client = server.nextPendingConnection();
            connect(client, &QTcpSocket::readyRead, client, [&, client] {
                requests += client->readAll().split('\r').first();
                client->write("HTTP/1.1 200 OK\r\nContent-Length: " + QByteArray::number(picture.size())
                    + "\r\nConnection: close\r\n\r\n" + picture);
                client->disconnectFromHost();
            });
        });
        chat_avatars avatars(QUrl("http://127.0.0.1:" + QString::number(server.serverPort())));
        QSignalSpy fetched(&avatars, &chat_avatars::fetched);
        QVERIFY(avatars.find("7", "abc").isNull());
        WAIT_FOR(fetched.size() == 1);
        QCOMPARE(avatars.find("7", "abc").size(), QSize(3, 2));
        QCOMPARE(requests, QByteArrayList{"GET /avatars/7/abc.png HTTP/1.1"});
    }

    void the_live_client_follows_the_stream_of_its_user()
    {
        sign_in_service service("Twitch");
        service.answers["/helix/users"] = R"({"data": [{"login": "a&b"}]})";
        service.answers["/helix/streams?user_login=a%26b"] = R"({"data": [{"type": "live"}]})";
        auto *client = static_cast<browser_client *>(create_twitch_c(secrets));
        keydeck_mgr_c manager(SK_MONITOR, with(client));
        service.sign_in(*client, manager);
        QCOMPARE(service.token_requests.value(0).form["client_secret"], "m4xq7ztn2hc9gwe0kyb6sj3fla8ud5");
        auto *stream = query<streaming_app_i>(manager.find_app(app_id::live_streaming));
        WAIT_FOR(stream->is_streaming());
        client->reset_settings();
        QVERIFY(!stream->is_streaming() && client->get_state() == app_unlinked);
    }

    void hotkeys_are_read_from_the_file_of_the_studio()
    {
        QTemporaryDir folder;
        QVERIFY(!find_studio_hotkey(folder.path(), true));
        QFile file(folder.filePath("hotkeys.json"));
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(
            R"({"hotkeySettings": [{"id": "startStream", "hotkey": ["Control", "F12", "Digit0", "KeyZ", "Numpad1"]},
            {"id": "stopStream", "hotkey": ["Control", "Escape"]}]})");
        file.close();
        QCOMPARE(find_studio_hotkey(folder.path(), true).value_or(QVector<quint8>()),
            QVector<quint8>({0xE0, 0x45, 0x27, 0x1D, 0x59}));
        QVERIFY(!find_studio_hotkey(folder.path(), false));
    }

    void the_studio_records()
    {
        const studio_program studio(0);
        QtObsWebsocket link;
        QSignalSpy linked(&link, &QtObsWebsocket::onObsConnected),
            records(&link, &QtObsWebsocket::onRecordStatusChanged);
        link.connectObs("127.0.0.1", studio.port(), studio_program::password);
        WAIT_FOR(!linked.isEmpty());
        start_studio_recording(link);
        WAIT_FOR(records.size() == 1);
        stop_studio_recording(link);
        WAIT_FOR(records.size() == 2);
        QCOMPARE(records, (QList<QVariantList>{{true}, {false}}));
    }

    void the_cipher_gives_the_published_values()
    {
        const QByteArray key = QByteArray::fromHex("2b7e151628aed2a6abf7158809cf4f3c");
        const QByteArray start = QByteArray::fromHex("000102030405060708090a0b0c0d0e0f");
        const QByteArray text = QByteArray::fromHex("6bc1bee22e409f96e93d7e117393172a");
        using aes = aes_cipher_c;
        for (const auto &[mode, wanted] : {std::pair{aes::ECB, "3ad77bb40d7a3660a89ecaf32466ef97"},
                 {aes::CBC, "7649abac8119b246cee98e9b12e9197d"},
                 {aes::CFB, "3b3fd92eb72dad20333449f8e83cfb4a"}})
            QCOMPARE(aes(aes::AES_128, mode, aes::ZERO).encode(text, key, start).toHex(), wanted);
        for (const auto padding : {aes::ZERO, aes::PKCS7, aes::ISO}) {
            const aes cipher(aes::AES_256, aes::OFB, padding);
            QCOMPARE(cipher.remove_padding(
                         cipher.decode(cipher.encode("short", key + key, start), key + key, start)),
                "short");
        }
        QCOMPARE(aes(aes::AES_128, aes::CBC, aes::ZERO).encode(text, key, "short"), QByteArray());
    }

    void the_game_client_asks_for_the_second_factor()
    {
        const named_process program("steam");
        keydeck_mgr_c monitor(SK_MONITOR, with(create_steam_c(secrets, SUITE_FOLDER "/../simulated/")));
        third_party_app_base_c *client = create_steam_c(secrets);
        keydeck_mgr_c plexa(SK_PLEXA, with(client));
        WAIT_FOR(plexa.knows_settings());

        setup_page page(*client, false);
        page.findChild<QLineEdit *>("edit_app_id")->setText("player");
        page.findChild<QLineEdit *>("edit_app_secret")->setText("secret");
        QVERIFY(!page.findChild<QPushButton *>("btn_connect")->isEnabled());
        page.findChild<QCheckBox *>("cb_policy")->click();
        page.findChild<QPushButton *>("btn_connect")->click();
        WAIT_FOR(page.currentIndex() == 3);

        bool has_shown_message = false;
        auto *messenger = query<instant_msg_app_i>(monitor.find_app(app_id::game));
        QTimer watch;
        connect(&watch, &QTimer::timeout, [&] { has_shown_message |= messenger->has_new_message(); });
        watch.start(0);
        page.findChild<QLineEdit *>("edit_1")->setFocus();
        for (const char digit : QByteArray("12345"))
            QTest::keyClick(page.focusWidget(), digit);
        QCOMPARE(page.focusWidget()->objectName(), "btn_2factor_save");
        page.findChild<QPushButton *>("btn_2factor_save")->click();
        WAIT_FOR(page.currentIndex() == 2 && has_shown_message && !messenger->has_new_message());
    }
};

QTEST_MAIN(further_services_test)
#include "further_services_test.moc"
