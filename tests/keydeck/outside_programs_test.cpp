#include "foundation/product_registry.h"
#include "keydeck/core/function_storage.h"
#include "keydeck/core/manager.h"
#include "keydeck/services/aes_cipher.h"
#include "keydeck/services/app_client.h"
#include "keydeck/services/setup_page.h"
#include "platform/clock.h"
#include "simulated/programs/chat_program.h"
#include "simulated/programs/studio_program.h"
#include "tests/utility/control_center.h"

#include <QtTest>

#define WAIT_FOR(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 30000)

namespace
{
struct keyboard final : keydeck_listener_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_skf_value_changed(int, int) override { }
    void on_skf_color_changed(int, QColor) override { }
    void on_skf_color_setting_changed(int, QColor) override { }
};

manager_parts with_clients()
{
    manager_parts parts;
    parts.apps.emplace_back(create_discord_c());
    parts.apps.emplace_back(create_obs_c());
    return parts;
}

// Both programs, with a key for each function.
struct suite {
    suite()
    {
        for (const int function : {SKF_INSTANT_CALL, SKF_INSTANT_MSG, SKF_STREAMING})
            monitor.add_key(function, &board);
        (void)QTest::qWaitFor([this] { return plexa.knows_settings(); }, 30000);
    }

    bool is_lit(int function) { return monitor.get_active_map()[function]; }
    void tap(int function)
    {
        monitor.set_function_value(function, 1, &board);
        monitor.set_function_value(function, 0, &board);
    }
    third_party_app_base_c &client(int app)
    {
        return *static_cast<third_party_app_base_c *>(plexa.find_app(app));
    }

    keyboard board;
    keydeck_mgr_c monitor{SK_MONITOR, with_clients()};
    keydeck_mgr_c plexa{SK_PLEXA, with_clients()};
};

void enter(setup_page &page, const QMap<QString, QString> &fields)
{
    for (auto field = fields.begin(); field != fields.end(); ++field)
        page.findChild<QLineEdit *>(field.key())->setText(*field);
    page.findChild<QPushButton *>("btn_connect")->click();
}

QString traced; // what the chat link says about its frames

void hear(QtMsgType, const QMessageLogContext &context, const QString &text)
{
    if (context.category == QByteArray("keydeck.chat"))
        traced += text;
    else
        fprintf(stderr, "%s\n", qPrintable(text));
}

QByteArray all_settings()
{
    QByteArray bytes;
    for (const QFileInfo &entry : QDir(global_func_c::get_setting_path()).entryInfoList(QDir::Files))
        if (QFile file(entry.filePath()); file.open(QFile::ReadOnly))
            bytes += file.readAll();
    return bytes;
}
} // namespace

class outside_programs_test : public QObject
{
    Q_OBJECT

