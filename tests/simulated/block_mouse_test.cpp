#include "hid/hid_requests.h"
#include "simulated/devices/block_mouse.h"

#include <QtTest>

// The twins must answer as the real devices: what is tested with them is worth no more than they are.
class block_mouse_test : public QObject
{
    Q_OBJECT
private slots:
    void blocks_are_selected_read_and_written()
    {
        const simulated_model &model = *find_simulated_model("vizor");
        const auto mouse = model.make(model);
        auto &vizor = static_cast<block_mouse &>(*mouse);
        vizor.plug();
        hid_device *handle = open_control_handle(vizor.ids().vendor, vizor.ids().product);
        QVERIFY(handle);
        const auto send = [&](const QByteArray &report) {
            return send_feature_and_poll_result(handle, report.constData(), report.size(), 4, 1);
        };

        QCOMPARE(send("\x04\x03\x80"), 1);
        QByteArray block = "\x06" + QByteArray(34, '\0');
        QVERIFY(get_feature_report_logged(handle, block.data(), block.size()));
        QCOMPARE(block, vizor.settings(3));
        QCOMPARE(int(quint8(block[33]) | quint8(block[34]) << 8), byte_sum(block.constData(), 33));

        block[9] = 15;
        QCOMPARE(send(block), 2); // the sum does not fit
        block[33] = char(byte_sum(block.constData(), 33));
        block[34] = char(byte_sum(block.constData(), 33) >> 8);
        QCOMPARE(send(block), 1);
        QCOMPARE(vizor.settings(3).at(9), char(15));
        QCOMPARE(vizor.settings(0).at(9), char(11));
        close_hid_handle(handle);
    }

    void buttons_act_by_the_record_that_the_mouse_holds()
    {
        const simulated_model &model = *find_simulated_model("halm_gray");
        const auto mouse = model.make(model);
        auto &halm = static_cast<block_mouse &>(*mouse);
        halm.plug();
        const auto click = [&halm](int id) {
            halm.press_key(id, true);
            halm.press_key(id, false);
        };
        const auto last_report = [&halm] { return halm.log().last().report.left(5).toHex(' '); };
        constexpr int thumb = 6, flip_shift = 9, profile_up = 10, dpi_cycle = 12, buttons = 12;

        click(1);
        click(dpi_cycle);
        QCOMPARE(last_report(), QByteArray("03 08 b0 02 00"));

        QByteArray block = halm.buttons_block();
        block.replace(3 + 3 * (thumb - 1), 3, QByteArray::fromHex("05 04 06")); // Ctrl + C
        block.replace(3 + 3 * (buttons + thumb - 1), 1, QByteArray::fromHex("31")); // starts a timer
        hid_device *handle = open_control_handle(halm.ids().vendor, halm.ids().product);
        QCOMPARE(send_feature_and_poll_result(handle, block.constData(), block.size(), 4, 1), 1);
        close_hid_handle(handle);
        click(thumb);
        QCOMPARE(halm.typed().sent().join(' '), QString("+Click -Click +E0 +06 -06 -E0"));

        halm.press_key(flip_shift, true);
        halm.press_key(thumb, true);
        halm.press_key(flip_shift, false);
        halm.press_key(thumb, false); // still on the second layer
        QCOMPARE(last_report(), QByteArray("03 08 80 12 01"));

        click(profile_up);
        QCOMPARE(halm.profile(), 1);
    }

    void macros_travel_in_two_parts()
    {
        const simulated_model &model = *find_simulated_model("emp");
        const auto mouse = model.make(model);
        auto &emp = static_cast<block_mouse &>(*mouse);
        emp.plug();
        hid_device *handle = open_control_handle(emp.ids().vendor, emp.ids().product);
        QByteArray macro("\x0E\xD2\x07\x01\x05", 5);
        for (int i = 5; i < 2002; ++i)
            macro += char(i);
        for (const QByteArray &part : {QByteArray("\x08\x01") + macro.mid(3, 1024),
                 QByteArray("\x08\x02") + macro.mid(1027).leftJustified(1024, '\0')})
            QCOMPARE(send_feature_and_poll_result(handle, part.constData(), part.size(), 4, 1), 1);
        QCOMPARE(emp.macro(1, 5), macro);
        QVERIFY(emp.macro(1, 4).isEmpty());

        QCOMPARE(send_feature_and_poll_result(handle, "\x04\x21\x05", 3, 4, 1), 1);
        QByteArray part = "\x08\x02" + QByteArray(1024, '\0');
        QVERIFY(get_feature_report_logged(handle, part.data(), part.size()));
        QCOMPARE(part.mid(2, 975), macro.mid(1027));
        close_hid_handle(handle);
    }

    void buttons_are_told_to_the_suite()
    {
        const simulated_model &model = *find_simulated_model("halm_gray");
        const auto mouse = model.make(model);
        mouse->plug();
        hid_device *handle = open_input_handle(mouse->ids().vendor, mouse->ids().product);
        QVERIFY(handle);
        mouse->press("DPI +", true);
        quint8 report[8];
        QCOMPARE(hid_read_timeout(handle, report, 8, 1000), 8);
        QCOMPARE(report[2], quint8(0xB0));
        QCOMPARE(report[3], quint8(2)); // counted from one
        mouse->press("Profile 3", true);
        QCOMPARE(hid_read_timeout(handle, report, 8, 1000), 8);
        QCOMPARE(report[2], quint8(0x20));
        QCOMPARE(static_cast<block_mouse &>(*mouse).profile(), 2);
        close_hid_handle(handle);
    }
};

QTEST_GUILESS_MAIN(block_mouse_test)
#include "block_mouse_test.moc"
