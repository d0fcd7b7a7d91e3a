#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "lighting/controller/effect_controller.h"
#include "lighting/spatial/engine.h"
#include "lit_device.h"
#include "persistence/settings.h"

#include <QtTest>

namespace
{
const QString delivered = "://resource/VEKDevices.json";
constexpr int mouse = 0x2C50, keyboard = 0x307A, tenkeyless = 0x3098, headset = 0x39D0;
constexpr ColorF red{1, 0, 0}, green{0, 1, 0};

QColor bytes_of(const ColorF &color)
{
    return QColor(qRound(color.red * 255), qRound(color.green * 255), qRound(color.blue * 255));
}

desk desk_with(const QVector<int> &pids, const QString &layout = delivered)
{
    desk made;
    made.load(layout);
    made.init_devices(pids);
    return made;
}
} // namespace

class spatial_test : public QObject
{
    Q_OBJECT

    QString layout_file(const QByteArray &text)
    {
        save_file(m_folder.filePath("layout.json"), text);
        return m_folder.filePath("layout.json");
    }

    // One device whose LEDs span 40 by 20 cells, from (2, 2) on.
    desk wide_desk(const QByteArray &type = "keyboard")
    {
        return desk_with({1},
            layout_file(R"({"Devices": {"1": {"name": "kaldor max", "type": ")" + type
                + R"(", "ledpositions": [[1920, 1080], [80, 80], [1680, 880]], "ledenumeration": [0, 1]}}})"));
    }

    QTemporaryDir m_folder;