    control_center center;
    QStringList messages; // that the user was shown, and has closed
    QTimer closer;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(2);
        connect(&closer, &QTimer::timeout, [this] {
            if (auto *box = qobject_cast<QDialog *>(QApplication::activeModalWidget())) {
                for (const QLabel *label : box->findChildren<QLabel *>())
                    messages += label->text();
                box->accept();
            }
        });
        closer.start(20);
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
        QCOMPARE(aes(aes::AES_128, aes::ECB, aes::ZERO).expand_key(key).mid(160).toHex(),
            "d014f9a8c9ee2589e13f0cc8b6630ca6");
        const QByteArray long_key =
            QByteArray::fromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
        QCOMPARE(aes(aes::AES_256, aes::ECB, aes::ZERO).expand_key(long_key).mid(236).toHex(), "706c631e");
    }

    void the_chat_is_linked_once_and_its_keys_follow()
    {
        std::optional<chat_program> chat(std::in_place);
        QLoggingCategory::setFilterRules("keydeck.chat=true");
        const QtMessageHandler usual = qInstallMessageHandler(hear);
        {
            suite first;
            setup_page page(first.client(app_id::chat), false);
            const QMap<QString, QString> account = {
                {"edit_app_id", chat_program::client_id}, {"edit_app_secret", chat_program::client_secret}};
            enter(page, account);
            WAIT_FOR(chat->asks_for_consent());
            chat->press("Decline", true);
            WAIT_FOR(messages.contains("Access was declined."));
            enter(page, account);
            WAIT_FOR(chat->asks_for_consent());
            chat->press("Consent", true);
            WAIT_FOR(page.currentIndex() == 2);
            page.findChild<QPushButton *>("btn_save")->click();
            WAIT_FOR(all_settings().contains("APP_Secret"));
            QVERIFY(!all_settings().contains("desk+secret") && !all_settings().contains("access+token"));
        }
        qInstallMessageHandler(usual);
        QLoggingCategory::setFilterRules({});
        QVERIFY(traced.contains("AUTHENTICATE") && traced.contains(chat_program::client_id));
        QVERIFY(!traced.contains("access+token") && !traced.contains("code+"));

        chat.emplace();
        suite second;
        WAIT_FOR(chat->is_followed());
        QCOMPARE(chat->consents, 0);
        chat->press("Message", true);
        WAIT_FOR(second.is_lit(SKF_INSTANT_MSG));
        second.tap(SKF_INSTANT_MSG);
        QVERIFY(!second.is_lit(SKF_INSTANT_MSG));
        chat->press("Call", true);
        WAIT_FOR(second.is_lit(SKF_INSTANT_CALL));
        second.tap(SKF_INSTANT_CALL);
        second.tap(SKF_INSTANT_CALL);
        WAIT_FOR(chat->channels == QStringList({"77", ""}));

        // The program ends during a call, and comes back.
        chat->press("Call", true);
        WAIT_FOR(second.is_lit(SKF_INSTANT_CALL));
        chat.reset();
        WAIT_FOR(!second.is_lit(SKF_INSTANT_CALL));
        chat.emplace();
        WAIT_FOR(chat->is_followed());
        chat->press("Call", true);
        WAIT_FOR(second.is_lit(SKF_INSTANT_CALL));
        chat->send_bytes(QByteArray::fromHex("01000000 ffffff7f")); // a frame of two gigabytes
        WAIT_FOR(!second.is_lit(SKF_INSTANT_CALL));

        second.client(app_id::chat).reset_settings();
        WAIT_FOR(second.client(app_id::chat).get_state() == app_unlinked);
        QVERIFY(!QFile::exists(global_func_c::get_setting_path() + "discordOauth.json"));
        QCOMPARE(
            QSettings(keydeck_settings_path(), QSettings::IniFormat).value("Discord/APP_Secret").toString(),
            "");
    }

    void the_studio_wants_its_password_and_streams_at_a_press()
    {
        std::optional<studio_program> studio(0);
        const quint16 port = studio->port();
        {
            suite first;
            setup_page page(first.client(app_id::studio), false);
            page.findChild<QPushButton *>("btn_next")->click();
            QCOMPARE(page.focusWidget()->objectName(), "edit_ip");
            enter(page, {{"edit_ip", "127.0.0.1 "}, {"edit_port", "70000"}, {"edit_pw", ""}});
            QVERIFY(messages.contains("Please enter the password of the server."));
            enter(page, {{"edit_pw", "wrong"}});
            QVERIFY(messages.contains("The port must be a number."));
            enter(page, {{"edit_port", QString::number(port)}});
            WAIT_FOR(messages.contains("The connection failed. Please check address, port and password."));
            enter(page, {{"edit_pw", studio_program::password}});
            WAIT_FOR(page.currentIndex() == 2);
            page.findChild<QPushButton *>("btn_save")->click();
            WAIT_FOR(all_settings().contains("SERVER_PASSWORD"));
        }
        WAIT_FOR(!studio->is_controlled());

        studio->set_control({}, true);
        suite second;
        WAIT_FOR(second.is_lit(SKF_STREAMING));
        studio->set_control({}, false);
        WAIT_FOR(!second.is_lit(SKF_STREAMING));
        second.tap(SKF_STREAMING);
        WAIT_FOR(studio->is_streaming() && second.is_lit(SKF_STREAMING));
        studio.reset();
        WAIT_FOR(!second.is_lit(SKF_STREAMING));

        second.client(app_id::studio).reset_settings();
        WAIT_FOR(second.client(app_id::studio).get_state() == app_unlinked);
        QCOMPARE(
            QSettings(keydeck_settings_path(), QSettings::IniFormat).value("OBS/SERVER_PASSWORD").toString(),
            "");
    }
};

QTEST_MAIN(outside_programs_test)
#include "outside_programs_test.moc"
