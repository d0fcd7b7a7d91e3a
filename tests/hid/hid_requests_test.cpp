#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "hid/hid_requests.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"

#include <QtTest>

namespace
{
constexpr auto feature = report_kind::feature;

// Answers the result report 4 with what it is told.
class setting_device : public simulated_device
{
public:
    using simulated_device::simulated_device;
    ~setting_device() override { unplug(); }

protected:
    QByteArray on_get_feature(int interface, quint8 id, int size) override
    {
        const device_mood mood = next_mood();
        const char result[] = {4, char(mood == device_mood::busy ? 3 : mood == device_mood::failed ? 2 : 1)};
        return id == 4 ? QByteArray(result, 2).leftJustified(size, '\0')
                       : simulated_device::on_get_feature(interface, id, size);
    }
};

simulated_model product_with(int type, quint16 usage_page, quint16 usage, int interface)
{
    std::vector<simulated_interface> interfaces(4, {{1, 2, {{report_kind::input, 0, 5}}}});
    interfaces[interface].push_back({usage_page, usage, {{feature, 4, 4}, {feature, 6, 35}}});
    return {.name = "product", .type = type, .interfaces = interfaces};
}

QMutex mutex;
QStringList heard; // the log as it is echoed
void hear(QtMsgType, const QMessageLogContext &, const QString &text)
{
    const QMutexLocker lock(&mutex);
    heard += text;
}

int count(const QString &text)
{
    const QMutexLocker lock(&mutex);
    return heard.filter(text).size();
}
} // namespace

