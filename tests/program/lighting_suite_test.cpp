#include "contracts/custom_key_lighting.h"
#include "contracts/effect_setting.h"
#include "contracts/key_gradient.h"
#include "contracts/lighting.h"
#include "contracts/lighting_system.h"
#include "gui/shell/product_list.h"
#include "key_view/keyboard_view.h"
#include "kit/color_swatch.h"
#include "kit/groove_slider.h"
#include "kit/list_button.h"
#include "persistence/settings.h"
#include "products/base/product_light.h"
#include "products/mice/mouse_state.h"
#include "simulated/devices/mouse_light.h"
#include "tests/program/color_user.h"
#include "tests/program/running_suite.h"

#include <QListWidget>

// Light, chosen in the window and seen on the device.
class lighting_suite_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { prepare_suite(); }

    void every_mouse_reads_its_light_where_the_page_puts_it()
    {
        for (const simulated_model &model : simulated_models()) {
            if (!count_mouse_leds(model.type))
                continue;
            mouse_state state(*find_mouse_model(model.type));
            product_light &light = *state.ability<product_light>();
            light_setting setting = {
                .speed = 2, .brightness = light.traits.brightness.highest, .color_selection = 0x85};
            for (const layout_key &led : light.layout().keys)
                setting.colors[led.id] = QColor(led.id, 100, 200 + led.id);
            light.set(0, setting);
            QCOMPARE(own_led::show(read_own_light(model.type, state.m_settings[0])),
                setting.colors.values().toVector());
            const light_setting kept = light.get(0);
            QVERIFY2(kept.colors == setting.colors && kept.speed == 2 && kept.color_selection == 0x85,
                qPrintable(model.name));
        }
    }

    void a_mouse_shines_in_the_colour_that_was_picked_data()
    {
        QTest::addColumn<QString>("model");
        for (const char *model : {"ostra", "halm_orva_gray", "nuvo_se", "nuvo_ultra", "vask_pro"})
            QTest::newRow(model) << model;
    }
    void a_mouse_shines_in_the_colour_that_was_picked()
    {
        QFETCH(QString, model);
        running_suite<simulated_device> suite(qPrintable(model));
        QVERIFY(open_page(suite));
        QVERIFY(pick_effect(suite.window, page_effect::fully_lit));
        pick_color(suite.window, {81, 255, 0});
        QVERIFY(apply(suite));
        const QVector<QColor> green(suite.device->lights().size(), QColor(81, 255, 0));
        QVERIFY(!green.isEmpty());
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->lights(), green, 20000);
    }

    void a_vask_orva_runs_effects_in_themes_and_in_the_light_of_all()
    {
        running_suite<block_mouse> suite("vask_orva");
        block_mouse &mouse = *suite.device;
        QWidget &window = suite.window;
        QVERIFY(open_page(suite));
        const auto is_lit = [&](const auto &as_wanted) {
            return QTest::qWaitFor([&] { return std::ranges::any_of(mouse.lights(), as_wanted); }, 20000);
        };

        QVERIFY(pick_effect(window, page_effect::snake));
        window.findChild<QAbstractButton *>("btn_color_theme")->click();
        QWidget *themes = QApplication::activePopupWidget();
        themes->findChild<QAbstractButton *>("rb_color_7")->click();
        themes->close();
        QTest::keyClick(window.findChild<QWidget *>("wd_speed_slider"), Qt::Key_Right);
        QVERIFY(apply(suite));
        QCOMPARE(mouse.settings().mid(18, 3).toHex(), "0607ff");
        QCOMPARE(quint8(mouse.settings()[101]), 0x86);
        const auto is_green = [](const QColor &led) {
            return led.green() > 150 && led.red() == 0 && led.blue() < 120;
        };
        QVERIFY(is_lit(is_green));

        mouse.unplug();
        QTRY_VERIFY_WITH_TIMEOUT(!window.findChild<QWidget *>("lighting_form"), 20000);
        mouse.plug();
        QVERIFY(open_page(suite));
        QVERIFY(is_lit(is_green));
        QVERIFY(!suite.center.get_current_product_kernel()->has_changes());

        // The brightness of all devices needs no apply.
        QVERIFY(pick_effect(window, page_effect::orva));
        QVERIFY(apply(suite));
        auto *slider = static_cast<groove_slider *>(window.findChild<QWidget *>("wd_orva_brightness"));
        QTest::mouseClick(slider, Qt::LeftButton, {}, {1, 12});
        QCOMPARE(slider->shown_value(), 0);
        QTRY_COMPARE_WITH_TIMEOUT(mouse.lights(), QVector<QColor>(11, Qt::black), 20000);
        QCOMPARE(quint8(mouse.settings()[20]), 255);

        suite.center.get_effect_controller()->set_brightness(77);
        QCOMPARE(slider->shown_value(), 77);

        QVERIFY(suite.monitor.end());
        QVERIFY(is_lit([](const QColor &led) { return led.value() > 0; }));
    }

    void a_new_kaldor_shines_in_the_theme_that_its_page_names()
    {
        running_suite<simulated_device> suite("kaldor_orva");
        QVERIFY(open_page(suite));
        QVERIFY(pick_effect(suite.window, page_effect::fully_lit));
        QVERIFY(apply(suite));
        QVERIFY(suite.window.findChild<QAbstractButton *>("color_theme_button")->isChecked());
        const auto is_fiery = [](const QColor &led) { return led.red() > 200 && led.blue() < 20; };
        QTRY_VERIFY_WITH_TIMEOUT(std::ranges::count_if(suite.device->lights(), is_fiery) > 100, 20000);
    }

    void keys_without_light_have_no_part_in_the_colour()
    {
        running_suite<simulated_device> suite("kaldor");
        QVERIFY(open_page(suite));
        QVERIFY(pick_effect(suite.window, page_effect::fully_lit));
        const auto *swatch = static_cast<color_swatch *>(suite.window.findChild<QWidget *>("btn_led_color"));
        QCOMPARE(swatch->stops(), solid_stops(Qt::white));
        auto *keys = static_cast<kb_layout_c *>(suite.window.findChild<QWidget *>("wg_led_view"));
        keys->set_keys_selected({key_id::mute, key_id::volume_knob, key_id::caps_lock}, true);
        QCOMPARE(keys->selected_keys(), QVector<int>{key_id::caps_lock});
    }

    void keys_without_light_keep_no_colour_of_another_effect()
    {
        running_suite<simulated_device> suite("kaldor_pro");
        QVERIFY(open_page(suite));
        auto *keys = static_cast<kb_layout_c *>(suite.window.findChild<QWidget *>("wg_led_view"));
        for (const int effect : {page_effect::orva, page_effect::fully_lit}) {
            QVERIFY(pick_effect(suite.window, effect));
            QVERIFY(keys->key(key_id::caps_lock)->led_colors[0].alpha() > 0);
            for (const int id : {key_id::mute, key_id::light_knob, key_id::volume_knob})
                QCOMPARE(keys->key(id)->led_colors[0].alpha(), 0);
        }
    }

    void each_profile_keeps_its_own_light()
    {
        running_suite<block_mouse> suite("vask_orva");
        QVERIFY(open_page(suite));
        const QVector<QColor> red(11, QColor(244, 0, 0)), green(11, QColor(81, 255, 0));
        for (const QColor &color : {red[0], green[0]}) {
            QVERIFY(pick_effect(suite.window, page_effect::fully_lit));
            pick_color(suite.window, color);
            QVERIFY(apply(suite));
            if (product_kernel_i *kernel = suite.center.get_current_product_kernel();
                kernel->current_profile() == 0) {
                kernel->add_profile();
                kernel->activate_profile(1);
                QVERIFY(apply(suite));
            }
        }
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->lights(), green, 20000);
        suite.device->press("Profile 1", true);
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->lights(), red, 20000);
        const auto *swatch = static_cast<color_swatch *>(suite.window.findChild<QWidget *>("btn_led_color"));
        QTRY_COMPARE_WITH_TIMEOUT(swatch->color(), red[0], 20000);
    }

    void the_lighting_system_takes_the_whole_desk_and_a_key_dims_it()
    {
        const auto keyboard = running_suite<table_keyboard>::plug("kaldor_tkl");
        const auto brightest = [&keyboard] {
            int value = 0;
            for (const QColor &key : keyboard->lit_keys())
                value = std::max(value, key.value());
            return value;
        };
        {
            running_suite<block_mouse> suite("vask_orva");
            QTRY_VERIFY_WITH_TIMEOUT(suite.center.get_product_kernel(product::vask_orva)
                    && suite.center.get_product_kernel(keyboard->model().type),
                20000);
            for (const int type : {keyboard->model().type, int(product::vask_orva)}) {
                suite.center.select_product(suite.center.get_product_kernel(type));
                QTRY_VERIFY_WITH_TIMEOUT(suite.center.get_product_kernel(type)->is_finished(), 20000);
                show_light(suite.window);
                QVERIFY(pick_effect(suite.window, page_effect::color_breathing));
            }
            QVERIFY(open_page(suite));
            suite.center.get_effect_controller()->set_brightness(255);
            auto *system = query<orva_kernel_i>(suite.center.get_product_kernel(product::gui_lighting));
            system->on_light_changed(); // as when its page is opened
            for (const int effect : {page_effect::orva, page_effect::color_breathing, page_effect::orva}) {
                system->set_enabled(effect == page_effect::orva);
                QVERIFY(apply(suite));
                QCOMPARE(suite.device->settings()[18], char(effect));
                QCOMPARE(keyboard->table(13, 0)[4], char(effect));
            }

            auto *slider =
                static_cast<groove_slider *>(suite.window.findChild<QWidget *>("wd_orva_brightness"));
            QTRY_VERIFY_WITH_TIMEOUT(brightest() > 240, 20000);
            for (int press = 0; press < 2; ++press)
                keyboard->press("Light -", true);
            QTRY_COMPARE_WITH_TIMEOUT(slider->shown_value(), 125, 20000);
            QTRY_VERIFY_WITH_TIMEOUT(suite.device->lights()[0].value() < 130 && brightest() < 130, 20000);
            QVERIFY(!suite.center.get_current_product_kernel()->has_changes());
        }
        running_suite<block_mouse> again("vask_orva");
        QCOMPARE(again.center.get_effect_controller()->brightness(), 125);
        for (const int type : {keyboard->model().type, int(product::vask_orva)}) { // either may come first
            const auto is_known = [&] {
                product_kernel_i *known = again.center.get_product_kernel(type);
                return known && known->is_finished();
            };
            QTRY_VERIFY_WITH_TIMEOUT(is_known(), 20000);
            again.center.select_product(again.center.get_product_kernel(type));
        }
        auto *system = query<orva_kernel_i>(again.center.get_product_kernel(product::gui_lighting));
        system->set_enabled(false);
        QVERIFY(apply(again));
        QCOMPARE(keyboard->table(13, 0)[4], char(page_effect::color_breathing));

        // The keyboard may also begin to take part by itself.
        again.center.select_product(again.center.get_product_kernel(keyboard->model().type));
        show_light(again.window);
        QVERIFY(pick_effect(again.window, page_effect::snake));
        again.center.apply_all();
        QTRY_COMPARE_WITH_TIMEOUT(keyboard->table(13, 0)[4], char(page_effect::snake), 20000);
        keyboard->press("Reset", true);
        QTRY_VERIFY_WITH_TIMEOUT(system->is_enabled(), 20000);
        system->set_enabled(false);
        again.center.apply_all();
        QTRY_COMPARE_WITH_TIMEOUT(keyboard->table(13, 0)[4], char(page_effect::snake), 20000);
        again.center.get_effect_controller()->set_brightness(255);
        again.center.get_effect_controller()->save_brightness();
    }

    void the_switch_of_the_lighting_system_follows_the_profile_in_use()
    {
        running_suite<block_mouse> suite("vask_orva");
        QVERIFY(open_page(suite));
        QVERIFY(pick_effect(suite.window, page_effect::orva));
        QVERIFY(apply(suite));
        suite.center.get_current_product_kernel()->add_profile();
        suite.center.get_current_product_kernel()->activate_profile(1);
        QVERIFY(pick_effect(suite.window, page_effect::fully_lit));
        QVERIFY(apply(suite));

        suite.window.products().select(product::gui_lighting);
        const auto is_on = [&suite] {
            const auto *box = suite.window.findChild<QAbstractButton *>("cb_orva");
            return box && box->isChecked();
        };
        QVERIFY(suite.window.findChild<QAbstractButton *>("cb_orva") && !is_on());
        suite.device->press("Profile 1", true);
        QTRY_VERIFY_WITH_TIMEOUT(is_on(), 20000);
        QCOMPARE(suite.device->settings()[18], char(page_effect::orva));
        suite.device->press("Profile 2", true);
        QTRY_VERIFY_WITH_TIMEOUT(!is_on(), 20000);
        QVERIFY(!suite.center.get_product_kernel(product::vask_orva)->has_changes());

        const auto keyboard = running_suite<simulated_device>::plug("kaldor_pro"); // new, and in ORVA
        QTRY_VERIFY_WITH_TIMEOUT(is_on(), 20000);

        suite.window.findChild<QAbstractButton *>("cb_parl_fx")->click(); // lights them in its place
        QVERIFY(!is_on());
        suite.device->press("Profile 1", true);
        product_kernel_i *mouse = suite.center.get_product_kernel(product::vask_orva);
        QTRY_COMPARE_WITH_TIMEOUT(int(mouse->current_profile()), 0, 20000);
        QVERIFY(!is_on());
        suite.window.findChild<QAbstractButton *>("cb_parl_fx")->click();
        QVERIFY(is_on());
    }

    void keys_of_a_kaldor_are_grouped_with_the_rubber_band()
    {
        running_suite<table_keyboard> suite("kaldor_orva");
        QWidget &window = suite.window;
        QVERIFY(open_page(suite));
        QVERIFY(pick_effect(window, page_effect::custom));
        auto *keys = static_cast<kb_layout_c *>(window.findChild<QWidget *>("wg_led_view"));
        const auto select = [keys](int first, int last) {
            const auto middle = [keys](int id) {
                return keys->image_rect().topLeft() + keys->key(id)->rect.center();
            };
            QTest::mousePress(keys, Qt::LeftButton, {}, middle(first));
            QMouseEvent move(QEvent::MouseMove, middle(last), Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(keys, &move);
            QTest::mouseRelease(keys, Qt::LeftButton, {}, middle(last));
        };
        select(2, 5);
        pick_color(window, Qt::red);
        select(5, 7);
        pick_color(window, Qt::green);
        window.findChild<QAbstractButton *>("rb_group_effect_14")->click();
        QVERIFY(apply(suite));
        QCOMPARE(suite.device->table(13, 0)[4], char(11));
        QVERIFY(QTest::qWaitFor(
            [&] {
                const QMap<int, QColor> lit = suite.device->lit_keys();
                return lit[4] == Qt::red && lit[5].green() > 100 && lit[5].red() == 0;
            },
            20000));

        QVector<QMap<int, QVector<kaldor_led_setting_t>>> lists;
        QVector<QMap<int, key_gradient_t>> gradients;
        const settings_file file(global_func_c::get_product_setting_name(product::kaldor_orva));
        QVERIFY(suite.monitor.end());
        QVERIFY(file.read("LedSettings", lists) && file.read("KeyGradients", gradients));
        QStringList looks;
        for (const kaldor_led_setting_t &key : lists[0][0].mid(3, 5)) {
            const key_gradient_t gradient = gradients[0].value(int(key.zone));
            looks << QString("%1 %2").arg(get_stops(gradient).value(0).second.name()).arg(gradient.effect);
        }
        QCOMPARE(looks, QStringList({"#ff0000 13", "#00ff00 14", "#00ff00 14", "#00ff00 14", "#65c3f7 13"}));
        QCOMPARE(gradients[0].size(), 3);
    }

    void a_key_of_a_fenk_gets_a_colour_and_a_reaction()
    {
        constexpr int w = 47, l = 76;
        running_suite<table_keyboard> suite("fenk");
        QWidget &window = suite.window;
        open_page(suite);
        auto *keys = static_cast<kb_layout_c *>(window.findChild<QWidget *>("wg_led_view"));
        QVERIFY(keys);
        const auto click = [&](const char *name) { window.findChild<QAbstractButton *>(name)->click(); };
        click("btn_equalizer");
        click("rb_volume");
        const auto *by_volume = window.findChild<QAbstractButton *>("rb_volume");
        QVERIFY(by_volume->isChecked());
        pick_color(window, Qt::blue); // takes the colours back from the sound
        QVERIFY(!by_volume->isChecked());
        click("btn_fully_lit");
        QTest::mouseClick(
            keys, Qt::LeftButton, {}, keys->image_rect().topLeft() + keys->key(w)->rect.center());
        pick_color(window, Qt::red);
        QVERIFY(apply(suite));
        QCOMPARE(suite.device->lit_keys().keys(Qt::red), {w});

        click("cb_custom");
        keys->set_all_selected(false);
        click("btn_no_effect");
        emit static_cast<list_button *>(window.findChild<QWidget *>("btn_trigger"))
            ->chosen(key_trigger::while_pressed);
        click("btn_fully_lit");
        QVERIFY(apply(suite));
        QTRY_VERIFY_WITH_TIMEOUT(suite.device->lit_keys().isEmpty(), 20000);
        suite.device->press_key(l, true);
        QTRY_COMPARE_WITH_TIMEOUT(suite.device->lit_keys().keys(), QList<int>{l}, 20000);
    }

    void the_pelto_fx_takes_colours_where_it_shows_them()
    {
        running_suite<simulated_device> suite("pelto_fx");
        open_page(suite);
        auto *color = suite.window.findChild<QAbstractButton *>("btn_led_color");
        QVERIFY(color);
        for (const auto &[effect, takes_colors] : {std::pair("btn_wave", false), {"btn_breathing", true}}) {
            suite.window.findChild<QAbstractButton *>(effect)->click();
            QCOMPARE(!color->isHidden(), takes_colors);
        }
        color->click();
        QWidget *picker = QApplication::activePopupWidget();
        QVERIFY(suite.window.geometry().left() <= picker->x()); // it does not hang out over the desktop
        picker->close();
    }

    void what_is_kept_in_one_picker_is_in_the_other()
    {
        running_suite<simulated_device> suite("kaldor_orva");
        QVERIFY(open_page(suite));
        const auto open_picker = [&](int effect) {
            pick_effect(suite.window, effect);
            suite.window.findChild<QAbstractButton *>("btn_led_color")->click();
            return QApplication::activePopupWidget();
        };
        const auto kept = [](const QWidget *picker, const char *place) {
            return static_cast<color_swatch *>(picker->findChild<QAbstractButton *>(place))->color();
        };
        QWidget *moving = open_picker(page_effect::custom);
        QVERIFY(moving->findChild<QWidget *>("btn_color_cycle"));
        moving->findChild<QAbstractButton *>("btn_color_01")->click();
        moving->findChild<QAbstractButton *>("btn_add")->click();
        moving->close();

        QWidget *still = open_picker(page_effect::fully_lit);
        QVERIFY(!still->findChild<QWidget *>("btn_color_cycle"));
        QCOMPARE(kept(still, "btn_custom_color_0"), QColor(Qt::red));
        still->findChild<QAbstractButton *>("btn_color_5")->click();
        still->findChild<QAbstractButton *>("btn_add_custom_solid_color")->click();
        still->close();

        moving = open_picker(page_effect::custom);
        QCOMPARE(kept(moving, "btn_custom_color_00"), QColor(Qt::red));
        QCOMPARE(kept(moving, "btn_custom_color_01"), QColor(81, 255, 0));
        moving->close();
    }

    void a_profile_of_the_emp_has_a_colour()
    {
        running_suite<block_mouse> suite("emp");
        QVERIFY(suite.is_page_open());
        query<product_profile_color_i>(suite.center.get_current_product_kernel())
            ->set_profile_color({1, 2, 3}, 2, true);
        QVERIFY(apply(suite));
        QCOMPARE(suite.device->settings(2).mid(35, 4).toHex(), "01010203");
    }

private:
    template <class Suite> static bool open_page(Suite &suite)
    {
        if (!suite.is_page_open())
            return false;
        show_light(suite.window);
        return suite.window.template findChild<QWidget *>("lighting_form");
    }

    static void show_light(const QWidget &window)
    {
        for (auto *tab : window.findChildren<QAbstractButton *>())
            if (tab->text() == "LIGHTING")
                tab->click();
        QCoreApplication::sendPostedEvents();
    }

    template <class Suite> static bool apply(Suite &suite)
    {
        QCoreApplication::sendPostedEvents();
        suite.center.apply_all();
        return suite.is_page_open();
    }

    static bool pick_effect(const QWidget &window, int effect)
    {
        QTest::mouseClick(window.findChild<QWidget *>("btn_effect_presets"), Qt::LeftButton);
        auto *list = QApplication::activePopupWidget()->findChild<QListWidget *>();
        for (int row = 0; row < list->count(); ++row)
            if (list->item(row)->data(Qt::UserRole) == effect)
                emit list->itemClicked(list->item(row));
        return QTest::qWaitFor([] { return !QApplication::activePopupWidget(); });
    }

    static void pick_color(const QWidget &window, const QColor &color)
    {
        ::pick_color(*window.findChild<QAbstractButton *>("btn_led_color"), color);
    }
};

QTEST_MAIN(lighting_suite_test)
#include "lighting_suite_test.moc"
