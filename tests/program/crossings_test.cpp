#include "foundation/product_pairs.h"
#include "simulated/behaviour.h"
#include "simulated/system.h"
#include "tests/program/profile_user.h"

#include <QSpinBox>

namespace
{
// The user of a wireless mouse, with its receiver and its cable. He has a wired mouse, too.
class crossing_user
{
public:
    crossing_user(const QByteArray &mouse, const QByteArray &receiver)
        : m_cable(make_simulated<simulated_device>(mouse))
        , m_receiver(make_simulated<simulated_device>(receiver))
    {
        start_programs();
    }

    // The steps in words; none waits for what the one before has begun.
    void take(const QString &step)
    {
        const std::map<QString, std::function<void()>> steps = {
            {"cable in", [this] { m_cable->plug(); }},
            {"cable out", [this] { m_cable->unplug(); }},
            {"receiver in", [this] { m_receiver->plug(); }},
            {"receiver out", [this] { m_receiver->unplug(); }},
            {"sleep",
                [this] {
                    m_cable->set_control("Awake", 0);
                    QTRY_VERIFY_WITH_TIMEOUT(!shows_dpi(), 60000); // but that the mouse is away
                }},
            {"receiver seen",
                [this] { QTRY_VERIFY_WITH_TIMEOUT(m_suite->center.get_product_kernel(half()), 60000); }},
            {"wake", [this] { m_cable->set_control("Awake", 1); }},
            {"change", [this] { change(); }},
            {"apply", [this] { press("bt_apply"); }},
            {"apply refused", // until the user is told
                [this] {
                    m_cable->set_mood(device_mood::refusing);
                    in_dialog(
                        "CMessage_Box", [this] { press("bt_apply"); },
                        [this](QDialog &) { m_cable->set_mood(device_mood::well); });
                }},
            {"read will stumble", // when a Ror Avo is asked for its buttons
                [this] { m_cable->refuse_from(QByteArray::fromHex("009004"), 1); }},
            {"auto apply", [this] { press("bt_auto_apply"); }},
            {"applied", [this] { QTRY_VERIFY_WITH_TIMEOUT(is_applied(), 60000); }},
            {"killed",
                [this] {
                    m_suite->monitor.kill();
                    start_programs();
                }},
        };
        steps.at(step)();
    }

    void start_programs()
    {
        m_suite.reset();
        m_suite.emplace("vizor", 1); // what crosses does so at the devices' own speed
    }

    bool has_newest()
    {
        return QTest::qWaitFor(
            [this] {
                product_kernel_i *product = m_suite->center.get_product_kernel(half());
                if (product && product != m_suite->center.get_current_product_kernel())
                    m_suite->center.select_product(product);
                return is_page_open(half()) && dpi_field(3) && dpi_field(3)->value() == m_newest
                    && !product->has_changes() && dpi_in_mouse() == m_newest;
            },
            60000);
    }

private:
    int half() const { return (m_cable->is_plugged() ? m_cable : m_receiver)->model().type; }
    int dpi_in_mouse() const
    {
        return dynamic_cast<const behaving_twin &>(*m_cable).behaviour_in(0)["dpi"].value(2);
    }

    bool shows_dpi() const { return m_suite->center.current_product() == half() && dpi_field(3); }

    bool is_applied()
    {
        product_kernel_i *product = m_suite->center.get_product_kernel(half());
        return !m_suite->center.is_applying() && !(product && product->has_changes());
    }

    bool is_page_open(int type)
    {
        control_center &center = m_suite->center;
        return center.current_product() == type && center.get_current_product_kernel()
            && center.get_current_product_kernel()->is_finished() && !center.is_main_form_dark();
    }

    QSpinBox *dpi_field(int stage) const
    {
        const auto *slot = find_shown<QWidget>(QString("wg_slot_%1").arg(stage), &m_suite->window);
        return slot ? slot->findChild<QSpinBox *>("sb_value_x") : nullptr;
    }

    void press(const char *name)
    {
        QTRY_VERIFY(find_shown<QWidget>(name, &m_suite->window));
        QTest::mouseClick(find_shown<QWidget>(name, &m_suite->window), Qt::LeftButton);
    }

    void change()
    {
        const int type = half();
        QTRY_VERIFY_WITH_TIMEOUT(m_suite->center.get_product_kernel(type), 60000);
        m_suite->center.select_product(m_suite->center.get_product_kernel(type));
        QTRY_VERIFY_WITH_TIMEOUT(is_page_open(type) && dpi_field(3), 60000);
        QVERIFY(QTest::qWaitForWindowActive(&m_suite->window));
        dpi_field(3)->setFocus();
        dpi_field(3)->selectAll();
        QTest::keyClicks(dpi_field(3), QString::number(m_newest += 100));
    }

    const std::unique_ptr<simulated_device> m_cable, m_receiver;
    std::optional<running_suite<simulated_device>> m_suite;
    int m_newest = 2000;
};
} // namespace

// A mouse goes from its receiver to its cable, sleeps or leaves, just when its user applies something. What
// he has applied last is what it has in the end.
class crossings_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase()
    {
        simulated_system::instance();
        prepare_suite();
    }

    void cleanup() { write_setting(suite_settings_path(), "auto_apply", false); }

    void the_newest_apply_stays_data()
    {
        QTest::addColumn<QString>("steps");
        const auto row = [](const char *mice, const char *steps) {
            QTest::addRow("%s: %s", mice, steps) << QString(steps);
        };
        row("melo_200 melo_200_dongle",
            "receiver in, auto apply, change, cable in, change, applied, cable out");
        row("nuvo_air nuvo_air_receiver",
            "cable in, receiver in, auto apply, change, cable out, change, applied, cable in");
        row("nuvo_air nuvo_air_receiver", "cable in, change, apply refused");
        row("ostra ostra_stand", "receiver in, change, cable in, change, apply, applied");
        row("ostra ostra_stand",
            "cable in, receiver in, change, cable out, change, apply, applied, cable in");
        row("vask_pro_air vask_pro_dongle",
            "cable in, change, cable out, apply, applied, read will stumble, cable in");
        row("xp_air xp_air_receiver",
            "receiver in, change, sleep, apply, applied, cable in, change, apply, applied, cable out, wake");
        row("xp_air xp_air_receiver",
            "cable in, receiver in, change, apply, cable out, change, apply, applied, cable in");
        row("zinth zinth_receiver",
            "receiver in, change, receiver out, apply, applied, killed, sleep, receiver in, receiver seen, "
            "wake");
    }

    void the_newest_apply_stays()
    {
        QFETCH(QString, steps);
        const QList<QByteArray> mice = QByteArray(QTest::currentDataTag()).split(':')[0].split(' ');
        crossing_user user(mice[0], mice[1]);
        for (const QString &step : steps.split(", ")) {
            user.take(step);
            if (QTest::currentTestFailed())
                return;
        }
        QVERIFY(user.has_newest());
        user.start_programs();
        QVERIFY(user.has_newest());
    }
};

QTEST_MAIN(crossings_test)
#include "crossings_test.moc"
