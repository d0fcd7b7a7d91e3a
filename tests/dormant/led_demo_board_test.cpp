#include "dormant/devices/led_demo_board.h"
#include "foundation/product_registry.h"
#include "simulated/system.h"
#include "tests/devices/heard_reports.h"
#include "tests/devices/played_effects.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>

#define EVENTUALLY(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 20000)

class led_demo_board_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void cleanup() { QTRY_COMPARE(device_worker::count(), 0); }

    void the_demo_board_shows_the_frames_of_an_effect()
    {
        using enum report_kind;
        struct board_twin : simulated_device {
            using simulated_device::simulated_device;
            ~board_twin() override { unplug(); }
            bool on_output(int, const QByteArray &report) override { return report.size() == 65; }
        } twin({.name = "demo",
            .interfaces = {{{0x000B, 0,
                               {{feature, 4, 3}, {feature, 0x0D, 443}, {feature, 0x13, 8},
                                   {feature, 0x15, 3}}}},
                {{0x0001, 0, {{output, 0, 65}}}}},
            .ids = {maker_vendor_id, 0xF301}});
        twin.set_feature(QByteArray::fromHex("040100"));
        twin.set_feature(QByteArray::fromHex("0d01bb000102").leftJustified(443, 0));
        twin.plug();
        played_effects effects;
        test_kernel kernel;
        kernel.effects = &effects;
        auto board = std::make_unique<led_demo_device_c>();
        board->init(&kernel, 0xF301);
        EVENTUALLY(!effects.running.isEmpty());
        QCOMPARE(heard_by(twin),
            QByteArrayList(
                {QByteArray("0d01bb000902").leftJustified(882, '0') + "d4", "150001", "130801000045"}));
        orva_device_i &face = *effects.running.first();
        QCOMPARE(face.product_type(), 0xFFFE);

        twin.clear_log();
        zone_grid grid = face.zone_keys(-1);
        for (auto &column : grid)
            for (lighting_effect_t &cell : column)
                cell.color = to_image(QColor(255, 255, 255, 0));
        grid[1][0].color = to_image(QColor(200, 100, 50, 128)); // the first key
        show_frame(face, {{-1, grid}});
        EVENTUALLY(heard_by(twin).size() == 7);
        const QByteArray to_next_channel(22, '0');
        QCOMPARE(heard_by(twin).join(), "00a10101b464" + to_next_channel + "32" + to_next_channel + "19");

        board.reset();
        QVERIFY(effects.running.isEmpty());
        EVENTUALLY(heard_by(twin).mid(7) == QByteArrayList({"15", "130800000045"}));
    }
};

QTEST_MAIN(led_demo_board_test)
#include "led_demo_board_test.moc"
