#include "firmware_desk.h"
#include "foundation/firmware_guard.h"
#include "fwflash/updaters/device_reset.h"
#include "fwflash/updaters/device_version.h"
#include "persistence/product_notes.h"

using namespace product;
using wire::hex;

class update_routes_test : public QObject
{
    Q_OBJECT

    static QVector<QByteArray> sent_to(const simulated_device &device)
    {
        QVector<QByteArray> reports;
        for (const exchanged_report &one : device.log())
            if (one.direction == exchanged_report::set_feature || one.direction == exchanged_report::output)
                reports += one.report;
        return reports;
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(20);
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void every_product_gets_its_firmware_data()
    {
        QTest::addColumn<int>("type");
        const QSet<int> without_firmware = {
            suite, parl, alien_fx, audio_driver, vask_air_bluetooth, wicka_microphone};
        constexpr int tells_no_version = kaldor2_tkl;
        for (const int type : global_func_c::get_alias_map().keys())
            if (global_func_c::get_pid(type) && !without_firmware.contains(type) && type != tells_no_version)
                QTest::newRow(qPrintable(global_func_c::get_alias_name(type))) << type;
    }
    void every_product_gets_its_firmware()
    {
        QFETCH(int, type);
        firmware_desk desk(type);
        QCOMPARE(ask_version(type).value_or(fw_info_t()).mcu_ver, old_version);
        QCOMPARE(desk.update(), update_outcome::done);
        QCOMPARE(desk.find_difference(), QString());
        QCOMPARE(
            ask_version(type).value_or(fw_info_t()).mcu_ver, global_func_c::get_firmware_ini_version(type));
        QCOMPARE(desk.progress.last(), desk.maximum);
        QCOMPARE(*std::max_element(desk.progress.begin() + desk.progress.lastIndexOf(0), desk.progress.end()),
            desk.maximum);
        QVERIFY(!product_notes(type).get(notes::firmware_updating));
    }

    void a_keyboard_that_tells_no_version_gets_its_firmware_too()
    {
        firmware_desk desk(kaldor2_tkl);
        QVERIFY(!ask_version(kaldor2_tkl));
        QCOMPARE(desk.update(), update_outcome::done);
        QCOMPARE(desk.find_difference(), QString());
    }

    void pairs_are_updated_in_their_order_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("goes_first");
        for (const auto &[type, goes_first] : QVector<QPair<int, bool>>{{ixu_air_headset, false},
                 {ixu_air_dongle, false}, {zinth_pro_air, false}, {zinth_pro_air_dongle, true},
                 {qir_max_air_dock, false}, {qir_pro_air, true}, {kaldor2_mini_air_dongle, false},
                 {nuvo_air, true}, {nuvo_air_dongle, false}})
            QTest::newRow(qPrintable(global_func_c::get_alias_name(type))) << type << goes_first;
    }
    void pairs_are_updated_in_their_order()
    {
        QFETCH(int, type);
        firmware_desk desk(type);
        simulated_device &partner = *desk.devices[1];
        partner.unplug();
        QCOMPARE(desk.update(), update_outcome::failed);
        QVERIFY(sent_to(desk.device()).isEmpty());

        partner.plug();
        bool were_marked = true;
        update_context context = desk.context();
        context.show_maximum = [&](int) {
            for (const auto &device : desk.devices)
                were_marked &= product_notes(device->model().type).get(notes::firmware_updating)
                    && products_being_written().contains(device->model().type);
        };
        QCOMPARE(run_update(*find_device(type), context), update_outcome::done);
        QVERIFY(were_marked);
        QTEST(desk.device().loader()->finishing_place() < partner.loader()->finishing_place(), "goes_first");
    }

    void a_failed_first_device_ends_the_update_except_for_the_keyboard()
    {
        firmware_desk headset(qir_pro_air);
        headset.device().loader()->spoil_writes(1);
        QCOMPARE(headset.update(), update_outcome::failed);
        QVERIFY(headset.devices[1]->log().isEmpty());

        firmware_desk keyboard(kaldor2_mini_air);
        keyboard.device().loader()->spoil_writes(1000);
        QCOMPARE(keyboard.update(), update_outcome::failed);
        QCOMPARE(keyboard.devices[1]->firmware_version(), 105);
    }

    void a_second_attempt_finds_the_device_in_its_boot_loader()
    {
        for (const int type : {melo_200, kaldor2_mini_air}) {
            firmware_desk desk(type);
            desk.device().loader()->spoil_writes(1);
            QCOMPARE(desk.update(), update_outcome::done);
            QCOMPARE(desk.find_difference(), QString());
        }
    }

    void a_broken_transfer_goes_on_where_it_stopped()
    {
        for (const int type : {vask_xp_air, nuvo_air}) {
            int whole = 0;
            {
                firmware_desk desk(type);
                desk.update();
                whole = desk.device().loader()->transfers();
            }
            firmware_desk desk(type);
            boot_loader &loader = *desk.device().loader();
            loader.pull_cable_after(whole * 3 / 4);
            QCOMPARE(desk.update(), update_outcome::failed);
            desk.device().plug();
            QCOMPARE(desk.device().firmware_version(), old_version);
            const int before = loader.transfers();
            QCOMPARE(desk.update(), update_outcome::done);
            QCOMPARE(desk.find_difference(), QString());
            QVERIFY(loader.transfers() - before < whole * 6 / 10);
        }
    }

    void a_radio_mouse_gets_the_image_for_its_other_flash()
    {
        firmware_desk desk(vask_xp_air);
        for (const char *key : {"s1", "s0"}) {
            QCOMPARE(desk.update(), update_outcome::done);
            QCOMPARE(desk.device().loader()->flash(), made_up_content(desk.device().model().type, 105, key));
        }
    }

