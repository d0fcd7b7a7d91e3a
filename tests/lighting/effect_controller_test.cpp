#include "contracts/ctrl_center_kernel.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "lighting/controller/effect_controller.h"
#include "lighting/painters/painters.h"
#include "lit_device.h"
#include "persistence/color_themes.h"
#include "persistence/settings.h"
#include "platform/clock.h"

#include <QtTest>

namespace
{
enum effect { breath = 0x0214, fully_lit = 0x0514, wave = 0x0614, fade = 0x1114, unknown = 0x1514 };

struct brightness_listener final : listener_i, orva_effect_ctrl_listener_i {
    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, orva_effect_ctrl_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { is_dismissed = true; }
    void on_brightness_changed(int brightness) override { heard.append(brightness); }

    QVector<int> heard;
    bool is_dismissed = false;
};

// Lets as much time pass as another device needs for some frames.
bool let_frames_pass(orva_effect_controller_i &effects)
{
    lit_device other(wave);
    effects.start_effect(&other);
    const bool have_passed = QTest::qWaitFor([&] { return other.frames.size() > 4; }, 20000);
    effects.stop_effect(&other);
    return have_passed;
}
} // namespace

class effect_controller_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        global_func_c::init();
        set_clock_speed(5);
    }

    void a_steady_light_is_sent_once_for_each_change()
    {
        lit_device mouse(fully_lit);
        orva_effect_ctrl_c effects;
        effects.start_effect(&mouse);
        QTRY_COMPARE(mouse.shown(), QColor(200, 100, 50));
        mouse.brightness = 128;
        effects.refresh_effect(&mouse);
        QTRY_COMPARE(mouse.shown(), QColor(200, 100, 50, 128));
        QVERIFY(let_frames_pass(effects));
        QCOMPARE(mouse.frames.size(), 2);
    }

    void an_effect_ends_with_the_next_start_even_of_an_unknown_one()
    {
        lit_device mouse(breath);
        orva_effect_ctrl_c effects;
        effects.start_effect(&mouse);
        QTRY_VERIFY(mouse.frames.size() > 3);
        mouse.effects[-1] = unknown;
        effects.start_effect(&mouse);
        mouse.frames.clear();
        QVERIFY(let_frames_pass(effects));
        QVERIFY(mouse.frames.isEmpty());

        effects.register_effect_factory(create_no_effect, unknown);
        effects.start_effect(&mouse);
        QTRY_COMPARE(mouse.shown(), QColor(200, 100, 50, 0));
    }

    void key_events_reach_the_effect_of_their_device()
    {
        lit_device keyboard(fade), other(fade);
        orva_effect_ctrl_c effects;
        effects.start_effect(&keyboard);
        effects.start_effect(&other);
        const QColor white = Qt::white;
        effects.send_effect_event(&other, 12, &white, 1, 2);
        effects.send_effect_event(nullptr, 0, &white, 1, 2);
        effects.send_effect_event(&keyboard, 0, &white, 1, 2);
        QVERIFY(let_frames_pass(effects));
        QCOMPARE(keyboard.shown(1).alpha(), 255);
        QCOMPARE(other.shown(1).alpha(), 0);
        effects.send_effect_event(&keyboard, 0, &white, 0, 2);
        QTRY_COMPARE(keyboard.shown(1).alpha(), 0);
    }

    void zones_run_their_own_effects_and_travel_together()
    {
        lit_device keyboard(unknown);
        keyboard.effects = {{0, fully_lit}, {2, breath}, {3, unknown}};
        keyboard.speed = 11;
        orva_effect_ctrl_c effects;
        effects.add_multi_effect(&keyboard, 2);
        effects.add_multi_effect(&keyboard, 2);
        effects.update_multi_effect(&keyboard, 0);
        effects.add_multi_effect(&keyboard, 3);
        const qint64 start = now_ms();
        QTRY_VERIFY(keyboard.shown(0, 0, 2).alpha() > 100);
        QCOMPARE(keyboard.frames.last().keys(), QList<int>({0, 2}));
        QVERIFY(keyboard.frames.size() <= (now_ms() - start) / 30 + 1);

        effects.remove_multi_effect(&keyboard, 2);
        keyboard.brightness = 128;
        effects.update_multi_effect(&keyboard, 0);
        QTRY_COMPARE(keyboard.shown(0, 0, 0).alpha(), 128);
        QCOMPARE(keyboard.frames.last().keys(), QList<int>{0});

        effects.add_multi_effect(&keyboard, 2);
        effects.stop_multi_effects(&keyboard);
        keyboard.frames.clear();
        QVERIFY(let_frames_pass(effects));
        QVERIFY(keyboard.frames.isEmpty());
    }

    void the_brightness_is_told_and_kept()
    {
        brightness_listener listener;
        {
            orva_effect_ctrl_c effects;
            effects.attach_listener(&listener);
            QCOMPARE(effects.brightness(), 255);
            QVERIFY(!effects.save_brightness());
            effects.set_brightness(40);
            effects.set_brightness(-5);
            QVERIFY(effects.save_brightness());
            QVERIFY(!effects.save_brightness());
        }
        QCOMPARE(listener.heard, QVector<int>({40, 0}));
        QVERIFY(listener.is_dismissed);
        QCOMPARE(orva_effect_ctrl_c().brightness(), 0);
        QCOMPARE(settings_file(global_func_c::get_product_setting_name(product::suite))
                     .plain_value("OrvaBrightness"),
            QVariant(QByteArray(4, 0)));
    }

    void themes_come_from_the_delivered_file()
    {
        orva_effect_ctrl_c effects;
        QCOMPARE(effects.color_theme(1).first(), QColor(0, 0, 255));
        QCOMPARE(effects.color_theme(16 + 9).last(), QColor(246, 120, 165));
        QCOMPARE(effects.color_theme(10), QVector<QColor>({{255, 0, 0}, {255, 30, 0}, {249, 60, 0}}));
    }

    void a_damaged_theme_file_gives_the_delivered_themes()
    {
        QTemporaryDir folder;
        const QString path = folder.filePath("themes.dat");
        QVERIFY(read_color_themes(path).isEmpty());
        const QByteArray one_theme = QByteArray::fromHex("00000001 00000001 01 ffff 0101 0202 0303 0000");
        save_file(path, one_theme);
        QCOMPARE(read_color_themes(path), color_theme_list{{QColor(1, 2, 3)}});
        for (const QByteArray &damaged : {one_theme.chopped(3), QByteArray(8, '\x7F'), QByteArray()}) {
            save_file(path, damaged);
            QCOMPARE(read_color_themes(path), delivered_color_themes());
        }
    }
};

QTEST_GUILESS_MAIN(effect_controller_test)
#include "effect_controller_test.moc"
