#include "devices/base/product_table.h"
#include "platform/processes.h"
#include "products/mice/mouse_state.h"
#include "simulated/devices/nuvo_se_mouse.h"
#include "simulated/system.h"
#include "tests/monitor/running_monitor.h"

Q_DECLARE_METATYPE(const simulated_model *)

namespace
{
// What the mouse holds, as its page would show it.
bool holds(const block_mouse &mouse, const mouse_model &model, const mouse_state &page)
{
    const auto is_held = [&](int profile) {
        return mouse.settings(profile) == model.settings.sealed(page.m_settings[profile], profile)
            && (!model.buttons.size
                || mouse.buttons_block(profile) == model.buttons.sealed(page.m_buttons[profile], profile));
    };
    if (model.one_profile || model.is_kept_on_computer)
        return is_held(page.m_profile.current);
    for (int profile = 0; profile < 5; ++profile)
        if (!is_held(profile))
            return false;
    return true;
}

bool holds(const nuvo_se_mouse &mouse, const mouse_model &model, const mouse_state &page)
{
    const QByteArray codes = mouse.held(7).mid(2) + mouse.held(8)[0];
    for (int stage = 0; stage < 5; ++stage)
        if (quint8(codes[stage]) != qRound(model.dpi.get(page.m_settings[0], stage) / 43.0) - 1)
            return false;
    return true;
}

bool holds(const simulated_device &mouse, const mouse_model &model, const mouse_state &page)
{
    if (const auto *office_mouse = dynamic_cast<const nuvo_se_mouse *>(&mouse))
        return holds(*office_mouse, model, page);
    return holds(dynamic_cast<const block_mouse &>(mouse), model, page);
}

// Reports that the suite has sent though the mouse has no such thing.
QByteArray unknown_reports(const simulated_device &mouse)
{
    QByteArray known;
    for (const simulated_interface &interface : mouse.model().interfaces)
        for (const simulated_collection &collection : interface)
            for (const simulated_report &report : collection.reports)
                if (report.kind == report_kind::feature)
                    known += char(report.id);
    QByteArray unknown;
    for (const exchanged_report &sent : mouse.log())
        if (sent.direction == exchanged_report::set_feature && !known.contains(sent.report[0]))
            unknown += sent.report[0];
    return unknown;
}
} // namespace

// Every wired mouse that the monitor serves, with its page's side of the exchange.
class wired_mice_test : public QObject
{
    Q_OBJECT

