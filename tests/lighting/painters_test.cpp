#include "dormant/lighting/random_color_fade.h"
#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"
#include "lit_device.h"

#include <QtTest>

namespace
{
using numbers = QVector<int>;

// An effect at work.
struct show {
    show(orva_effect_factory_fn create, const zone_settings &settings)
        : painter(query<effect_painter>(create()))
    {
        painter->start(settings);
    }

    show &skip(int frames)
    {
        while (frames-- > 0)
            frame = painter->next_frame();
        return *this;
    }

    QColor at(int x, int y = 0) const { return to_color(frame[x][y].color); }

    numbers alphas(int frames, int x = 0, int y = 0) // of one key in the next frames
    {
        numbers seen;
        while (seen.size() < frames)
            seen.append(skip(1).at(x, y).alpha());
        return seen;
    }

    numbers row(int y = 0) const
    {
        numbers seen;
        for (int x = 0; x < frame.size(); ++x)
            seen.append(at(x, y).alpha());
        return seen;
    }

    QVector<QPoint> lit() const
    {
        QVector<QPoint> places;
        for_each_cell(frame, [&](const lighting_effect_t &cell, int x, int y) {
            if (alpha_of(cell))
                places.append({x, y});
        });
        return places;
    }

    std::unique_ptr<effect_painter> painter;
    zone_grid frame;
};

key_gradient_t red_to_blue(int direction)
{
    return {.stop_count = 2,
        .flow_direction = direction,
        .stops = {{to_image(Qt::red), 0}, {to_image(Qt::blue), 1}}};
}

const orva_effect_factory_fn all_effects[] = {create_no_effect, create_fully_lit, create_blinking,
    create_breath, create_spreading_breath, create_heartbeat, create_heartbeat_from_middle,
    create_heartbeat_from_front, create_heartbeat_from_sides, create_cycle_fully_lit, create_cycle_breathing,
    create_cycle_heartbeat, create_wave, create_headset_wave, create_snake, create_free_snake, create_fade,
    create_ripple, create_battery_indication, create_random_color_fade, create_vask_xp_zelvin,
    create_vask_xp_air_zelvin};
} // namespace

class painters_test : public QObject
{
    Q_OBJECT

private slots:
    void the_speed_sets_the_pause()
    {
        const struct {
            orva_effect_factory_fn create;
            numbers pauses; // at speeds 0, 1, 5, 10
            bool is_one_of_several = false;
        } cases[] = {{create_breath, {150, 150, 30, 15}}, {create_heartbeat, {160, 160, 40, 25}},
            {create_blinking, {185, 185, 45, 27}}, {create_blinking, {110, 110, 30, 20}, true},
            {create_spreading_breath, {39, 39, 35, 30}}, {create_spreading_breath, {50, 50, 50, 50}, true},
            {create_heartbeat_from_middle, {36, 35, 33, 30}},
            {create_heartbeat_from_sides, {60, 59, 55, 50}, true}, {create_snake, {60, 60, 20, 15}},
            {create_free_snake, {75, 75, 39, 34}}, {create_cycle_breathing, {80, 76, 61, 43}},
            {create_headset_wave, {100, 93, 68, 36}}, {create_ripple, {100, 95, 77, 54}},
            {create_vask_xp_air_zelvin, {50, 45, 27, 4}}};
        for (const auto &[create, pauses, is_one_of_several] : cases) {
            numbers seen;
            for (const int speed : {0, 1, 5, 10})
                seen << show(create, {.speed = speed, .is_one_of_several = is_one_of_several})
                            .painter->pause();
            QCOMPARE(seen, pauses);
        }
    }

    void every_effect_bears_odd_devices()
    {
        zone_grid ragged = make_keys(30, 6);
        ragged[3].resize(1);
        ragged[7].resize(9);
        key_gradient_t wild = red_to_blue(3);
        wild.stop_count = 5000;
        wild.stops[2].position = qQNaN();
        const zone_settings devices[] = {{}, {.keys = zone_grid(3), .speed = 0, .is_preview = true},
            {.keys = ragged,
                .speed = 11,
                .colors = {Qt::red},
                .gradient = wild,
                .snake_path = {{-1, 0}, {3, 4}, {50, 0}},
                .snake_length = 6,
                .is_preview = true},
            {.keys = make_keys(1, 1), .brightness = 0, .layout_kind = 1, .snake_length = 3}};
        for (const auto create : all_effects)
            for (const zone_settings &first : devices) {
                show effect(create, first);
                for (const zone_settings &next : devices) {
                    effect.painter->on_key(7, true);
                    const int pause = effect.skip(30).painter->pause();
                    QVERIFY(pause == effect_painter::steady || (pause >= 4 && pause <= 246));
                    effect.painter->refresh(next);
                }
            }
    }

