#include "foundation/firmware_guard.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "gui/shell/page_notice.h"
#include "kit/first_instance.h"
#include "kit/style.h"
#include "persistence/product_notes.h"
#include "persistence/settings.h"
#include "shell_desk.h"
#include "updates/update_list.h"

#include <QMenu>
#include <QScrollBar>
#include <QTemporaryFile>
#include <QtTest>

// The window follows the devices: which products have a place, which is selected, which page is open.
class window_test : public QObject
{
    Q_OBJECT

    static QWidget *make_tall_page()
    {
        auto *page = new QWidget;
        page->setMinimumHeight(3000);
        return page;
    }
    static void click(shell_desk &desk, int type)
    {
        QTest::mouseClick(&desk.strip(), Qt::LeftButton, {}, desk.place(type));
    }
    static QList<int> get_order(const shell_desk &desk, QList<int> types)
    {
        std::sort(
            types.begin(), types.end(), [&](int a, int b) { return desk.place(a).x() < desk.place(b).x(); });
        return types;
    }
    static void drag(shell_desk &desk, int type, int on)
    {
        QTest::mousePress(&desk.strip(), Qt::LeftButton, {}, desk.place(type));
        QTRY_COMPARE(desk.strip().cursor().shape(), Qt::BitmapCursor); // the closed hand
        QTest::mouseMove(&desk.strip(), desk.place(on));
        QTest::mouseRelease(&desk.strip(), Qt::LeftButton, {}, desk.place(on));
    }
    static QPushButton *find_tab(const shell_desk &desk, const QString &text)
    {
        for (auto *tab : desk.find<QWidget>("wd_button_back")->findChildren<QPushButton *>())
            if (tab->text() == text)
                return tab;
        return nullptr;
    }

