#include "products/mice/mouse_model.h"
#include "simulated/system.h"
#include "tests/monitor/played_partner.h"
#include "tests/monitor/running_monitor.h"

using namespace product;

namespace
{
quint16 short_at(const QByteArray &bytes, int at)
{
    return qFromLittleEndian<quint16>(bytes.constData() + at);
}

parl_device_info_t keyboard(quint16 product, int level)
{
    return {maker_vendor_id, product, u"Deck", {level}};
}

QByteArray list_of(const QVector<parl_device_info_t> &devices)
{
    return QByteArray(
        reinterpret_cast<const char *>(devices.constData()), devices.size() * int(sizeof devices[0]));
}

// What the configuration program heard of the partner's devices, as "3:2" for two that came.
QStringList news_of(const gui_client &gui)
{
    QStringList news;
    for (const ipc_data_s &record : gui.records) {
        if (record.product_type != IPC_PARL)
            continue;
        const QByteArray data = read_share_memory(record.text());
        QMap<int, parl_device_info_t> devices;
        parl_device_info_t device;
        if (record.command == MSC_VEXLOR_PARL_DEVICE_REMOVE && read_all(data, device))
            news += QString("%1:%2").arg(record.command).arg(device.product_id);
        else if (read_all(data, devices) && !devices.isEmpty())
            news += QString("%1:%2").arg(record.command).arg(devices.size());
    }
    return news;
}
} // namespace

class device_sync_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void the_partner_learns_of_the_devices()
    {
        partner other;
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        QCOMPARE(other.notices_got, QVector<int>{11}); // whoever is there may introduce himself
        QVERIFY(other.records_got.isEmpty());

        other.introduce();
        QTRY_COMPARE(other.records_got.size(), 1);
        const link_message got = other.records_got.takeFirst();
        QCOMPARE(got.code, 2024u);
        QCOMPARE(got.value, 0x07970003u);
        QCOMPARE(got.data.size(), 28);
        QCOMPARE(short_at(got.data, 0), maker_vendor_id);
        QCOMPARE(short_at(got.data, 2), global_func_c::get_pid(vask_nuvo_vizor));
        QCOMPARE(
            int(short_at(got.data, 8)), find_mouse_model(vask_nuvo_vizor)->dpi.get(mouse->settings(), 0));

        mouse->unplug();
        QTRY_COMPARE(other.records_got.size(), 1);
        QCOMPARE(other.records_got[0].value, 0x07970004u);
        QCOMPARE(short_at(other.records_got[0].data, 2), global_func_c::get_pid(vask_nuvo_vizor));
        QTRY_VERIFY(gui.connected.isEmpty()); // what is shared goes with the monitor
        QVERIFY(monitor.end());
        QTRY_COMPARE(other.notices_got.last(), 12);
    }

    void the_window_learns_of_the_partners_devices()
    {
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(
            !gui.records.isEmpty() && gui.records.last().product_type == IPC_PARL, 20000);
        QCOMPARE(gui.records[gui.records.size() - 2].command, quint32(MSC_GET_ALL_DATA)); // comes first
        {
            partner other;
            QTRY_VERIFY(other.monitor.is_peer_present());
            const auto send = [&](const QByteArray &list) {
                QVERIFY(other.monitor.send({records, 0, list_of_devices, list}));
            };
            send(list_of({keyboard(1, 800), keyboard(2, 800)}));
            QTRY_COMPARE(news_of(gui), QStringList({"3:2"}));
            send(list_of({keyboard(1, 800), keyboard(2, 800)}));
            send("cut short");
            send(list_of({keyboard(2, 1600), keyboard(3, 800)}) + "cut short");
            QTRY_COMPARE(news_of(gui).join(' '), QString("3:2 3:1 4:1"));
            for (const int product : {9, 1})
                other.monitor.send({notices, 4, quint64(product) << 16 | maker_vendor_id});
            QTRY_COMPARE(news_of(gui).join(' '), QString("3:2 3:1 4:1 5:1"));
        }
        QTRY_COMPARE(news_of(gui).join(' '), QString("3:2 3:1 4:1 5:1 5:2 5:3")); // it has gone
        QVERIFY(monitor.end());
    }

    void keys_of_the_partner_reach_the_devices()
    {
        const auto mouse = make_mouse("vizor");
        const auto other_mouse = make_mouse("halm_gray");
        mouse->plug();
        other_mouse->plug();
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        QVERIFY(gui.wait_for_product(halm_gray));
        partner other;
        QTRY_VERIFY(other.monitor.is_peer_present());

        const quint16 target = global_func_c::get_pid(vask_nuvo_vizor);
        mouse->clear_log();
        other_mouse->clear_log();
        const auto states = [](const block_mouse &device) {
            QByteArray sent;
            for (const QByteArray &report : device.written(16))
                sent += char('0' + report[2]);
            return sent;
        };
        other.monitor.send({commands, 0x00F5, target}); // pressed
        QTRY_COMPARE(states(*mouse), QByteArray("1"));
        other.monitor.send({commands, 0x01F5, target});
        QTRY_COMPARE(states(*mouse), QByteArray("10"));
        QCOMPARE(states(*other_mouse), QByteArray());
        other.monitor.send({notices, 140, 0});
        QTRY_COMPARE(states(*mouse), QByteArray("101"));
        QTRY_COMPARE(states(*other_mouse), QByteArray("1"));

        other.monitor.send({commands, 9, 0});
        QVERIFY(monitor.has_ended());
    }

    void a_keyboard_takes_part()
    {
        const auto deck = make_keyboard("vambo");
        deck->plug();
        running_monitor monitor;
        gui_client gui;
        QVERIFY(gui.wait_for_product(vambo));
        partner other;
        QTRY_VERIFY(other.monitor.is_peer_present());
        other.introduce();
        QTRY_COMPARE(other.records_got.size(), 1);
        QCOMPARE(short_at(other.records_got[0].data, 2), global_func_c::get_pid(vambo));

        const auto told = [&] {
            QByteArray states;
            for (const QByteArray &report : deck->written(22))
                states += report.mid(2, 2);
            return states;
        };
        other.monitor.send({notices, 140, 0}); // pressed
        other.monitor.send({notices, 140, 0});
        QTRY_COMPARE(told(), QByteArray("\1\0", 2));
        other.monitor.send({notices, 141, 1});
        QTRY_COMPARE(told(), QByteArray("\1\0\1\1", 4));
        other.monitor.send({notices, 140, 1});
        QTRY_COMPARE(told(), QByteArray("\1\0\1\1\0\0", 6));

        // While the keyboard is busy only the last state is kept for it.
        deck->clear_log();
        deck->set_mood(device_mood::busy, 10);
        for (const int state : {0, 1, 0, 1, 0, 1})
            other.monitor.send({notices, 140, quint64(state)});
        const QByteArray released("\0\0", 2);
        QTRY_VERIFY(told().endsWith(released));
        QTest::qWait(100);
        QVERIFY(told().endsWith(released));
        QVERIFY(told().size() <= 4); // the first may have been on its way
    }
};

QTEST_MAIN(device_sync_test)
#include "device_sync_test.moc"
