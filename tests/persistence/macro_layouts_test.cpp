#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/macro_sync.h"

#include <QRandomGenerator>
#include <QtTest>

using key = macro_key_info_t;

static macro_record_t macro(const QString &name, const QVector<key> &keys, int type = 0)
{
    macro_record_t macro;
    macro.set_name(name);
    macro.keys = keys;
    macro.type = qint16(type);
    return macro;
}

// Two presses with this delay between them.
static macro_record_t pause(quint32 delay)
{
    return macro("Pause", {{4, key::press, 0, delay}, {5, key::press, 0, 0}});
}

static QVector<quint32> delays(const macro_record_t &macro)
{
    QVector<quint32> delays;
    for (const key &key : macro.keys)
        delays.append(key.delay);
    return delays;
}

static QByteArray hex(const char *text)
{
    return QByteArray::fromHex(text);
}

template <class Record> static QByteArray bytes(const Record &record, int at, int length)
{
    return QByteArray(reinterpret_cast<const char *>(&record), sizeof record).mid(at, length);
}

class macro_layouts_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void records_have_their_exact_bytes()
    {
        macro_record_t jump = macro("Jump", {{4, key::press, 0, 70000}, {4, key::release, 0, 9}}, 2);
        jump.loop_count = 300;

        macro_data_t list;
        list.profile = 3;
        list.key_index = 9;
        macro_data_layout.encode("Games", jump, &list);
        QCOMPARE(bytes(list, 0, 12), hex("0e d207 03 09 ff 47616d657300"));
        QCOMPARE(bytes(list, 46, 5), QByteArray("Jump\0", 5));
        QCOMPARE(bytes(list, 78, 14), hex("0220 0401ffff 04020900 00000000"));

        mouse_macro_info_t mouse;
        mouse_macro_layout.encode("Games", jump, &mouse);
        QCOMPARE(bytes(mouse, 0, 6), hex("08 1304 00 00 47"));
        QCOMPARE(bytes(mouse, 77, 14), hex("0000 2c01 0104 0001ac0d 8104 0000"));
        mcu_macro_layout.encode("Games", jump, &mouse);
        QCOMPARE(bytes(mouse, 77, 4), hex("0100 0000"));

        kaldor_macro_t keyboard;
        keyboard.device_byte = 7;
        jump.loop_count = 0;
        jump.type = 0;
        kb_macro_layout.encode("Games", jump, &keyboard);
        QCOMPARE(bytes(keyboard, 0, 7), hex("08 1404 00 00 07 47"));
        QCOMPARE(bytes(keyboard, 78, 6), hex("0100 0100 0104"));
    }

    void long_delays_become_units_data()
    {
        QTest::addColumn<quint32>("delay");
        QTest::addColumn<QByteArray>("units");
        QTest::addColumn<quint32>("read_back");
        QTest::newRow("none") << 0u << hex("0104 0105 0000") << 0u;
        QTest::newRow("lost") << 1u << hex("0104 0105 0000") << 0u;
        QTest::newRow("longest short one") << 127u << hex("0104 7f05 0000") << 127u;
        QTest::newRow("20 ms") << 128u << hex("0104 00010600 0805 0000") << 128u;
        QTest::newRow("most of 20 ms") << 1310700u << hex("0104 0001ffff 0105 0000") << 1310700u;
        QTest::newRow("50 ms") << 1310701u << hex("0104 00026666 0105 0000") << 1310700u;
        QTest::newRow("two units") << 7000000u << hex("0104 0003ffff 00013557 0105 0000") << 7000000u;
    }

    void long_delays_become_units()
    {
        QFETCH(quint32, delay);
        QFETCH(QByteArray, units);
        QFETCH(quint32, read_back);
        kaldor_macro_t record;
        kb_macro_layout.encode("Games", pause(delay), &record);
        QCOMPARE(bytes(record, 82, units.size()), units);
        QCOMPARE(delays(kb_macro_layout.decode(&record, 0)), (QVector<quint32>{read_back, 0}));
        QVERIFY(kb_macro_layout.equals(&record, pause(delay), 0));
    }

    void a_full_record_ends_between_units()
    {
        const macro_record_t endless = macro("Endless", QVector<key>(2048, {4, key::press, 0, 1000}));
        mouse_macro_info_t record;
        record.sum = 0xABCD;
        mouse_macro_layout.encode("Games", endless, &record);
        QCOMPARE(int(record.sum), 0);
        QCOMPARE(mouse_macro_layout.decode(&record, 0).keys.size(), 160);

        macro_data_t list;
        macro_data_layout.encode("Games", endless, &list);
        QCOMPARE(int(list.reserved), 0);
        QCOMPARE(macro_data_layout.decode(&list, 0).keys.size(), 480);
    }

    void anything_can_be_decoded()
    {
        QRandomGenerator random(1);
        for (int i = 0; i < 2000; ++i) {
            std::array<quint32, 501> noise;
            random.fillRange(noise.data(), int(noise.size()));
            if (i % 2)
                for (quint32 &word : noise)
                    word &= 0xFFFF0300; // many delays
            for (const macro_layout *layout : {&macro_data_layout, &mouse_macro_layout, &kb_macro_layout})
                QVERIFY(layout->decode(noise.data(), 0).keys.size() <= 480);
        }
        mouse_macro_info_t starts_with_delay;
        memcpy(starts_with_delay.units, "\x00\x01\x06\x00\x01\x04", 6);
        QCOMPARE(delays(mouse_macro_layout.decode(&starts_with_delay, 0)), QVector<quint32>{0});
    }

    void edits_reach_the_device()
    {
        const QString long_group(50, 'g'), long_name(60, 'n');
        macro_record_t before = macro(long_name, {{4, key::press, 0, 70000}, {4, key::release, 0, 500}});
        macro_record_t after = before;
        after.keys[0].delay = 5;
        macro_data_t record;
        macro_data_layout.encode(long_group, before, &record);
        record.profile = 2;

        macro_change_t edit{false, long_group, before, long_group, after};
        macro_change_t elsewhere{false, "Other", before, "Other", after};
        macro_change_t deleted{true, long_group, after, {}, {}};
        const auto refresh = [&](const macro_change_t &change, int product_type) {
            return macro_data_layout.refresh(change, product_type, 0, &record);
        };
        QCOMPARE(refresh(elsewhere, product::ostra), macro_refresh::unaffected);
        QCOMPARE(refresh(edit, product::none), macro_refresh::remove); // it plays no macros
        QVERIFY(macro_data_layout.equals(&record, before, 0));
        QCOMPARE(refresh(edit, product::ostra), macro_refresh::rewritten);
        QVERIFY(macro_data_layout.equals(&record, after, 0));
        QCOMPARE(int(record.profile), 2);
        QCOMPARE(refresh(deleted, product::ostra), macro_refresh::remove);
    }

    void device_macros_join_the_list()
    {
        QVector<macro_group_t> groups{{"Games", {macro("Jump", {{4, key::press, 0, 0}})}}};
        const auto on_device = [](const QString &group, const macro_record_t &macro) {
            macro_data_t record;
            macro_data_layout.encode(group, macro, &record);
            return record;
        };
        macro_data_t free_name = on_device("Shooter", pause(10));
        macro_data_t own_group = on_device("My Macros 002", pause(10));
        macro_data_t other_macro = on_device("Games", macro("Jump", {{5, key::press, 0, 0}}));
        QVERIFY(!sync_macro_to_database(groups, free_name));
        QVERIFY(!sync_macro_to_database(groups, own_group));
        QVERIFY(sync_macro_to_database(groups, other_macro));
        QCOMPARE(macro_data_layout.name(&other_macro), QString("Jump[1]"));
        QCOMPARE(groups[0].name, QString("My Macros 002"));
        QCOMPARE(groups[1].macros[1].name(), QString("Jump[1]"));
        QCOMPARE(groups[2].name, QString("Shooter"));

        macro_data_t invalid = free_name;
        invalid.type_and_count = 481;
        QVERIFY(!sync_macro_to_database(groups, invalid));
        QCOMPARE(groups[0].macros[0].name(), QString("My Macro"));
        QCOMPARE(bytes(invalid, 0, 6), bytes(free_name, 0, 6));
    }

    // What a device cannot keep exactly must not look like another macro at the next start.
    void a_second_sync_adds_nothing()
    {
        macro_record_t loops = pause(70000);
        loops.loop_count = 1000;
        macro_record_t repeating = pause(141);
        repeating.type = 1;
        repeating.loop_count = 5;
        QVector<macro_group_t> groups{{QString(50, 'g'),
            {macro(QString(60, 'n'), {{4, key::press, 0, 1}}), loops, repeating,
                macro(QString(11, QChar(0x9F99)), {{7, key::press, 0, 0}})}}};
        const QVector<macro_group_t> before = groups;

        for (const macro_record_t &macro : before[0].macros) {
            macro_data_t list;
            mouse_macro_info_t mouse;
            kaldor_macro_t keyboard;
            macro_data_layout.encode(before[0].name, macro, &list);
            mcu_macro_layout.encode(before[0].name, macro, &mouse);
            kb_macro_layout.encode(before[0].name, macro, &keyboard);
            QVERIFY(!sync_macro_to_database(groups, list));
            QVERIFY(!sync_mcu_macro_to_database(groups, mouse, macro.type));
            QVERIFY(!sync_kb_macro_to_database(groups, keyboard, macro.type));
        }
        QCOMPARE(groups, before);

        // An older program filled the whole name field.
        macro_data_t full;
        macro_data_layout.encode("Games", pause(10), &full);
        memset(full.member_name, 'f', sizeof full.member_name);
        sync_macro_to_database(groups, full);
        const int count = count_macros(groups);
        sync_macro_to_database(groups, full);
        QCOMPARE(count_macros(groups), count);
    }
};

QTEST_GUILESS_MAIN(macro_layouts_test)
#include "macro_layouts_test.moc"