    void steady_and_blinking_light_follow_the_brightness()
    {
        const zone_settings half{.keys = make_keys(1, 1), .brightness = 128};
        QCOMPARE(show(create_fully_lit, half).skip(1).at(0), QColor(200, 100, 50, 128));
        QCOMPARE(show(create_no_effect, half).skip(1).at(0), QColor(200, 100, 50, 0));
        QCOMPARE(show(create_blinking, half).alphas(21), numbers(10, 128) + numbers(10, 0) << 128);
    }

    void a_breath_takes_122_frames()
    {
        show breath(create_breath, {.keys = make_keys(1, 1)});
        const numbers seen = breath.alphas(124);
        numbers picked;
        for (const int frame : {0, 1, 20, 30, 40, 59, 60, 61, 62, 121, 122, 123})
            picked << seen[frame];
        QCOMPARE(picked, numbers({0, 4, 85, 127, 170, 250, 255, 255, 250, 0, 0, 4}));
        breath.skip(28).painter->refresh({.keys = make_keys(1, 1), .brightness = 128});
        QCOMPARE(breath.alphas(1), numbers{64});
    }

    void the_spreading_breath_begins_in_the_middle()
    {
        show breath(create_spreading_breath, {.keys = make_keys(1, 12), .layout_kind = 1});
        QCOMPARE(breath.skip(4).lit(), QVector<QPoint>({{0, 6}}));
        QCOMPARE(breath.at(0, 6).alpha(), 51);
        QCOMPARE(breath.skip(14).at(0, 0).alpha(), 0);
        QCOMPARE(breath.alphas(1), numbers{17});
        QCOMPARE(breath.skip(67 - 19).alphas(3, 0, 6), numbers({0, 17, 34}));
        QCOMPARE(
            show(create_spreading_breath, {.keys = make_keys(4, 3)}).skip(2).row(), numbers({0, 17, 17, 0}));
    }

    void the_heart_beats_twice_and_rests()
    {
        const numbers seen = show(create_heartbeat, {.keys = make_keys(1, 1)}).alphas(139);
        QCOMPARE(seen.mid(49, 3), numbers({250, 255, 249}));
        QCOMPARE(seen.mid(75, 3), numbers({105, 102, 107}));
        QCOMPARE(seen.mid(93, 3), numbers({187, 191, 185}));
        QCOMPARE(seen.mid(125), numbers{5} + numbers(12, 0) << 5);
    }

    void faint_effects_still_move()
    {
        for (const auto create : {create_heartbeat, create_cycle_breathing, create_battery_indication}) {
            const numbers seen = show(create,
                {.keys = make_keys(1, 1),
                    .brightness = 15,
                    .colors = {Qt::red, Qt::blue},
                    .gradient = red_to_blue(0)})
                                     .alphas(70);
            QVERIFY(seen.contains(15) && seen.contains(0));
        }
    }

    void spreading_heartbeats_take_the_halves_in_turn()
    {
        show sides(create_heartbeat_from_sides, {.keys = make_keys(6, 1)});
        QCOMPARE(sides.skip(3).row(), numbers({127, 85, 42, 0, 0, 0}));
        QCOMPARE(sides.skip(5).row(), numbers({255, 255, 255, 0, 0, 0}));
        QCOMPARE(sides.skip(2).row(), numbers({255, 212, 170, 0, 0, 0}));
        QCOMPARE(sides.skip(6 + 2).row(), numbers({0, 0, 0, 0, 42, 85}));
        QCOMPARE(sides.painter->pause(), 55);
        QCOMPARE(sides.skip(14).painter->pause(), 39);
        QCOMPARE(sides.skip(1).painter->pause(), 33);

        show middle(create_heartbeat_from_middle, {.keys = make_keys(6, 1)});
        QCOMPARE(middle.skip(3).row(), numbers({0, 42, 127, 0, 0, 0}));
        while (middle.painter->pause() != 55)
            QCOMPARE(middle.skip(1).row().mid(3), numbers(3, 0));
        QCOMPARE(middle.skip(13).row().mid(0, 4), numbers({0, 0, 0, 255}));

        show front(create_heartbeat_from_front, {.keys = make_keys(5, 5)});
        QCOMPARE(front.skip(3).row(0), numbers({127, 127, 127, 0, 0}));
        QCOMPARE(front.row(1), numbers({42, 42, 42, 0, 0}));
        while (front.painter->pause() != 55)
            front.skip(1);
        QCOMPARE(front.skip(1).row(0), numbers({0, 0, 42, 42, 42}));
    }

