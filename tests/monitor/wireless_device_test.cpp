#include "devices/base/device_battery.h"
#include "devices/base/wireless_link.h"
#include "foundation/product_registry.h"
#include "kit/style.h"
#include "monitor/services/battery_display.h"
#include "persistence/product_notes.h"
#include "platform/clock.h"
#include "products/base/battery_table.h"
#include "simulated/simulated_device.h"
#include "tests/devices/test_kernel.h"

#include <QLabel>
#include <QScreen>
#include <QtTest>

using namespace product;

namespace
{
constexpr int receiver = zinth_pro_air_dongle;
constexpr auto setting_report = report_kind::feature;

// Tells its version as the product does. Report 1 says whether the unit is there, 2 holds a setting of the
// unit.
class played_receiver final : public simulated_device
{
public:
    played_receiver()
        : simulated_device({.name = "receiver",
            .type = receiver,
            .interfaces = {{}, {},
                {{0xFF03, 0xFF00,
                    {{setting_report, 1, 2}, {setting_report, 2, 2}, {setting_report, 6, 30},
                        {report_kind::input, 6, 30}}}}},
            .ids = {maker_vendor_id, global_func_c::get_pid(receiver)}})
    {
    }
    ~played_receiver() override { unplug(); }

    std::atomic<bool> is_linked = false;
    std::atomic<bool> refuses = false;
    std::atomic<char> setting = 7;

protected:
    bool on_set_feature(int, const QByteArray &report) override
    {
        const bool is_taken = report[0] != 2 || (is_linked && !refuses);
        if (report[0] == 2 && is_taken)
            setting = report[1];
        return is_taken;
    }
    QByteArray on_get_feature(int, quint8 id, int size) override
    {
        if (id == 6)
            return QByteArray::fromHex("06 00 13 01 00 01 05").leftJustified(size, 0);
        return QByteArray(1, char(id)) + (id == 1 ? char(is_linked) : setting.load());
    }
};

class wireless_device final : public monitor_device_c
{
public:
    wireless_device()
        : monitor_device_c(receiver)
    {
        m_fields.add(setting);
    }

    bool is_behind() const { return m_owed.is_behind(); }

    qint8 setting = 0;
    battery_wishes wishes = {.shows_icon = true, .warns_at = 20};
    wireless_link link{*this,
        {.ask =
                [](device_link &device) {
                    QByteArray report("\1\0", 2);
                    return device.get_feature(report) ? std::optional<bool>(report.at(1) != 0) : std::nullopt;
                },
            .pair = [](device_link &device) { device.send_feature("\1\x55"); },
            .on_change = [this](bool) { battery.tell_gui(); }}};
    device_battery battery{*this,
        {.news = [this] { return write_all(qint8(battery.battery_level()), link.is_linked()); },
            .wishes = [this] { return wishes; },
            .picture = "://image/battery/Zinth_Pro_Air_Notification.png",
            .minutes_left = [](int percent) { return 10 * percent; }}};

protected:
    void start_serving() override { link.start(); }
    void read_device_info() override
    {
        m_worker.run(
            [](device_link &device) {
                QByteArray report("\2\0", 2);
                device.get_feature(report);
                return report.at(1);
            },
            [this](char read) { setting = read; });
    }
    void write_changes() override
    {
        m_worker.run([report = QByteArray("\2") + char(setting)](device_link &device) {
            device.bring("setting", report, [&] { return device.send_feature(report); });
        });
    }
};

struct wireless_at_work {
    explicit wireless_at_work(bool is_linked)
    {
        kernel.service = &display;
        hardware.is_linked = is_linked;
        hardware.plug();
        device->init(&kernel);
    }
    ~wireless_at_work() { device->stop_filter_thread(); }

    void command(quint32 command, const QByteArray &data = {})
    {
        ipc_data_s record;
        record.command = command;
        record.set_text(pool.share("TEST", data));
        device->on_receiving_cmd(record);
    }
    int count(int command) const { return kernel.sent(command).size(); }