    void a_radio_mouse_need_not_say_between_two_pieces_that_it_is_ready()
    {
        firmware_desk desk(vask_xp_air);
        simulated_device &mouse = desk.device();
        update_context context = desk.context();
        const auto is_writing = [](int progress) { return progress >= 10 && progress < 99; };

        // It gets ready only when asked. The question fails here: it takes no further piece, nor the restart.
        context.show_progress = [&](int value) {
            mouse.refuse_from(is_writing(value) ? hex("06 00 33") : QByteArray(), -1);
        };
        QCOMPARE(run_update(*find_device(vask_xp_air), context), update_outcome::failed);
        QVERIFY(sent_to(mouse).last().startsWith(hex("06 00 34")));
        QCOMPARE(mouse.firmware_version(), old_version);

        // Asked, it takes every piece, though its answer is always "busy".
        context.show_progress = [&](int value) {
            mouse.set_mood(is_writing(value) ? device_mood::busy : device_mood::well);
        };
        QCOMPARE(run_update(*find_device(vask_xp_air), context), update_outcome::done);
        desk.settle();
        QCOMPARE(desk.find_difference(), QString());
    }

    void a_receiver_that_is_up_to_date_is_left_alone()
    {
        firmware_desk desk(zinth_pro_air);
        desk.devices[1]->set_firmware_version(105);
        QCOMPARE(desk.update(), update_outcome::done);
        QCOMPARE(desk.devices[1]->loader()->finishing_place(), 0);
        QCOMPARE(desk.device().firmware_version(), 105);
    }

    void the_version_record_and_the_measured_values_are_written()
    {
        firmware_desk mouse(melo_120);
        mouse.update();
        QCOMPARE(mouse.device().loader()->flash("record"), hex("08 00 00 00") + "V1.5" + hex("00 00 00 00"));

        firmware_desk sensor(nuvo_sel);
        sensor.update();
        const QByteArray first = sensor.device().loader()->flash("block 1"),
                         second = sensor.device().loader()->flash("block 2");
        const QByteArray file = made_up_content(sensor.device().model().type, 105, "bset");
        QCOMPARE(first.mid(0x208, 4), hex("78 56 34 12"));
        QCOMPARE(wire::byte(second, 0x117), 0x1000F117 % 251);
        QCOMPARE(wire::byte(first, 0xD6), 0x1000E0D6 % 251);
        QCOMPARE(second.mid(0xD4, 3), file.mid(0xD4, 3));
    }

    // The monitor asks a Nuvo SE for its DPI stage until it hears of the update.
    void another_program_may_still_ask_the_mouse_something()
    {
        firmware_desk desk(vask_nuvo_se);
        std::atomic<bool> is_over = false;
        std::thread monitor([&] {
            hid_port mouse = open_control_handle(maker_vendor_id, global_func_c::get_pid(vask_nuvo_se));
            while (!is_over && mouse.send_feature(hex("00 87 00 00 00 00 00 00 78")))
                mouse.get_feature(0, 9);
        });
        const update_outcome outcome = desk.update();
        is_over = true;
        monitor.join();
        QCOMPARE(outcome, update_outcome::done);
        QCOMPARE(desk.find_difference(), QString());
    }

    void the_update_waits_for_the_monitor_for_five_minutes()
    {
        firmware_desk desk(vask_air);
        product_notes(vask_air).set(notes::monitor_write_device_info, true);
        QCOMPARE(desk.update(), update_outcome::done);
        QCOMPARE(desk.waited / 10000, 30);
        product_notes(vask_air).set(notes::monitor_write_device_info, false);
    }

    void only_the_makers_ids_are_products()
    {
        QCOMPARE(identify({0x04D9, 0x2D12}).type, int(melo_120));
        QVERIFY(identify({0x04D9, 0x2D12}).in_boot_loader);
        QVERIFY(!identify({0xF0A1, 0x2D12}).in_boot_loader);
        QCOMPARE(identify({0x1915, 0x520C}).type, int(vask_air));
        for (const usb_address foreign :
            {usb_address{0x046D, 0x2D12}, {0x04D9, 0x2C18}, {0x1234, 0x0018}, {0x0E6A, 0x2D17}, {0xF0A1, 0}})
            QCOMPARE(identify(foreign).type, 0);
    }

    void devices_are_reset_in_their_own_words_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<QByteArrayList>("starts");
        const auto row = [](int type, const QByteArrayList &starts) {
            QTest::addRow("%d", type) << type << starts;
        };
        row(halm_gray, {"09 08 01"});
        row(pelto, {"00 12 00 00 00 00 00 00 79"});
        row(vask_pro_air, {"00 10 62 08 00 52 45 53 45 54 5A A5 01"});
        row(nuvo_air, {"03 DE 82 0B 00 00 40 01 10"});
        row(nuvo_air_dongle, {"03 81 80 00 00 01", "03 DF 82 0B 00 01 40 01 10", "03 82 81 00 00 01"});
        row(melo_200, {"08 08 50 00 52 65 73 65 74 05"});
    }
    void devices_are_reset_in_their_own_words()
    {
        QFETCH(int, type);
        QFETCH(QByteArrayList, starts);
        firmware_desk desk(type);
        update_context context = desk.context();
        context.pause = [&](int) { desk.device().send(hex("07 00 50 00 41")); };
        reset_device(*find_device(type), context);
        const QVector<QByteArray> sent = sent_to(desk.device());
        QCOMPARE(sent.size(), starts.size());
        for (int i = 0; i < sent.size(); ++i)
            QCOMPARE(sent[i], hex(starts[i]).leftJustified(sent[i].size(), 0));
    }
};

QTEST_GUILESS_MAIN(update_routes_test)
#include "update_routes_test.moc"