class hid_requests_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::load_settings_xml(SUITE_FOLDER "/settings.xml");
        set_clock_speed(20);
    }
    void init()
    {
        heard.clear();
        qInstallMessageHandler(hear);
    }
    void cleanup() { qInstallMessageHandler(nullptr); }

    void each_product_opens_its_own_collection_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<int>("usage_page");
        QTest::addColumn<int>("usage");
        QTest::addColumn<int>("interface");
        QTest::addColumn<bool>("input");
        QTest::newRow("own row") << int(product::melo_100) << 0xFF01 << 1 << 3 << false;
        QTest::newRow("own row, input") << int(product::melo_100) << 0xFF02 << 1 << 2 << true;
        QTest::newRow("any other") << int(product::vask_emp) << 0x000B << 0 << 1 << false;
        QTest::newRow("any other, input") << int(product::vask_emp) << 0x000A << 0 << 1 << true;
        QTest::newRow("third choice") << int(product::vask_air) << 0x0080 << 1 << 1 << false;
    }
    void each_product_opens_its_own_collection()
    {
        QFETCH(int, type);
        QFETCH(int, usage_page);
        QFETCH(int, usage);
        QFETCH(int, interface);
        QFETCH(bool, input);
        simulated_device device(product_with(type, usage_page, usage, interface));
        device.plug();
        hid_device *handle = input ? open_input_handle(maker_vendor_id, device.ids().product)
                                   : open_control_handle(maker_vendor_id, device.ids().product);
        QVERIFY(handle);
        close_hid_handle(handle);
    }

    void a_device_in_update_mode_has_its_own_row()
    {
        simulated_model model = product_with(product::ostra, 0x000B, 0, 0);
        model.updating_interfaces = {{{1, 0, {{feature, 0, 65}}}}};
        simulated_device device(model);
        device.plug(true);
        hid_device *handle = open_control_handle(maker_vendor_id, device.ids(true).product);
        QVERIFY(handle);
        close_hid_handle(handle);
    }

    void opening_is_tried_until_the_device_is_there()
    {
        simulated_device device(product_with(product::vask_emp, 0x000B, 0, 1));
        std::thread late([&] {
            while (count("try_count=1") == 0)
                QThread::msleep(1);
            device.plug();
        });
        hid_device *handle = open_control_handle(maker_vendor_id, device.ids().product);
        late.join();
        QVERIFY(handle);
        close_hid_handle(handle);
        const QString first =
            QString("open hid fail, vid=f0a1 pid=%1 try_count=0").arg(device.ids().product, 0, 16);
        QCOMPARE(count(first), 1);
        QCOMPARE(count(" pid = "), 0);

        device.unplug();
        heard.clear();
        QVERIFY(!open_control_handle(maker_vendor_id, device.ids().product));
        QCOMPARE(count("try_count="), 20);
        QCOMPARE(count(global_func_c::get_disp_name(product::vask_emp) + " pid = "), 1);
    }

    void a_stopped_worker_does_not_wait_for_its_device()
    {
        std::stop_source stop;
        std::thread worker(
            [&] { QVERIFY(!open_control_handle(maker_vendor_id, 0x1234, 0, stop.get_token())); });
        while (count("try_count=0") == 0)
            QThread::msleep(1);
        stop.request_stop();
        worker.join();
        QVERIFY(count("try_count=") < 20);
    }

    void a_setting_is_followed_until_the_device_has_done_it()
    {
        setting_device device(product_with(product::vask_emp, 0x000B, 0, 1));
        device.plug();
        hid_device *handle = open_control_handle(maker_vendor_id, device.ids().product);
        const char setting[35] = {6, 35, 0x1F};
        const auto send = [&] { return send_feature_and_poll_result(handle, setting, sizeof setting, 4, 1); };

        device.set_mood(device_mood::busy, 2);
        QCOMPARE(send(), 1);
        QCOMPARE(count("processing count 2"), 1);
        device.set_mood(device_mood::failed);
        QCOMPARE(send(), 2);
        QCOMPARE(count("cSettingResult fail, buffer[0] = 6"), 1);

        device.set_mood(device_mood::busy);
        device.clear_log();
        QCOMPARE(send(), 3);
        QCOMPARE(device.log().size(), 1 + 30);
        QCOMPARE(device.log().last().report.size(), 3);

        device.unplug();
        QCOMPARE(send(), 2);
        QCOMPARE(count("hid_send_feature_report fail 6 23 1f 0"), 1);
        close_hid_handle(handle);
        QCOMPARE(send_feature_and_poll_result(nullptr, setting, 35, 4, 1), 2);
    }

    // The old status must not pass for the new one.
    void a_result_that_cannot_be_read_is_a_failure()
    {
        simulated_device device(product_with(product::vask_emp, 0x000B, 0, 1));
        device.plug();
        hid_device *handle = open_control_handle(maker_vendor_id, device.ids().product);
        const char setting[35] = {6, 35};
        std::thread refuse([&] {
            while (device.log().isEmpty())
                QThread::msleep(1);
            device.set_mood(device_mood::refusing);
        });
        QCOMPARE(send_feature_and_poll_result(handle, setting, sizeof setting, 4, 1000), 2);
        refuse.join();
        QCOMPARE(count("hid_get_feature_report fail, buffer[0] = 4"), 1);
        close_hid_handle(handle);
    }

    void a_busy_device_may_leave_a_question_unanswered()
    {
        struct : setting_device {
            using setting_device::setting_device;
            QByteArray on_get_feature(int, quint8, int) override
            {
                const QByteArray answers[] = {QByteArray("\4\3\0", 3), {}, QByteArray("\4\1\0", 3)};
                return answers[m_asked++ % 3];
            }
            int m_asked = 0;
        } device(product_with(product::vask_emp, 0x000B, 0, 1));
        device.plug();
        hid_device *handle = open_control_handle(maker_vendor_id, device.ids().product);
        const char setting[35] = {6, 35};
        QCOMPARE(send_feature_and_poll_result(handle, setting, sizeof setting, 4, 1), 1);
        close_hid_handle(handle);
    }

    void bytes_are_summed_without_sign()
    {
        QCOMPARE(byte_sum("\xFF\x01", 2), 256);
        QCOMPARE(byte_sum("\xFF", -1), 0);
    }
};

QTEST_GUILESS_MAIN(hid_requests_test)
#include "hid_requests_test.moc"
