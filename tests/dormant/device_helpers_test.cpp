#include "dormant/devices/key_places.h"
#include "dormant/devices/restartable_timer.h"
#include "dormant/devices/volume_steps.h"
#include "foundation/product_registry.h"
#include "persistence/settings.h"
#include "platform/clock.h"
#include "platform/input.h"

#include <QtTest>

class device_helpers_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(10);
    }

    void a_held_volume_key_repeats()
    {
        QVector<int> pressed;
        input_watcher desktop(input_watcher::keys);
        connect(&desktop, &input_watcher::key_pressed, this, [&](int usage) { pressed.append(usage); });
        constexpr int volume_up = 0x80, volume_down = 0x81;
        volume_steps steps;
        steps.start(true, 500);
        QTRY_VERIFY(pressed.count(volume_up) >= 2);
        steps.stop();
        steps.start(false, 500);
        QTRY_VERIFY(pressed.contains(volume_down));
        const int steps_up = pressed.count(volume_up);
        QTRY_VERIFY(pressed.count(volume_down) >= 3);
        QCOMPARE(pressed.count(volume_up), steps_up);
    }

    void waiting_jobs_wait_anew()
    {
        struct : trigger_timer_client_i {
            void on_trigger_event(quint64 key) override { fired.append(key); }
            QVector<quint64> fired;
        } client;
        restartable_timer timer;
        timer.attach(&client, 50);
        timer.add_trigger(1, 1000000, 1);
        timer.reset_trigger(1, 100, 1);
        timer.reset_trigger(2, 200, 1); // a new one
        QTRY_COMPARE(client.fired, QVector<quint64>({1, 2}));

        timer.add_trigger(3, 300, 1);
        timer.add_trigger(4, 400, 1);
        timer.reset_trigger(3, 1000000, 1);
        timer.restart(100);
        QTRY_COMPARE(client.fired, QVector<quint64>({1, 2, 3, 4}));

        timer.add_trigger(5, 100, 1);
        timer.clear();
        timer.add_trigger(6, 200, 1);
        QTRY_COMPARE(client.fired, QVector<quint64>({1, 2, 3, 4, 6}));
    }

    void key_codes_are_mapped_to_their_places()
    {
        const QString folder = global_func_c::get_user_data_path();
        QDir().mkpath(folder);
        QVERIFY(save_file(folder + "default_hid_code.txt", "[KEYS]\n1=224\n2=297\n111=5\n"));
        generate_key_pos_mapping(QByteArray::fromHex("29 00 e0 29"));

        const QSettings places(folder + "key_pos_mapping.txt", QSettings::IniFormat);
        QCOMPARE(places.allKeys().size(), 111);
        for (const auto &[key, place] : {std::pair(1, 2), {2, 0}, {3, 1}, {111, -1}})
            QCOMPARE(places.value(QString("KEYS/%1").arg(key)).toInt(), place);
    }

    void a_new_zone_gets_a_free_number()
    {
        orva_device_base_c::zone_map zones;
        QCOMPARE(free_zone_id(zones, 100), -1);
        zones = {{-1, {}}, {9998, {}}, {10000, {}}};
        QCOMPARE(free_zone_id(zones, 9998), 9999);
    }
};

QTEST_MAIN(device_helpers_test)
#include "device_helpers_test.moc"
