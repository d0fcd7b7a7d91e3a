#include "contracts/color_pickers.h"
#include "contracts/effect_setting.h"
#include "contracts/function_controls.h"
#include "contracts/key_gradient.h"
#include "contracts/preset_effects.h"
#include "control_center.h"
#include "foundation/custom_event.h"
#include "foundation/product_registry.h"
#include "kit/groove_slider.h"
#include "kit/style.h"
#include "utility/lighting/lighting_table.h"

#include <QListWidget>
#include <QMainWindow>
#include <QSpinBox>
#include <QtTest>

// Writes down what the lighting components report.
struct client final : effect_setting_client_i,
                      btn_color_picker_client_i,
                      btn_color_picker_ex_client_i,
                      listener_i,
                      preset_effect_btn_setting_funcs_listener_i,
                      preset_effect_setting_ex_funcs_listener_i {
    QStringList heard;

    QString take() { return std::exchange(heard, {}).join(", "); }
    void hear(const char *what, int value) { heard << QString("%1 %2").arg(what).arg(value); }

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_i, preset_effect_btn_setting_funcs_listener_i,
            preset_effect_setting_ex_funcs_listener_i>(this, id);
    }
    void release() override { }
    void on_mgr_released(listener_mgr_i *) override { }
    void on_effect_changed(int effect) override { hear("effect", effect); }
    void on_speed_changed(quint8 value) override { hear("speed", value); }
    void on_brightness_changed(quint8 value) override { hear("brightness", value); }
    void on_effect_shown() override { heard << "shown"; }
    void on_effect_shown_done() override { heard << "done"; }
    void on_settings_changed() override { heard << "settings"; }
    void on_byte_setting(quint8) override { }
    void on_block_setting(int, int) override { }
    void on_theme_changed(quint8 theme) override { hear("theme", theme); }
    void on_color_mode_changed(bool is_custom) override { hear("custom", is_custom); }
    void on_color_changed() override { heard << "color"; }
    void on_picker_closed() override { heard << "closed"; }
    void on_preset_effect_clicked(int effect) override { hear("preset", effect); }
    void on_delay_changed(int value) override { hear("delay", value); }
    void on_brightness_changed(int value) override { hear("brightness", value); }
    void on_equalizer_mode_changed(int mode) override { hear("equalizer", mode); }
    void on_apm_changed(int value) override { hear("apm", value); }
    void on_speed_changed(int value) override { hear("speed", value); }
    void on_key_mode_changed(int mode) override { hear("keys", mode); }
    void on_led_changed(bool is_on) override { hear("led", is_on); }
    void on_game_type_changed(int) override { }
    void on_palette_requested(int, int, int, int, int, int, int is_open) override
    {
        hear("palette", is_open);
    }
};

struct width_listener final : QMainWindow {
    int width = 0;
    void customEvent(QEvent *event) override
    {
        width = static_cast<custom_event_c *>(event)->payload.toInt();
    }
};

