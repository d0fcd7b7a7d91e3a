#include "platform/input.h"
#include "simulated/system.h"
#include "tests/monitor/lit_mouse.h"

namespace
{
constexpr int patience = 30000; // ms

int spread_of(const QVector<QColor> &leds) // between their hues, in degrees
{
    int widest = 0;
    for (const QColor &one : leds)
        for (const QColor &other : leds)
            widest = std::max(widest, 180 - qAbs(qAbs(one.hue() - other.hue()) - 180));
    return widest;
}

bool shows(const lit_mouse &mouse, const std::function<bool(const QVector<QColor> &)> &as_wanted)
{
    return QTest::qWaitFor([&] { return as_wanted(mouse.hardware->lights()); }, patience);
}

bool moves(const lit_mouse &mouse)
{
    QSet<QVector<QRgb>> seen;
    return shows(mouse, [&seen](const QVector<QColor> &leds) {
        QVector<QRgb> picture;
        for (const QColor &led : leds)
            picture.append(led.rgb());
        seen.insert(picture);
        return seen.size() > 4;
    });
}

bool shines_with(const lit_mouse &mouse, int value)
{
    return shows(mouse, [value](const QVector<QColor> &leds) {
        return std::ranges::all_of(
            leds, [value](const QColor &led) { return qAbs(led.value() - value) <= 2; });
    });
}
} // namespace

// The monitor's effects, all the way to the LEDs.
class mouse_effects_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    void a_vask_orva_shows_each_effect()
    {
        lit_mouse mouse("vask_orva");
        running_monitor monitor;
        gui_client gui;
        for (const int mode : {6, 7, 8, 9, 10}) {
            QVERIFY(mouse.set_mode(gui, mode));
            QVERIFY2(moves(mouse), QByteArray::number(mode));
        }
        QVERIFY(monitor.end());
        QCOMPARE(mouse.hardware->written(14).last().toHex(), "0e06000000ff");
    }

    void mice_share_one_light_and_its_brightness()
    {
        lit_mouse orva("vask_orva"), halm("halm_orva_black"), melo("melo_120");
        auto monitor = std::make_unique<running_monitor>();
        gui_client gui;
        for (lit_mouse *mouse : {&orva, &halm, &melo})
            QVERIFY(
                mouse->set_mode(gui, lit_mouse::spatial_mode) && shines_with(*mouse, 255) && moves(*mouse));

        gui.send(IPC_GUI, CSC_GLOBAL_BRIGHTNESS, write_all(qint32(102)));
        QVERIFY(shines_with(orva, 102) && shines_with(halm, 102) && shines_with(melo, 102));

        halm.hardware->unplug();
        QTRY_VERIFY_WITH_TIMEOUT(!gui.connected.contains(halm.model.type), patience);
        QVERIFY(moves(orva) && moves(melo));

        QVERIFY(monitor->end());
        orva.hardware->clear_log();
        monitor = std::make_unique<running_monitor>();
        QTRY_VERIFY_WITH_TIMEOUT(orva.frames() > 1, patience);
        QVERIFY(shines_with(orva, 102));
    }

    // By itself the wandering light gives the LEDs several hues, at most a quarter of the colour wheel apart.
    void the_light_answers_its_user()
    {
        lit_mouse mouse("vask_orva_16k");
        running_monitor monitor(2);
        gui_client gui;
        QVERIFY(mouse.set_mode(gui, lit_mouse::spatial_mode) && moves(mouse));
        const auto shows_while = [&](int pause, const std::function<void()> &act, const auto &as_wanted) {
            QTimer hand;
            hand.callOnTimeout(act);
            hand.start(pause);
            return shows(mouse, as_wanted);
        };

        const auto click = [is_down = false]() mutable {
            send_button(mouse_button::left, is_down = !is_down);
        };
        int varied_at = mouse.frames();
        QVERIFY(shows_while(50, click, [&](const QVector<QColor> &leds) { // the glow grows over all of them
            if (spread_of(leds) > 1)
                varied_at = mouse.frames();
            return mouse.frames() > varied_at + 25;
        }));
        send_button(mouse_button::left, false);
        QVERIFY(shows(mouse, [](const QVector<QColor> &leds) { return spread_of(leds) > 10; }));

        const auto step_dpi = [&, is_up = false]() mutable {
            mouse.hardware->press((is_up = !is_up) ? "DPI +" : "DPI -", true);
        };
        QVERIFY(
            shows_while(300, step_dpi, [](const QVector<QColor> &leds) { return spread_of(leds) > 100; }));

        constexpr int side_led = 9;
        mouse.hardware->send(QByteArray::fromHex("03 00 EE 80 00 00 00 00"));
        const int first = mouse.frames();
        QVERIFY(shows(mouse, [&](const QVector<QColor> &leds) {
            return mouse.frames() > first + 20 && qAbs(leds[side_led].hue() - 200) <= 2;
        }));
    }
};

QTEST_MAIN(mouse_effects_test)
#include "mouse_effects_test.moc"
