#include "modules/product_pages/product_kernel.h"

#include "../gui/shell_desk.h"
#include "../gui/simulated_monitor.h"
#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/style.h"
#include "products/all/product_states.h"

#include <QCheckBox>
#include <QLabel>
#include <QSpinBox>
#include <QtTest>

namespace
{
constexpr int text_sleep = 174;

// A wireless product of no family: all that it needs for its pages is this.
struct made_up_state final : product_state {
    QVector<QByteArray> settings{profile_count, QByteArray(1, 0)};
    QVector<QByteArray> angles{profile_count, QByteArray(1, 0)};
    QByteArray link{2, 0}; // whether it is there, its battery
    int pairings = 0;

    made_up_state()
        : product_state(product::melo_200, 1)
    {
        m_fields.add(settings, {.part = "settings"});
        m_fields.add(angles, {.part = "angles"});
        m_fields.add(link, {.comes_back = false});
        add_value("saves_energy", value_in(settings, {.at = 0, .mask = 0x10}));
        add_value("standby", value_in(settings, {.at = 0, .mask = 0x0F, .factory = 5}));
        add_value(value::angle_snapping, value_in(angles, {.at = 0}));
        add_value("reach", {.get = [this](int) { return link.at(0); }});
        add_value("battery", {.get = [this](int) { return link.at(1); }});
        m_panels.push_back(
            {.box = {.title = 873,
                 .rows = {{.kind = plain_row::reading, .name = "battery", .text = 873, .unit = " %"},
                     {.kind = plain_row::reading,
                         .name = "reach",
                         .describe = [](int) { return get_ui_text(text_sleep); }},
                     {.kind = plain_row::toggle, .name = "saves_energy", .text = 174},
                     {.kind = plain_row::slider, .name = "standby", .text = 174, .highest = 15}}}});
        m_panels.push_back({.box = {.title = 340,
                                .rows = {{.kind = plain_row::button,
                                    .name = "pair",
                                    .text = 340,
                                    .act = [this](product_kernel_i &) { ++pairings; }}}},
            .works_when_away = true});
        add_panels({component::angle_snapping_control});
        m_panels.push_back({.control = component::led_timeout_control, .sleep_effects = [] {
                                return QVector<sleep_effect_entry_t>{{0, get_ui_text(text_sleep)}};
                            }});
    }

    bool is_away() const override { return !link.at(0); }
};

struct made_up_desk final : simulated_monitor, shell_desk {
    made_up_state *state = new made_up_state;
    product_kernel *kernel =
        new product_kernel(std::unique_ptr<product_state>(state), std::make_unique<made_up_state>());

    made_up_desk()
    {
        (void)QTest::qWaitFor([this] { return gui; }, 20000);
        center.add_product(product::melo_200, component_ptr<product_kernel_i>(kernel));
        plug({product::melo_200});
    }

    void tell(const QByteArray &link, const QByteArray &angle = QByteArray(1, 0))
    {
        made_up_state device;
        device.link = link;
        device.angles[0] = angle;
        ipc_data_s record{.command = MSC_GET_ALL_DATA};
        record.set_text(pool.share("TEST", device.write()));
        kernel->on_monitor_record(&record);
    }

    QByteArray on_page() const { return state->settings[0] + state->angles[0]; }
};
} // namespace

class product_kernel_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        load_style();
    }

    void a_product_gets_its_pages_from_rows()
    {
        made_up_desk desk;
        desk.tell(QByteArray(2, 0));
        QVERIFY(desk.find<QLabel>("lb_page_note")->text().contains("does not reach"));
        QVERIFY(!desk.find<QLabel>("battery"));
        desk.find<QPushButton>("pair")->click();
        QCOMPARE(desk.state->pairings, 1);

        desk.tell("\x01\x50");
        QVERIFY(!desk.find<QLabel>("lb_page_note"));
        QCOMPARE(desk.find<QLabel>("battery")->text(), "80 %");
        QVERIFY(!desk.kernel->has_changes());
        QVERIFY(!desk.find<QWidget>("bt_profile_manager")->isVisible());
        QVERIFY(!desk.find<QWidget>("bt_macro_manager")->isVisible());
        QVERIFY(!desk.find<QWidget>("bt_plus_slot")->isVisible());

        // What the user has not applied outlives news of the battery.
        desk.find<QCheckBox>("saves_energy")->click();
        desk.find<QWidget>("standby")->findChild<QSpinBox *>()->setValue(9);
        desk.find<QAbstractButton>("rb_on")->click();
        desk.tell("\x01\x46");
        QCOMPARE(desk.find<QLabel>("battery")->text(), "70 %");
        QCOMPARE(desk.on_page(), "\x19\x01");
        QVERIFY(desk.kernel->has_changes());

        // Older settings may cross an apply. When it has ended the monitor is asked for those of the device.
        QVERIFY(desk.kernel->apply());
        desk.tell("\x01\x32");
        QCOMPARE(desk.find<QLabel>("battery")->text(), "50 %");
        QCOMPARE(desk.on_page(), "\x19\x01");
        QTRY_COMPARE(desk.count(CSC_GET_ALL_DATA), 1);
        desk.kernel->on_lock_changed(0);
        QTRY_COMPARE(desk.count(CSC_GET_ALL_DATA), 2);
        desk.tell("\x01\x32");
        QCOMPARE(desk.on_page(), QByteArray(2, 0));

        // A change on the device shows, and leaves the user's own alone.
        desk.find<QCheckBox>("saves_energy")->click();
        desk.tell("\x01\x32", "\x01");
        QCOMPARE(desk.on_page(), "\x10\x01");
        QVERIFY(desk.find<QAbstractButton>("rb_on")->isChecked());
    }

    void a_look_at_another_profile_is_told_from_a_change()
    {
        share_memory_pool_c pool;
        int looked_at = 0;
        for (const int type : global_func_c::get_alias_map().keys()) {
            const std::unique_ptr<product_state> device = make_product_state(type);
            if (!device)
                continue;
            device->m_profile.count = 2;
            product_kernel kernel(make_product_state(type), make_product_state(type));
            ipc_data_s record{.command = MSC_GET_ALL_DATA};
            record.set_text(pool.share("TEST", device->write()));
            kernel.on_monitor_record(&record);
            if (kernel.profile_count() < 2) // or a receiver without its mouse
                continue;
            const auto changes = [&] {
                return std::pair(kernel.has_changes(), kernel.get_changes().is_only_a_look);
            };
            const QByteArray name = global_func_c::get_alias_name(type).toLatin1();
            QVERIFY2(changes() == std::pair(false, false), name);
            kernel.activate_profile(1);
            QVERIFY2(changes() == std::pair(true, true), name);
            kernel.set_desktop_profile(1);
            QVERIFY2(changes() == std::pair(true, false), name);
            ++looked_at;
        }
        QVERIFY(looked_at > 0);
    }

    void an_open_page_follows_the_language()
    {
        made_up_desk desk;
        desk.tell("\x01\x50");
        for (const auto &[language, text] : {std::pair(0, "SLEEP"), std::pair(4, "ENERGIE SPAREN")}) {
            desk.center.set_language(language);
            QCOMPARE(desk.find<QLabel>("reach")->text(), text);
            QCOMPARE(desk.find<QAbstractButton>("btn_sleep")->text(), text);
        }
    }
};

QTEST_MAIN(product_kernel_test)
#include "product_kernel_test.moc"
