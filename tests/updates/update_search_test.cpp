#include "../monitor/running_monitor.h"
#include "monitor/updates/update_notice.h"
#include "monitor/updates/update_reply.h"
#include "simulated/devices/kaldor2_keyboard.h"
#include "trial.h"
#include "updates/update_list.h"
#include "updates/update_options.h"
#include "updates/web_service.h"

#include <QNetworkReply>
#include <QTcpServer>
#include <QTcpSocket>

static int count(const gui_client &gui, quint32 command)
{
    return int(std::ranges::count(gui.news, command, &gui_client::message::command));
}

class update_search_test : public QObject
{
    Q_OBJECT

    QTcpServer m_slow_service; // each answer grows without end, but is never silent for long

private slots:
    void initTestCase()
    {
        QVERIFY(m_slow_service.listen(QHostAddress::LocalHost));
        connect(&m_slow_service, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *client = m_slow_service.nextPendingConnection();
            client->write("HTTP/1.1 200 OK\r\n\r\n");
            auto *drip = new QTimer(client);
            drip->callOnTimeout([client] { client->write(" "); });
            drip->start(50);
            connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
        });
    }

    void the_query_names_what_is_here()
    {
        const trial trial;
        const QString plain =
            make_update_query({.connected = {product::vask_nuvo_vizor, product::qir_max_air}});
        const QString dock = QString::number(global_func_c::get_pid(product::qir_max_air_dock), 16).toUpper();
        QVERIFY2(plain.startsWith("data={\"system\":22,\"version\":1.93,\"protocol\":2,\"hardware\":{"
                                  "\"2C48\":{\"driver\":1.93,\"firmware\":105},\""
                     + dock + '"'),
            qPrintable(plain));
        QCOMPARE(plain.count(dock), 1);
        QVERIFY(plain.endsWith("},\"software\":{}}"));
        QVERIFY(!plain.contains("\"271"));

        QSettings(global_func_c::get_setting_path() + "AlienFx.ini", QSettings::IniFormat)
            .setValue("Setting/USED", true);
        QVERIFY(make_update_query({.needs_audio_driver = true})
                    .endsWith("\"software\":{\"2713\":1.93,\"2714\":1.93}}"));
    }

    void offers_are_recorded()
    {
        const trial trial;
        const QString old_package = global_func_c::get_update_path() + "old.7z";
        trial_installation::write_files({}, {{old_package, "x"}});
        record_package(product::suite, 193, "old.7z");
        QJsonObject changes;
        for (int minor = 1; minor <= 12; ++minor)
            changes[QString("1.%1").arg(minor)] = QJsonArray{"größer", "faster"};
        const QJsonObject offers = {
            {"plexa", QJsonObject{{"version", "1.9.4"}, {"size", "12"}, {"changelog", changes}}},
            {"hardware",
                QJsonObject{{"2C20", QJsonObject()}, {"FFF0", QJsonObject{{"version", "2.0"}}}, {"../x", 1}}},
            {"software", QJsonObject{{"2712", QJsonObject{{"version", "2.00"}}}}}};

        const QVector<update_item_t> items = take_update_offers(offers, {}, 4);
        QCOMPARE(items.size(), 2); // neither what is unknown, nor a feature that is not used
        QCOMPARE(items[0].size, 12);
        QCOMPARE(read_file(get_update_list_path()),
            QByteArray("[PESK]\nCDN=1\nlasted_version=193\n\n[plexa]\nCDN=1\nlasted_version=194\n"));
        QVERIFY(!QFile::exists(old_package));
        const QString log = read_file(global_func_c::get_user_data_path() + "change_log/plexa/de.txt");
        QVERIFY(log.startsWith("[1.12]\ngrößer\nfaster\n[1.11]\n"));
        QVERIFY(log.endsWith("[1.3]\ngrößer\nfaster\n"));
    }

    void the_monitor_searches_and_downloads_when_asked()
    {
        trial trial(true);
        option::auto_search.write(false);
        trial.service.offers["plexa"] = {
            .version = "1.94", .package = trial.suite.make_package("plexa", 194)};
        trial.service.questions["2711"] =
            QJsonArray{QJsonObject{{"Title", "in %1"}, {"Answer", "<b>so</b>"}}};
        const QString questions = global_func_c::get_user_data_path() + "faq/plexa/de.ini";
        trial_installation::write_files({}, {{questions, "[04]\nTitle=withdrawn"}});
        running_monitor monitor(1, {}, trial.suite.folder());
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(count(gui, MSC_DEVICES_CONNECTED_INFO), 30000);

        gui.monitor.send(IPC_GUI, CSC_CHANGE_LANGUAGE, {}, write_all(qint32(4)));
        gui.monitor.send(IPC_GUI, CSC_START_SEARCH_UPDATE);
        gui.monitor.send(IPC_GUI, CSC_START_SEARCH_UPDATE);
        QTRY_VERIFY_WITH_TIMEOUT(count(gui, MSC_SEARCH_UPDATE_FINISH), 30000);
        const auto found =
            std::ranges::find(gui.news, MSC_SEARCH_UPDATE_FINISH, &gui_client::message::command);
        QVERIFY(found->data.startsWith(QByteArray::fromHex("00000001 00000004 01000000")));
        QTRY_COMPARE_WITH_TIMEOUT(
            read_file(questions), QByteArray("[00]\nAnswer=<b>so</b>\nQuestion=\nTitle=in de\n"), 30000);
        QCOMPARE(trial.service.requests_for("/plexa1/faq/").last().path, QString("/plexa1/faq/de/0000"));
        QVERIFY(trial.service.requests_for("/pages/").isEmpty());

        gui.monitor.send(IPC_GUI, CSC_START_DOWNLOAD_UPDATE);
        gui.monitor.send(IPC_GUI, CSC_START_DOWNLOAD_UPDATE);
        QTRY_VERIFY_WITH_TIMEOUT(count(gui, MSC_DOWNLOAD_UPDATE_FILE_FINISH), 30000);
        QVERIFY(read_update_entry(product::suite).is_downloaded());
        QCOMPARE(trial.service.requests_for("/packages/").size(), 1);
        QCOMPARE(trial.service.requests_for("/plexa1/autoupdate/de").size(), 1);

        QVERIFY(monitor.end());
        QVERIFY(read_file(get_update_list_path()).contains("CDN=0"));
    }

    void the_monitor_downloads_by_itself_when_allowed()
    {
        trial trial(true);
        option::auto_download.write(true);
        trial.service.offers["plexa"] = {
            .version = "1.94", .package = trial.suite.make_package("plexa", 194)};
        const running_monitor monitor(1, {}, trial.suite.folder());
        QTRY_VERIFY_WITH_TIMEOUT(read_file(get_update_list_path()).contains("file=plexa_194.7z"), 30000);
    }

    void a_smart_key_tells_of_it_and_opens_the_window() // also when an earlier monitor has downloaded it
    {
        constexpr int f5 = 6, fn = key_id::fn;
        trial trial(true);
        const QString mark = trial.place.filePath("opened");
        trial.suite.put({{"Vexlor_Plexa", "#!/bin/sh\n>" + mark.toUtf8()}});
        trial.service.offers["plexa"] = {
            .version = "1.94", .package = trial.suite.make_package("plexa", 194)};
        trial_installation::write_files({}, {{global_func_c::get_update_path() + "new.7z", "x"}});
        record_latest_version(product::suite, 194);
        record_package(product::suite, 194, "new.7z");
        withdraw_offers();
        const auto keyboard = make_simulated<kaldor2_keyboard>("kaldor2_max");
        keyboard->plug();
        const running_monitor monitor(5, {}, trial.suite.folder());
        QTRY_COMPARE_WITH_TIMEOUT(keyboard->smart_light(f5), QColor(125, 225, 228), 60000);
        QVERIFY(!QFile::exists(mark));
        for (const bool down : {true, false})
            for (const int key : {fn, f5})
                keyboard->press_key(key, down);
        QTRY_VERIFY_WITH_TIMEOUT(QFile::exists(mark), 30000);
    }

    void a_service_that_gives_no_answer_ends_the_search_data()
    {
        QTest::addColumn<int>("port");
        QTest::addRow("a dead host") << 1;
        QTest::addRow("an endless answer") << 0;
        QTest::addRow("a byte now and then") << int(m_slow_service.serverPort());
    }
    void a_service_that_gives_no_answer_ends_the_search()
    {
        QFETCH(int, port);
        trial trial(true);
        option::auto_search.write(false);
        trial.service.offers["plexa"] = {
            .version = "1.94", .changelog = {{"1.94", QJsonArray{QString(50000000, 'x')}}}};
        if (port)
            trial.suite.trust(QString("http://127.0.0.1:%1").arg(port));
        running_monitor monitor(30, {}, trial.suite.folder());
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(count(gui, MSC_DEVICES_CONNECTED_INFO), 30000);
        gui.monitor.send(IPC_GUI, CSC_START_SEARCH_UPDATE);
        QTRY_VERIFY_WITH_TIMEOUT(count(gui, MSC_CAN_NOT_CONNECT_TO_SERVER), 30000);
        QVERIFY(monitor.end()); // it has stored by then what it had to
        QDateTime last_search;
        read_setting(suite_option::file(), option::last_search, last_search);
        QVERIFY(!last_search.isValid());
    }

    void long_answers_arrive_and_endless_ones_do_not()
    {
        for (const int size : {1000000, 50000000}) {
            trial trial;
            trial.service.questions["2711"] = QString(size, 'x');
            web_access web;
            const std::unique_ptr<QNetworkReply> reply(
                web->get(make_web_request(trial.service.address() + "/plexa1/faq/en/0000")));
            limit_answer(*reply);
            QTRY_VERIFY_WITH_TIMEOUT(reply->isFinished(), 30000);
            QCOMPARE(reply->error() == QNetworkReply::NoError, size == 1000000);
            QCOMPARE(reply->readAll().size() > size, size == 1000000);
        }
    }

    void no_answer_grows_while_it_is_unpacked()
    {
        const QByteArray packed =
            QByteArray::fromHex("1f8b0800000000000203aba81805a360140c770000e6c9413be8030000");
        QTcpServer server;
        QVERIFY(server.listen(QHostAddress::LocalHost));
        connect(&server, &QTcpServer::newConnection, [&] {
            server.nextPendingConnection()->write(
                "HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: "
                + QByteArray::number(packed.size()) + "\r\n\r\n" + packed);
        });
        web_access web;
        const std::unique_ptr<QNetworkReply> reply(
            web->get(make_web_request(QString("http://127.0.0.1:%1").arg(server.serverPort()))));
        QTRY_VERIFY_WITH_TIMEOUT(reply->isFinished(), 30000);
        QCOMPARE(reply->readAll(), packed);
    }

    void the_notice_fades_unless_it_is_clicked()
    {
        set_clock_speed(50);
        update_notify_fm_c notice(nullptr);
        QSignalSpy clicks(&notice, &update_notify_fm_c::clicked);
        notice.show();
        QTRY_VERIFY(notice.isHidden());
        QVERIFY(clicks.isEmpty());

        set_clock_speed(1);
        notice.show();
        QCOMPARE(notice.windowOpacity(), 1.0);
        QTest::mouseClick(notice.findChild<QWidget *>("wg_center"), Qt::LeftButton);
        QVERIFY(notice.isHidden());
        QCOMPARE(clicks.size(), 1);
    }
};

QTEST_MAIN(update_search_test)
#include "update_search_test.moc"
