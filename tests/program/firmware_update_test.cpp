#include "../fwflash/firmware_desk.h"
#include "gui/shell/control_center.h"
#include "gui/shell/loaded_module.h"
#include "gui/shell/main_window.h"
#include "gui/shell/page_host.h"
#include "gui/shell/page_notice.h"
#include "kit/style.h"
#include "tests/monitor/running_monitor.h"

#include <QLabel>
#include <QPushButton>

#define AWAIT(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 60000)

// A mouse with old firmware on the desk, the monitor behind, the window with its real module in front.
class firmware_update_test : public QObject
{
    Q_OBJECT

    static QPushButton *offer_in(const QWidget &window)
    {
        auto *button = window.findChild<QPushButton *>("bt_update");
        return button && button->isVisible() && button->isEnabled() ? button : nullptr;
    }

    static bool shows_result(const char *words)
    {
        const QWidget *box = QApplication::activeModalWidget();
        const QLabel *result = box ? box->findChild<QLabel *>("lb_result") : nullptr;
        return result && result->text().contains(words);
    }

private slots:
    void a_mouse_is_updated_although_its_cable_slips_once()
    {
        qputenv("PLEXA_CLOCK_SPEED", "5"); // the module has a clock of its own
        global_func_c::init();
        for (const char *pictures : {"resource", "plexa_resource", "plexa_resource2"})
            loaded_module(global_func_c::get_dll_path(pictures, product::suite));
        load_style();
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
        connect(&answer, &QTimer::timeout, [] {
            if (QWidget *notice = QApplication::activeModalWidget())
                notice->close();
        });
        answer.start(10);
        QVERIFY(!window.close());
        answer.stop();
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
};

QTEST_MAIN(firmware_update_test)
#include "firmware_update_test.moc"
