#include "lighting/key_effects/color_block.h"
#include "lighting/key_effects/key_reactions.h"
#include "persistence/settings.h"
#include "platform/clock.h"

#include <QtTest>

namespace
{
using namespace key_effect_id;
using namespace key_trigger;
using numbers = QVector<int>;

// One effect on all keys, tick by tick.
struct show {
    explicit show(const key_effect_settings &settings, key_style style = key_style::colored_keys,
        const key_rows &rows = {})
        : field(style, 120)
    {
        field.own_rows = rows;
        for (key_button &key : field.keys)
            key.own = {settings.effect, settings.speed};
        effect = make_key_effect(field, settings);
    }

    show &skip(int ticks)
    {
        while (ticks-- > 0)
            effect->tick();
        return *this;
    }

    numbers alphas(int ticks, int key = 0)
    {
        numbers seen;
        while (seen.size() < ticks)
            seen.append(skip(1).field.keys[key].alpha);
        return seen;
    }

    template <class Test> numbers keys_that(const Test &test) const
    {
        numbers found;
        for (int key = 0; key < 120; ++key)
            if (test(field.keys[key]))
                found.append(key);
        return found;
    }
    numbers ring() const
    {
        return keys_that([](const key_button &key) { return key.ring_color.has_value(); });
    }
    QColor color(int key) const { return field.keys[key].display_color(); }

    key_field field;
    std::unique_ptr<key_effect> effect;
};

// Its red tells which trigger a key shows.
fenk_custom_key_setting_t setting_for(int trigger, int effect = steady)
{
    return {.trigger = trigger,
        .zone = 0,
        .effect = effect,
        .speed = 3,
        .duration = 2,
        .color_count = 1,
        .colors = {{trigger}}};
}

// Five keys; 1 and 2 are a zone. Key 0 has the reactions.
struct custom_keyboard {
    explicit custom_keyboard(const numbers &triggers, int effect = steady)
    {
        custom_key_lighting lighting{
            .chains = {{setting_for(always)}}, .predefined_zones = {{.members = {0, 1, 1}}}};
        for (const int trigger : triggers)
            lighting.chains[0].append(setting_for(trigger, effect));
        reactions.start(lighting);
    }

    int after_key(int key, bool is_pressed)
    {
        reactions.on_key(key, is_pressed);
        return shown;
    }

    int shown = -1;
    int frames = 0;
    key_lights lights{key_style::colored_zones, 5, [this] {
                          shown = lights.field.keys[0].display_color().red();
                          ++frames;
                      }};
    key_reactions reactions{lights};
};
} // namespace

