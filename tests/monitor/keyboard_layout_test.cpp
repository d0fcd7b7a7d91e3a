#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "monitor/device_arrival.h"
#include "simulated/system.h"
#include "tests/devices/test_kernel.h"
#include "tests/monitor/running_monitor.h"

#include <QtTest>
#include <QtWidgets>

using namespace product;

namespace
{
constexpr quint8 layout_report = 0x12;

std::unique_ptr<table_keyboard> plug_keyboard(const char *name, int firmware = 109)
{
    auto keyboard = make_keyboard(name);
    keyboard->set_firmware_version(firmware);
    keyboard->plug();
    return keyboard;
}

struct monitor {
    test_kernel kernel;
    served_devices devices;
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

    void only_an_unknown_layout_leads_to_a_question_data()
    {
        QTest::addColumn<QByteArray>("name");
        QTest::addColumn<int>("firmware");
        QTest::newRow("European") << QByteArray("kaldor_tkl") << 109;
        QTest::newRow("no layout in this firmware") << QByteArray("kaldor_tkl_without_layout") << 107;
    }

    void only_an_unknown_layout_leads_to_a_question()
    {
        QFETCH(QByteArray, name);
        QFETCH(int, firmware);
        const auto keyboard = plug_keyboard(name, firmware);
        const monitor monitor;
        QTRY_COMPARE(monitor.kernel.checked, 1);
        QVERIFY(!QApplication::activeModalWidget());
    }

    void there_is_no_answer_without_a_choice()
    {
        const auto keyboard = plug_keyboard("kaldor_tkl_without_layout");
        const monitor monitor;
        int while_open = -1;
        const user user([&](QWidget *question) {
            const QPoint middle = question->screen()->availableGeometry().center();
            QVERIFY((question->geometry().center() - middle).manhattanLength() < 5);
            click(question, "btn_ok");
            click(question, "btn_close");
            QVERIFY(question->isVisible());
            while_open = keyboard->written(layout_report).size();
            click(question, "rb_jp");
            click(question, "btn_ok");
        });
        QTRY_COMPARE(keyboard->written(layout_report).size(), 1);
        QCOMPARE(while_open, 0);
        QTRY_COMPARE(monitor.kernel.checked, 1);
    }

    void a_second_keyboard_leaves_the_question_open_and_has_its_turn()
    {
        const auto first = plug_keyboard("kaldor_tkl_without_layout");
        std::unique_ptr<table_keyboard> second;
        const monitor monitor;
        bool stayed_open = false;
        const user user([&](QPointer<QWidget> question) {
            second = plug_keyboard("kaldor_tkl");
            QTest::qWait(600);
            stayed_open = question && question->isVisible() && monitor.kernel.checked == 0;
            first->unplug();
        });
        QTRY_COMPARE(monitor.kernel.checked, 1);
        QVERIFY(stayed_open);
        QVERIFY(!first->is_plugged());
    }

    void the_question_goes_with_the_keyboard()
    {
        const auto keyboard = plug_keyboard("kaldor_tkl_without_layout");
        const monitor monitor;
        const user user([&](QWidget *) { keyboard->unplug(); });
        QTRY_VERIFY(!keyboard->is_plugged());
        QTRY_VERIFY(!QApplication::activeModalWidget());
        QVERIFY(keyboard->written(layout_report).isEmpty());
    }
};

QTEST_MAIN(keyboard_layout_test)
#include "keyboard_layout_test.moc"
