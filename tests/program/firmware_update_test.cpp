#include "../fwflash/firmware_desk.h"
#include "foundation/run_guard.h"
#include "fwflash/recover_tool/recover_window.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "gui/shell/page_host.h"
#include "gui/shell/page_notice.h"
#include "kit/first_instance.h"
#include "persistence/product_notes.h"
#include "tests/program/played_session_manager.h"
#include "tests/program/running_suite.h"
#include "tests/program/update_user.h"

// A program of its own that begins to update at once, as the recovery tool does when it was started anew for
// its rights.
struct started_updater : QProcess {
    explicit started_updater(const simulated_device &device, const char *program = "Vexlor_Recover_Tool")
    {
        const usb_ids ids = device.ids(device.is_updating());
        settings_file request(get_public_ini_path());
        request.set_plain_value("vid", ids.vendor);
        request.set_plain_value("pid", ids.product);
        request.save();
        product_notes(device.model().type).set(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
        start(QString(SUITE_FOLDER "/") + program,
            {QString::number(ids.vendor), QString::number(ids.product),
                QString::number(device.model().type)});
    }
    ~started_updater() override
    {
        kill();
        waitForFinished();
    }
};

// A mouse with old firmware on the desk, the monitor behind, the window with its real module in front.
class firmware_update_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        qputenv("PLEXA_CLOCK_SPEED", "5"); // the module has a clock of its own
        prepare_suite();
    }

    void a_mouse_is_updated_although_its_cable_slips_once()
    {
        firmware_desk desk(product::melo_120);
        simulated_device &mouse = desk.device();
        running_monitor monitor;
        control_center center;
        main_window window{center};
        window.show();
        monitor.wait_until_it_holds_its_lock();
        center.start();

        AWAIT(offer_in(window));
        mouse.loader()->pull_cable_after(25);
        offer_in(window)->click();
        AWAIT(shows_result("failed"));
        mouse.plug();
        QVERIFY(mouse.is_updating());
        QApplication::activeModalWidget()->close();

        // Nobody can close the window over the update.
        AWAIT(offer_in(window));
        mouse.set_transfer_limit(60000);
        mouse.set_mood(device_mood::silent);
        offer_in(window)->click();
        AWAIT(window.findChild<page_host *>()->is_updating_firmware());
        QTimer answer;
        connect(&answer, &QTimer::timeout, [&answer] {
            if (QWidget *notice = QApplication::activeModalWidget()) {
                notice->close();
                answer.stop();
            }
        });
        answer.start(10);
        QVERIFY(!window.close());
        AWAIT(!answer.isActive());
        mouse.set_mood(device_mood::well);
        AWAIT(shows_result("successful"));
        QCOMPARE(desk.find_difference(), QString());

        AWAIT(center.devices().ready.contains(product::melo_120));
        const auto *profiles = window.findChild<QWidget *>("CProfile");
        AWAIT(center.get_current_product_kernel());
        QCOMPARE(profiles->isVisible(), !window.pages().shows_notice());
        mouse.unplug();
        AWAIT(!center.devices().connected.contains(product::melo_120));
        mouse.plug();
        QApplication::activeModalWidget()->close();
        AWAIT(find_obstacle(center, product::melo_120) == page_obstacle::none);
        AWAIT(center.get_current_product_kernel() && center.get_current_product_kernel()->is_finished());
        AWAIT(profiles->isVisible());
    }

    void the_window_stays_with_the_device_until_it_is_back()
    {
        firmware_desk desk(product::melo_120);
        const auto other = running_suite<simulated_device>::plug("vizor");
        running_monitor monitor;
        control_center center;
        main_window window{center};
        window.show();
        monitor.wait_until_it_holds_its_lock();
        center.start();
        AWAIT(center.devices().ready.contains(other->model().type));
        AWAIT(center.devices().connected.contains(product::melo_120));
        emit center.product_wanted(product::melo_120);
        AWAIT(offer_in(window));
        QSet<int> shown;
        connect(&center, &control_center::current_product_changed, this,
            [&] { shown += center.current_product(); });
        desk.device().loader()->pull_cable_after(25);
        offer_in(window)->click();
        AWAIT(shows_result("failed"));
        QApplication::activeModalWidget()->close();
        desk.device().plug();
        AWAIT(offer_in(window));
        offer_in(window)->click();

        AWAIT(shows_result("successful"));
        AWAIT(center.devices().ready.contains(product::melo_120));
        QVERIFY(window.pages().shows_update_result());
        desk.device().unplug();
        AWAIT(!center.devices().connected.contains(product::melo_120));
        QApplication::activeModalWidget()->close();
        desk.device().plug();
        AWAIT(!window.pages().shows_notice());
        QCOMPARE(shown, QSet<int>{product::melo_120});
    }

    void a_headset_behind_its_receiver_is_updated_once_it_has_its_cable()
    {
        using namespace product;
        const auto headset = make_simulated<simulated_device>("ixu_air_headset");
        headset->set_firmware_version(old_version);
        running_suite<simulated_device> suite("ixu_air");
        AWAIT(suite.center.current_product() == ixu_air_headset);
        QVERIFY(!offer_in(suite.window));
        headset->plug();
        AWAIT(offer_in(suite.window));
        headset->unplug();
        AWAIT(!offer_in(suite.window));
        headset->plug();
        AWAIT(offer_in(suite.window));
        offer_in(suite.window)->click();
        AWAIT(shows_result("successful"));
        AWAIT(suite.center.devices().ready.contains(ixu_air_dongle));

        headset->wait_until_settled();
        headset->unplug();
        AWAIT(product_notes(ixu_air_headset).get(notes::firmware_update_result) == FIRMWARE_NOT_UPDATED);
        QApplication::activeModalWidget()->close();
        AWAIT(!suite.window.pages().shows_notice());
    }

    void an_updated_mouse_may_link_late_data()
    {
        QTest::addColumn<QByteArray>("mouse");
        QTest::newRow("melo_200_dongle") << QByteArray("melo_200");
        QTest::newRow("vask_pro_dongle") << QByteArray("vask_pro_air");
        QTest::newRow("nuvo_air_receiver") << QByteArray("nuvo_air");
        QTest::newRow("zinth_receiver") << QByteArray("zinth");
    }

    void an_updated_mouse_may_link_late()
    {
        QFETCH(QByteArray, mouse);
        const auto cable = make_simulated<simulated_device>(mouse);
        cable->set_firmware_version(old_version);
        cable->plug();
        product_notes receiver(get_partner(cable->model().type)); // that has last seen the old firmware
        receiver.set(notes::mouse_version, old_version);
        receiver.set(notes::mouse_check, 0);
        running_suite<simulated_device> suite(QTest::currentDataTag());
        AWAIT(offer_in(suite.window));
        offer_in(suite.window)->click();
        AWAIT(shows_result("successful"));
        cable->set_control("Awake", 0);
        cable->unplug();
        QApplication::activeModalWidget()->close();
        AWAIT(suite.center.devices().ready.contains(suite.device->model().type));
        cable->set_control("Awake", 1);
        QVERIFY(suite.is_page_open());
    }

    void a_half_is_updated_beside_one_that_is_up_to_date_data()
    {
        QTest::addColumn<QByteArray>("other");
        QTest::addColumn<bool>("is_in_boot_loader");
        QTest::newRow("zinth_receiver") << QByteArray("zinth") << false;
        QTest::newRow("nuvo_air_receiver") << QByteArray("nuvo_air") << false;
        QTest::newRow("qir_pro_air") << QByteArray("qir_pro_air_dongle") << true;
        QTest::newRow("qir_max_air") << QByteArray("qir_max_air_dock") << true;
        QTest::newRow("ixu_air_headset") << QByteArray("ixu_air") << true;
    }

    void a_half_is_updated_beside_one_that_is_up_to_date()
    {
        QFETCH(QByteArray, other);
        QFETCH(bool, is_in_boot_loader);
        const auto half = make_simulated<simulated_device>(QTest::currentDataTag());
        half->set_firmware_version(old_version);
        half->plug(is_in_boot_loader);
        running_suite<simulated_device> suite("vizor");
        emit suite.center.product_wanted(half->model().type);
        AWAIT(offer_in(suite.window));
        const auto in_order = suite.plug(other), last = suite.plug("melo_120");
        AWAIT(suite.center.devices().connected.contains(last->model().type));
        QVERIFY(suite.center.devices().connected.contains(half->model().type));
        AWAIT(offer_in(suite.window));
        offer_in(suite.window)->click();
        AWAIT(shows_result("successful"));
        QCOMPARE(half->firmware_version(), global_func_c::get_firmware_ini_version(half->model().type));
        AWAIT(suite.center.devices().connected.contains(in_order->model().type));
        QApplication::activeModalWidget()->close();
    }

    void another_device_can_be_updated_next()
    {
        firmware_desk desk(product::melo_120);
        desk.add(product::pelto);
        running_monitor monitor;
        control_center center;
        main_window window{center};
        window.show();
        monitor.wait_until_it_holds_its_lock();
        center.start();
        AWAIT(center.devices().connected.contains({product::melo_120, product::pelto}));
        emit center.product_wanted(product::melo_120);
        AWAIT(offer_in(window));
        offer_in(window)->click();
        AWAIT(desk.device().loader()->transfers() > 20);
        emit center.product_wanted(product::pelto);
        AWAIT(offer_in(window));
        AWAIT(shows_result("successful"));
        QApplication::activeModalWidget()->close();
        AWAIT(!window.findChild<page_host *>()->is_updating_firmware());
        QVERIFY(offer_in(window));
    }

    void a_program_outlives_the_session_manager_and_ends_after_the_device_that_it_writes_data()
    {
        QTest::addColumn<QByteArray>("program");
        QTest::newRow("window") << QByteArray("Vexlor_Plexa");
        QTest::newRow("recovery tool") << QByteArray("Vexlor_Recover_Tool");
    }

    void a_program_outlives_the_session_manager_and_ends_after_the_device_that_it_writes()
    {
        QFETCH(QByteArray, program);
        firmware_desk desk(product::melo_120);
        running_monitor monitor;
        monitor.wait_until_it_holds_its_lock();
        played_session_manager manager;
        started_updater updater(desk.device(), program);
        AWAIT(desk.device().loader()->transfers() > 20);
        QVERIFY(manager.clients() > 0);
        manager.crash();
        AWAIT((updater.terminate(), updater.waitForFinished(100))); // the last one closes the result
        QCOMPARE(updater.exitStatus(), QProcess::NormalExit);
        QCOMPARE(desk.find_difference(), QString());
        gui_client gui;
        AWAIT(gui.ready.contains(product::melo_120));
    }

    void the_window_follows_the_monitor_when_the_user_has_read_the_result()
    {
        product_notes(product::melo_120).set(notes::firmware_update_result, FIRMWARE_NOT_UPDATED);
        firmware_desk desk(product::melo_120);
        simulated_device &mouse = desk.device();
        running_monitor monitor;
        control_center center;
        main_window window{center};
        window.show();
        monitor.wait_until_it_holds_its_lock();
        center.start();
        AWAIT(offer_in(window));
        offer_in(window)->click();
        AWAIT(mouse.loader()->transfers() > 20);
        mouse.set_transfer_limit(60000);
        mouse.set_mood(device_mood::silent);

        bool was_read = false;
        QTimer user;
        user.callOnTimeout([&] {
            if (monitor.is_running() && QApplication::activeModalWidget()) { // he is asked to wait
                monitor.end();
                mouse.set_mood(device_mood::well);
            } else if (shows_result("successful")) {
                was_read = window.isVisible();
                while (QWidget *box = QApplication::activeModalWidget())
                    box->close();
            }
        });
        user.start(10);
        QVERIFY(!window.close());
        AWAIT(was_read && !window.isVisible());
        QCOMPARE(desk.find_difference(), QString());
    }

    void a_device_is_rescued_when_the_recovery_tool_has_crashed()
    {
        firmware_desk desk(product::melo_120);
        running_monitor monitor;
        gui_client gui;
        AWAIT(gui.connected.contains(product::melo_120));
        {
            started_updater tool(desk.device());
            AWAIT(desk.device().loader()->transfers() > 20);
            AWAIT(!gui.connected.contains(product::melo_120));
        }
        AWAIT(gui.connected.contains(product::melo_120)); // in its boot loader
        QVERIFY(!is_product_under_updating(product::melo_120));
        const started_updater tool(desk.device());
        AWAIT(gui.ready.contains(product::melo_120));
        QCOMPARE(desk.find_difference(), QString());
    }

    void a_logout_waits_until_the_recovery_tool_has_written()
    {
        firmware_desk desk(product::melo_120);
        loaded_module module(global_func_c::get_dll_path("fwflash", product::suite));
        recover_window tool(module.function<fwflash_i *(QWidget *)>("create"));
        const usb_ids ids = desk.device().ids();
        tool.module().set_pid(ids.vendor, ids.product, product::melo_120, true);
        tool.show();
        AWAIT(offer_in(tool));
        offer_in(tool)->click();
        AWAIT(desk.device().loader()->transfers() > 20);

        alignas(QObject) char manager[sizeof(QObject)] = {}; // nobody asks it anything
        emit qGuiApp->commitDataRequest(reinterpret_cast<QSessionManager &>(manager));
        desk.settle();
        QCOMPARE(desk.find_difference(), QString());
        QVERIFY(!QGuiApplication::isFallbackSessionManagementEnabled()); // it would call off the logout
        AWAIT(shows_result("successful"));
        QApplication::activeModalWidget()->close();
    }

    void a_second_recovery_tool_brings_the_first_to_the_front()
    {
        firmware_desk desk(product::melo_120);
        QWidget window;
        RunGuard guard("VexlorRecoverTool");
        QVERIFY(guard.acquire_instance());
        const first_instance tool("VexlorRecoverTool", &window);
        const started_updater second(desk.device());
        AWAIT(window.isVisible());
    }

    void replugging_counts_before_the_monitor_has_taken_the_device()
    {
        const int type = product::ixu_usb; // its arrival takes six seconds
        const auto result = [type] { return product_notes(type).get(notes::firmware_update_result); };
        product_notes(type).set(notes::firmware_update_result, FIRMWARE_UPDATED);
        firmware_desk desk(type);
        running_monitor monitor(1);
        QByteArray log;
        AWAIT((log += monitor.process.readAll()).contains("on_device_connect"));
        desk.device().unplug();
        AWAIT(result() == FIRMWARE_NOT_UPDATED);
    }

    // The updater tells of its success a moment later than the device starts anew.
    void who_unplugs_a_device_before_he_is_asked_to_is_not_asked_any_more()
    {
        const int type = product::melo_120;
        const auto result = [] { return product_notes(type).get(notes::firmware_update_result); };
        const QByteArray device = write_all(qint16(type));
        firmware_desk desk(type, global_func_c::get_firmware_ini_version(type));
        running_monitor monitor;
        gui_client gui;
        for (const bool is_unplugged : {false, true}) {
            AWAIT(gui.ready.contains(type));
            gui.monitor.send(IPC_GUI, CSC_START_FIRMWARE_UPDATE, {}, device);
            AWAIT(!gui.connected.contains(type));
            if (is_unplugged)
                desk.device().unplug();
            product_notes(type).set(notes::firmware_update_result, FIRMWARE_UPDATED);
            gui.monitor.send(IPC_GUI, CSC_FINISH_FIRMWARE_UPDATE, {}, device);
            AWAIT(is_unplugged ? result() == FIRMWARE_NOT_UPDATED : gui.ready.contains(type));
            QVERIFY(is_unplugged || result() == FIRMWARE_UPDATED);
        }
    }

    void nor_is_he_when_he_is_quick_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<QByteArray>("replug");
        for (const int type : {product::pelto, product::melo_120}) // whose boot loader has its product id
            for (const char *replug : {"none", "before the end", "at the end"})
                QTest::addRow("%s %s", qPrintable(global_func_c::get_alias_name(type)), replug)
                    << type << QByteArray(replug);
    }

    void nor_is_he_when_he_is_quick()
    {
        QFETCH(int, type);
        QFETCH(QByteArray, replug);
        const QByteArray update = write_all(qint16(type));
        firmware_desk desk(type, global_func_c::get_firmware_ini_version(type));
        simulated_device &device = desk.device();
        running_monitor monitor(1);
        gui_client gui;
        AWAIT(gui.ready.contains(type));
        gui.monitor.send(IPC_GUI, CSC_START_FIRMWARE_UPDATE, {}, update);
        AWAIT(!gui.connected.contains(type));

        QByteArray log;
        const auto moves = [&](const char *news) {
            return QTest::qWaitFor([&] { return (log += monitor.process.readAll()).contains(news); }, 60000);
        };
        const auto unplug = [&] {
            device.unplug();
            QVERIFY(moves("ignore this disconnect event"));
            log.clear();
        };
        const auto plug = [&](bool in_boot_loader) {
            device.plug(in_boot_loader);
            QVERIFY(moves("is under fw updating"));
        };
        for (const bool in_boot_loader : {true, false}) {
            unplug();
            plug(in_boot_loader);
        }
        if (replug != "none")
            unplug();
        if (replug == "before the end")
            plug(false);
        product_notes(type).set(notes::firmware_update_result, FIRMWARE_UPDATED);
        gui.monitor.send(IPC_GUI, CSC_FINISH_FIRMWARE_UPDATE, {}, update);
        QVERIFY(moves("FINISH_FIRMWARE_UPDATE"));
        if (replug == "at the end")
            device.plug();
        AWAIT(gui.connected.contains(type));
        QCOMPARE(product_notes(type).get(notes::firmware_update_result),
            replug == "none" ? FIRMWARE_UPDATED : FIRMWARE_NOT_UPDATED);
    }

    // Its boot loader looks like the mouse, but tells no version.
    void a_mouse_without_firmware_is_shown_soon_however_often_it_is_plugged_in()
    {
        firmware_desk desk(product::halm_gray);
        simulated_device &mouse = desk.device();
        mouse.loader()->pull_cable_after(12);
        QCOMPARE(desk.update(), update_outcome::failed);
        running_monitor monitor;
        gui_client gui;
        for (int round = 0; round < 2; ++round) {
            mouse.clear_log();
            mouse.plug();
            AWAIT(gui.connected.contains(product::halm_gray));
            QVERIFY(mouse.log().size() <= 3);
            mouse.unplug();
            AWAIT(!gui.connected.contains(product::halm_gray));
        }
        mouse.plug();
        QCOMPARE(desk.update(), update_outcome::done);
        AWAIT(gui.ready.contains(product::halm_gray));
    }

    void a_replug_that_no_monitor_saw_is_not_asked_for_again()
    {
        const int type = product::melo_120;
        firmware_desk desk(type, global_func_c::get_firmware_ini_version(type));
        running_monitor monitor;
        gui_client gui;
        AWAIT(gui.ready.contains(type));
        product_notes(type).set(notes::firmware_update_result, FIRMWARE_UPDATED);
        QVERIFY(monitor.end());
        QCOMPARE(product_notes(type).get(notes::firmware_update_result), FIRMWARE_NOT_UPDATED);
    }
};

QTEST_MAIN(firmware_update_test)
#include "firmware_update_test.moc"
