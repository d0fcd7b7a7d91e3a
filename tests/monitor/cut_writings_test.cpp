#include "products/mice/mouse_state.h"
#include "simulated/system.h"
#include "tests/monitor/page_values.h"

// Writings that do not reach their end, at the speed at which devices take them.
class cut_writings_test : public QObject
{
    Q_OBJECT

    struct served_device : page_values {
        explicit served_device(const char *name)
            : page_values(name)
            , twin(make_simulated<simulated_device>(name))
            , path(global_func_c::get_product_setting_name(type))
        {
            QFile::remove(path);
            twin->plug();
            start_monitor();
        }

        void start_monitor()
        {
            gui.reset();
            monitor.emplace(1);
            gui.emplace();
        }

        bool is_served() { return gui->wait_for_product(type) && state->read(gui->states[type]); }
        void send() { gui->send(type, CSC_APPLY_SETTINGS, state->write_answer()); }
        bool apply() { return gui->apply(type, state->write_answer()); }

        QByteArray last_news(quint32 command) const { return last_news_in(*gui, command); }

        key_entry some_key() const
        {
            constexpr int last_click = 3;
            const auto is_free = [](const key_row &row) { return row.id > last_click && row.primary; };
            return *std::ranges::find_if(keys().table().keys, is_free)->primary;
        }

        int writings() const
        {
            int count = 0;
            for (const exchanged_report &one : twin->log())
                count += one.direction == exchanged_report::set_feature
                    || one.direction == exchanged_report::output;
            return count;
        }

        const std::unique_ptr<simulated_device> twin;
        const QString path;
        std::optional<running_monitor> monitor;
        std::optional<gui_client> gui;
    };

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
    }

    // What the device holds then belongs to no profile.
    void the_profile_is_written_again_data()
    {
        QTest::addColumn<int>("reports"); // that still arrive
        QTest::addColumn<bool>("is_killed"); // the monitor; otherwise the device is unplugged
        for (const char *name : {"pelto", "pelto_fx", "rt200"})
            for (const int reports : {1, 3})
                for (const bool is_killed : {false, true})
                    QTest::addRow("%s %d %s", name, reports, is_killed ? "killed" : "unplugged")
                        << reports << is_killed;
    }

    void the_profile_is_written_again()
    {
        QFETCH(int, reports);
        QFETCH(bool, is_killed);
        const QByteArray name = QByteArray(QTest::currentDataTag()).split(' ').first();
        served_device device(name);
        QVERIFY(device.is_served());
        device.keys().set_function(0, device.some_key(), {function_code::hotkey, 2, 5});
        device.keys().set_function(3, device.some_key(), {function_code::hotkey, 2, 6});
        QVERIFY(device.apply());

        device.state->m_profile.current = 3;
        device.twin->clear_log();
        device.send();
        QTRY_VERIFY(device.writings() >= reports);
        if (is_killed) {
            device.monitor->kill();
            device.start_monitor();
        } else {
            device.twin->unplug();
            QTRY_VERIFY(!device.gui->connected.contains(device.type));
            device.gui->states.remove(device.type);
            device.twin->plug();
        }
        QVERIFY(device.is_served());
        QCOMPARE(device.keys().function(0, device.some_key()).usage, quint8(5));
        QCOMPARE(device.keys().function(3, device.some_key()).usage, quint8(6));
        QTRY_VERIFY(!QFile::exists(device.path + ".unfinished"));
    }

    void a_stage_chosen_on_the_mouse_meanwhile_stays_data()
    {
        QTest::addColumn<int>("reports"); // that have arrived before
        for (const char *name : {"vizor", "ostra", "halm_gray"})
            for (const int reports : {1, 2})
                QTest::addRow("%s %d", name, reports) << reports;
    }

    void a_stage_chosen_on_the_mouse_meanwhile_stays()
    {
        constexpr quint8 driver_status = 14;
        QFETCH(int, reports);
        served_device device(QByteArray(QTest::currentDataTag()).split(' ').first());
        QVERIFY(device.is_served());
        const auto &twin = dynamic_cast<const block_mouse &>(*device.twin);
        auto &page = dynamic_cast<mouse_state &>(*device.state);
        const dpi_layout &dpi = page.model().dpi;
        const int stage = page.m_settings[0][dpi.current_at];
        QTRY_COMPARE(int(twin.settings()[dpi.current_at]), stage); // some are written at their start
        dpi.set(page.m_settings[0], 2, 900);
        device.keys().set_function(0, device.some_key(), {function_code::hotkey, 2, 5});

        device.twin->clear_log();
        device.send();
        QTRY_VERIFY(device.writings() >= reports);
        device.twin->press("DPI +", true);
        QTRY_VERIFY(device.gui->unlocks > 0 && !device.last_news(MSC_GET_MAIN_SETTING).isEmpty());
        device.gui->send(device.type, CSC_ACTIVATE_DEVICE, {}); // after all that is still under way
        QTRY_VERIFY(!device.twin->written(driver_status).isEmpty());
        QCOMPARE(int(twin.settings()[dpi.current_at]), stage + 1);
        QCOMPARE(dpi.get(twin.settings(), 2), 900);
    }
};

QTEST_MAIN(cut_writings_test)
#include "cut_writings_test.moc"
