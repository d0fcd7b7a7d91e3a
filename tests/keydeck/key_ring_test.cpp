#include "foundation/product_registry.h"
#include "keydeck/core/function_storage.h"
#include "simulated/programs/studio_program.h"
#include "tests/keydeck/linked_programs.h"
#include "tests/utility/control_center.h"

#include <QDBusConnection>

bool set_running(bool is_running)
{
    QDBusConnection bus = QDBusConnection::sessionBus();
    for (const char *service : {"org.kde.kwalletd5", "org.freedesktop.secrets"})
        if (!(is_running ? bus.registerService(service) : bus.unregisterService(service)))
            return false;
    return true;
}

// The desktop's key ring, as far as the library for key rings talks to it.
class wallet : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.kde.KWallet")
public:
    QString kept;
    int openings = 0;
    bool is_locked = false;
    bool is_switched_off = false; // then it takes its names, and ends at once

public slots:
    QString networkWallet() { return "wallet"; }
    int open(const QString &, qlonglong, const QString &)
    {
        if (is_switched_off)
            QDBusConnection::sessionBus().registerService("org.freedesktop.secrets") && set_running(false);
        return ++openings, is_locked || is_switched_off ? -1 : 1;
    }
    int entryType(int, const QString &, const QString &, const QString &) { return !kept.isEmpty(); }
    QString readPassword(int, const QString &, const QString &, const QString &) { return kept; }
    int writePassword(int, const QString &, const QString &, const QString &password, const QString &)
    {
        kept = password;
        return 0;
    }
};

// What other desktops say of theirs.
class secret_collection : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Secret.Collection")
    Q_PROPERTY(bool Locked MEMBER is_locked)
public:
    bool is_locked = false;
};

class key_ring_test : public QObject
{
    Q_OBJECT

    control_center center;
    wallet ring;
    secret_collection collection;

    static bool write(secret_store &store, const QString &group, const QString &key, const QString &secret)
    {
        std::optional<bool> is_kept;
        store.write(group, {key}, {secret}, &store, [&](bool kept) { is_kept = kept; });
        return QTest::qWaitFor([&] { return is_kept.has_value(); }, 30000) && *is_kept;
    }

    // As after a restart.
    static QString read(const QString &group, const QString &key)
    {
        secret_store store;
        QString read = "no answer";
        store.read(group, {key}, &store,
            [&](const std::optional<QStringList> &values) { read = values ? values->first() : "locked"; });
        (void)QTest::qWaitFor([&] { return read != "no answer"; }, 30000);
        return read;
    }

private slots:
    void initTestCase()
    {
        qputenv("XDG_CURRENT_DESKTOP", "KDE");
        qputenv("KDE_SESSION_VERSION", "5");
        global_func_c::init();
        QVERIFY(QDir().mkpath(global_func_c::get_setting_path()));
        QDBusConnection bus = QDBusConnection::sessionBus();
        QVERIFY(bus.registerObject("/modules/kwalletd5", &ring, QDBusConnection::ExportAllSlots));
        QVERIFY(bus.registerObject(
            "/org/freedesktop/secrets/aliases/default", &collection, QDBusConnection::ExportAllProperties));
        QVERIFY(set_running(true));
    }

    void init()
    {
        QFile::remove(keydeck_settings_path());
        ring.kept.clear();
        ring.openings = 0;
        ring.is_locked = ring.is_switched_off = collection.is_locked = false;
    }