class lighting_widgets_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
        for (const component_row &row : lighting_components())
            m_center.registry().register_factory(row.factory, row.id);
    }
    void init() { m_client.take(); }

    void picking_an_effect_shows_what_it_takes_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<int>("row");
        QTest::addColumn<QString>("heard");
        QTest::addColumn<QString>("offered");
        const QString end = "settings, shown, done";
        QTest::newRow("mouse orva") << 0x3801 << 0 << "effect 9, " + end << "description";
        QTest::newRow("mouse wave") << 0x3801 << 1 << "effect 10, " + end << "speed";
        QTest::newRow("mouse snake") << 0x3801 << 2 << "effect 6, custom 0, settings, " + end
                                     << "speed theme";
        QTest::newRow("mouse off") << 0x3801 << 3 << "effect 0, custom 1, settings, " + end << "";
        QTest::newRow("mouse breathing")
            << 0x3801 << 4 << "effect 3, custom 1, settings, " + end << "speed own theme";
        QTest::newRow("keyboard wave") << 0x3901 << 1 << "effect 10, custom 0, settings, " + end << "speed";
        QTest::newRow("keyboard custom") << 0x3901 << 5 << "effect 11, custom 1, settings, " + end << "";
    }
    void picking_an_effect_shows_what_it_takes()
    {
        QFETCH(int, page);
        QFETCH(int, row);
        QWidget host;
        const auto effects = open_page(page, host);
        effects->set_custom_color(true);
        m_client.take();

        click(host, "btn_effect_presets");
        auto *list = QApplication::activePopupWidget()->findChild<QListWidget *>();
        emit list->itemClicked(list->item(row));
        QTRY_VERIFY(!m_client.heard.isEmpty());
        QTEST(m_client.take(), "heard");
        QStringList offered;
        for (const auto &[word, name] : {std::pair("description", "orva_description"), {"speed", "wd_speed"},
                 {"own", "custom_color_button"}, {"theme", "btn_color_theme"}})
            if (const QWidget *widget = host.findChild<QWidget *>(name);
                widget->isVisible() && widget->isEnabled())
                offered << word;
        QTEST(offered.join(' '), "offered");
    }

    void a_theme_is_reported_later_and_by_a_mouse_only_once()
    {
        for (const int page : {0x3801, 0x3901}) {
            QWidget host;
            const auto effects = open_page(page, host);
            for (const bool is_again : {false, true}) {
                effects->set_color_selection(0x83);
                QCOMPARE(m_client.take(), "custom 0, settings");
                QCoreApplication::sendPostedEvents();
                QCOMPARE(m_client.take(), is_again && page == 0x3801 ? "" : "custom 0, theme 3, settings");
            }
            QCOMPARE(effects->colors().first(), QColor(197, 11, 220));
            for (const quint8 selection : {0x01, 0x0C, 0x8C}) { // there is no theme 12
                effects->set_color_selection(selection);
                QCoreApplication::sendPostedEvents();
                QVERIFY(!m_client.take().contains("theme"));
                QCOMPARE(effects->colors().first(), QColor(0, 0, 255));
            }
        }
    }

    void a_keyboards_description_follows_the_window()
    {
        width_listener window;
        const auto effects = open_page(0x3901, window);
        for (const auto &[width, told] : {std::pair(1024, 260), {1500, 401}}) {
            window.resize(width, 700);
            QTRY_COMPARE(window.width, told);
        }
    }

    void the_picker_edits_one_colour()
    {
        const auto picker = create_component<btn_color_picker_i>(0x3701);
        picker->set_client(&m_client, 4);
        picker->set_color({10, 20, 30, 128});
        picker->show_picker({100, 100}, 0, btn_color_picker_i::solid_only);
        QWidget &form = *dynamic_cast<QWidget *>(picker.get());
        auto *intensity = form.findChild<QSpinBox *>("sb_a");
        QCOMPARE(intensity->value(), 50);
        QCOMPARE(m_client.take(), "");
        intensity->setValue(100);
        QCOMPARE(picker->color(), QColor(10, 20, 30));

        QWidget *wheel = form.findChild<QWidget *>("wg_color_circle");
        QTest::mouseClick(wheel, Qt::LeftButton, {}, {1, 1}); // beside the ring
        QCOMPARE(m_client.take(), "color");
        QTest::mouseClick(wheel, Qt::LeftButton, {}, {63, 10});
        QVERIFY(picker->color().value() > 200);

        click(form, "btn_color_3");
        click(form, "btn_add_custom_solid_color");
        bool is_used = false;
        QCOMPARE(picker->custom_color(15, &is_used), QColor(246, 255, 57));
        QVERIFY(is_used);
        picker->custom_color(16, &is_used);
        QVERIFY(!is_used);
    }

    void the_wheel_gives_the_colour_that_is_clicked()
    {
        const auto picker = create_component<btn_color_picker_i>(0x3701);
        picker->set_client(&m_client, 4);
        picker->show_picker({100, 100}, 0, btn_color_picker_i::solid_only);
        QWidget *wheel = dynamic_cast<QWidget *>(picker.get())->findChild<QWidget *>("wg_color_circle");
        const QImage seen = wheel->grab().toImage();
        for (int angle = 0; angle < 360; angle += 30) {
            const QPointF place = QLineF::fromPolar(50, angle).translated(wheel->rect().center()).p2();
            const QColor shown = seen.pixelColor((place * seen.devicePixelRatio()).toPoint());
            QTest::mouseClick(wheel, Qt::LeftButton, {}, place.toPoint());
            QVERIFY(shown.saturation() > 200);
            QVERIFY2(qAbs(picker->color().hue() - shown.hue()) % 350 < 10, qPrintable(shown.name()));
        }
    }

    // For him it is a colour of all his products.
    void a_kept_colour_changes_only_after_a_click_on_it()
    {
        const auto picker = create_component<btn_color_picker_i>(0x4701);
        QWidget &form = *dynamic_cast<QWidget *>(picker.get());
        const QColor kept(10, 20, 30);
        picker->set_client(&m_client, 4);
        picker->set_custom_color(15, kept);
        picker->set_color(kept);
        for (int stop = 0; stop < 4; ++stop)
            picker->set_stop_color(stop, kept);
        picker->show_picker({100, 100}, 0, btn_color_picker_i::both_modes);
        const auto pick = [&](QPoint place) {
            QTest::mouseClick(form.findChild<QWidget *>("wg_color_circle"), Qt::LeftButton, {}, place);
            return picker->color();
        };
        const QColor picked = pick({63, 10});
        QVERIFY(picked != kept);
        QCOMPARE(picker->custom_color(15, nullptr), kept);

        // Nor does a look at the gradients cost the colour just picked.
        click(form, "btn_gradient");
        QCOMPARE(picker->stop_color(3), picked);
        form.findChild<QSpinBox *>("sb_g")->setValue(99); // of the first stop
        click(form, "btn_solid");
        QCOMPARE(picker->color(), picked);
        click(form, "btn_gradient");
        QCOMPARE(picker->stop_color(0).green(), 99);
        click(form, "btn_solid");

        click(form, "btn_custom_color_0");
        QCOMPARE(picker->color(), kept);
        const QColor other = pick({63, 116});
        QCOMPARE(picker->custom_color(15, nullptr), other);

        click(form, "btn_color_15"); // no colour
        QCOMPARE(picker->color().alpha(), 0);
        form.findChild<QSpinBox *>("sb_r")->setValue(200);
        QCOMPARE(picker->color(), QColor(200, 0, 0));
    }

    void a_kept_gradient_follows_edits_once_it_was_clicked()
    {
        const auto picker = create_component<btn_color_picker_i>(0x4701);
        QWidget &form = *dynamic_cast<QWidget *>(picker.get());
        QVERIFY(!form.findChild<QWidget *>("sb_a"));
        picker->set_client(&m_client, 4);
        picker->show_picker({100, 100}, 0, btn_color_picker_i::both_modes);
        QVERIFY(!picker->is_solid_mode());
        click(form, "btn_add_gradient");
        form.findChild<QSpinBox *>("sb_g")->setValue(3);
        QCOMPARE(picker->preset_colors(0), QVector<QColor>({Qt::red, Qt::green, Qt::blue, Qt::white}));
        click(form, "wg_gradient");
        QTest::mouseClick(form.findChild<QWidget *>("wg_gradient_bar"), Qt::LeftButton, {}, {127, 10});
        form.findChild<QSpinBox *>("sb_g")->setValue(7);
        const QVector<QColor> kept = {Qt::red, Qt::green, Qt::blue, {255, 7, 255}};
        QCOMPARE(picker->preset_colors(0), kept);

        picker->close_picker();
        QVERIFY(m_client.take().endsWith("color, closed"));
        picker->set_stop_color(0, Qt::yellow);
        picker->show_picker({100, 100}, 0, btn_color_picker_i::gradient_only);
        form.findChild<QSpinBox *>("sb_b")->setValue(9);
        QCOMPARE(picker->preset_colors(0), kept);
        click(form, "wg_gradient");
        QCOMPARE(picker->stop_color(3), kept[3]);
        click(form, "btn_delete");
        QCOMPARE(picker->preset_count(), 0);
    }

    void the_wheel_leaves_a_gradient_alone_until_the_user_wants_one_colour()
    {
        const auto picker = create_component<btn_color_picker_ex_i>(0x3A01);
        QWidget &form = *dynamic_cast<QWidget *>(picker.get());
        const auto pick = [&] {
            QTest::mouseClick(form.findChild<QWidget *>("wg_color_circle"), Qt::LeftButton, {}, {90, 10});
            return get_stops(picker->gradient()).size();
        };
        key_gradient_t three_colours;
        set_stops(three_colours, spread_evenly({Qt::red, Qt::green, Qt::blue}));
        picker->set_gradient(three_colours);
        picker->show_at({100, 100});
        QCOMPARE(pick(), 3);
        click(form, "wg_solid_rect");
        QCOMPARE(pick(), 2);
    }

    void colours_are_dragged_onto_a_gradient()
    {
        const auto picker = create_component<btn_color_picker_ex_i>(0x3A01);
        QWidget &form = *dynamic_cast<QWidget *>(picker.get());
        QWidget *bar = form.findChild<QWidget *>("wg_gradient_rect");
        picker->set_gradient({.stop_count = 100000});
        picker->set_gradient({});
        picker->show_at({100, 100});
        click(form, "btn_color_01");
        QCOMPARE(get_stops(picker->gradient()), solid_stops(Qt::red));

        QWidget *green = form.findChild<QWidget *>("btn_color_10");
        drag(green, {5, 5}, bar, {78, 10});
        QCOMPARE(
            get_stops(picker->gradient()), QGradientStops({{0, Qt::red}, {0.5, Qt::green}, {1, Qt::red}}));
        drag(green, {5, 5}, bar, {150, 35}); // the last handle
        QCOMPARE(get_stops(picker->gradient()).last(), QGradientStop(1, Qt::green));
        drag(bar, {78, 35}, bar, {41, 90});
        QCOMPARE(get_stops(picker->gradient())[1], QGradientStop(36 / 146.0, Qt::green));
        QTest::mouseClick(form.findChild<QWidget *>("wg_color_circle"), Qt::LeftButton, {}, {90, 10});
        QCOMPARE(get_stops(picker->gradient()).size(), 3); // a pick does not flatten it

        drag(bar, {78, 10}, form.findChild<QWidget *>("btn_custom_color_05"), {5, 5});
        QCOMPARE(picker->custom_gradients().size(), 1);
        picker->set_custom_gradients(picker->custom_gradients());
        QCOMPARE(picker->custom_gradients().size(), 1);

        for (const int x : {5, 41}) // an end stays
            QTest::mouseClick(bar, Qt::RightButton, {}, {x, 35});
        QCOMPARE(get_stops(picker->gradient()).size(), 2);
        for (int x = 20; x < 140; x += 10)
            drag(green, {5, 5}, bar, {x, 10});
        QCOMPARE(get_stops(picker->gradient()).size(), 11);
    }

    void presets_are_chosen_and_tuned()
    {
        QWidget host, other_host;
        const auto buttons = open_control<preset_effect_btn_setting_funcs_i>(0x2F01, host);
        buttons->hide_effect(9);
        buttons->set_flow_layout(false);
        buttons->set_checked_effect(5);
        QVERIFY(!host.findChild<QWidget *>("btn_gamepreset")->isVisible());
        for (const char *name : {"btn_no_effect", "btn_fully_lit", "btn_impulse"})
            click(host, name);
        QCOMPARE(m_client.take(), "preset 0, preset 23, preset 21");

        const auto settings = open_control<preset_effect_setting_ex_funcs_i>(0x3201, other_host);
        const auto shows = [&](const char *name) {
            return other_host.findChild<QWidget *>(name)->isVisible();
        };
        QVERIFY(shows("wg_ledOnOff") && shows("wg_color_bar") && !shows("wg_speed"));
        settings->set_led_on(true);
        click(other_host, "btn_ledOnOff");
        click(other_host, "btn_showPattle");
        settings->set_heatmap_key_choice(true);
        settings->show_effect(8);
        QVERIFY(shows("wg_apm_count") && shows("wg_apm_mode") && !shows("wg_color_bar"));
        settings->set_apm(300);
        settings->set_key_mode(1);
        click(other_host, "rb_allkeys");
        QTest::keyClick(other_host.findChild<groove_slider *>("wg_apm_slider"), Qt::Key_Right);
        QCOMPARE(m_client.take(), "led 0, palette 1, keys 0, apm 301");

        settings->show_effect(5);
        settings->set_delay(3);
        settings->set_game_type(2);
        QVERIFY(!shows("wg_ripple_count") && !shows("wg_games_mode"));
        click(other_host, "rb_frequency");
        other_host.findChild<QSpinBox *>("sb_delay")->stepUp();
        QCOMPARE(m_client.take(), "equalizer 1, delay 4");
    }

    void a_profile_gets_a_colour_or_none()
    {
        const auto dialog = create_component<profile_color_indicator_window_i>(0x4101);
        const auto answer = [&](const QStringList &buttons) {
            QTimer::singleShot(0, [&] {
                for (const QString &name : buttons)
                    click(*dynamic_cast<QWidget *>(dialog.get()), name);
            });
            return dialog->exec();
        };
        QCOMPARE(answer({"btn_cancel"}), 0);
        QVERIFY(!dialog->get_color().isValid() && !dialog->is_none_selected());
        QCOMPARE(answer({"btn_color_1", "btn_color_3", "btn_ok"}), 1);
        QCOMPARE(dialog->image().toImage().pixelColor(179, 179), QColor(246, 255, 57));
        QCOMPARE(answer({"btn_color_15", "btn_ok"}), 1);
        QVERIFY(dialog->is_none_selected());
    }

