#include "products/mice/dpi_stages.h"
#include "simulated/behaviour.h"
#include "tests/monitor/served_device.h"

namespace
{
int stage_of(const simulated_device &mouse) // in the first profile
{
    return dynamic_cast<const behaving_twin &>(mouse).behaviour_in(0)["dpi_stage"][0];
}

bool is_known(served_device &device, int stage) // to the monitor
{
    device.gui->states.remove(device.type);
    device.gui->send(device.type, CSC_GET_ALL_DATA, {});
    return device.is_served() && device.state->ability<dpi_stages>()->current(0) == stage;
}
} // namespace

// The DPI stage that the user chooses on the mouse while the window applies something else.
class chosen_stages_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    // The user's hand is quicker than the window, which hears of it when it has sent its own settings.
    void a_stage_chosen_on_the_mouse_around_an_apply_stays_data()
    {
        constexpr int button = 0;
        QTest::addColumn<int>("key"); // that chooses the next one, where it is no button of its own
        for (const char *name :
            {"vizor", "ostra", "halm_gray", "melo_120", "nuvo_sel_rgb", "nuvo_air", "nuvo_se"})
            QTest::newRow(name) << button;
        QTest::newRow("melo_200") << 6;
        QTest::newRow("vask_pro_air") << 3;
        QTest::newRow("zinth") << 8;
    }

    void a_stage_chosen_on_the_mouse_around_an_apply_stays()
    {
        QFETCH(int, key);
        served_device device(QTest::currentDataTag());
        const auto choose_next = [key](simulated_device &mouse) {
            key ? mouse.press_key(key, true) : mouse.press("DPI +", true);
            if (key)
                mouse.press_key(key, false);
        };
        QVERIFY(device.is_served());
        dpi_stages &page = *device.state->ability<dpi_stages>();
        QTRY_VERIFY(is_known(device, stage_of(*device.twin))); // some are written at their start
        if (device.type == product::vask_pro_air) {
            device.keys().set_function(0, *device.keys().table().find(key)->primary, {0x0202});
            QVERIFY(device.apply());
        }
        constexpr int before = 0; // otherwise: the writings that have arrived
        const bool walks = device.type == product::nuvo_sel; // through its profiles, while it is written
        const bool is_asked = device.type == product::vask_nuvo_se; // which looks like a writing
        for (int moment = before; moment <= (walks || is_asked ? before : 2); ++moment) {
            const int dpi = 2000 + 100 * moment;
            page.set_x(0, 0, dpi);
            if (auto *keys = device.state->ability<key_access>())
                keys->set_function(0, device.some_key(), {function_code::hotkey, 2, quint8(5 + moment)});
            device.twin->clear_log();
            device.gui->news.clear();
            const int chosen = page.current(0) + 1;
            if (moment == before) {
                choose_next(*device.twin); // less than half a second before the apply
                QVERIFY(device.soon([&] { return !device.last_news(MSC_GET_MAIN_SETTING).isEmpty(); }));
            }
            const int unlocks = device.gui->unlocks;
            device.send();
            if (moment != before) {
                QTRY_VERIFY(device.writings() >= moment);
                choose_next(*device.twin);
            }
            QTRY_VERIFY(device.gui->unlocks > unlocks);
            QTRY_COMPARE(stage_of(*device.twin), chosen);
            QTRY_VERIFY(is_known(device, chosen));
            QCOMPARE(page.stage(0, 0).x, dpi);
        }
    }

    // This mouse tells nothing by itself.
    void a_stage_that_the_monitor_has_not_heard_of_stays()
    {
        served_device device("nuvo_se");
        QVERIFY(device.is_served());
        for (const int first = stage_of(*device.twin); const int chosen : {first, first + 1, first + 2}) {
            device.state->ability<dpi_stages>()->set_x(0, 0, 2000 + 100 * chosen);
            QVERIFY(device.apply());
            QCOMPARE(stage_of(*device.twin), chosen);
            QTRY_VERIFY(is_known(device, chosen));
            device.twin->press("DPI", true);
        }
    }
};

QTEST_MAIN(chosen_stages_test)
#include "chosen_stages_test.moc"