private slots:
    void initTestCase() { global_func_c::init(); }

    void colors_convert_and_blend()
    {
        for (int degrees = 0; degrees <= 360; degrees += 15) {
            const ColorF color = ColorF::from_hsl({degrees / 360.0f, 0.8f, 0.3f});
            const QColor known = QColor::fromHslF(degrees % 360 / 360.0, 0.8, 0.3);
            QVERIFY(qAbs(color.red - known.redF()) + qAbs(color.green - known.greenF())
                    + qAbs(color.blue - known.blueF())
                < 0.002);
            QCOMPARE(qRound(color.to_hsl().hue * 360) % 360, degrees % 360);
        }
        QCOMPARE(ColorF::from_hsl({0.3f, 0.004f, 0.5f}), ColorF({0.5f, 0.5f, 0.5f}));
        QCOMPARE(bytes_of(ColorF{0.75f, 0.25f, 0.25f}.saturated(1, 0.25f)), QColor(128, 0, 0));
        QCOMPARE(bytes_of(red.over(green, 0.5f)), QColor(170, 85, 0));
        QCOMPARE(red.over(green, -0.5f), green);
    }

    void devices_lie_where_their_family_belongs()
    {
        const struct {
            const char *name;
            device_layout::kind_type kind;
            bool shares_desk;
            QPoint cell;
        } cases[] = {{"TOBU", device_layout::headset, true, {20, 20}},
            {"a dock", device_layout::other, true, {39, 5}}, {"halm", device_layout::mouse, false, {20, 4}},
            {"Vask Pro", device_layout::mouse, false, {21, 9}},
            {"solen", device_layout::keyboard, false, {24, -1}},
            {"kaldor", device_layout::keyboard, false, {24, 16}},
            {"kaldor tkl", device_layout::keyboard, false, {36, 16}},
            {"kaldor max", device_layout::keyboard, false, {24, 4}},
            {"qir", device_layout::headset, false, {24, 12}}, {"halm", device_layout::mouse, true, {41, 11}},
            {"other", device_layout::other, false, {41, 11}}};
        for (const auto &[name, kind, shares_desk, cell] : cases)
            QCOMPARE(place_leds({.name = name,
                                    .kind = kind,
                                    .position = {1320, 400, 640, 1080},
                                    .drawing_width = 1920,
                                    .leds = {{960, 181}}},
                         shares_desk)
                         .first(),
                cell);
    }

    void leds_get_their_bytes_in_the_devices_order()
    {
        const picture shown = [](QPoint cell) { return cell.x() ? ColorF{1, 0.5f, 0} : green; };
        const std::pair<device_layout::format_type, const char *> cases[] = {
            {device_layout::rgb, "ff7f00 000000 00ff00 ffffff ffffff"},
            {device_layout::bgr, "007fff 000000 00ff00 ffffff ffffff"},
            {device_layout::rgby, "ff7f0000 00000000 00ff0000 ffffff00 ffffff00"},
            {device_layout::bri, "ff 00 00 ff ff"}};
        for (const auto &[format, bytes] : cases)
            QCOMPARE(project(shown, {.format = format, .led_numbers = {2, 0, 1, 99}},
                         {{0, 0}, {47, 26}, {48, 0}, {1, 1}}),
                QByteArray::fromHex(bytes));
    }

    void the_layout_file_names_leds_and_keys()
    {
        const QString path = layout_file(R"({"Devices": {
            "2E27": {"name": "kaldor max", "ledpositions": [[1920, 1], [0, 0], [40, 0], [80, 40]], "ledenumeration": [2, 0, 1]},
            "2e27": {"name": "tobu"},
            "3a": {"name": "kaldor max", "ledpositions": [[1920, 1], [0, 0], [40, 0]], "ledenumeration": [1, 1], "SendKeyMapping": [22, 23]},
            "4": {"position": [1], "ledpositions": [[0], [5], 7], "ledenumeration": [-9]}, "x": 5}})");
        desk one = desk_with({0x2E27}, path);
        QCOMPARE(one.led_point(-3, 0x2E27), QPoint(2, 1));
        QCOMPARE(one.led_point(40, 0x2E27), QPoint(1, 0));
        QCOMPARE(one.led_point(0, 0x3A), desk::nowhere);
        QCOMPARE(one.led_bounds(), QRect(0, 0, 2, 1));
        QCOMPARE(one.map_text()[1].left(8), "# X X   ");
        QCOMPARE(one.grid_of(0x2E27)[2].left(3), QByteArray("\0\1\0", 3));

        one.update_devices({headset, 0x3A});
        one.update_devices({});
        QCOMPARE(one.led_point(22, 0x3A), QPoint(0, 0));
        QCOMPARE(one.led_point(0, 0x3A), QPoint(1, 0));

        one.update_devices({4, 0});
        one.show([](QPoint) { return red; });
        QCOMPARE(one.led_data(4), QByteArray(6, '\xFF'));
        for (const char *damaged : {"{\"Devi", "[]", "{}"})
            QVERIFY(read_layout_file(layout_file(damaged)).isEmpty());
    }

    void every_lit_product_lies_in_the_picture()
    {
        const QMap<int, device_layout> devices = read_layout_file(delivered);
        for (int type = 0; type < 256; ++type)
            if (global_func_c::is_orva_product(type))
                QVERIFY2(devices.contains(global_func_c::get_pid(type)),
                    qPrintable(global_func_c::get_alias_name(type)));
        for (const device_layout &device : devices)
            for (const bool shares_desk : {false, true}) {
                const QPolygon cells = place_leds(device, shares_desk);
                QCOMPARE(cells.size(), device.led_numbers.size());
                QVERIFY2(picture_area.contains(cells.boundingRect()), qPrintable(device.name));
            }
        for (const auto &[pid, leds] :
            {std::pair(keyboard, 123), {0x311A, 74}, {0x2E38, 20}, {mouse, 11}, {0x3A3F, 5}})
            QCOMPARE(devices[pid].leds.size(), leds);
    }

    void lights_wander_gently_and_can_be_nudged()
    {
        const desk on = wide_desk();
        wandering_light light(on);
        light.step(0, 1);
        QPolygonF way(QVector{light.position()});
        for (int now = 33; now < 300'000; now += 33) {
            light.step(now, 1);
            QVERIFY(distance(way.last(), light.position()) < 1.2);
            way.append(light.position());
        }
        QVERIFY(way.boundingRect().contains(QRectF(17, 7, 14, 12)));

        const QPointF before = light.position();
        for (const int direction : {1, 4, -2})
            light.nudge(direction);
        QVERIFY(distance(light.position(), before + QPointF(-1, 2)) < 0.001);
        while (light.position().x() > -14)
            light.nudge(-2);
        for (int push = 0; push < 2; ++push)
            light.nudge(-2);
        QVERIFY(light.position().x() >= 54);
    }

    void the_ambient_hue_turns_slowly()
    {
        QCOMPARE(ambient_lights(desk_with({mouse, tenkeyless})).lights().size(), 5u);
        const desk on = desk_with({mouse});
        ambient_lights ambient(on);
        QCOMPARE(ambient.lights().size(), 1u);
        const auto hue_at = [&](double cells) {
            return qRound(ambient.color_at_distance(cells, 0.5f).to_hsl().hue * 360);
        };
        const int first = hue_at(0);
        QCOMPARE(hue_at(20), (first + 90) % 360);
        for (int frame = 0; frame < 11; ++frame)
            ambient.step(frame * 33, 1);
        QCOMPARE(hue_at(0), (first + 4) % 360);
    }

    void a_glow_rises_with_each_press_stays_and_fades()
    {
        click_glows glows;
        glows.fit_to(wide_desk());
        const auto color = [&glows](QPoint cell) { return bytes_of(glows.color_at(cell, red, red, 0.5f)); };
        for (int now = 0; now < 400; now += 100) {
            glows.add({5, 5}, now);
            glows.step(now + 20);
        }
        glows.step(700);
        QCOMPARE(color({5, 5}), QColor(Qt::cyan));
        QCOMPARE(color({40, 5}), QColor(Qt::red));
        int frames = 0;
        for (; glows.is_active(); ++frames)
            glows.step(701);
        QCOMPARE(frames, 5);
    }

    void a_ring_runs_over_the_desk()
    {
        dpi_rings rings;
        rings.fit_to(wide_desk());
        rings.add(green, true);
        for (int frame = 0; frame < 7; ++frame)
            rings.step();
        const auto color = [&rings](int away) {
            return bytes_of(rings.color_at({22 + away, 12}, red, 0.5f));
        };
        QCOMPARE(color(15), QColor(Qt::green));
        QCOMPARE(color(9), QColor(Qt::green));
        QCOMPARE(color(7), QColor(Qt::red));
        QCOMPARE(color(27), QColor(Qt::red));
        rings.add(green, false);
        int frames = 0;
        for (; rings.is_active(); ++frames)
            rings.step();
        QCOMPARE(frames, 20);
    }

    void the_circle_opens_while_the_key_is_held()
    {
        flip_shift_circle circle;
        circle.fit_to(wide_desk());
        const auto covers = [&circle](int away) { return circle.color_at({away, 0}, black, 0.5f) != black; };
        circle.set_held(false, {}, 0);
        QVERIFY(!circle.is_active());
        circle.set_held(true, {}, 1000);
        circle.step(1250);
        QVERIFY(covers(19) && !covers(20));
        QCOMPARE(bytes_of(circle.color_at({}, red, 0.5f)).hue(), QColor(50, 162, 219).hue());
        circle.set_held(false, {}, 1250);
        circle.step(1260);
        QVERIFY(covers(38));
        circle.step(1750);
        QVERIFY(!circle.is_active());
    }

    void a_glow_begins_at_the_very_key()
    {
        constexpr int key = 72;
        for (const int pid : {keyboard, tenkeyless}) {
            desk on = desk_with({pid});
            scene picture(on);
            picture.step(0, 1);
            picture.show(0.5f);
            const QByteArray before = on.led_data(pid);
            for (int press = 0; press < 3; ++press) {
                picture.on_input(OIK_CLICK, key, true, pid, {}, 0);
                picture.step(0, 1);
            }
            picture.show(0.5f);
            const auto change = [&](int led) {
                int sum = 0;
                for (int at = 3 * led; at < 3 * led + 3; ++at)
                    sum += qAbs(quint8(before[at]) - quint8(on.led_data(pid).at(at)));
                return sum;
            };
            const int led = pid == keyboard ? key - 1 : 56;
            QVERIFY(change(led) > 100);
            QVERIFY(change(led) > 2 * change(led - 3) && change(led) > 2 * change(led + 3));
        }
    }

    void the_engine_may_end_at_any_time_and_pads_with_zeros()
    {
        orva_effect_c engine;
        engine.start();
        engine.init(delivered, {headset});
        for (int round = 0; round < 20; ++round) {
            engine.stop();
            engine.start();
            engine.start();
        }
        QByteArray bytes(8, 1);
        const auto fetch = [&](int pid) {
            engine.get_led_data(pid, reinterpret_cast<quint8 *>(bytes.data()), bytes.size());
            return bytes;
        };
        QTRY_COMPARE(fetch(headset).mid(3), QByteArray::fromHex("ffffff 0000"));
        QCOMPARE(fetch(mouse), QByteArray(8, 0));
    }

    void devices_share_the_picture_through_the_controller()
    {
        lit_device first(0x0114, 5, 5), second(0x0114, 6, 1);
        first.type = product::vask_orva;
        first.leds = 11;
        first.keys[0][0].enabled = false;
        second.type = product::vambo_orva;
        // How bright the picture is does not depend on where its lights are, as the pure colours do.
        const auto is_fully_lit = [](const QColor &color) { return color.lightness() >= 127; };
        orva_effect_ctrl_c effects;
        effects.start_effect(&first);
        effects.start_effect(&second);
        QTRY_VERIFY(is_fully_lit(first.shown(1, 2)) && is_fully_lit(second.shown(5)));
        QCOMPARE(first.shown(0, 0), QColor(200, 100, 50));
        QCOMPARE(first.shown(2, 2), QColor(200, 100, 50)); // beyond the eleventh LED

        effects.set_brightness(51);
        effects.refresh_effect(&first);
        QTRY_VERIFY(qAbs(second.shown().lightness() - 51 / 2.0) < 1); // rounded up or down, by its hue

        effects.stop_effect(&first);
        first.frames.clear();
        const QColor before = second.shown();
        QTRY_VERIFY(second.shown() != before);
        QVERIFY(first.frames.isEmpty());

        effects.release_engine_devices();
        effects.set_brightness(300);
        effects.start_effect(&first);
        QTRY_VERIFY(is_fully_lit(first.shown(1)));
    }
};

QTEST_GUILESS_MAIN(spatial_test)
#include "spatial_test.moc"