    void the_snake_follows_its_path_and_changes_color_each_round()
    {
        show snake(create_snake,
            {.keys = make_keys(4, 1),
                .colors = {Qt::red, Qt::blue},
                .snake_path = {{0, 0}, {1, 0}, {2, 0}, {3, 0}},
                .snake_length = 3});
        QCOMPARE(snake.skip(18).row(), numbers({127, 0, 0, 0}));
        QCOMPARE(snake.skip(2 * 35).row(), numbers({128, 255, 127, 0}));
        QCOMPARE(snake.skip(2 * 35).row(), numbers({127, 0, 128, 255}));
        QCOMPARE(snake.at(0).rgb(), qRgb(0, 0, 255));
        QCOMPARE(snake.at(3).rgb(), qRgb(255, 0, 0));
    }

    void the_free_snake_jumps_gaps_and_turns_back_only_at_the_end()
    {
        zone_settings line{.keys = make_keys(5, 1),
            .speed = 10,
            .colors = {Qt::red, Qt::green, Qt::blue, Qt::white},
            .snake_length = 2};
        line.keys[2][0].enabled = false;
        show snake(create_free_snake, line);
        for (const int head : {0, 1, 3, 4, 3}) {
            QCOMPARE(snake.skip(2).at(head), QColor(255, 0, 0, 85));
            QCOMPARE(snake.skip(2).lit(), QVector<QPoint>({{head, 0}}));
        }
        QCOMPARE(snake.skip(1).at(3), QColor(Qt::blue));
    }

    void gradients_wander_in_their_direction()
    {
        const struct {
            int direction;
            QPoint step; // of a colour in one frame
        } cases[] = {{0, {0, 0}}, {2, {0, -1}}, {3, {0, 1}}, {4, {-1, 0}}, {5, {1, 0}}};
        for (const auto &[direction, step] : cases) {
            show cycle(create_cycle_fully_lit,
                {.keys = make_keys(5, 5), .brightness = 128, .gradient = red_to_blue(direction)});
            const QColor before = cycle.skip(1).at(2, 2);
            QCOMPARE(before.alpha(), 128);
            QCOMPARE(cycle.skip(1).at(2 + step.x(), 2 + step.y()), before);
            QCOMPARE(cycle.at(2, 2) == before, step.isNull());
            QCOMPARE(cycle.skip(41).at(2, 2), before);
        }

        zone_settings group{.keys = make_keys(8, 1), .gradient = red_to_blue(0)};
        for (const int x : {0, 1, 6, 7})
            group.keys[x][0].enabled = false;
        show standing(create_cycle_fully_lit, group);
        QCOMPARE(standing.skip(1).at(1), QColor(200, 100, 50));
        QVERIFY(standing.at(2).red() > 215 && standing.at(5).blue() > 215);
    }

    void gradients_breathe_and_beat()
    {
        const zone_settings key{.keys = make_keys(1, 1), .gradient = red_to_blue(0)};
        const numbers breath = show(create_cycle_breathing, key).alphas(44);
        QCOMPARE(breath.mid(0, 3) + breath.mid(19, 5) + breath.mid(39),
            numbers({13, 25, 37, 241, 253, 255, 242, 229, 21, 8, 0, 12, 24}));
        const numbers beat = show(create_cycle_heartbeat, key).alphas(60);
        QCOMPARE(
            beat.mid(0, 7) + beat.mid(16, 5), numbers({1, 1, 1, 1, 20, 39, 58, 249, 255, 255, 235, 216}));
        QCOMPARE(beat.mid(27, 4) + beat.mid(35, 3), numbers({82, 63, 63, 82, 178, 178, 159}));
        QCOMPARE(beat.mid(45, 12), numbers{6} + numbers(10, 0) << 19);
    }

    void the_wave_runs_along_the_device()
    {
        show keyboard(
            create_wave, {.keys = make_keys(15, 2), .speed = 11, .brightness = 9, .layout_kind = 2});
        QCOMPARE(keyboard.skip(1).at(0, 1), QColor(255, 84, 0, 9));
        QCOMPARE(keyboard.at(5, 0), QColor(228, 255, 0, 9));
        show mouse(create_wave, {.keys = make_keys(15, 14), .speed = 0});
        QCOMPARE(mouse.skip(383).at(7, 0), QColor(255, 0, 4));
        QCOMPARE(mouse.at(7, 1), QColor(255, 76, 0));

        show headset(create_headset_wave, {.keys = make_keys(1, 1), .colors = {Qt::red, Qt::blue}});
        const QColor first = headset.skip(1).at(0);
        QVERIFY(first.red() > 250 && headset.skip(127).at(0).blue() > 250);
        QCOMPARE(headset.skip(127).at(0), first);
        QCOMPARE(headset.skip(1).at(0), first);
    }

