#include "foundation/product_registry.h"
#include "keydeck/services/secret_store.h"

#include <QDBusConnection>
#include <QtTest>

// The desktop's key ring, as far as the library for key rings talks to it.
class wallet : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.kde.KWallet")
public:
    QString kept;
    int openings = 0;
    bool is_locked = false;

public slots:
    QString networkWallet() { return "wallet"; }
    int open(const QString &, qlonglong, const QString &) { return ++openings, is_locked ? -1 : 1; }
    int entryType(int, const QString &, const QString &, const QString &) { return !kept.isEmpty(); }
    QString readPassword(int, const QString &, const QString &, const QString &) { return kept; }
    int writePassword(int, const QString &, const QString &, const QString &password, const QString &)
    {
        kept = password;
        return 0;
    }
};

class key_ring_test : public QObject
{
    Q_OBJECT

    // Each time as after a restart.
    static QString read_after_writing(const QString &secret = {})
    {
        secret_store store;
        if (!secret.isEmpty())
            store.write("OBS", {"SERVER_PASSWORD"}, {secret});
        std::optional<QString> read;
        store.read("OBS", {"SERVER_PASSWORD"}, [&](const QStringList &values) { read = values.first(); });
        return QTest::qWaitFor([&] { return read.has_value(); }, 30000) ? *read : "no answer";
    }

private slots:
    void the_passphrase_lies_in_the_key_ring_and_outlives_a_refusal()
    {
        qputenv("XDG_CURRENT_DESKTOP", "KDE");
        qputenv("KDE_SESSION_VERSION", "5");
        global_func_c::init();
        QVERIFY(QDir().mkpath(global_func_c::get_setting_path()));
        wallet ring;
        QDBusConnection bus = QDBusConnection::sessionBus();
        QVERIFY(bus.registerObject("/modules/kwalletd5", &ring, QDBusConnection::ExportAllSlots));
        QVERIFY(bus.registerService("org.kde.kwalletd5"));

        QCOMPARE(read_after_writing(), "");
        QCOMPARE(ring.openings, 0);
        QCOMPARE(read_after_writing("größer"), "größer");
        const QString passphrase = ring.kept;
        QCOMPARE(passphrase.size(), 32);
        QVERIFY(!QFile::exists(global_func_c::get_setting_path() + "keydeck_passphrase"));

        ring.is_locked = true;
        QCOMPARE(read_after_writing("other"), "");
        ring.is_locked = false;
        QCOMPARE(read_after_writing(), "größer");
        QCOMPARE(ring.kept, passphrase);
    }
};

QTEST_MAIN(key_ring_test)
#include "key_ring_test.moc"