    test_kernel kernel;
    battery_display display{kernel};
    share_memory_pool_c pool;
    played_receiver hardware;
    std::unique_ptr<wireless_device> device = std::make_unique<wireless_device>();
};

struct wordy_language final : QTranslator {
    bool isEmpty() const override { return false; }
    QString translate(const char *, const char *english, const char *, int) const override
    {
        return QString(english).repeated(2);
    }
};

QWidget *shown_popup()
{
    for (QWidget *window : QApplication::topLevelWidgets())
        if (window->objectName() == "battery_tip_fm_c" && window->isVisible())
            return window;
    return nullptr;
}

QString text_of(const char *label)
{
    const QLabel *found = shown_popup()->findChild<QLabel *>(label);
    return found->isVisible() ? found->text() : QString();
}
} // namespace

class wireless_device_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
        set_clock_speed(10);
    }

    void cleanup()
    {
        QTRY_COMPARE(device_worker::count(), 0);
        QFile::remove(global_func_c::get_product_setting_name(receiver));
    }

    void a_receiver_alone_answers_and_reads_its_unit_when_it_comes()
    {
        wireless_at_work mouse(false);
        mouse.command(CSC_GET_ALL_DATA);
        mouse.command(CSC_APPLY_SETTINGS, write_all(qint8(9)));
        QTRY_COMPARE_WITH_TIMEOUT(mouse.count(MSC_PLEXA_UNLOCK), 1, 20000);
        QCOMPARE(mouse.count(MSC_HARDWARE_NOTICE), 0);
        QCOMPARE(mouse.count(MSC_GET_ALL_DATA), 1);
        QVERIFY(!mouse.device->is_ready());
        QCOMPARE(mouse.kernel.accepted, QSet<int>{receiver});

        mouse.command(CSC_BLUETOOTH_PAIR);
        QTRY_COMPARE(mouse.hardware.written(1).size(), 1);
        mouse.hardware.is_linked = true;
        QTRY_VERIFY_WITH_TIMEOUT(mouse.device->is_ready(), 20000);
        QTRY_COMPARE(mouse.hardware.setting.load(), char(9));
        QCOMPARE(mouse.kernel.sent(MSC_WIRELESS_STATUS), QVector<QByteArray>{write_all(qint8(50), true)});
    }

    void what_a_unit_out_of_range_has_missed_comes_when_it_is_back()
    {
        wireless_at_work mouse(true);
        mouse.command(CSC_APPLY_SETTINGS, write_all(qint8(8))); // waits for the first read
        QTRY_COMPARE_WITH_TIMEOUT(mouse.kernel.applied, 1, 20000);
        QCOMPARE(mouse.hardware.setting.load(), char(8));

        mouse.hardware.is_linked = false;
        QTRY_VERIFY(!mouse.device->link.is_linked());
        QCOMPARE(mouse.kernel.sent(MSC_WIRELESS_STATUS).last(), write_all(qint8(50), false));
        mouse.command(CSC_APPLY_SETTINGS, write_all(qint8(9)));
        QTRY_COMPARE(mouse.kernel.applied, 2);
        mouse.hardware.is_linked = true;
        QTRY_COMPARE(mouse.hardware.setting.load(), char(9));
        QCOMPARE(mouse.count(MSC_HARDWARE_NOTICE), 0);

        mouse.hardware.is_linked = false;
        QTRY_VERIFY(!mouse.device->link.is_linked());
        mouse.command(CSC_APPLY_SETTINGS, write_all(qint8(10)));
        QTRY_COMPARE(mouse.kernel.applied, 3);
        mouse.hardware.refuses = true;
        mouse.hardware.is_linked = true;
        QTRY_COMPARE(mouse.count(MSC_HARDWARE_NOTICE), 1);
        QVERIFY(!mouse.device->is_behind()); // it is not asked again
        QCOMPARE(mouse.kernel.read, 1);
    }

    void the_firmware_of_the_unit_is_noted_for_the_window()
    {
        wireless_at_work mouse(false);
        wireless_link &link = mouse.device->link;
        const auto noted = [](const product_note<int> &note) { return product_notes(receiver).get(note); };
        QVERIFY(!link.note_unit_version({})); // never seen
        QCOMPARE(noted(notes::mouse_check), -1);
        QVERIFY(link.note_unit_version(105));
        QVERIFY(link.note_unit_version({}));
        QCOMPARE(noted(notes::mouse_check), 1);
        QCOMPARE(mouse.kernel.update_notices, 0);
        QVERIFY(!link.note_unit_version(104));
        QCOMPARE(noted(notes::mouse_check), 0);
        QCOMPARE(noted(notes::mouse_version), 104);
        QCOMPARE(mouse.kernel.update_notices, 1);
    }

    void a_low_battery_is_shown_once_and_goes_with_the_device()
    {
        {
            wireless_at_work mouse(true);
            device_battery &battery = mouse.device->battery;
            battery.take({21, false});
            battery.take({255, false}); // no reading
            QCOMPARE(query<wireless_device_i>(static_cast<monitor_device_i *>(mouse.device.get()))
                         ->battery_level(),
                21);
            battery.take({15, true});
            QVERIFY(!shown_popup());

            battery.take({20, false});
            QVERIFY(shown_popup() && QTest::qWaitForWindowExposed(shown_popup()));
            QVERIFY(!shown_popup()->findChild<QLabel *>("wg_dev")->pixmap(Qt::ReturnByValue).isNull());
            QVERIFY(!shown_popup()->isActiveWindow());
            const QPoint corner =
                QApplication::primaryScreen()->availableGeometry().bottomRight() - QPoint(1, 1);
            QCOMPARE(shown_popup()->geometry().bottomRight(), corner);
            QCOMPARE(
                text_of("lb_battery") + ", " + text_of("lb_time_remaining"), QString("20%, 3 Hour left"));
            battery.take({12, false});
            QCOMPARE(text_of("lb_battery"), QString("12%"));
            QTest::mouseClick(shown_popup()->findChild<QWidget *>("wg_center"), Qt::LeftButton);
            battery.take({5, false});
            QVERIFY(!shown_popup());

            battery.show_popup();
            QCOMPARE(text_of("lb_time_remaining"), QString("1 Hour left"));
            battery.fill_popup(false);
            QCOMPARE(text_of("lb_battery") + text_of("lb_time_remaining"), QString("Disconnect"));

            wordy_language language;
            QCoreApplication::installTranslator(&language);
            const int width = shown_popup()->width();
            dynamic_cast<form_base_c *>(shown_popup())->apply_language(0);
            QCOMPARE(text_of("lb_battery"), QString("DisconnectDisconnect"));
            QTRY_VERIFY(shown_popup()->width() > width);
            QCOMPARE(shown_popup()->geometry().bottomRight(), corner);
            QCoreApplication::removeTranslator(&language);
            battery.fill_popup();
            QTest::mouseClick(shown_popup(), Qt::LeftButton, {}, {2, 20}); // on the frame
            QVERIFY(shown_popup());
            QTRY_VERIFY(!shown_popup());
            battery.show_popup();
            battery.take({5, true});
            QVERIFY(!shown_popup());
            battery.show_popup();
        }
        QVERIFY(!shown_popup());
    }

    void levels_have_their_pictures_and_their_minutes()
    {
        QCOMPARE(mouse_battery_icon({0}).picture, QString("://image/battery/battery_10.ico"));
        QCOMPARE(mouse_battery_icon({57}).picture, QString("://image/battery/battery_60.ico"));
        QCOMPARE(mouse_battery_icon({57, true}).picture, QString("://image/battery/battery_charging.ico"));

        const QTemporaryDir folder;
        const QString table = folder.filePath("battery.ini");
        QVERIFY(save_file(table, "[B_100]\n1=216\n2=313\n3=402\n[B_10]\n1=422\n"));
        QCOMPARE(battery_minutes(table, brightness_group(233), 2), 529);
        QCOMPARE(battery_minutes(table, brightness_group(3), 1), 422);
        QCOMPARE(battery_minutes(table, brightness_group(2), 1), 255);
        QCOMPARE(battery_minutes(table, "B_100", 4), 255);
    }
};

QTEST_MAIN(wireless_device_test)
#include "wireless_device_test.moc"
