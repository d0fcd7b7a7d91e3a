#include "platform/processes.h"
#include "products/all/product_states.h"
#include "products/base/key_access.h"
#include "products/base/product_light.h"
#include "simulated/kernel_input.h"
#include "simulated/system.h"
#include "tests/platform/login_service.h"
#include "tests/suite/product_user.h"

// All products on one desk, and everything goes wrong. SEED gives another day.
class bad_day_test : public QObject
{
    Q_OBJECT

    std::optional<simulated_uhid> m_uhid; // through which the computer's macros are typed
    std::vector<std::unique_ptr<simulated_device>> m_twins;
    std::optional<login_service> m_login;
    std::optional<running_monitor> m_monitor;
    std::optional<gui_client> m_gui;
    QSet<int> m_served;
    std::map<int, std::pair<QByteArray, std::unique_ptr<product_state>>> m_states;
    QRandomGenerator m_random{quint32(qEnvironmentVariableIntValue("SEED"))};

    static constexpr char kept_name[] = "Kept";
    QMap<int, int> m_macro_keys; // of the products that take macros

    simulated_device &any_twin() { return *m_twins[m_random.bounded(int(m_twins.size()))]; }

    product_state *state_of(int type) // null until the device has told it
    {
        auto &[bytes, state] = m_states[type];
        const QByteArray told = m_gui->states.value(type);
        if (std::exchange(bytes, told).constData() != told.constData()) {
            state = make_product_state(type);
            if (state && (!state->read(told) || state->is_away()))
                state.reset();
        }
        return state.get();
    }

    QStringList missing()
    {
        QStringList names;
        for (const int type : std::as_const(m_served))
            if (!m_gui->connected.contains(type) || !m_gui->ready.contains(type) || !state_of(type))
                names += global_func_c::get_alias_name(type);
        for (const int type : m_gui->connected - m_served)
            names += "ghost " + global_func_c::get_alias_name(type);
        return names;
    }

    void wait_for_all()
    {
        QTimer asking; // a device that is back tells its state only when it is asked
        connect(&asking, &QTimer::timeout, [this] {
            for (const int type : m_gui->connected)
                if (!state_of(type))
                    m_gui->send(type, CSC_GET_ALL_DATA, {});
        });
        asking.start(500);
        QTRY_VERIFY2_WITH_TIMEOUT(missing().isEmpty(), qPrintable(missing().join(' ')), 3 * patience);
    }

    void start_monitor()
    {
        m_gui.reset();
        m_monitor.emplace();
        m_gui.emplace();
    }

    void send_some_change(int type)
    {
        if (const auto state = state_of(type)) {
            if (auto *light = state->ability<product_light>()) {
                light_setting setting = light->get(state->profile());
                setting.effect = light->traits.effects[m_random.bounded(light->traits.effects.size())];
                light->set(state->profile(), setting);
            }
            m_gui->send(type, CSC_APPLY_SETTINGS, state->write_answer());
        }
    }

    // It plays until another key or an unplugging ends it, and types what no program listens to.
    static macro_record_t long_macro()
    {
        constexpr quint8 f24 = 0x73;
        macro_record_t macro;
        macro.set_name(kept_name);
        macro.loop_count = 200;
        macro.keys = {{f24, macro_key_info_t::press, 0, 500}, {f24, macro_key_info_t::release, 0, 500}};
        return macro;
    }

    void put_macro_on_some_key(product_state &state)
    {
        auto *keys = state.ability<key_access>();
        if (!keys)
            return;
        const auto &all = keys->table().keys;
        const auto found =
            std::find_if(all.rbegin(), all.rend(), [&](const key_row &key) { // clicks are first
                return key.primary && keys->set_macro(0, *key.primary, "Bad days", long_macro());
            });
        if (found != all.rend())
            m_macro_keys[state.type()] = found->id;
    }

