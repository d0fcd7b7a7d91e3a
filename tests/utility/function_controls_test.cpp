#include "control_page.h"
#include "kit/groove_slider.h"
#include "utility/function_controls/control_box.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QSpinBox>
#include <QtTest>

namespace
{
// What a user does with a widget: a button is clicked, a value goes one up, a list one entry down.
void use(QWidget *widget)
{
    if (widget->property("look") == "drop_down") {
        QTest::keyClick(widget, Qt::Key_Down);
        auto *list = QApplication::activePopupWidget()->findChild<QAbstractItemView *>();
        QTest::keyClick(list, Qt::Key_Down);
        QTest::keyClick(list, Qt::Key_Return);
        QTRY_VERIFY(!QApplication::activePopupWidget());
    } else if (qobject_cast<QAbstractButton *>(widget) || widget->objectName() == "wg_icon") {
        QTest::mouseClick(widget, Qt::LeftButton, {}, {8, widget->height() / 2});
    } else {
        QTest::keyClick(widget, Qt::Key_Up);
    }
}

struct edit {
    QString widget;
    QStringList heard;
};

struct control_case {
    component::id id;
    int type;
    guid own_interface;
    QList<edit> edits;
};
} // namespace

class function_controls_test : public QObject
{
    Q_OBJECT

    inline static const QList<control_case> controls = {
        {component::sensitivity_control, 0, value_ctrl_funcs_i::iid,
            {{"sb_value", {"value 0 2"}}, {"wg_slider", {"value 0 3"}}}},
        {component::horizontal_tilt_control, 4, value_ctrl_funcs_i::iid, {{"sb_value", {"value 4 2"}}}},
        {component::pointer_speed_control, 2, pointer_speed_ctrl_funcs_i::iid,
            {{"wg_slider", {"value 2 2"}}, {"cb_acceleration", {"acceleration 1"}},
                {"cb_display", {"trails 1"}}, {"cb_display", {"trails 0"}}}},
        {component::vertical_scroll_control, 3, v_scroll_ctrl_funcs_i::iid,
            {{"rb_scroll_page", {"page 1"}}, {"rb_scroll_page", {}}, {"sb_value", {"page 0", "value 3 2"}},
                {"rb_scroll_value", {}}, {"rb_scroll_page", {"page 1"}},
                {"wg_slider", {"value 3 3", "page 0"}}}},
        {component::double_click_control, 5, ctrl_funcs_box_fm_event_client_i::iid,
            {{"sb_value", {"value 5 2"}}}},
        {component::advanced_sensitivity_control, 9, adv_sen_ctrl_funcs_i::iid,
            {{"sb_x_value", {"x 1"}}, {"wg_y_slider", {"y 1"}}, {"cb_sen_enable", {"enabled 0"}}}},
        {component::polling_rate_control, 11, value_ctrl_funcs_i::iid,
            {{"rb_250hz", {}}, {"rb_1000hz", {"value 11 3"}}, {"rb_125hz", {"value 11 0"}}}},
        {component::device_reset_control, 12, ctrl_funcs_i::iid,
            {{"lb_reset", {}}, {"btn_reset", {"reset"}}}},
        {component::sound_feedback_control, 14, sound_feedback_ctrl_funcs_i::iid,
            {{"cb_dpi", {"dpi 0"}}, {"cb_profile", {"profile 0"}}, {"cb_sen", {"sensitivity 0"}},
                {"cb_vol", {"volume 0"}}, {"wg_slider", {"loudness 3"}}}},
        {component::character_repeat_control, 15, character_repeat_ctrl_funcs_i::iid,
            {{"wg_delay_slider", {"delay 1"}}, {"wg_rate_slider", {"rate 1"}},
                {"wg_blink_slider", {"blink 1"}}}},
        {component::fn_key_control, 17, fn_ctrl_funcs_i::iid, {{"btn_drop_down", {"fn key"}}}},
        {component::screen_saver_control, 18, screen_saver_ctrl_funcs_i::iid,
            {{"btn_func", {"function 1"}}, {"btn_time", {"time 16"}}}},
        {component::led_control, 19, led_fb_ctrl_funcs_i::iid,
            {{"cb_macro", {"macro light 1"}}, {"cb_vol", {"volume light 1"}}}},
        {component::orientation_control, 21, value_ctrl_funcs_i::iid,
            {{"rb_l_hand", {}}, {"rb_r_hand", {"value 21 0"}}}},
        {component::keyboard_sound_feedback_control, 14, sound_feedback_ex_ctrl_funcs_i::iid,
            {{"rb_no_typing", {}}, {"rb_sifi_sound", {"typing 4"}}, {"cb_macro", {"macro 0"}},
                {"cb_profile", {"profile 0"}}, {"cb_wakeup", {"wake up 1"}}, {"cb_sleep", {"sleep 1"}},
                {"wg_slider", {"loudness 3"}}}},
        {component::led_feedback_control, 19, led_fb_ex_ctrl_funcs_i::iid,
            {{"btn_start_effect", {"start effect 1"}}, {"btn_sleep", {"sleep effect 1"}},
                {"btn_wake_up", {"wake-up effect 1"}}, {"btn_profile_change", {"profile effect 1"}}}},
        {component::angle_snapping_control, 33, angle_snapping_ctrl_funcs_i::iid,
            {{"rb_off", {}}, {"rb_on", {"snapping 1"}}, {"rb_off", {"snapping 0"}}}},
        {component::debounce_time_control, 35, debounce_time_ctrl_funcs_i::iid,
            {{"sb_value", {"debounce 1"}}, {"wg_slider", {"debounce 2"}}}},
        {component::debounce_time_control_ex, 35, debounce_time_ctrl_funcs_i::iid,
            {{"sb_value", {"debounce 3"}}}},
        {component::windows_settings_control, 45, ctrl_funcs_i::iid, {{"lb_open", {}}}},
    };

private slots:
    void every_control_tells_what_the_user_changes_data()
    {
        QTest::addColumn<int>("row");
        for (int row = 0; row < controls.size(); ++row)
            QTest::addRow("0x%04x", controls[row].id) << row;
    }