    std::unique_ptr<running_monitor> m_monitor;

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        m_monitor = std::make_unique<running_monitor>(50);
    }
    void cleanupTestCase() { QVERIFY(m_monitor->end()); }

    void each_is_read_set_and_reset_data()
    {
        QTest::addColumn<const simulated_model *>("twin");
        for (int type = 0; type < 256; ++type) {
            if (!find_mouse_model(type))
                continue;
            const auto &twins = simulated_models();
            const auto twin = std::find_if(
                twins.begin(), twins.end(), [type](const simulated_model &one) { return one.type == type; });
            QVERIFY2(twin != twins.end(), qPrintable(global_func_c::get_disp_name(type)));
            QTest::newRow(twin->name) << &*twin;
        }
    }

    void each_is_read_set_and_reset()
    {
        QFETCH(const simulated_model *, twin);
        const int type = twin->type;
        const mouse_model &model = *find_mouse_model(type);
        const auto mouse = twin->make(*twin);
        gui_client gui;
        const auto plug = [&](mouse_state &page) {
            gui.states.remove(type);
            mouse->plug();
            return gui.wait_for_product(type) && page.read(gui.states[type]);
        };
        const auto unplug = [&] {
            mouse->unplug();
            return QTest::qWaitFor([&] { return !gui.connected.contains(type); }, 20000);
        };

        mouse_state first(model);
        QVERIFY(plug(first));
        QTRY_VERIFY(holds(*mouse, model, first));

        mouse_state page(model);
        QVERIFY(page.read(first.write()));
        model.dpi.set(page.m_settings[0], 1, 1200);
        for (QByteArray &buttons : page.m_buttons)
            buttons[model.button.place_of(5) + 2] = 9;
        set_text(page.m_game_file_names[1].path[0], "/media/drive/game"); // which is not there now
        QVERIFY(!holds(*mouse, model, page));
        QVERIFY(gui.apply(type, page.write_answer()));
        QVERIFY(holds(*mouse, model, page));

        QVERIFY(unplug());
        mouse_state again(model);
        QVERIFY(plug(again));
        QCOMPARE(model.dpi.get(again.m_settings[0], 1), 1200);
        QCOMPARE(get_text(again.m_game_file_names[1].path[0]), "/media/drive/game");
        QVERIFY(holds(*mouse, model, again));
        for (const QByteArray &buttons : again.m_buttons)
            QCOMPARE(buttons[model.button.place_of(5) + 2], char(9));

        const int before = gui.unlocks;
        gui.send(type, CSC_DRIVERRESET, first.write_answer());
        QTRY_VERIFY_WITH_TIMEOUT(gui.unlocks > before, 20000);
        QTRY_VERIFY(holds(*mouse, model, first));
        QCOMPARE(unknown_reports(*mouse).toHex(' '), QByteArray());
        QVERIFY(unplug());
        const updating_mode updating = get_product_traits(type).updating;
        if (updating == updating_mode::none
            || (updating == updating_mode::served_if_alien && mouse->ids(true).vendor == maker_vendor_id))
            return;
        const QByteArray profile = mouse->feature(5);
        mouse->plug(true); // its boot loader, for the updater
        QCOMPARE(mouse->feature(5), profile); // the simulated desk shows its lights there, too
        QTRY_VERIFY(gui.connected.contains(type));
        QVERIFY(!gui.ready.contains(type));
        QVERIFY(unplug());
    }

    void an_ostra_and_its_stand_have_the_same_settings_data()
    {
        QTest::addColumn<QByteArray>("changed");
        QTest::addColumn<QByteArray>("left");
        QTest::newRow("changed on its cable") << QByteArray("ostra") << QByteArray("ostra_stand");
        QTest::newRow("changed on its stand") << QByteArray("ostra_stand") << QByteArray("ostra");
    }

    // The monitor serves both at once. Each press makes it save what it knows of that half.
    void an_ostra_and_its_stand_have_the_same_settings()
    {
        QFETCH(QByteArray, changed);
        QFETCH(QByteArray, left);
        const auto mouse = make_mouse(changed), other = make_mouse(left);
        const int type = mouse->model().type, other_type = other->model().type;
        const mouse_model &model = *find_mouse_model(type);
        gui_client gui;
        mouse->plug();
        other->plug();
        QVERIFY(gui.wait_for_product(type) && gui.wait_for_product(other_type));
        mouse_state page(model);
        QVERIFY(page.read(gui.states[type]));

        const int dpi = model.dpi.get(page.m_settings[0], 3) + 100;
        page.m_profile = {.current = 0, .count = 2};
        for (QByteArray &settings : page.m_settings) {
            model.dpi.set(settings, 3, dpi);
            settings[model.dpi.current_at] = 1;
        }
        QVERIFY(gui.apply(type, page.write_answer()));
        const auto value = [&other](const char *name, int at) { return other->behaviour_in(0)[name][at]; };
        QTRY_COMPARE(value("dpi", 3), dpi);
        mouse->press("DPI +", true);
        QTRY_COMPARE(value("dpi_stage", 0), 2);
        mouse->press("Next profile", true);
        QTRY_COMPARE(other->profile(), 1);
        QTRY_COMPARE(value("dpi_stage", 0), 1);

        mouse->unplug();
        QTRY_VERIFY(!gui.connected.contains(type));
        other->press("DPI +", true);
        const auto saved = [&] {
            QVector<QByteArray> settings(2, QByteArray(model.settings.size, 0));
            read_setting(global_func_c::get_product_setting_name(product::ostra), "main_setting", settings);
            QVector<int> values;
            for (const QByteArray &profile : {settings[0], settings[1]})
                values += {model.dpi.get(profile, 3), profile[model.dpi.current_at]};
            return values;
        };
        QTRY_COMPARE(saved(), (QVector{dpi, 2, dpi, 2}));
        QCOMPARE(value("dpi", 3), dpi);
        QVERIFY(page.read(gui.states[other_type]));
        QCOMPARE(model.dpi.get(page.m_settings[0], 3), dpi);
        other->unplug();
        QTRY_VERIFY(!gui.connected.contains(other_type));
    }

    void an_ostra_and_its_stand_follow_a_program_with_one_voice_data()
    {
        an_ostra_and_its_stand_have_the_same_settings_data();
    }

    void an_ostra_and_its_stand_follow_a_program_with_one_voice()
    {
        QFETCH(QByteArray, changed);
        QFETCH(QByteArray, left);
        const auto mouse = make_mouse(changed), other = make_mouse(left);
        const int type = mouse->model().type, other_type = other->model().type;
        const mouse_model &model = *find_mouse_model(type);
        gui_client gui;
        mouse->plug();
        other->plug();
        QVERIFY(gui.wait_for_product(type) && gui.wait_for_product(other_type));
        mouse_state page(model);
        QVERIFY(page.read(gui.states[type]));
        page.m_profile = {.current = 0, .count = 2};
        page.m_main_sub_data.desktop_profile = 0;
        page.m_profile_datas[1].auto_switch = 1;
        set_text(page.m_game_file_names[1].path[0], QCoreApplication::applicationFilePath());
        page.m_sound_datas[1].switches = profile_sound;
        model.dpi.set(page.m_settings[0], 3, 1200);
        model.dpi.set(page.m_settings[1], 3, 2400);
        QVERIFY(gui.apply(type, page.write_answer()));
        QTRY_VERIFY(holds(*other, model, page));

        QProcess ear;
        ear.start("pactl", {"subscribe"});
        QTRY_VERIFY(run_program("pactl", {"info"}, 20000).exit_code == 0 && ear.bytesAvailable());
        QByteArray heard;
        const auto count_sounds = [&](const char *event) {
            heard += ear.readAll();
            return heard.count(QByteArray(event) + " on sink-input");
        };
        mouse->clear_log();
        other->clear_log();
        QWindow window;
        window.show();
        QTRY_VERIFY(count_sounds("'remove'") > 0); // it has been heard to its end
        QCOMPARE(count_sounds("'new'"), 1);
        for (const block_mouse *half : {mouse.get(), other.get()}) {
            QCOMPARE(half->profile(), 1);
            QCOMPARE(half->written(5).size(), 1);
            QCOMPARE(half->written(6).size(), 1);
        }
        ear.kill();
        QVERIFY(ear.waitForFinished());
        for (const auto &half : {mouse.get(), other.get()})
            half->unplug();
        QTRY_VERIFY(!gui.connected.contains(type) && !gui.connected.contains(other_type));
    }

    // Its colour would be replaced by one that nobody has set.
    void an_office_mouse_that_does_not_tell_all_keeps_what_it_holds()
    {
        struct : nuvo_se_mouse {
            using nuvo_se_mouse::nuvo_se_mouse;
            bool on_set_feature(int interface, const QByteArray &report) override
            {
                constexpr quint8 read_color = 0x8C;
                return quint8(report[1]) != read_color && nuvo_se_mouse::on_set_feature(interface, report);
            }
        } mouse(*find_simulated_model("nuvo_se"));
        const int type = mouse.model().type;
        const mouse_model &model = *find_mouse_model(type);
        const QByteArray color = mouse.held(0x0C);
        mouse.plug();
        gui_client gui;
        QVERIFY(gui.wait_for_product(type));
        mouse_state page(model);
        QVERIFY(page.read(gui.states[type]));
        QCOMPARE(model.dpi.get(page.m_settings[0], 4), 5000);
        model.dpi.set(page.m_settings[0], 4, 1200);
        QVERIFY(gui.apply(type, page.write_answer()));
        QCOMPARE(mouse.held(0x0C), color);
        QVERIFY(!holds(mouse, model, page));
        mouse.unplug();
        QTRY_VERIFY(!gui.connected.contains(type));
    }

    // The mouse has room for one: what it holds then is still the old one.
    void a_profile_chosen_without_the_suite_is_brought_later()
    {
        const int type = product::rt200;
        const mouse_model &model = *find_mouse_model(type);
        const auto mouse = make_mouse("rt200");
        for (const int profile : {0, 2}) {
            mouse->press(QString("Profile %1").arg(profile + 1), true);
            mouse->plug();
            gui_client gui;
            QVERIFY(gui.wait_for_product(type));
            mouse_state page(model);
            QVERIFY(page.read(gui.states[type]));
            QCOMPARE(int(page.m_profile.current), profile);
            QTRY_VERIFY(holds(*mouse, model, page));
            QCOMPARE(page.m_settings[2][model.light.mode_at], char(3)); // as it comes with the mouse
            mouse->unplug();
            QTRY_VERIFY(!gui.connected.contains(type));
        }
    }
};

QTEST_MAIN(wired_mice_test)
#include "wired_mice_test.moc"
