#include "fwflash/recover_tool/recover_window.h"
#include "persistence/product_notes.h"
#include "tests/fwflash/firmware_desk.h"
#include "tests/monitor/page_values.h"
#include "tests/program/running_suite.h"
#include "tests/program/test_share.h"
#include "tests/program/update_user.h"

using namespace product;

// Updates that last as long as real ones, beside the monitor, which lights the devices and asks them what it
// always asks.
class every_undisturbed_update_test : public QObject
{
    Q_OBJECT

    std::optional<real_size_firmware> m_firmware;

    // The light of all devices never stands still.
    static void light_up(const firmware_desk &desk)
    {
        gui_client gui;
        const auto is_served = [&gui](
                                   const auto &device) { return gui.states.contains(device->model().type); };
        AWAIT(std::ranges::any_of(desk.devices, is_served));
        const simulated_model &model = (*std::ranges::find_if(desk.devices, is_served))->model();
        page_values product(model.name);
        if (!product.state->ability<product_light>())
            return;
        QVERIFY(product.state->read(gui.states[model.type]));
        product.light(page_effect::orva);
        QVERIFY(gui.apply(model.type, product.state->write_answer()));
    }

    static void update(QWidget &window)
    {
        AWAIT(offer_in(window));
        QTimer user;
        user.callOnTimeout([] {
            if (QPushButton *consent = find_consent())
                consent->click();
        });
        user.start(50);
        offer_in(window)->click();
        QTRY_VERIFY_WITH_TIMEOUT(shows_result("") && !find_consent(), 300000);
        const QWidget *box = QApplication::activeModalWidget();
        QVERIFY2(shows_result("successful"), qPrintable(box->findChild<QLabel *>("lb_result")->text()));
        QApplication::activeModalWidget()->close();
    }

private slots:
    void initTestCase()
    {
        // The module has a clock of its own. Devices restart in real time: for a faster one they would be
        // back too late on a busy machine.
        qputenv("PLEXA_CLOCK_SPEED", "3");
        prepare_suite();
        m_firmware.emplace();
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void nobody_comes_between_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("with_tool");
        int count = 0;
        const auto add_row = [&count](int type, bool with_tool) {
            if (is_in_share(++count))
                QTest::addRow("%s, %s", qPrintable(global_func_c::get_alias_name(type)),
                    with_tool ? "recovery tool" : "window")
                    << type << with_tool;
        };
        for (const int type : {halm_gray, pelto, melo_120, melo_200, melo_200_dongle, ixu_usb, ostra_stand,
                 vask_pro_air, vask_air, nuvo_sel, vask_xp_air, qir_pro_air, kaldor2_mini_air, nuvo_air}) {
            add_row(type, false);
            add_row(type, true);
        }
        add_row(ostra, true); // the window updates the stand before it
    }

    void nobody_comes_between()
    {
        QFETCH(int, type);
        QFETCH(bool, with_tool);
        const int version = global_func_c::get_firmware_ini_version(type);
        firmware_desk desk(type, with_tool ? version : old_version);
        running_monitor monitor;
        if (with_tool) {
            light_up(desk);
            loaded_module module(global_func_c::get_dll_path("fwflash", product::suite));
            recover_window tool(module.function<fwflash_i *(QWidget *)>("create"));
            const usb_ids ids = desk.device().ids();
            tool.module().set_pid(ids.vendor, ids.product, quint16(type), true);
            tool.show();
            update(tool);
        } else {
            control_center center;
            main_window window{center};
            window.show();
            monitor.wait_until_it_holds_its_lock();
            center.start();
            update(window);
        }
        desk.settle();
        QCOMPARE(desk.find_difference(), QString());
        gui_client gui; // the monitor has the device again
        const auto &known = type == ostra_stand ? gui.connected : gui.ready; // it is ready with its mouse
        AWAIT(known.contains(type) || known.contains(get_partner(type)));
    }
};

QTEST_MAIN(every_undisturbed_update_test)
#include "every_undisturbed_update_test.moc"