    void a_key_shines_while_held_and_fades_afterwards()
    {
        zone_settings keys{.keys = make_keys(3, 1), .theme = {Qt::green}};
        keys.keys[2][0].enabled = false;
        show fade(create_fade, keys);
        fade.painter->on_key(2, true);
        QCOMPARE(fade.skip(3).row(), numbers({0, 255, 255}));
        QCOMPARE(fade.at(1), QColor(Qt::green));
        fade.painter->on_key(2, false);
        QCOMPARE(fade.alphas(12, 1), numbers({255, 231, 207, 183, 159, 135, 111, 87, 63, 39, 15, 0}));

        fade.painter->on_key(1, true);
        keys.brightness = 0;
        fade.skip(1).painter->refresh(keys);
        QCOMPARE(fade.alphas(1), numbers{0});
    }

    void a_ring_spreads_from_the_key()
    {
        show ripple(create_ripple, {.keys = make_keys(6, 22), .theme = {Qt::red, Qt::green, Qt::blue}});
        const int key = 5 * 6 + 2 + 1;
        ripple.painter->on_key(key, true);
        QCOMPARE(ripple.skip(1).lit(), QVector<QPoint>({{1, 4}, {1, 5}, {2, 4}, {2, 5}, {2, 6}, {3, 5}}));
        ripple.painter->on_key(key, true); // still held
        QCOMPARE(ripple.skip(1).lit(),
            QVector<QPoint>({{0, 3}, {0, 4}, {0, 5}, {0, 6}, {1, 3}, {1, 6}, {2, 3}, {2, 6}, {2, 7}, {3, 3},
                {3, 4}, {3, 5}, {3, 6}, {4, 5}}));
        QCOMPARE(ripple.skip(15).at(3, 21), QColor(Qt::blue));
        QVERIFY(ripple.skip(6).lit().isEmpty());
        ripple.painter->on_key(250, true);
        QCOMPARE(ripple.skip(3).lit(), QVector<QPoint>({{0, 1}, {1, 0}, {1, 1}}));
    }

    void previews_type_by_themselves()
    {
        for (const auto create : {create_fade, create_ripple})
            for (const bool is_preview : {false, true}) {
                show effect(create, {.keys = make_keys(24, 6), .is_preview = is_preview});
                bool was_lit = false;
                for (int frame = 0; frame < 50; ++frame)
                    was_lit |= !effect.skip(1).lit().isEmpty();
                QCOMPARE(was_lit, is_preview);
            }
    }

    void the_last_battery_color_blinks()
    {
        show battery(
            create_battery_indication, {.keys = make_keys(1, 1), .colors = {Qt::red, Qt::green, Qt::blue}});
        QCOMPARE(battery.skip(22).at(0), QColor(Qt::red));
        QCOMPARE(battery.skip(21).at(0), QColor(0, 255, 0, 12));
        QCOMPARE(battery.skip(41).alphas(6), numbers({255, 0, 255, 0, 255, 0}));
        QCOMPARE(battery.painter->pause(), 246);
        QCOMPARE(battery.skip(1).at(0), QColor(255, 0, 0, 12));
        QCOMPARE(battery.painter->pause(), 46);
        battery.painter->refresh({.colors = {Qt::red, Qt::green}, .color_speeds = {1}});
        QCOMPARE(battery.painter->pause(), 57);
    }

    void keys_drift_to_a_color()
    {
        show drift(create_random_color_fade,
            {.keys = make_keys(1, 1, {10, 250, 0}), .brightness = 77, .colors = {{250, 10, 19}}});
        QCOMPARE(drift.skip(1).at(0), QColor(22, 238, 0, 77));
        QCOMPARE(drift.skip(19).at(0), QColor(250, 10, 0, 77));
    }

    void zelvin_plays_to_and_fro()
    {
        show film(create_vask_xp_zelvin, {.keys = make_keys(11, 2)});
        QCOMPARE(film.skip(6).at(5), QColor(Qt::black));
        QCOMPARE(film.skip(1).at(5), QColor(0, 0, 100));
        QCOMPARE(film.skip(19).at(10, 0), QColor(1, 0, 11));
        QCOMPARE(film.at(0, 1), QColor(155, 8, 237));
        QCOMPARE(film.at(5, 1), QColor(62, 3, 100));
        for (const int frames : {125, 1, 150 + 139}) {
            QCOMPARE(film.skip(frames).at(3, 0), QColor(106, 62, 3));
            QCOMPARE(film.at(7, 1), QColor(237, 0, 0));
            QCOMPARE(film.at(5, 0), QColor(100, 18, 0));
        }

        show air(create_vask_xp_air_zelvin, {.keys = make_keys(6, 1), .speed = 1, .brightness = 0});
        QCOMPARE(air.skip(1).at(4), QColor(18, 1, 28));
        QCOMPARE(air.at(5), QColor(12, 180, 254));
        QCOMPARE(air.at(0), QColor(200, 100, 50));
    }
};

QTEST_GUILESS_MAIN(painters_test)
#include "painters_test.moc"