    void every_control_tells_what_the_user_changes()
    {
        QFETCH(int, row);
        const control_case &expected = controls[row];
        control_page page(expected.id);
        page.open();

        QCOMPARE(page.control()->get_type(), expected.type);
        QVERIFY(page.control()->query_interface(expected.own_interface));
        QVERIFY(page.as<ctrl_funcs_box_fm_client_i>());
        for (const edit &one : expected.edits) {
            QWidget *widget = page.find(one.widget);
            QVERIFY2(widget, qPrintable(one.widget));
            use(widget);
            QCOMPARE(page.log.take(), one.heard);
        }
        page.release_control();
        QCOMPARE(page.log.take(), QStringList("gone"));
    }

    void what_a_page_sets_is_shown_and_not_told()
    {
        control_page page(component::sensitivity_control);
        auto *value = page.as<value_ctrl_funcs_i>();
        value->set_range(10, 1, 3, true);
        value->set_value(7);
        page.open();
        auto *box = page.find<QSpinBox>("sb_value");
        QCOMPARE(box->value(), 7);
        QCOMPARE(page.find<groove_slider>("wg_slider")->shown_value(), 7);
        QCOMPARE(box->singleStep(), 3);

        value->set_value(4);
        QCOMPARE(box->value(), 4);
        QVERIFY(page.log.take().isEmpty());
        value->set_value(40); // the box can only show 10: from then on that is the value
        QCOMPARE(value->get_value(), 10);
        QCOMPARE(page.log.take(), QStringList("value 0 10"));

        page.control()->destroy_panel();
        value->set_value(40);
        QCOMPARE(value->get_value(), 40);
        page.open(); // a new panel
        QVERIFY(page.log.take().isEmpty());
    }

    void pointer_speeds_of_old_profiles_are_signed_bytes()
    {
        control_page page(component::pointer_speed_control);
        auto *value = page.as<value_ctrl_funcs_i>();
        for (const auto &[stored, speed] : {std::pair{251, -5}, {239, 239}, {300, 44}}) {
            value->set_value(stored);
            QCOMPARE(value->get_value(), speed);
        }
    }

    void favourites_live_in_the_product()
    {
        control_page page(component::polling_rate_control);
        page.open();
        auto *star = page.findChild<QAbstractButton *>("cb_favorite");
        QVERIFY(star->isVisible());
        use(star);
        QCOMPARE(page.product.favorites, QList<ctrl_funcs_i *>{page.control()});
        page.control()->set_favorite(true);
        QCOMPARE(page.product.favorites.size(), 1);
        page.control()->set_favorite(false);
        QVERIFY(!star->isChecked());
        QVERIFY(page.product.favorites.isEmpty());

        page.product.has_favorites_page = false;
        page.open();
        QVERIFY(!page.findChild<QAbstractButton *>("cb_favorite")->isVisible());
    }

    void a_reset_needs_the_users_yes()
    {
        control_page page(component::sensitivity_control);
        page.open();
        for (const auto &[answer, resets] : {std::pair{"btn_cancel", 0}, {"btn_ok", 1}}) {
            use(page.findChild<QAbstractButton *>("btn_reset"));
            use(QApplication::activePopupWidget()->findChild<QAbstractButton *>(answer));
            QCOMPARE(page.product.resets.size(), resets);
        }
    }

    void zero_debounce_needs_the_users_yes()
    {
        for (const int id : {component::debounce_control, component::zero_debounce_control}) {
            control_page page(id);
            page.open();
            const bool is_check_box = id == component::debounce_control;
            auto *on = page.find<QAbstractButton>(is_check_box ? "cb_activate" : "rb_on");
            const auto answer = [](const char *button) {
                QTimer::singleShot(0, [button] {
                    use(QApplication::activeModalWidget()->findChild<QAbstractButton *>(button));
                });
            };
            answer("btn_cancel");
            use(on);
            QVERIFY(!on->isChecked());
            QVERIFY(page.log.take().isEmpty());

            answer("btn_ok");
            use(on);
            QVERIFY(on->isChecked());
            QCOMPARE(page.log.take(), QStringList("debounce 1"));
            use(is_check_box ? on : page.find<QAbstractButton>("rb_off"));
            QCOMPARE(page.log.take(), QStringList("debounce 0"));
        }
    }

