#include "gui/shell/page_host.h"
#include "tests/fwflash/firmware_desk.h"
#include "tests/program/update_user.h"
#include "tests/suite/product_user.h"

#include <QScreen>

// Every product comes with old firmware, is updated in the real window, and has its pages then.
class every_firmware_test : public QObject
{
    Q_OBJECT

    struct running_programs {
        running_programs()
        {
            write_setting(global_func_c::get_product_setting_name(product::suite), "MigrationEnable", true);
            window.show();
            monitor.wait_until_it_holds_its_lock();
            center.start();
        }

        running_monitor monitor{25};
        control_center center;
        main_window window{center};
    };
    std::optional<running_programs> m_suite; // for one product after the other
    std::optional<firmware_desk> m_desk;

    bool is_listed(int type) const
    {
        const QSet<int> &connected = m_suite->center.devices().connected;
        return connected.contains(type) || connected.contains(get_partner(type));
    }

    // A product stays among the ready ones while its device is away.
    bool is_up_to_date(int type) const
    {
        const device_list &devices = m_suite->center.devices();
        return (devices.connected & devices.ready).intersects({type, get_partner(type)});
    }

    bool has_pages(int type)
    {
        product_kernel_i *shown = m_suite->center.get_current_product_kernel();
        return shown && (shown->get_product_type() == type || shown->get_product_type() == get_partner(type))
            && shown->is_finished() && !m_suite->window.pages().shows_notice();
    }

    void replug(int type)
    {
        for (const auto &device : m_desk->devices)
            device->unplug();
        AWAIT(!is_listed(type));
        for (const auto &device : m_desk->devices)
            device->plug();
    }

    // The time limits run fast, too: on a busy machine a device may miss one, and the user tries again.
    void update(int type, int further_attempts)
    {
        AWAIT(offer_in(m_suite->window));
        const QWidget *dialog = offer_in(m_suite->window);
        while (dialog->objectName() != "CUpdateProgressDialog")
            dialog = dialog->parentWidget();
        QTimer consent; // a headset that was left in its boot loader is asked about
        consent.callOnTimeout([] {
            if (QPushButton *agree = find_consent())
                agree->click();
        });
        consent.start(50);
        offer_in(m_suite->window)->click();
        QTRY_VERIFY_WITH_TIMEOUT(shows_result("") && !find_consent(), 5 * patience);
        const bool is_done = shows_result("successful");
        if (is_done)
            QCOMPARE(dialog->findChild<QLabel *>("lb_progress_percent")->text(), QString("100%"));
        const QString result = QApplication::activeModalWidget()->findChild<QLabel *>("lb_result")->text();
        m_desk->settle();
        QApplication::activeModalWidget()->close();
        if (is_done)
            return;
        qWarning("%s", qPrintable(result));
        QVERIFY(further_attempts > 0);
        replug(type);
        update(type, further_attempts - 1);
    }

private slots:
    void initTestCase()
    {
        qputenv("PLEXA_CLOCK_SPEED", "10"); // the module has a clock of its own
        prepare_suite();
        QLoggingCategory::setFilterRules("default.debug=false");
    }

    void cleanup()
    {
        if (QTest::currentTestFailed()) {
            if (const QString folder = qEnvironmentVariable("FAILURE_PICTURES"); !folder.isEmpty())
                QGuiApplication::primaryScreen()->grabWindow(0).save(
                    folder + '/' + QTest::currentDataTag() + ".png");
            m_suite.reset();
        }
        m_desk.reset();
    }
    void cleanupTestCase() { m_suite.reset(); }

    void from_the_offer_to_the_pages_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("is_in_boot_loader"); // where a failed update has left it
        const QSet<int> left = {product::vask_air, product::tobu_orva, product::ixu_usb, product::melo_200,
            product::pelto, product::zinth_pro_air_dongle, product::kaldor2_mini_air,
            product::kaldor2_mini_air_dongle};
        for (const simulated_model *model : served_models()) {
            const std::optional<device_pair> pair = find_pair(model->type);
            const bool comes_with_partner = model->type == product::ostra
                || (pair && !pair->partner_goes_first && pair->second.type == model->type);
            if (model->make_loader && !comes_with_partner)
                QTest::newRow(model->name) << model->type << false;
            if (left.contains(model->type))
                QTest::addRow("%s_left", model->name) << model->type << true;
        }
    }

    void from_the_offer_to_the_pages()
    {
        QFETCH(int, type);
        QFETCH(bool, is_in_boot_loader);
        m_desk.emplace(type); // the first device brings the simulated system, in which the monitor must start
        if (!m_suite)
            m_suite.emplace();
        if (is_in_boot_loader) {
            AWAIT(is_listed(type));
            for (const auto &device : m_desk->devices)
                device->unplug();
            AWAIT(!is_listed(type));
            m_desk->device().plug(true);
            AWAIT(offer_in(m_suite->window)); // while it is alone: its partner is old, too
            for (const auto &device : m_desk->devices)
                if (!device->is_plugged())
                    device->plug();
        }
        update(type, 2);
        if (type == product::ostra_stand && !QTest::currentTestFailed()) { // then its mouse, on the cable
            m_desk->device().unplug();
            AWAIT(!is_listed(type));
            m_desk->add(product::ostra);
            update(type, 2);
        }
        if (QTest::currentTestFailed())
            return;
        QCOMPARE(m_desk->find_difference(), QString());

        AWAIT(is_up_to_date(type));
        replug(type);
        AWAIT(has_pages(type));

        m_desk.reset();
        AWAIT(!is_listed(type));
    }
};

QTEST_MAIN(every_firmware_test)
#include "every_firmware_test.moc"
