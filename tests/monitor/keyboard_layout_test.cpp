#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/device_arrival.h"
#include "platform/clock.h"
#include "simulated/simulated_device.h"
#include "simulated/system.h"
#include "tests/devices/test_kernel.h"

#include <QtTest>
#include <QtWidgets>

using namespace product;

namespace
{
constexpr int unknown_region = 30;
constexpr int layout_report = 0x12;

// A Kaldor TKL, as far as its layout goes. It starts anew with the layout that it was given.
class keyboard : public simulated_device
{
public:
    keyboard(char marker, int region)
        : simulated_device({.name = "kaldor_tkl",
            .type = kaldor_tkl,
            .interfaces = {
                {{0x000B, 0,
                     {{report_kind::feature, 4, 3}, {report_kind::feature, 5, 8},
                         {report_kind::feature, 0x0F, 8}, {report_kind::feature, layout_report, 14}}},
                    {0x000A, 0, {{report_kind::input, 3, 8}}}}}})
    {
        set_feature(QByteArray("\x04\x01\x00", 3));
        set_region(marker, region);
        plug();
    }
    ~keyboard() override { unplug(); }

    int reads() const
    {
        const QVector<exchanged_report> reports = log();
        return int(std::count_if(reports.begin(), reports.end(), [](const exchanged_report &report) {
            return report.direction == exchanged_report::get_feature && report.report[0] == 0x0F;
        }));
    }

    QByteArray given; // the layout report

protected:
    bool on_set_feature(int interface, const QByteArray &report) override
    {
        if (report[0] == layout_report) {
            given = report;
            set_region('m', report[2]);
        }
        return simulated_device::on_set_feature(interface, report);
    }

private:
    void set_region(char marker, int region)
    {
        const char report[] = {0x0F, 8, marker, 7, 0, 0, char(region), 0};
        set_feature(QByteArray(report, sizeof report));
    }
};

struct monitor {
    test_kernel kernel;
    device_list devices;
    device_arrival arrival{devices, kernel};

    monitor() { arrival.start(); }
};

// Does something with the question as soon as it is on the screen. It has an event loop of its own.
class user : public QTimer
{
public:
    explicit user(std::function<void(QWidget *question)> act)
    {
        callOnTimeout(this, [this, act] {
            if (QWidget *question = QApplication::activeModalWidget()) {
                stop();
                act(question);
            }
        });
        start(10);
    }
};

void click(QWidget *question, const char *name)
{
    auto *button = question->findChild<QAbstractButton *>(name);
    QVERIFY2(button, name);
    button->click();
}
} // namespace

class keyboard_layout_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        set_clock_speed(10);
    }

    void a_known_layout_needs_no_question_data()
    {
        QTest::addColumn<char>("marker");
        QTest::addColumn<int>("region");
        QTest::newRow("Japanese") << 'm' << 6;
        QTest::newRow("no layout in this firmware") << 'k' << unknown_region;
    }

    void a_known_layout_needs_no_question()
    {
        QFETCH(char, marker);
        QFETCH(int, region);
        const keyboard device(marker, region);
        const monitor monitor;
        QTRY_COMPARE(device.reads(), 1);
        QTest::qWait(200);
        QVERIFY(!QApplication::activeModalWidget());
    }

    void the_answer_goes_to_the_keyboard()
    {
        const keyboard device('m', unknown_region);
        const monitor monitor;
        QByteArray while_open;
        const user user([&](QWidget *question) {
            click(question, "btn_ok"); // without a choice
            click(question, "btn_close");
            QVERIFY(question->isVisible());
            while_open = device.given;
            click(question, "rb_jp");
            click(question, "btn_ok");
        });
        QTRY_VERIFY(!device.given.isEmpty());
        QCOMPARE(while_open, QByteArray());
        QCOMPARE(device.given.toHex(' '), QByteArray("12 0e 06 01 01 01 00 01 64 6d 07 00 02 01"));
        QTRY_COMPARE(device.reads(), 2); // it is looked at again
        QTest::qWait(200);
        QVERIFY(!QApplication::activeModalWidget());
    }

    void the_question_goes_with_the_keyboard()
    {
        keyboard device('m', unknown_region);
        const monitor monitor;
        const user user([&](QWidget *) { device.unplug(); });
        QTRY_VERIFY(!device.is_plugged());
        QTRY_VERIFY(!QApplication::activeModalWidget());
        QCOMPARE(device.given, QByteArray());
    }
};

QTEST_MAIN(keyboard_layout_test)
#include "keyboard_layout_test.moc"
