#include "dormant/keydeck/further_forms.h"
#include "foundation/product_registry.h"
#include "keydeck/core/manager.h"
#include "keydeck/editor/editor.h"
#include "keydeck/editor/function_form.h"
#include "kit/groove_slider.h"
#include "kit/list_button.h"
#include "tests/utility/control_center.h"

#include <QtTest>

class smart_key_editor_test : public QObject
{
    Q_OBJECT

    static QVector<int> thresholds(const smart_function &function)
    {
        QVector<int> all;
        for (const level_look &level : function.settings().levels)
            all += level.threshold;
        return all;
    }

    control_center center;

private slots:
    void initTestCase() { global_func_c::init(); }

    void thresholds_keep_their_order_and_a_reset_shows_whole()
    {
        keydeck_mgr_c manager(SK_PLEXA, {});
        smart_function &load = *manager.find(SKF_CPU_USAGE);
        function_form form(manager, load, form_of(load.row()));
        auto *mid = form.findChild<QSpinBox *>("sb_mid_value"),
             *high = form.findChild<QSpinBox *>("sb_high_value");
        QVERIFY(!form.findChild<QSpinBox *>("sb_low_value"));
        mid->setValue(95);
        QCOMPARE(thresholds(load), QVector<int>({0, 84, 85}));
        mid->setValue(0);
        high->setValue(0);
        QCOMPARE(thresholds(load), QVector<int>({0, 1, 2}));
        QCOMPARE(high->value(), 2);

        form.findChild<QPushButton *>("btn_reset")->click();
        QCOMPARE(thresholds(load), QVector<int>({0, 50, 85}));
        QCOMPARE(mid->value(), 50);
        QCOMPARE(form.findChild<groove_slider *>("wg_high_slider")->shown_value(), 85);
    }

    void a_level_takes_colour_effect_and_switch()
    {
        keydeck_mgr_c manager(SK_PLEXA, {});
        smart_function &battery = *manager.find(SKF_MOUSE_BATTERY);
        function_settings own = battery.settings();
        own.levels[1].color = QColor(1, 2, 3);
        battery.edit(own);
        function_form form(manager, battery, form_of(battery.row()));
        form.show();

        form.findChild<QAbstractButton *>("btn_low_color")->click();
        QApplication::activePopupWidget()->close();
        QVERIFY(battery.settings() == own);
        form.findChild<QAbstractButton *>("btn_low_color")->click();
        QApplication::activePopupWidget()->findChild<QRadioButton *>("rb_color_11")->click();
        QApplication::activePopupWidget()->close();

        auto *speed = form.findChild<groove_slider *>("wg_low_speed_slider");
        QVERIFY(!speed->isEnabled());
        emit form.findChild<list_button *>("btn_low_effect")->chosen(SKE_BREATHING);
        QTest::keyClick(speed, Qt::Key_Right);
        form.findChild<QCheckBox *>("cb_low")->click();
        own.levels[1] = {QColor(90, 19, 255), SKE_BREATHING, 19, false, 6};
        QVERIFY(battery.settings() == own);
    }

    void the_colours_end_where_their_button_ends()
    {
        keydeck_mgr_c manager(SK_PLEXA, {});
        smart_function &load = *manager.find(SKF_CPU_USAGE);
        QWidget window;
        window.resize(1000, 600);
        function_form form(manager, load, form_of(load.row()));
        form.setParent(&window);
        form.move(300, 0);
        window.show();
        QVERIFY(QTest::qWaitForWindowActive(&window));
        auto *button = form.findChild<QAbstractButton *>("btn_low_color");
        button->click();
        QWidget *colors = QApplication::activePopupWidget();
        QCOMPARE(colors->geometry().topRight(), button->mapToGlobal(button->rect().topRight()));
        colors->close();
        form.setParent(nullptr);
    }