    void type_on(simulated_device &twin)
    {
        if (!twin.model().look)
            return;
        const int macro_key = m_macro_keys.value(twin.model().type);
        for (const layout_key &key : twin.model().look().layout.keys)
            if (key.id == macro_key || m_random.bounded(8) == 0) {
                twin.press_key(key.id, true);
                twin.press_key(key.id, false);
            }
    }

    void have_a_mishap()
    {
        simulated_device &twin = any_twin();
        switch (m_random.bounded(5)) {
        case 0:
            return twin.is_plugged() ? twin.unplug() : twin.plug();
        case 1:
            return twin.set_mood(device_mood(m_random.bounded(1, 5)), m_random.bounded(1, 6));
        case 2:
            return type_on(twin);
        case 3:
            for (const char *control : {"Awake", "In range"})
                if (dynamic_cast<wireless_twin *>(&twin))
                    twin.set_control(control, m_random.bounded(2));
            return;
        default:
            return send_some_change(twin.model().type);
        }
    }

    void have_mishaps(int count)
    {
        for (int mishap = 0; mishap < count; ++mishap) {
            have_a_mishap();
            QTest::qWait(m_random.bounded(1, 10)); // no outcome depends on it
        }
    }

    // A device that was moody at its arrival may need to be plugged in again, as its user would do.
    void calm_down()
    {
        for (const auto &twin : m_twins) {
            twin->set_mood(device_mood::well);
            twin->unplug();
            QCoreApplication::processEvents(); // what the monitor shares does not last
        }
        QTRY_COMPARE_WITH_TIMEOUT(m_gui->connected, QSet<int>(), patience);
        QTRY_COMPARE_WITH_TIMEOUT(m_monitor->device_threads(), 0, patience);
        QTRY_VERIFY_WITH_TIMEOUT(!is_process_running("synthhid"), patience); // nor does it hold a key
        m_gui->states.clear();
        m_at_rest = {count("task"), count("fd"), memory()};
        qInfo("at rest: %d threads, %d descriptors, %d KB", m_at_rest.threads, m_at_rest.descriptors,
            m_at_rest.memory);
        for (const auto &twin : m_twins) {
            if (dynamic_cast<wireless_twin *>(twin.get()))
                for (const char *control : {"Awake", "In range"})
                    twin->set_control(control, 1);
            twin->plug();
            QCoreApplication::processEvents();
        }
        wait_for_all();
    }

    int count(const char *what) const
    {
        return QDir(QString("/proc/%1/%2").arg(m_monitor->process.processId()).arg(what))
            .entryList(QDir::AllEntries | QDir::System | QDir::NoDotAndDotDot)
            .size();
    }

    int memory() const // KB
    {
#if __has_feature(address_sanitizer)
        return 0; // it holds back what is free
#endif
        QFile status(QString("/proc/%1/status").arg(m_monitor->process.processId()));
        if (!status.open(QFile::ReadOnly))
            return 0;
        const QByteArray text = status.readAll();
        return text.mid(text.indexOf("RssAnon:") + 8).trimmed().split(' ').first().toInt();
    }

    struct usage {
        int threads, descriptors, memory;
    } m_at_rest; // of the monitor without devices

    bool has_macro(product_state &state) const
    {
        const int id = m_macro_keys.value(state.type());
        if (!id)
            return true;
        const auto &keys = *state.ability<key_access>();
        return keys.macro_name(0, *keys.table().find(id)->primary) == kept_name;
    }