    void the_angle_of_snapping_stays_in_its_range()
    {
        control_page page(component::angle_snapping_control);
        auto *snapping = page.as<angle_snapping_ctrl_funcs_i>();
        page.open();
        QVERIFY(!page.find("sb_angle"));
        snapping->set_angle_shown(true);
        QVERIFY(!page.find("sb_angle")->isEnabled());
        snapping->set_snapping_on(true);
        QVERIFY(page.find("sb_angle")->isEnabled());
        QVERIFY(page.log.take().isEmpty());

        snapping->set_angle_range(30, 10);
        QCOMPARE(page.log.take(), QStringList("angle 10"));
        QCOMPARE(page.find<QLabel>("lb_range")->text(), "10° - 30°");
        snapping->set_angle(50);
        QCOMPARE(snapping->angle(), 30);
    }

    void lights_that_never_sleep_have_no_time()
    {
        control_page page(component::led_timeout_control);
        auto *lights = page.as<led_fb_ex_ctrl_funcs_i>();
        page.open();
        lights->set_timeout_list({{7, "Fade"}, {255, "Never"}});
        lights->set_sleep_effect(7);
        lights->set_sleep_time(12);
        QCOMPARE(page.find<QAbstractButton>("btn_sleep")->text(), "Fade");
        QCOMPARE(page.find<QAbstractButton>("btn_time")->text(), "12 min");
        use(page.find("btn_time"));
        use(page.find("btn_sleep"));
        QCOMPARE(page.log.take(), QStringList({"sleep time 13", "sleep effect 255"}));
        QVERIFY(!page.find("btn_time")->isVisible());
        lights->set_sleep_effect(7);
        QVERIFY(page.find("btn_time")->isVisible());
    }

    void a_sleep_time_can_be_one_that_is_not_offered()
    {
        for (const auto &[id, shown] :
            {std::pair{component::led_feedback_control, "0"}, {component::led_timeout_control, ""}}) {
            control_page page(id);
            page.open();
            auto *time = page.find<QAbstractButton>("btn_time");
            QCOMPARE(time->text(), QString(shown));
            QVERIFY(page.log.take().isEmpty());
            use(time); // the list begins with 1, and the key goes on from there
            QCOMPARE(page.log.take(), QStringList("sleep time 2"));
        }
    }

    void an_effect_chosen_again_is_told_again()
    {
        control_page page(component::led_feedback_control);
        page.as<led_fb_ex_ctrl_funcs_i>()->set_start_effect(4); // the last of the list
        page.open();
        use(page.find("btn_start_effect"));
        QCOMPARE(page.log.take(), QStringList("start effect 4"));
    }

    void a_keyboard_shows_the_sounds_it_has()
    {
        control_page page(component::keyboard_sound_feedback_control);
        page.open();
        page.as<sound_feedback_ex_ctrl_funcs_i>()->set_hidden_items({0, 8, 30});
        QVERIFY(!page.find("rb_no_typing") && !page.find("cb_sleep"));
        QVERIFY(page.find("rb_click_sound")->isVisible() && page.find("cb_wakeup")->isVisible());
    }

    void trophies_are_kept_out_of_sight()
    {
        control_page page(component::sound_feedback_control);
        page.open();
        auto *trophy = page.find<QAbstractButton>("cb_trophy");
        QVERIFY(!trophy->isVisible() && trophy->isChecked());
        page.as<sound_feedback_ctrl_funcs_i>()->set_trophy_feedback(false);
        QVERIFY(!trophy->isVisible() && !trophy->isChecked());
    }

    void the_header_has_no_gaps()
    {
        ctrl_funcs_box_fm_c box;
        box.resize(490, 100);
        box.show();
        const auto distance = [&](const char *name) { return 490 - box.findChild<QWidget *>(name)->x(); };
        QCOMPARE(distance("wg_info"), 19);
        QCOMPARE(distance("btn_reset"), 40);
        QCOMPARE(distance("cb_favorite"), 64);
        box.set_info_visible(false);
        QCOMPARE(distance("btn_reset"), 19);
        QCOMPARE(distance("cb_favorite"), 40);
        box.set_reset_visible(false);
        QCOMPARE(distance("cb_favorite"), 19);
    }

    void two_quick_clicks_on_the_icon_are_a_double_click()
    {
        control_page page(component::double_click_control);
        page.as<value_ctrl_funcs_i>()->set_value(5); // 340 milliseconds
        page.open();
        auto *icon = page.findChild<QWidget *>("wg_icon");
        auto *film = page.findChild<QWidget *>("lb_db_gif");
        use(icon);
        QTest::qWait(400);
        QCoreApplication::processEvents(); // a busy machine may have slept until now
        use(icon);
        QVERIFY(!film->isVisible());
        use(icon);
        QVERIFY(film->isVisible());
    }
};

QTEST_MAIN(function_controls_test)
#include "function_controls_test.moc"