class key_effects_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { set_clock_speed(10); }

    void pulses_have_their_curves()
    {
        QCOMPARE(show({.effect = blinking, .speed = 3}).alphas(4), numbers({0, 255, 0, 255}));
        QCOMPARE(show({.effect = breathing, .speed = 2}).alphas(6).mid(1), numbers({10, 10, 20, 20, 30}));
        QCOMPARE(show({.effect = breathing, .speed = 1}).alphas(6).mid(2), numbers({10, 10, 10, 20}));
        const numbers breath = show({.effect = breathing, .speed = 3}).alphas(53);
        QCOMPARE(breath.mid(24, 3) + breath.mid(50), numbers({250, 255, 245, 5, 0, 10}));
        const numbers beat = show({.effect = heartbeat, .speed = 3}).alphas(63);
        QCOMPARE(numbers({beat[16], beat[27], beat[33], beat[45], beat[46], beat[61], beat[62]}),
            numbers({255, 102, 191, 11, 0, 0, 15}));

        const numbers shot = numbers(9, 63)
            + numbers{87, 111, 135, 159, 183, 207, 231, 255, 231, 207, 183, 159, 135, 111, 87, 63, 63};
        QCOMPARE(show({.effect = impulse, .speed = 3}).alphas(52), shot + numbers(26, 63));
        QCOMPARE(show({.effect = impulse, .speed = 3, .repeats = true}).alphas(52), shot + shot);
    }

    void a_key_takes_its_next_color_with_each_cycle()
    {
        const QVector<QColor> colors = {Qt::red, Qt::green, Qt::blue};
        for (const auto &[effect, ticks] : {std::pair<int, int>(blinking, 3), {breathing, 52},
                 {heartbeat, 62}, {ripple, 21}, {fade, 4}, {impulse, 26}}) {
            show keys({.effect = effect, .speed = 3});
            keys.field.keys[0].own.colors = keys.field.make_color_list(colors, 4, 0);
            QCOMPARE(keys.skip(ticks - 1).color(0).rgb(), qRgb(0, 161, 255));
            QCOMPARE(keys.skip(1).color(0).rgb(), qRgb(0, 255, 0));
        }

        const key_field fenk(key_style::colored_keys, 1), marqen(key_style::colored_zones, 1);
        QCOMPARE(fenk.make_color_list(colors, 2, 2).advance(), QColor(Qt::red));
        QCOMPARE(fenk.make_color_list(colors, 3, 0).advance(), QColor(Qt::blue));
        QCOMPARE(marqen.make_color_list(colors, 2, 7).advance(), QColor(Qt::blue));
        QCOMPARE(marqen.make_color_list(colors, 1, 2).advance(), QColor(255, 106, 0));
        QCOMPARE(marqen.make_color_list({Qt::blue}, 2, 0).advance(), QColor(255, 0, 0));
    }

    void keys_breathe_on_when_their_settings_are_applied_again()
    {
        numbers alphas;
        key_lights lights(key_style::colored_zones, 1, [&] { alphas.append(lights.field.keys[0].alpha); });
        key_reactions reactions(lights);
        const custom_key_lighting breath{.chains = {{setting_for(always, breathing)}}};
        reactions.start(breath);
        alphas.clear();
        QTRY_VERIFY(alphas.size() > 10);
        reactions.stop();
        reactions.start(breath);
        const int shown = alphas.size();
        QTRY_VERIFY(alphas.size() > shown + 3);
        for (int at = 1; at < alphas.size(); ++at)
            QVERIFY(std::abs(alphas[at] - alphas[at - 1]) <= 10);
    }

    void a_key_gives_less_light_by_brightness_and_alpha()
    {
        key_button key{.alpha = 128, .color = {200, 100, 50}};
        QCOMPARE(key.light(), QColor(100, 50, 25, 128));
        key.show({255, 100, 1});
        key.set_brightness_level(3);
        QCOMPARE(key.display_color(), QColor(153, 60, 0, 128));
    }

    void a_pressed_key_fades_in()
    {
        const numbers curve = {
            0, 0, 0, 20, 40, 60, 80, 100, 120, 140, 160, 180, 200, 220, 240, 255, 255, 255, 255};
        for (const bool repeats : {false, true}) {
            show keys({.effect = fade, .speed = 3, .repeats = repeats});
            keys.effect->on_press(7, 3);
            keys.effect->on_press(500, 3);
            QCOMPARE(keys.alphas(38, 7), curve + (repeats ? curve : numbers(19, 255)));
            QCOMPARE(keys.field.keys[8].alpha, 255);
            QCOMPARE(keys.effect->has_work(), repeats);
        }
        show out({.effect = fade, .speed = 3, .fades_out = true});
        out.effect->on_press(7, 3);
        QCOMPARE(out.alphas(19, 7),
            numbers({235, 215, 195, 175, 155, 135, 115, 95, 75, 55, 35, 15}) + numbers(7, 0));
    }

    void a_ring_spreads_and_leaves_the_keys_as_they_were()
    {
        show keys({.effect = ripple, .speed = 3});
        keys.effect->on_press(42, 3);
        QCOMPARE(keys.skip(1).ring(), numbers{42});
        QCOMPARE(keys.color(42), QColor(255, 0, 0));
        QCOMPARE(keys.skip(1).ring(), numbers({41, 53, 54, 66}));
        QCOMPARE(keys.color(42), QColor(0, 161, 255));
        QVERIFY(keys.skip(22).effect->has_work());
        QVERIFY(!keys.skip(1).effect->has_work() && keys.ring().isEmpty());

        show wide({.effect = ripple, .speed = 3, .ring_width = 99});
        wide.effect->on_press(42, 3);
        QCOMPARE(wide.skip(3).color(42), QColor(255, 255, 0));

        show white({.effect = ripple, .speed = 3}, key_style::white_keys, {{5, 6, -1, 7}, {8}});
        white.effect->on_press(6, 3);
        const auto is_lit = [](const key_button &key) { return key.is_lit; };
        QCOMPARE(white.skip(2).keys_that(is_lit), numbers{5});
        QCOMPARE(white.skip(1).keys_that(is_lit), numbers({7, 8}));
        QCOMPARE(white.field.keys[7].alpha, 150);

        show alone({.effect = ripple, .speed = 3, .plays_by_itself = true});
        for (int round = 0; round < 3; ++round) {
            QCOMPARE(alone.skip(1).ring().size(), 1);
            alone.skip(24);
        }
    }

    void the_wave_moves_in_its_direction()
    {
        QVector<QColor> colors;
        for (int i = 0; i < 23; ++i)
            colors.append(QColor(i, 0, 0));
        for (const auto &[flow, first, second] : {std::tuple(0, 0, 22), {4, 0, 1}, {2, 5, 0}, {3, 5, 4}}) {
            show keys({.effect = wave, .wave_flow = flow, .wave_colors = colors});
            QCOMPARE(keys.skip(1).color(96).red(), first); // the lowest key at the left
            QCOMPARE(keys.skip(1).color(96).red(), second);
            QCOMPARE(keys.effect->period(), 140);
        }
    }

    void typing_heats_keys_and_they_cool_down()
    {
        show keys({.effect = heat_map}),
            all({.effect = heat_map, .heats_all_keys = true}, key_style::white_keys);
        for (int press = 0; press < 200; ++press) {
            keys.effect->on_press(3, 2);
            if (press < 8)
                keys.effect->on_press(4, 2);
            if (press < 30)
                all.effect->on_press(3, 2);
        }
        QCOMPARE(keys.skip(1).color(3), QColor(255, 0, 0));
        QCOMPARE(keys.color(4), QColor(2, 88, 123));
        QCOMPARE(keys.color(5), QColor(0, 75, 131));
        QCOMPARE(all.alphas(1, 90), numbers{127});
        QVERIFY(QTest::qWaitFor([&] { return !keys.skip(10).effect->has_work(); }, 20000));
        QCOMPARE(keys.color(3), QColor(0, 75, 131));

        show preview({.effect = heat_map, .plays_by_itself = true, .heat_rate = 0});
        QCOMPARE(preview.skip(17).color(44), QColor(255, 0, 0, 150));
        QCOMPARE(preview.color(45), QColor(0, 75, 131, 150));
        QCOMPARE(preview.skip(1).color(44), preview.color(45));
    }

    void stronger_reactions_cover_weaker_ones()
    {
        custom_keyboard board(
            {while_pressed, while_any_pressed, while_flip_shift, while_zone_pressed, while_recording});
        QCOMPARE(board.shown, always);
        QCOMPARE(board.after_key(4, true), while_any_pressed);
        QCOMPARE(board.after_key(1, true), while_zone_pressed);
        board.reactions.set_flip_shift(true);
        QCOMPARE(board.after_key(2, true), while_flip_shift);
        QCOMPARE(board.after_key(0, true), while_pressed);
        board.reactions.set_recording(true);
        board.reactions.set_flip_shift(false);
        QCOMPARE(board.shown, while_pressed);
        QCOMPARE(board.after_key(0, false), while_recording);
        board.reactions.set_recording(false);
        QCOMPARE(board.after_key(1, false), while_zone_pressed);
        QCOMPARE(board.after_key(2, false), while_any_pressed);
        QCOMPARE(board.after_key(4, false), always);
        QCOMPARE(board.after_key(99, true), always);
    }

    // All keys of a zone share light 1 there.
    void a_zone_with_one_light_shines_until_its_last_key_is_up()
    {
        custom_keyboard board({while_zone_pressed});
        for (const int key_switch : {30, 31})
            board.reactions.on_key(1, true, key_switch);
        QCOMPARE(board.shown, while_zone_pressed);
        board.reactions.on_key(1, false, 30);
        QCOMPARE(board.shown, while_zone_pressed);
        board.reactions.on_key(1, false, 31);
        QCOMPARE(board.shown, always);
    }

    void reactions_of_one_cycle_end_with_every_effect()
    {
        set_clock_speed(100);
        const auto restore = qScopeGuard([] { set_clock_speed(10); });
        for (const int effect : {steady, blinking, breathing, heartbeat, ripple, fade, impulse})
            for (const int trigger :
                {after_release, after_all_released, after_flip_shift, after_zone_released}) {
                custom_keyboard board({trigger}, effect);
                const int key = trigger == after_release ? 0 : 1;
                QCOMPARE(board.after_key(key, true), always);
                board.reactions.set_flip_shift(false);
                QCOMPARE(board.after_key(key, false), trigger);
                QVERIFY(QTest::qWaitFor([&] { return board.shown == always; }, 20000));
                QCOMPARE(board.lights.field.keys[0].alpha, 255);
            }
    }

    void a_timed_reaction_ends_on_time_and_then_nothing_ticks()
    {
        custom_keyboard board({while_pressed, for_a_time});
        const qint64 pressed = now_ms();
        QCOMPARE(board.after_key(0, true), while_pressed);
        board.after_key(0, false);
        QVERIFY(QTest::qWaitFor([&] { return board.shown == for_a_time || now_ms() - pressed >= 2000; }));
        QTRY_COMPARE(board.shown, always);
        QVERIFY(now_ms() - pressed >= 2000);

        const int frames = board.frames;
        custom_keyboard other({for_a_time_by_any});
        other.after_key(3, true);
        QTRY_VERIFY(other.frames > 5);
        QCOMPARE(board.frames, frames);
    }

    void damaged_settings_do_no_harm()
    {
        fenk_custom_key_setting_t wild = setting_for(while_zone_pressed, breathing);
        wild.zone = wild.color_count = wild.color_start = wild.speed = wild.colors[0].red = 1 << 30;
        fenk_custom_key_setting_t own = wild;
        own.trigger = -7;
        own.color_mode = 2;
        int frames = 0;
        key_lights lights(key_style::colored_zones, 300, [&frames] { ++frames; });
        key_reactions reactions(lights);
        reactions.start({.chains = {{own, wild}, {}}});
        reactions.on_key(299, true);
        reactions.on_key(0, true, 4000);
        QTRY_VERIFY(frames > 60);
        QCOMPARE(lights.field.keys[1].display_color(), QColor(10, 100, 200));
    }

    void the_regions_differ_in_a_few_keys()
    {
        const key_matrix ansi(0), iso(1);
        QCOMPARE(numbers({iso.at(3, 13).led, ansi.at(3, 13).led, iso.at(2, 15).led, ansi.at(2, 15).led}),
            numbers({67, -1, -1, 56}));
        QCOMPARE(numbers({iso.reading_order()[79], ansi.reading_order()[79], iso.led_for_usage(44)}),
            numbers({85, -1, 112}));
        for (const key_matrix &matrix : {ansi, iso})
            for (const int led : matrix.reading_order())
                QVERIFY(place_of_led(matrix.leds(), led));

        QTemporaryDir folder;
        const QString path = folder.filePath("map.xml");
        const QByteArray text =
            R"(<MAP><REGION value="2" key_count="1"><ROWCOULUMN value="0" key_count="1"><KEY index="9"/></ROWCOULUMN></REGION>
            <REGION value="1" key_count="2"><ROWCOULUMN value="0" key_count="3"><KEY index="5"/><KEY index="255"/><KEY index="7"/><KEY index="8"/></ROWCOULUMN>
            <ROWCOULUMN value="1" key_count="0"/></REGION></MAP>)";
        save_file(path, text);
        QCOMPARE(read_key_rows(path, 1), key_rows({{5, -1, 7}, {}}));
        QVERIFY(read_key_rows(path, 3).isEmpty());
        save_file(path, text.chopped(40));
        QVERIFY(read_key_rows(path, 1).isEmpty());
    }

    void colors_are_packed_into_palettes()
    {
        std::map<int, QColor> colors;
        for (int key = 0; key < 8; ++key)
            colors[key] = QColor(10 * key + 10, 255, 100);
        const QByteArray block = pack_color_block(colors);
        QCOMPARE(block.left(5), QByteArray::fromHex("11 32 54 76 00"));
        QCOMPARE(block.mid(60, 5), QByteArray::fromHex("11 11 11 11 00"));
        QCOMPARE(block.mid(180),
            QByteArray::fromHex("0a141e28323c09 3f000000000000 0e000000000000 00000009 0f000000 0a000000"));
        QCOMPARE(color_in_block(block, 7), QColor(80, 255, 100));
        QCOMPARE(color_in_block(block, 8), QColor(0, 0, 0));
        for (int value = 0; value < 256; ++value)
            QCOMPARE(color_in_block(pack_color_block({{119, QColor(0, 0, value)}}), 119).blue(), value);
    }
};

QTEST_GUILESS_MAIN(key_effects_test)
#include "key_effects_test.moc"