    void the_forms_that_the_editor_does_not_offer_edit_their_functions()
    {
        keydeck_mgr_c manager(SK_PLEXA, {});
        smart_function &play = *manager.find(SKF_PLAY_PAUSE), &next = *manager.find(SKF_NEXT_TRACK);
        const auto both = make_play_and_pause_form(manager, play);
        emit both->findChild<list_button *>("btn_pause_effect")->chosen(SKE_BLINKING);
        QCOMPARE(play.settings().levels[1].effect, 2);

        next.edit({next.settings().levels, app_id::music});
        const auto track = make_track_form(manager, next);
        track->findChild<QRadioButton *>("rb_default")->click();
        QCOMPARE(next.settings().app, -1);

        smart_function &graphics = *manager.find(SKF_GPU_USAGE);
        const auto load = make_load_form(manager, graphics);
        load->findChild<QRadioButton *>("rb_temp")->click();
        QCOMPARE(graphics.settings().reading, 0);
    }

    void the_search_opens_what_it_finds()
    {
        keydeck_mgr_c manager(SK_PLEXA, {});
        keydeck_mgr_fm_c editor(manager);
        auto *list = editor.findChild<QTreeWidget *>();
        const auto found = [&](const QString &text) {
            editor.findChild<QLineEdit *>("edit_search")->setText(text);
            QVector<int> ids;
            for (QTreeWidgetItemIterator row(list, QTreeWidgetItemIterator::NoChildren); *row; ++row)
                if (!(*row)->isHidden() && !(*row)->parent()->isHidden() && (*row)->parent()->isExpanded())
                    ids += (*row)->data(0, Qt::UserRole).toInt();
            return ids;
        };
        QCOMPARE(found({}), QVector<int>());
        QCOMPARE(found("baTTery"), QVector<int>({21, 23}));
        QCOMPARE(found("§§"), QVector<int>());
        QCOMPARE(found("§"), QVector<int>({24, 25, 26, 21, 23}));
        list->setCurrentItem(list->topLevelItem(3)->child(3));
        QVERIFY(editor.findChild<QWidget *>("device_battery_fm_c"));
    }

    void a_click_on_a_group_leaves_the_mark_on_the_function_on_show()
    {
        keydeck_mgr_c manager(SK_PLEXA, {});
        keydeck_mgr_fm_c editor(manager);
        editor.show();
        auto *list = editor.findChild<QTreeWidget *>();
        const auto click = [list](const QTreeWidgetItem *row) {
            QTest::mouseClick(list->viewport(), Qt::LeftButton, {}, list->visualItemRect(row).center());
        };
        const auto icon = [](const QTreeWidgetItem *row) { return row->icon(0).pixmap(26, 26).toImage(); };
        QTreeWidgetItem *volume = list->topLevelItem(0), *chat = list->topLevelItem(1);
        QTreeWidgetItem *function = volume->child(1);
        const QImage closed = icon(volume), none = icon(function);

        click(volume);
        QVERIFY(volume->isExpanded() && icon(volume) != closed);
        click(function);
        QVERIFY(function->isSelected() && icon(function) == none);
        click(chat);
        QVERIFY(chat->isExpanded() && function->isSelected());
        click(volume);
        click(volume);
        QCOMPARE(list->selectedItems(), QList<QTreeWidgetItem *>{function});
        click(chat->child(0));
        QCOMPARE(list->selectedItems(), QList<QTreeWidgetItem *>{chat->child(0)});
        QCOMPARE(icon(chat->child(0)), none);
    }

    void the_program_may_end_while_the_editor_is_open()
    {
        auto *manager = new keydeck_mgr_c(SK_PLEXA, {.run_editor = run_editor});
        QTimer::singleShot(0, [manager] {
            auto *list = QApplication::activeModalWidget()->findChild<QTreeWidget *>();
            list->setCurrentItem(list->topLevelItem(1)->child(0));
            manager->release();
        });
        manager->show_editor();
        QVERIFY(!QApplication::activeModalWidget());
    }
};

QTEST_MAIN(smart_key_editor_test)
#include "smart_key_editor_test.moc"