    static QString get_settings() { return global_func_c::get_product_setting_name(product::suite); }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
    }
    void init()
    {
        forget_settings();
        write_setting(get_settings(), "MigrationEnable", true); // no offers
        QCursor::setPos(0, 0);
    }

    void a_device_is_selected_whenever_there_is_one()
    {
        shell_desk desk;
        const control_center &center = desk.center;
        QVERIFY(desk.find<QWidget>("CDevice_Download_Notify")->isVisible());

        desk.plug({product::vask_pro});
        desk.plug({product::kaldor_pro});
        QCOMPARE(center.current_product(), int(product::vask_pro));
        click(desk, product::kaldor_pro);
        QCOMPARE(center.current_product(), int(product::kaldor_pro));
        desk.unplug({product::kaldor_pro});
        QCOMPARE(center.current_product(), int(product::vask_pro));
        click(desk, product::kaldor_pro); // still there, but not connected
        QCOMPARE(center.current_product(), int(product::vask_pro));

        desk.unplug({product::vask_pro});
        QCOMPARE(center.current_product(), 0);
        QVERIFY(desk.find<QWidget>("CDevice_Download_Notify")->isVisible());
        QCoreApplication::processEvents(); // its kernel goes
        desk.plug({product::vask_pro});
        QCOMPARE(center.current_product(), int(product::vask_pro));
        QVERIFY(find_tab(desk, "SETTINGS"));
        QVERIFY(!desk.find<QWidget>("CDevice_Download_Notify")->isVisible());
    }

    void the_device_whose_firmware_was_just_written_comes_first()
    {
        write_setting(global_func_c::get_product_setting_name(product::firmware_updater), "auto_burn_pid",
            global_func_c::get_updating_pid(product::kaldor_pro));
        shell_desk desk;
        desk.plug({product::vask_pro, product::kaldor_pro});
        QCOMPARE(desk.center.current_product(), int(product::kaldor_pro));
        desk.unplug({product::kaldor_pro});
        QCOMPARE(desk.center.current_product(), int(product::vask_pro));
    }

    void two_forms_of_one_device_share_a_place()
    {
        shell_desk desk;
        desk.plug({product::melo_200});
        desk.unplug({product::melo_200});
        desk.plug({product::melo_200_dongle});
        QVERIFY(desk.strip().get_place(product::melo_200).isEmpty());
        QCOMPARE(desk.center.current_product(), int(product::melo_200_dongle));

        desk.plug({product::melo_200}); // both at once
        QVERIFY(desk.strip().get_place(product::melo_200_dongle).isEmpty());
        QCOMPARE(desk.center.current_product(), int(product::melo_200));
    }

    void a_device_whose_firmware_is_written_keeps_its_place()
    {
        shell_desk desk;
        desk.plug({product::vask_pro});
        desk.plug({product::kaldor_pro});
        desk.window.products().hold(product::vask_pro);
        desk.unplug({product::vask_pro});
        QCOMPARE(desk.center.current_product(), int(product::vask_pro));
        desk.window.products().release(product::vask_pro);
        QCOMPARE(desk.center.current_product(), int(product::kaldor_pro));
    }

    void features_stand_there_only_when_they_work()
    {
        shell_desk desk;
        desk.center.remove_product(product::parl);
        QTRY_VERIFY(!desk.center.get_product_kernel(product::parl));
        desk.center.set_devices({.connected = {product::parl}, .ready = {product::parl}});
        QVERIFY(desk.strip().get_place(product::parl).isEmpty());

        desk.plug({product::parl});
        QVERIFY(!desk.strip().get_place(product::parl).isEmpty());
        QCOMPARE(desk.center.current_product(), 0); // the first to be selected is a device
        desk.unplug({product::parl});
        QVERIFY(desk.strip().get_place(product::parl).isEmpty());
    }

    void dragging_swaps_two_places_for_good()
    {
        const QList<int> all = {product::vask_pro, product::kaldor_pro, product::tobu_orva};
        QList<int> swapped;
        {
            shell_desk desk;
            desk.plug(all);
            const QList<int> before = get_order(desk, all);
            drag(desk, before[0], before[2]);
            swapped = {before[2], before[1], before[0]};
            QCOMPARE(get_order(desk, all), swapped);

            // A short click moves nothing.
            QTest::mousePress(&desk.strip(), Qt::LeftButton, {}, desk.place(swapped[0]));
            QTest::mouseRelease(&desk.strip(), Qt::LeftButton, {}, desk.place(swapped[1]));
            QCOMPARE(get_order(desk, all), swapped);
        }
        shell_desk next;
        QCOMPARE(get_order(next, all), swapped); // their places wait for them
        next.plug(all);
        QCOMPARE(get_order(next, all), swapped);
    }

    void devices_that_return_one_by_one_find_everything_as_it_was()
    {
        const QList<int> all = {product::vask_pro, product::kaldor_pro, product::tobu_orva};
        shell_desk desk;
        desk.plug(all);
        const QList<int> first = get_order(desk, all), order = {first[2], first[1], first[0]};
        drag(desk, first[0], first[2]);
        click(desk, order[1]);
        const auto leave_and_return = [&] {
            desk.unplug(all);
            QCoreApplication::processEvents(); // their kernels go
            for (const int last_first : {2, 1, 0})
                desk.plug({order[last_first]});
        };
        leave_and_return();
        QCOMPARE(get_order(desk, all), order);
        QCOMPARE(desk.center.current_product(), order[1]);

        desk.plug({product::vask_xp}); // a new one stands behind them, and stays there
        leave_and_return();
        QCOMPARE(get_order(desk, all + QList<int>{product::vask_xp}), order + QList<int>{product::vask_xp});

        desk.unplug({order[1]});
        QDialog message(&desk.window);
        QTest::mouseClick(&message, Qt::LeftButton);
        desk.plug({order[1]});
        QCOMPARE(desk.center.current_product(), order[1]);

        // Who has begun to work with another device stays there.
        desk.unplug({order[1]});
        const int other = desk.center.current_product();
        QTest::mouseClick(&desk.window.pages(), Qt::LeftButton);
        desk.plug({order[1]});
        QCOMPARE(desk.center.current_product(), other);
    }

    void keys_select_and_move_products()
    {
        shell_desk desk;
        const QList<int> all = {product::vask_pro, product::kaldor_pro, product::tobu_orva};
        desk.plug(all);
        const QList<int> order = get_order(desk, all);
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QTest::mouseClick(&desk.strip(), Qt::LeftButton, {}, desk.place(order[0]));
        QTRY_COMPARE(desk.center.current_product(), order[0]);
        desk.strip().setFocus();
        QTest::keyClick(&desk.strip(), Qt::Key_Right);
        QTest::keyClick(&desk.strip(), Qt::Key_Return);
        QTRY_COMPARE(desk.center.current_product(), order[1]);
        QTest::keyClick(&desk.strip(), Qt::Key_Right, Qt::ControlModifier);
        QCOMPARE(get_order(desk, all), QList<int>({order[0], order[2], order[1]}));
        QTest::keyClick(&desk.strip(), Qt::Key_Left, Qt::ControlModifier); // the same product
        QCOMPARE(get_order(desk, all), order);

        // Enter opens what it has opened, although other places come and go before it.
        desk.unplug(all);
        QCoreApplication::processEvents(); // their kernels go
        desk.plug({order[2]});
        for (const int type : {order[1], order[0]}) {
            desk.plug({type});
            QTest::keyClick(&desk.strip(), Qt::Key_Return);
            QCOMPARE(desk.center.current_product(), order[1]);
        }
    }

    void a_dragged_product_stays_in_hand_when_another_leaves()
    {
        const QList<int> all = {product::vask_pro, product::kaldor_pro, product::tobu_orva};
        shell_desk desk;
        desk.plug(all);
        const QList<int> before = get_order(desk, all);
        QTest::mousePress(&desk.strip(), Qt::LeftButton, {}, desk.place(before[1]));
        QTRY_COMPARE(desk.strip().cursor().shape(), Qt::BitmapCursor); // the closed hand
        desk.unplug({before[0]}); // and goes behind the connected ones
        QTest::mouseRelease(&desk.strip(), Qt::LeftButton, {}, desk.place(before[2]));
        QCOMPARE(get_order(desk, all), QList<int>({before[2], before[1], before[0]}));
    }

    void the_window_takes_the_keyboard_from_controls_that_go_or_are_switched_off()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings}, [] { return new QPushButton; });
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        auto *button = desk.window.pages().page_parent()->findChild<QPushButton *>();
        button->setFocus();
        button->setEnabled(false);
        QCOMPARE(QApplication::focusWidget(), &desk.window);
        desk.find<QPushButton>("bt_apply")->setFocus();
        desk.unplug({product::vask_pro});
        QTRY_COMPARE(QApplication::focusWidget(), &desk.window);
    }

    void many_products_scroll_place_by_place()
    {
        shell_desk desk;
        desk.plug({product::vask_pro});
        auto *left = desk.find<QPushButton>("bt_left_arrow"),
             *right = desk.find<QPushButton>("bt_right_arrow");
        QVERIFY(!left->isVisible() && !right->isVisible());
        desk.plug(
            {product::kaldor_pro, product::tobu_orva, product::vambo, product::melo_100, product::teskor});
        QVERIFY(right->isVisible() && right->isEnabled() && !left->isEnabled());

        const auto get_left = [&] { return desk.strip().get_place(product::vask_pro).left(); };
        const int start = get_left();
        const int step = desk.strip().get_place(product::vask_pro).width();
        right->click();
        QTRY_COMPARE(get_left(), start - step);
        for (int i = 0; i < 9; ++i)
            right->click();
        QVERIFY(!right->isEnabled());
        desk.window.resize(1900, 800);
        QTRY_COMPARE(get_left(), start);
        QTRY_VERIFY(!left->isVisible());
    }

    void the_selected_product_is_in_sight()
    {
        shell_desk desk;
        desk.plug({product::vask_pro, product::kaldor_pro, product::tobu_orva, product::vambo,
            product::melo_100, product::teskor});
        desk.strip().scroll_places(9);
        desk.unplug({desk.center.current_product()});
        const auto is_in_sight = [&] {
            return desk.strip().rect().contains(desk.place(desk.center.current_product()));
        };
        QTRY_VERIFY(is_in_sight());

        const QSize small = desk.window.size();
        desk.window.resize(1900, 800);
        desk.strip().scroll_places(-9);
        click(desk, product::teskor);
        QCOMPARE(desk.center.current_product(), int(product::teskor));
        desk.window.resize(small);
        QTRY_VERIFY(desk.window.size() == small && is_in_sight());

        for (const int type : {product::vask_pro, product::kaldor_pro, product::tobu_orva, product::vambo,
                 product::melo_100}) // what is left moves to the front
            desk.unplug({type});
        QCOMPARE(desk.center.current_product(), int(product::teskor));
        QTRY_VERIFY(is_in_sight());
    }

    void each_product_opens_at_its_last_page()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings, desk.favorites});
        desk.plug({product::kaldor_pro}, {desk.settings, desk.favorites});
        QVERIFY(find_tab(desk, "SETTINGS")->isChecked());
        find_tab(desk, "FAVORITES")->click();
        click(desk, product::kaldor_pro);
        QVERIFY(find_tab(desk, "SETTINGS")->isChecked());
        click(desk, product::vask_pro);
        QVERIFY(find_tab(desk, "FAVORITES")->isChecked());
    }

    void each_page_remembers_how_far_it_was_scrolled()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings, desk.favorites}, make_tall_page);
        auto *bar = desk.find<QScrollBar>("control_scroll");
        QTRY_VERIFY(bar->maximum() > 1000);
        bar->setSliderPosition(700);
        bar->triggerAction(QScrollBar::SliderMove);
        find_tab(desk, "FAVORITES")->click();
        QCoreApplication::processEvents(); // the page takes its height
        QCOMPARE(bar->value(), 0);
        find_tab(desk, "SETTINGS")->click();
        QTRY_COMPARE(bar->value(), 700);
    }

    // However it came into sight: here by the arrow, or else by the tabulator key.
    void what_is_in_sight_stays_there_when_the_page_grows()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings}, make_tall_page);
        auto *bar = desk.find<QScrollBar>("control_scroll");
        QTRY_VERIFY(bar->maximum() > 1000);
        desk.find<QPushButton>("bt_prompt_arrow")->click();
        const int end = bar->value();
        desk.window.pages().page_parent()->findChild<QWidget *>()->setMinimumHeight(3300);
        QTRY_VERIFY(bar->maximum() > end);
        QCOMPARE(bar->value(), end);
    }

    // Only who scrolls has seen the end of a page, not who makes the window larger.
    void the_arrow_stays_until_the_user_was_at_the_end()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings, desk.favorites}, make_tall_page);
        auto *arrow = desk.find<QWidget>("bt_prompt_arrow");
        auto *bar = desk.find<QScrollBar>("control_scroll");
        QTRY_VERIFY(arrow->isVisible());
        const auto *area = desk.find<QWidget>("scrollArea");
        const QPoint arrow_top = arrow->mapTo(&desk.window, QPoint());
        QTRY_VERIFY(
            area->mapTo(&desk.window, area->rect().bottomLeft()).y() < arrow_top.y()); // covers nothing
        QWidget *page = desk.window.pages().page_parent()->findChild<QWidget *>();
        page->setMinimumHeight(100);
        QTRY_VERIFY(!arrow->isVisible());
        page->setMinimumHeight(3000);
        QTRY_VERIFY(arrow->isVisible());

        bar->triggerAction(QScrollBar::SliderToMaximum);
        QVERIFY(!arrow->isVisible());
        find_tab(desk, "FAVORITES")->click();
        QTRY_VERIFY(arrow->isVisible());
        find_tab(desk, "SETTINGS")->click();
        QCoreApplication::processEvents(); // the page takes its height
        QVERIFY(!arrow->isVisible());
    }

    void a_few_keys_lead_from_the_products_to_their_pages()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings, desk.favorites}, [] {
            auto *page = new QWidget;
            auto *rows = new QVBoxLayout(page);
            for (const char *name : {"first", "second"}) {
                rows->addWidget(new QPushButton(name));
                rows->itemAt(rows->count() - 1)->widget()->setObjectName(name);
            }
            rows->insertSpacing(1, 3000);
            return page;
        });
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        const auto press = [](Qt::Key key) {
            QTest::keyClick(QApplication::focusWidget(), key);
            return QApplication::focusWidget()->objectName();
        };
        QCOMPARE(press(Qt::Key_Tab), QString("first")); // until then the keys scroll the page
        press(Qt::Key_Backtab);
        QCOMPARE(QApplication::focusWidget(), find_tab(desk, "SETTINGS"));
        press(Qt::Key_Right);
        QCOMPARE(QApplication::focusWidget(), find_tab(desk, "FAVORITES"));
        QVERIFY(find_tab(desk, "FAVORITES")->isChecked());
        QCOMPARE(press(Qt::Key_Backtab), QString("wd_product_show"));
        press(Qt::Key_Tab);
        QCOMPARE(QApplication::focusWidget(), find_tab(desk, "FAVORITES"));
        QCOMPARE(press(Qt::Key_Tab), QString("first"));
        QCOMPARE(press(Qt::Key_Tab), QString("second"));
        const QWidget *last = QApplication::focusWidget();
        QVERIFY(!last->visibleRegion().isEmpty()); // the page has scrolled to it
    }

    void keys_and_wheel_scroll_unless_a_bubble_is_open()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings}, make_tall_page);
        auto *bar = desk.find<QScrollBar>("control_scroll");
        QTRY_VERIFY(bar->maximum() > 1000);
        QVERIFY(QTest::qWaitForWindowActive(&desk.window));
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_PageDown);
        QVERIFY(bar->value() > 0);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_PageUp);
        QCoreApplication::processEvents(); // the arrow below the page takes its room
        const auto turn = [&] {
            QWheelEvent wheel({50, 50}, {}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
            QApplication::sendEvent(desk.find<QScrollArea>("scrollArea")->viewport(), &wheel);
        };
        desk.center.set_wheel_enabled(false);
        turn();
        desk.center.set_wheel_enabled(true);
        turn();
        constexpr int one_turn = 100;
        QTRY_COMPARE(bar->value(), one_turn);
    }

    void on_half_of_a_screen_all_is_in_reach()
    {
        shell_desk desk;
        desk.plug({product::vask_pro, product::vambo, product::tobu_orva, product::kaldor_pro});
        QVERIFY(QTest::qWaitForWindowActive(&desk.window)); // the desktop's answer to its first size is older
        desk.window.resize(desk.window.screen()->availableSize().width() / 2, 768);
        for (const char *name : {"bt_close", "bt_maximized", "bt_right_arrow", "bt_setting", "bt_cancel"}) {
            const auto *button = desk.find<QWidget>(name);
            QTRY_VERIFY(button->isVisible()
                && desk.window.rect().contains({button->mapTo(&desk.window, QPoint()), button->size()}));
        }

        const auto *area = desk.find<QScrollArea>("scrollArea");
        const QScrollBar *bar = area->horizontalScrollBar();
        QTRY_VERIFY(bar->maximum() > 0);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Right);
        const int by_key = bar->value();
        QVERIFY(by_key > 0);
        QWheelEvent wheel({50, 50}, {}, {}, {0, -120}, {}, Qt::ShiftModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(area->viewport(), &wheel);
        QVERIFY(bar->value() > by_key);
    }

    void what_the_wheel_brings_under_the_pointer_lights_up()
    {
        shell_desk desk;
        desk.plug({product::vask_pro}, {desk.settings}, [] {
            auto *page = new QWidget;
            auto *rows = new QVBoxLayout(page);
            rows->setSpacing(0);
            for (int i = 0; i < 100; ++i) {
                rows->addWidget(new QPushButton(QString::number(i)));
                rows->itemAt(i)->widget()->setFixedHeight(30);
            }
            return page;
        });
        auto *area = desk.find<QScrollArea>("scrollArea");
        QTRY_VERIFY(area->verticalScrollBar()->maximum() > 1000);
        QWidget *before = nullptr;
        int x = 0;
        const auto is_under_mouse = [&] { // the rows may still be taking their places
            before = area->viewport()->childAt(area->viewport()->rect().center());
            QTest::mouseMove(before, {5 + ++x % 9, 5});
            return before->underMouse();
        };
        QVERIFY(QTest::qWaitFor(is_under_mouse, 20000));

        QWheelEvent wheel({50, 50}, {}, {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
        QApplication::sendEvent(area->viewport(), &wheel);
        QTRY_VERIFY(!before->underMouse() && QApplication::widgetAt(QCursor::pos())->underMouse());
    }

    void updates_of_a_mouse_its_receiver_and_its_dock_count_once()
    {
        constexpr int second_dock = 999;
        QByteArray products;
        QVERIFY(load_file(get_app_dir() + "settings.xml", products));
        products = qUncompress(products).replace("</PRODUCTS>",
            R"(<PRODUCT type="999" alias_name="SECOND" like="71" dll_name="nuvo_air"/></PRODUCTS>)");
        QTemporaryFile list;
        QVERIFY(list.open() && list.write(qCompress(products)) > 0 && list.flush());
        global_func_c::load_settings_xml(list.fileName());
        const auto count_with = [](std::initializer_list<int> updates) {
            for (const int type : updates)
                record_latest_version(type, 999);
            return shell_desk().find<QLabel>("lb_update_count")->text();
        };
        const QStringList counts = {
            count_with({product::vask_xp_air, product::vask_xp_air_dongle, product::vask_xp_air_dock}),
            count_with({second_dock}), count_with({product::nuvo_air})};
        QFile::remove(get_update_list_path());
        global_func_c::init();
        QCOMPARE(counts, QStringList({"1", "2", "2"}));
    }

    void a_failed_update_leaves_a_whole_device_its_settings()
    {
        shell_desk desk;
        product_notes(product::pesk).set(notes::firmware_update_result, FIRMWARE_UPDATE_FAILED);
        desk.plug_outdated(product::pesk);
        QCOMPARE(find_obstacle(desk.center, product::pesk), page_obstacle::firmware_failed);
        desk.plug({product::pesk}); // only the update's last word was lost
        QCOMPARE(find_obstacle(desk.center, product::pesk), page_obstacle::none);
        QVERIFY(!desk.window.pages().shows_notice());
        product_notes(product::pesk).set(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
    }

    void who_plugs_in_another_device_after_an_update_is_not_asked_to_replug()
    {
        shell_desk desk;
        product_notes(product::pesk).set(notes::firmware_update_result, FIRMWARE_UPDATED);
        desk.plug({product::pesk});
        desk.plug({product::vask_pro});
        desk.unplug({product::pesk});
        QVERIFY(desk.window.pages().shows_update_result());
        desk.plug({product::kaldor_pro});
        QVERIFY(!desk.window.pages().shows_notice());
        QCOMPARE(desk.center.current_product(), int(product::kaldor_pro));
        product_notes(product::pesk).set(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
        desk.plug({product::pesk});
        QCOMPARE(desk.center.current_product(), int(product::pesk));
    }

    void a_failure_to_save_that_the_monitor_meets_is_told_here_and_takes_the_keys()
    {
        shell_desk desk;
        QString told;
        QTimer reader;
        connect(&reader, &QTimer::timeout, [&] {
            const QWidget *message = QApplication::activeModalWidget();
            if (!message || !message->isActiveWindow())
                return;
            told = message->findChild<QLabel *>("lb_message")->text();
            QTest::keyClick(message->focusWidget(), Qt::Key_Return);
        });
        reader.start(10);
        emit desk.center.told(MSC_SAVE_FAILURE, "no room");
        QVERIFY(told.contains("no room"));
    }

    // The agent that removes modules, and the system's question for its rights, are played here.
    void a_disconnected_product_is_uninstalled_after_a_question()
    {
        QTemporaryDir programs;
        const QString agent = get_app_dir() + "privagent";
        for (const QString &path : {programs.filePath("pkexec"), agent}) {
            save_file(path, path == agent ? "#!/bin/sh\n" : "#!/bin/sh\n\"$@\"\n");
            QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        }
        const auto end = qScopeGuard([&, path = qgetenv("PATH")] {
            QFile::remove(agent);
            qputenv("PATH", path);
        });
        qputenv("PATH", programs.path().toLocal8Bit() + ':' + qgetenv("PATH"));

        shell_desk desk;
        desk.plug({product::vask_pro, product::vask_pro_air});
        desk.unplug({product::vask_pro_air});
        const auto ask = [&] {
            const QRect place = desk.strip().get_place(product::vask_pro_air);
            QTest::mouseClick(&desk.strip(), Qt::LeftButton, {}, {place.right() - 13, 13});
            const QPointer<QMenu> menu = desk.find<QMenu>("CSet_Product_State");
            menu->actions().first()->trigger();
            if (menu) // else a message has closed it
                menu->close();
            return desk.find<QWidget>("CUninstall_Device_Module");
        };
        const QPointer<QWidget> question = ask();
        desk.plug({product::vask_pro_air}); // it is back: there is nothing to ask any more
        QTRY_VERIFY(!question);
        desk.unplug({product::vask_pro_air});

        const auto answer = [&](std::initializer_list<Qt::Key> keys) {
            const QPointer<QWidget> asked = ask();
            for (const Qt::Key key : keys)
                QTest::keyClick(asked->focusWidget(), key);
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        };
        answer({Qt::Key_Return}); // "CANCEL" has the focus
        QVERIFY(!QSettings(get_public_ini_path(), QSettings::IniFormat).contains("privagent_kind"));

        // The agent would end the program that writes a device's firmware.
        firmware_guard updater;
        QVERIFY(updater.take({product::pesk}));
        QTimer reader;
        connect(&reader, &QTimer::timeout, [] {
            if (QWidget *message = QApplication::activeModalWidget())
                message->close();
        });
        reader.start(10);
        QVERIFY(!ask());
        reader.stop();
        updater.release();
        answer({Qt::Key_Left, Qt::Key_Return});
        QTRY_VERIFY(desk.strip().get_place(product::vask_pro_air).isEmpty());

        // It takes the receiver's module along, and learns numbers, never folders.
        const QSettings request(get_public_ini_path(), QSettings::IniFormat);
        QCOMPARE(request.value("uninstall_device_count").toInt(), 2);
        QCOMPARE(request.value("uninstall_device_type0").toInt(), int(product::vask_pro_air));
        QCOMPARE(request.value("uninstall_device_type1").toInt(), int(product::vask_pro_dongle));
    }

    void the_successor_is_offered_once_for_each_device()
    {
        write_setting(get_settings(), "MigrationEnable", false);
        shell_desk desk;
        const auto find_offer = [&] {
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            return desk.find<QDialog>("migration_dialog_c");
        };
        desk.window.open_settings(0);
        QPointer<QWidget> settings = QApplication::activeModalWidget();
        desk.plug({product::vask_pro});
        bring_to_front(&desk.window); // called by a second start of the program
        QTRY_COMPARE(QApplication::activeWindow(), settings.data());
        QVERIFY(!find_offer()); // the user is in a dialog
        settings->close();
        QTRY_VERIFY(find_offer());
        auto *go_on = find_offer()->findChild<QPushButton *>("next_button");
        QTest::keyClick(find_offer(), Qt::Key_Return);
        desk.plug({product::kaldor_pro}); // while it is open
        const QString devices = find_offer()->findChild<QLabel *>("lb_supported_devices")->text();
        for (const int type : {product::vask_pro, product::kaldor_pro})
            QVERIFY(devices.contains(global_func_c::get_disp_name(type)));
        go_on->click();
        QVERIFY(!find_offer());

        desk.unplug({product::kaldor_pro});
        desk.plug({product::kaldor_pro});
        QVERIFY(!find_offer());
        desk.plug({product::teskor});
        QVERIFY(find_offer());
        find_offer()->findChild<QAbstractButton *>("dont_show_check")->click();
        QTest::keyClick(find_offer(), Qt::Key_Escape);
        desk.plug({product::solen});
        QVERIFY(!find_offer());
    }

    void a_notice_takes_the_place_of_missing_pages()
    {
        shell_desk desk;
        desk.plug({product::vask_pro});
        desk.plug_outdated(product::vambo);
        click(desk, product::vambo);
        auto *notice = desk.find<QWidget>("CDevice_Download_Notify");
        QVERIFY(notice->isVisible());
        QCOMPARE(
            notice->findChild<QLabel *>("lb_caption")->text(), global_func_c::get_disp_name(product::vambo));
        click(desk, product::vask_pro);
        QVERIFY(!notice->isVisible());

        click(desk, product::vambo);
        desk.plug({product::vambo}); // its firmware is known now, and all right
        QVERIFY(!notice->isVisible());
        QVERIFY(find_tab(desk, "SETTINGS"));
    }
};

QTEST_MAIN(window_test)
#include "window_test.moc"