private:
    component_ptr<effect_setting_i> open_page(int id, QWidget &host)
    {
        auto page = create_component<effect_setting_i>(id);
        page->set_client(&m_client);
        page->attach(&host);
        page->set_effects({3, 11, 0, 6, 10, 9});
        host.show();
        return page;
    }

    template <class Interface> component_ptr<Interface> open_control(int id, QWidget &host)
    {
        auto control = create_component<Interface>(id);
        attach_listener_to(control.get(), static_cast<listener_i *>(&m_client));
        query<ctrl_funcs_i>(control.get())->create_panel(&host);
        host.show();
        return control;
    }

    static void click(const QWidget &form, const QString &name)
    {
        QWidget *button = form.findChild<QWidget *>(name);
        QTest::mouseClick(button, Qt::LeftButton, {}, {8, button->height() / 2});
    }

    static void drag(QWidget *source, QPoint from, QWidget *target, QPoint to)
    {
        const QPoint end = source->mapFromParent(target->mapToParent(to));
        QTest::mousePress(source, Qt::LeftButton, {}, from);
        QMouseEvent move(QEvent::MouseMove, end, Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(source, &move);
        QTest::mouseRelease(source, Qt::LeftButton, {}, end);
    }

    control_center m_center;
    client m_client;
};

QTEST_MAIN(lighting_widgets_test)
#include "lighting_widgets_test.moc"
