#include "foundation/product_registry.h"
#include "keydeck/core/function_storage.h"
#include "platform/clock.h"
#include "simulated/programs/chat_program.h"
#include "simulated/programs/studio_program.h"
#include "tests/keydeck/linked_programs.h"
#include "tests/utility/control_center.h"

#include <QStandardPaths>

namespace
{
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
    message_reader user;
    const QStringList &messages = user.messages;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(2);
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
            chat.emplace(); // it is started anew
            WAIT_FOR(!messages.filter("Discord does not answer.").isEmpty());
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

        chat.emplace(QDir::tempPath());
        suite second;
        WAIT_FOR(chat->is_followed());
        QCOMPARE(chat->consents, 0);
        {
            setup_page page(second.client(app_id::chat), true);
            enter(page, {{"edit_app_secret", "wrong"}});
            WAIT_FOR(chat->asks_for_consent());
            chat->press("Consent", true);
            WAIT_FOR(!messages.filter("Please check the client id").isEmpty());
        }
        WAIT_FOR(chat->is_followed()); // the link that worked is back
        QCOMPARE(chat->consents, 1);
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
        chat.emplace(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/app/chat.package");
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
            page.show();
            QTest::keyClick(page.focusWidget(), Qt::Key_Return);
            QCOMPARE(page.focusWidget()->objectName(), "edit_ip");
            enter(page, {{"edit_ip", "127.0.0.1 "}, {"edit_port", "70000"}, {"edit_pw", ""}});
            QVERIFY(messages.contains("Please enter the password of the server."));
            enter(page, {{"edit_pw", "wrong"}});
            QVERIFY(messages.contains("The port must be a number."));
            enter(page, {{"edit_port", QString::number(port)}});
            WAIT_FOR(messages.contains("The connection failed. Please check address, port and password."));
            enter(page, {{"edit_pw", studio_program::password}});
            WAIT_FOR(page.currentIndex() == 2);
            QTest::keyClick(page.focusWidget(), Qt::Key_Return);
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
        {
            setup_page page(second.client(app_id::studio), true);
            enter(page, {{"edit_pw", "wrong"}});
            WAIT_FOR(messages.filter("address, port and password").size() == 2);
            enter(page, {{"edit_port", "1"}});
            WAIT_FOR(!messages.filter("OBS does not answer.").isEmpty());
        }
        WAIT_FOR(studio->is_controlled() && second.is_lit(SKF_STREAMING)); // the link that worked is back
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