    void the_passphrase_lies_in_the_key_ring_and_outlives_a_refusal()
    {
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "");
        QCOMPARE(ring.openings, 0);
        secret_store store;
        QVERIFY(write(store, "OBS", "SERVER_PASSWORD", "größer"));
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "größer");
        const QString passphrase = ring.kept;
        QCOMPARE(passphrase.size(), 32);
        QVERIFY(!QFile::exists(global_func_c::get_setting_path() + "keydeck_passphrase"));

        ring.is_locked = true;
        secret_store refused;
        QVERIFY(!write(refused, "OBS", "SERVER_PASSWORD", "other"));
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "locked");
        ring.is_locked = false;
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "größer");

        // Some key rings deny what they lock away.
        collection.is_locked = true;
        ring.kept.clear();
        QVERIFY(!write(refused, "OBS", "SERVER_PASSWORD", "other"));
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "locked");
        QCOMPARE(ring.kept, "");
    }

    void services_share_the_passphrase_and_bring_along_what_an_earlier_version_kept()
    {
        QSettings(keydeck_settings_path(), QSettings::IniFormat)
            .setValue("OBS/SERVER_PASSWORD", "HkQEbIiDBJXF35fzNTu3hw==");
        secret_store store;
        QString known;
        store.read("OBS", {"SERVER_PASSWORD"}, &store, [&](const std::optional<QStringList> &values) {
            known = values.value_or(QStringList{""}).first();
        });
        QCOMPARE(known, "desk");
        QCOMPARE(ring.openings, 0);

        store.write("Discord", {"APP_ID"}, {"1234"}, &store, [](bool) {});
        QVERIFY(write(store, "Spotify", "token", "first question")); // both while the key ring asks
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "desk");
        QCOMPARE(read("Discord", "APP_ID"), "1234");
        QCOMPARE(read("Spotify", "token"), "first question");
        QVERIFY(QSettings(keydeck_settings_path(), QSettings::IniFormat).value("OBS/SERVER_PASSWORD")
            != "HkQEbIiDBJXF35fzNTu3hw==");
    }

    void saving_waits_for_the_key_ring_and_so_does_the_next_start()
    {
        secret_store store;
        QVERIFY(write(store, "Spotify", "token", "any"));
        ring.is_locked = true;
        studio_program studio(0);
        message_reader user;
        {
            suite first;
            setup_page page(first.client(app_id::studio), false);
            QSignalSpy finished(&page, &setup_page::finished);
            enter(page,
                {{"edit_ip", "127.0.0.1"}, {"edit_port", QString::number(studio.port())},
                    {"edit_pw", "desk"}});
            WAIT_FOR(page.currentIndex() == 2);
            page.show();
            auto *save = page.findChild<QPushButton *>("btn_save");
            QTest::mouseClick(save, Qt::LeftButton);
            WAIT_FOR(user.messages.filter("unlock it").size() == 1);
            QVERIFY(finished.isEmpty());
            ring.is_locked = false;
            QTest::mouseClick(save, Qt::LeftButton);
            WAIT_FOR(!finished.isEmpty());
        }
        WAIT_FOR(!studio.is_controlled());

        ring.is_locked = true;
        suite second;
        third_party_app_base_c &client = second.client(app_id::studio);
        WAIT_FOR(client.get_state() == app_locked_away);
        QVERIFY(!studio.is_controlled());
        ring.is_locked = false;
        client.start_authorize_procedure();
        WAIT_FOR(client.get_state() == app_linked && studio.is_controlled());
    }

    void a_key_ring_that_is_gone_is_no_lock()
    {
        {
            secret_store store;
            std::optional<bool> is_kept;
            store.write("OBS", {"SERVER_IP", "SERVER_PASSWORD", "SERVER_PORT"}, {"127.0.0.1", "any", "4455"},
                &store, [&](bool kept) { is_kept = kept; });
            WAIT_FOR(is_kept.has_value());
        }
        ring.is_locked = true;
        {
            suite first;
            third_party_app_base_c &client = first.client(app_id::studio);
            WAIT_FOR(client.get_state() == app_locked_away);
            QVERIFY(set_running(false));
            client.start_authorize_procedure();
            WAIT_FOR(client.get_state() == app_unlinked);
            ring.is_locked = false;
            QVERIFY(set_running(true)); // some start after the suite
            WAIT_FOR(client.get_state() == app_linked);
        }
        QVERIFY(set_running(false));
        {
            suite second;
            third_party_app_base_c &client = second.client(app_id::studio);
            client.set_values({"127.0.0.1", "desk", "4455"});
            client.start_authorize_procedure();
            QSignalSpy saved(&client, &third_party_app_base_c::saved);
            client.save_settings();
            WAIT_FOR(!saved.isEmpty());
            QVERIFY(saved[0][0].toBool());
        }
        QCOMPARE(read("OBS", "SERVER_PASSWORD"), "desk");
        QVERIFY(set_running(true));
    }

    void a_key_ring_that_is_switched_off_does_not_call_for_questions()
    {
        secret_store former, store;
        QVERIFY(write(former, "OBS", "SERVER_PASSWORD", "any"));
        QVERIFY(set_running(false));
        const auto is_lost = [&] {
            std::optional<QStringList> read;
            store.read("OBS", {"SERVER_PASSWORD"}, &store, [&](const std::optional<QStringList> &values) {
                read = values.value_or(QStringList{"locked"});
            });
            return QTest::qWaitFor([&] { return read.has_value(); }, 30000) && *read == QStringList{""};
        };
        QVERIFY(is_lost());
        QSignalSpy starts(&store, &secret_store::key_ring_started);
        ring.is_switched_off = QDBusConnection::sessionBus().registerService("org.kde.kwalletd5");
        QVERIFY(is_lost());
        QVERIFY(ring.is_switched_off && starts.isEmpty());
        QVERIFY(set_running(true));
        WAIT_FOR(starts.count() == 1);
    }
};

QTEST_MAIN(key_ring_test)
#include "key_ring_test.moc"
