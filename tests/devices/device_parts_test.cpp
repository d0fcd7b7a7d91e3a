#include "devices/base/macro_transfer.h"
#include "devices/base/mouse_device.h"
#include "devices/base/trigger_timer.h"
#include "foundation/product_types.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"

#include <QtTest>

namespace
{
// Keeps macros as the hardware does: two halves, chosen by report 4.
class macro_mouse final : public simulated_device
{
public:
    macro_mouse()
        : simulated_device({.name = "macro mouse",
            .interfaces = {{{0x000A, 0, {{report_kind::input, 3, 5}}},
                {0x000B, 0, {{report_kind::feature, 4, 3}, {report_kind::feature, 8, 1026}}}}},
            .ids = {maker_vendor_id, 0x7001}})
    {
    }
    ~macro_mouse() override { unplug(); }
    std::atomic<int> writes = 0;

protected:
    bool on_set_feature(int, const QByteArray &report) override
    {
        if (report[0] == 4)
            m_selected = report[1] >> 4;
        else
            m_halves[report[1]] = report, ++writes;
        return true;
    }
    QByteArray on_get_feature(int, quint8 id, int) override
    {
        return id == 4 ? QByteArray("\4\1\0", 3) : m_halves.value(m_selected);
    }

private:
    QMap<int, QByteArray> m_halves;
    int m_selected = 0;
};

struct trigger_client : trigger_timer_client_i {
    void on_trigger_event(quint64 key) override
    {
        fired.append(key);
        if (on_fire)
            on_fire(key);
    }
    QVector<quint64> fired;
    std::function<void(quint64)> on_fire;
};
} // namespace

class device_parts_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { set_clock_speed(10); }

    void the_next_stage_is_an_enabled_one()
    {
        const struct {
            bool up;
            int current, mask, next;
        } cases[] = {{true, 4, 0x1F, -1}, {false, 0, 0x1F, -1}, {true, 2, 0x15, 4}, {false, 4, 0x15, 2},
            {true, 1, 0x15, 0}, {true, 1, 0x14, 2}, {false, 1, 0x14, -1}, {true, 0, 0, -1}, {false, 3, 0, -1},
            {true, 5, 0x3E, 1}, {false, 255, 0x1F, -1}};
        for (const auto &[up, current, mask, next] : cases)
            QCOMPARE(next_dpi_stage(up, current, mask), next);
    }

    void triggers_fire_in_time_and_hold_up_nobody()
    {
        trigger_client client;
        trigger_timer_c timer;
        timer.attach(&client, 50);
        QElapsedTimer clock;
        clock.start();
        client.on_fire = [&](quint64 key) {
            if (key == 1) // a dialog that stays open until the next one fires
                QTRY_VERIFY(client.fired.contains(2));
        };
        timer.add_trigger(1, 100, 1);
        timer.add_trigger(1, 5000, 1); // changes nothing
        timer.add_trigger(2, 300, 1);
        timer.add_trigger(3, 100, -1);
        timer.add_trigger(4, 100, 1);
        timer.remove_trigger(4);
        QTRY_VERIFY(client.fired.count(3) >= 3);
        QVERIFY(clock.elapsed() >= 30);
        QCOMPARE(client.fired.count(1), 1);
        QCOMPARE(client.fired.count(2), 1);
        QCOMPARE(client.fired.count(4), 0);
    }

    void a_macro_comes_back_from_the_mouse()
    {
        macro_mouse mouse;
        mouse.plug();
        macro_data_t macro;
        macro.profile = 2;
        macro.key_index = 5;
        for (int key = 0; key < 480; ++key)
            macro.keys[key][0] = quint8(key);
        device_worker worker;
        std::optional<macro_data_t> read;
        worker.run(
            [macro](device_link &device) {
                device.open(maker_vendor_id, 0x7001);
                write_device_macro(device, 8, macro);
                write_device_macro(device, 8, macro); // it has it
                macro_data_t back;
                read_device_macro(device, 8, 2, 5, back);
                write_device_macro(device, 8, back);
                return back;
            },
            [&](const macro_data_t &back) { read = back; });
        QTRY_VERIFY_WITH_TIMEOUT(read, 10000);
        QVERIFY(!memcmp(&*read, &macro, sizeof macro));
        QCOMPARE(int(mouse.writes), 2); // the two halves, once
    }
};

QTEST_MAIN(device_parts_test)
#include "device_parts_test.moc"
