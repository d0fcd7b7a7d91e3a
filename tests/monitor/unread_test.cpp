#include "contracts/ipc.h"
#include "tests/monitor/served_device.h"

// Devices that refuse requests while they are read. What they hold is theirs, and stays.
class unread_test : public QObject
{
    Q_OBJECT

    struct device : served_device {
        explicit device(const char *name, int speed = 10)
            : served_device(name, {}, speed)
        {
        }

        // What each key does, in each profile.
        QVector<quint32> functions() const
        {
            QVector<quint32> all;
            for (int profile = 0; profile < state->max_profiles(); ++profile)
                for (const key_row &row : keys().table().keys)
                    if (row.primary) {
                        const function_word function = keys().function(profile, *row.primary);
                        all += quint32(function.code) << 16 | quint32(function.usage);
                    }
            return all;
        }

        // The page shows what the device holds, and an apply of something else changes nothing of that.
        bool holds(const QVector<quint32> &wanted)
        {
            const auto is_so = [&] { return is_served() && functions() == wanted; };
            if (!soon(is_so))
                return false;
            const int profile = state->profile();
            state->m_profile_datas[0].volume ^= 1;
            if (!apply())
                return false;
            cut(false);
            return soon(is_so) && state->profile() == profile;
        }
    };

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void a_device_that_refuses_to_be_read_keeps_its_keys_data()
    {
        QTest::addColumn<QByteArray>("request"); // of the first read
        QTest::addColumn<int>("refused"); // transfers, from that one on
        const auto add = [](const char *name, const QByteArray &request, int refused) {
            QTest::newRow(name) << request << refused;
        };
        add("rt200", "\5\4", 2);
        add("vizor", "\4\1", 40);
        add("vask_pro_air", QByteArray::fromHex("00 90 11"), 5);
        add("nuvo_sel_rgb", QByteArray::fromHex("00 12 05"), 2);
        add("zinth", "\x5BGetKeyData 0 0", 100);
        add("xp_air", "\x5BGetKeyData 0 0", 100);
        add("vambo", "\4\1", 40);
        add("kaldor_pro", "\4\1", 40);
        add("pelto", QByteArray::fromHex("00 88"), 5);
    }

    void a_device_that_refuses_to_be_read_keeps_its_keys()
    {
        QFETCH(QByteArray, request);
        QFETCH(int, refused);
        device one(QTest::currentDataTag());
        QVERIFY(one.is_served());
        const QVector<quint32> factory_keys = one.functions();
        for (int profile = 0; profile < one.state->max_profiles(); ++profile)
            one.keys().set_function(
                profile, one.some_key(), {function_code::hotkey, 2, quint8(10 + profile)});
        one.state->m_profile.current = 2;
        QVERIFY(one.apply());
        const QVector<quint32> own_keys = one.functions();

        one.twin->refuse_from(request, refused);
        one.cut(false);
        QVERIFY(one.holds(own_keys));
        QCOMPARE(one.state->profile(), 2);

        one.gui->states.remove(one.type);
        const int unlocks = one.gui->unlocks;
        one.twin->refuse_from(request, refused);
        one.gui->send(one.type, CSC_DRIVERRESET, {});
        QVERIFY(one.soon([&] { return one.gui->unlocks > unlocks; }));
        QVERIFY(one.holds(factory_keys));
    }

    void a_device_that_leaves_while_it_is_read_keeps_profile_and_keys_data()
    {
        QTest::addColumn<bool>("is_reset");
        for (const char *name : {"nuvo_sel_rgb", "rt200"})
            for (const bool is_reset : {false, true})
                QTest::addRow("%s %s", name, is_reset ? "after a reset" : "at first") << is_reset;
    }

    void a_device_that_leaves_while_it_is_read_keeps_profile_and_keys()
    {
        QFETCH(bool, is_reset);
        device one(QByteArray(QTest::currentDataTag()).split(' ').first(), 1);
        QVERIFY(one.is_served());
        const QVector<quint32> wanted = one.functions();
        one.state->m_profile.current = is_reset ? 0 : 2;
        QVERIFY(one.apply());

        one.twin->clear_log();
        if (is_reset)
            one.gui->send(one.type, CSC_DRIVERRESET, {});
        else
            one.cut(false);
        const QByteArray second_profile = QByteArray::fromHex("00 51 05 07 02 00 01"); // is selected
        const auto is_being_read = [&] {
            return std::ranges::any_of(one.twin->log(), [&](const exchanged_report &sent) {
                return sent.report.startsWith(second_profile) || sent.report.startsWith("\5\4");
            });
        };
        QVERIFY(one.soon(is_being_read));
        one.cut(false);
        QVERIFY(one.is_served());
        QCOMPARE(one.state->profile(), is_reset ? 0 : 2);
        QCOMPARE(one.functions(), wanted);
    }

    // It is not locked out for that: everything else can be set.
    void what_a_device_never_tells_is_not_written_data()
    {
        QTest::addColumn<QByteArray>("request"); // for the second profile
        QTest::newRow("vizor") << QByteArray("\4\1");
        QTest::newRow("vask_pro_air") << QByteArray::fromHex("00 10 13 01 00 02");
        QTest::newRow("nuvo_sel_rgb") << QByteArray::fromHex("00 51 05 07 02 00 01");
        QTest::newRow("kaldor_pro") << QByteArray("\4\1");
    }

    void what_a_device_never_tells_is_not_written()
    {
        QFETCH(QByteArray, request);
        device one(QTest::currentDataTag());
        QVERIFY(one.is_served());
        const auto usage = [&](int profile) { return one.keys().function(profile, one.some_key()).usage; };
        const auto set = [&](quint8 usage) {
            for (const int profile : {0, 1})
                one.keys().set_function(profile, one.some_key(), {function_code::hotkey, 2, usage});
        };
        set(10);
        QVERIFY(one.apply());

        one.twin->unplug();
        QVERIFY(one.soon([&] { return !one.gui->connected.contains(one.type); }));
        set(15);
        QVERIFY(one.apply()); // waits for a whole read, and must not undo what is applied until then
        one.twin->refuse_from(request, -1);
        one.cut(false);
        QVERIFY(one.is_served());
        QCOMPARE(usage(0), 10);
        set(20);
        const auto notices = [&] {
            return std::ranges::count(one.gui->news, MSC_HARDWARE_NOTICE, &gui_client::message::command);
        };
        QTRY_COMPARE(notices(), 1);
        QVERIFY(one.apply());
        QCOMPARE(notices(), 2);

        one.twin->refuse_from({}, 0);
        one.cut(false);
        QVERIFY(one.is_served());
        QCOMPARE(usage(0), 20);
        QCOMPARE(usage(1), 10);
    }
};

QTEST_MAIN(unread_test)
#include "unread_test.moc"