    void check_settings()
    {
        QStringList lost;
        for (const int type : std::as_const(m_served))
            if (const auto state = state_of(type);
                !state || get_text(state->m_profile_datas[0].name) != kept_name || !has_macro(*state))
                lost += global_func_c::get_alias_name(type);
        QCOMPARE(lost.join(' '), QString());
    }

private slots:
    void initTestCase()
    {
        qputenv("MALLOC_ARENA_MAX", "1"); // or what is free depends on which thread had it
        qputenv("MALLOC_TRIM_THRESHOLD_", "65536");
        global_func_c::init();
        simulated_system::instance();
        m_uhid.emplace();
        m_login.emplace();
        for (const simulated_model *model : served_models()) {
            m_twins.push_back(model->make(*model));
            m_twins.back()->set_transfer_limit(50);
            m_twins.back()->plug();
            m_served += model->type;
        }
        for (const int type : QSet(m_served))
            if (is_preferred_to_rival(type))
                m_served -= get_rival(type);
        start_monitor();
        wait_for_all();
        const int unlocks = m_gui->unlocks;
        for (const int type : std::as_const(m_served)) {
            const auto state = state_of(type);
            QVERIFY(state);
            set_text(state->m_profile_datas[0].name, kept_name);
            put_macro_on_some_key(*state);
            m_gui->send(type, CSC_APPLY_SETTINGS, state->write_answer());
        }
        QTRY_VERIFY_WITH_TIMEOUT(m_gui->unlocks >= unlocks + m_served.size(), patience);
        for (const int type : std::as_const(m_served))
            m_gui->states[type] = {};
        wait_for_all();
    }

    void cleanup()
    {
        check_settings();
    }

    void the_session_is_locked_and_the_computer_sleeps()
    {
        for (const bool begins : {true, false}) {
            have_mishaps(30);
            m_login->set("LockedHint", begins);
        }
        for (const bool begins : {true, false}) {
            have_mishaps(30);
            m_login->announce("PrepareForSleep", begins);
        }
        calm_down();
    }

    void devices_come_go_and_misbehave()
    {
        have_mishaps(200);
        calm_down();
        const usage at_first = m_at_rest;
        constexpr int most_rounds = 5, scattered = 500; // KB
        int rounds = 0, before = 0;
        do { // a leak grows in each round; what is needed once, and holes between blocks, do not
            before = m_at_rest.memory;
            have_mishaps(200);
            calm_down();
        } while (m_at_rest.memory > before + scattered && ++rounds < most_rounds);
        QVERIFY(rounds < most_rounds);
        constexpr int started_on_demand = 12; // sound, the macro player: once each, when first needed
        QVERIFY(m_at_rest.threads <= at_first.threads + started_on_demand);
        QVERIFY(m_at_rest.descriptors <= at_first.descriptors + 2 * started_on_demand);
        QVERIFY(!m_uhid->reports().isEmpty());
    }

    void the_monitor_is_killed_during_applies()
    {
        for (const int type : std::as_const(m_served))
            send_some_change(type);
        const int before = m_gui->unlocks;
        QTRY_VERIFY_WITH_TIMEOUT(m_gui->unlocks > before, patience);
        m_monitor->kill();
        start_monitor();
        wait_for_all();
    }

    void the_window_is_killed_during_an_apply()
    {
        m_gui.reset();
        QProcess window;
        window.setProcessChannelMode(QProcess::ForwardedChannels);
        window.start(QCoreApplication::applicationFilePath(), {"window"});
        QTRY_COMPARE_WITH_TIMEOUT(window.state(), QProcess::NotRunning, 3 * patience);
        QCOMPARE(window.exitCode(), SIGKILL);
        m_gui.emplace();
        wait_for_all();
    }

    void cleanupTestCase()
    {
        m_gui.reset();
        QVERIFY(m_monitor->end());
        m_twins.clear();
    }
};

static int apply_and_die()
{
    prepare_suite();
    control_center center;
    main_window window(center);
    window.show();
    center.start();
    const auto is_ready = [&center] {
        product_kernel_i *product = center.get_current_product_kernel();
        return product && product->is_finished() && product->profile_count() > 1;
    };
    if (!QTest::qWaitFor(is_ready, 2 * patience))
        return 1;
    center.get_current_product_kernel()->rename_profile(1, "Last words");
    center.apply_all();
    QCoreApplication::processEvents();
    return raise(SIGKILL);
}

int main(int count, char **arguments)
{
    QApplication application(count, arguments);
    bad_day_test test;
    return application.arguments().value(1) == "window" ? apply_and_die()
                                                        : QTest::qExec(&test, count, arguments);
}
#include "bad_day_test.moc"
