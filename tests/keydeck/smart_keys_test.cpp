#include "foundation/message_center.h"
#include "foundation/product_registry.h"
#include "keydeck/core/function_storage.h"
#include "keydeck/core/manager.h"
#include "platform/audio.h"
#include "platform/clock.h"
#include "platform/machine_load.h"

#include <QtTest>

namespace
{
const QColor red(244, 0, 0), green(81, 255, 0), yellow(246, 255, 57), white(Qt::white), black(Qt::black);
constexpr int patience = 20000;

struct keyboard final : keydeck_listener_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void on_skf_value_changed(int, int) override { }
    void on_skf_color_changed(int function, QColor color) override { shown[function].append(color); }
    void on_skf_color_setting_changed(int function, QColor color) override { set[function] = color; }

    bool comes_to(int function, const QColor &color)
    {
        return QTest::qWaitFor(
            [&] { return !shown[function].isEmpty() && shown[function].last() == color; }, patience);
    }
    bool has_shown(int function, const QColor &color)
    {
        return QTest::qWaitFor([&] { return shown[function].contains(color); }, patience);
    }

    QMap<int, QVector<QColor>> shown;
    QMap<int, QColor> set;
};

// A chat program as its client shows it.
struct chat final : third_party_app_function_i, listener_mgr_i, instant_msg_app_i {
    void *query_interface(const guid &id) override
    {
        return find_interface<third_party_app_function_i, listener_mgr_i, instant_msg_app_i>(this, id);
    }
    void release() override { }
    void attach_listener(listener_i *listener) override { listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { listeners.detach(listener); }
    void set_mgr(keydeck_mgr_i *) override { }
    QString get_name() override { return "Chat"; }
    QString get_description() override { return {}; }
    bool is_installed() override { return true; }
    int get_app_id() override { return app_id::chat; }
    int get_state() override { return 1; }
    void start_authorize_procedure() override { }
    QList<int> get_function_ids() override { return {SKF_INSTANT_CALL, SKF_INSTANT_MSG}; }
    void write_state(QDataStream &) override { }
    void read_state(QDataStream &) override { }
    void on_message(keydeck_ipc_data_s) override { }
    bool start() override { return done += "start", true; }
    void stop() override { done += "stop"; }
    void show_setup_dialog(int) override { }

    bool has_new_message() override { return state == "message"; }
    qint64 get_message_age() override { return age; }
    void clear_message() override { become({}, "clear"); }
    bool is_call_incoming() override { return state == "ringing"; }
    bool is_in_call() override { return state == "talking"; }
    void accept_call() override { become("talking", "accept"); }
    void hang_up_call() override { become({}, "hang up"); }

    void become(const QString &now, const QString &by = {})
    {
        if (!by.isEmpty())
            done += by;
        state = now;
        listeners.notify(&third_party_app_function_listener_i::on_app_state_changed, int(app_id::chat));
    }

    manager_parts parts()
    {
        manager_parts parts;
        parts.apps.emplace_back(this);
        return parts;
    }

    listener_list listeners;
    QString state;
    qint64 age = 0;
    QStringList done;
};

void write_file(const QString &path, const QByteArray &text)
{
    QDir().mkpath(QFileInfo(path).path());
    QFile file(path);
    QVERIFY(file.open(QFile::WriteOnly) && file.write(text) == text.size());
}
} // namespace

class smart_keys_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }
    void init()
    {
        QFile::remove(keydeck_settings_path());
        set_clock_speed(20);
    }

    void effects_take_their_steps()
    {
        const auto levels = [](level_look look, int count) {
            look.color = white;
            key_animation animation(look);
            QVector<int> levels;
            while (levels.size() < count)
                levels += animation.step().red();
            return levels;
        };
        const QVector<int> breath = levels({.effect = SKE_BREATHING}, 43);
        QCOMPARE(breath.mid(0, 3), QVector<int>({12, 24, 36}));
        QCOMPARE(breath.mid(19, 5), QVector<int>({240, 252, 255, 242, 229}));
        QCOMPARE(breath.mid(39), QVector<int>({21, 8, 0, 12}));
        QCOMPARE(levels({.effect = SKE_BREATHING, .brightness = 100}, 23).mid(18),
            QVector<int>({95, 100, 100, 95, 90}));
        QCOMPARE(levels({.effect = SKE_BLINKING, .brightness = 200}, 3), QVector<int>({200, 0, 200}));
        QCOMPARE(
            key_animation({.color = QColor(100, 200, 50), .brightness = 128}).step(), QColor(50, 100, 25));

        for (const auto &[effect, speed, period] :
            {std::tuple{SKE_BLINKING, 1, 1000}, {SKE_BLINKING, 10, 100}, {SKE_BLINKING, 0, 500},
                {SKE_BREATHING, 1, 75}, {SKE_BREATHING, 10, 30}, {SKE_BREATHING, 11, 55}})
            QCOMPARE(key_animation({.effect = effect, .speed = speed}).period(), period);
    }

    void each_keyboard_shows_its_own_profile()
    {
        keyboard first, second;
        keydeck_mgr_c manager(SK_MONITOR, {});
        for (const auto &[board, profile] : {std::pair{&first, 1}, {&second, 3}}) {
            for (const int id : {SKF_PROFILE2, SKF_CYCLE_PROFILE})
                manager.add_key(id, board);
            manager.set_function_value(SKF_PROFILE2, profile == 1, board);
            manager.set_function_value(SKF_CYCLE_PROFILE, profile, board);
        }
        QVERIFY(first.comes_to(SKF_PROFILE2, red) && first.comes_to(SKF_CYCLE_PROFILE, red));
        QVERIFY(second.comes_to(SKF_CYCLE_PROFILE, yellow));
        QVERIFY(!second.shown[SKF_PROFILE2].contains(red));

        manager.find(SKF_PROFILE2)->edit({{{Qt::blue}}});
        QVERIFY(first.comes_to(SKF_CYCLE_PROFILE, Qt::blue));
        QCOMPARE(second.set[SKF_PROFILE2], QColor(Qt::blue));
        QCOMPARE(second.shown[SKF_CYCLE_PROFILE], QVector<QColor>{yellow}); // a steady key is told once
    }

    void a_battery_shows_its_band_and_goes_dark_with_its_device()
    {
        keyboard board;
        keydeck_mgr_c manager(SK_MONITOR, {});
        manager.add_key(SKF_MOUSE_BATTERY, &board);
        QVERIFY(!manager.get_active_map()[SKF_MOUSE_BATTERY]);
        for (const auto &[value, color, effect] : {std::tuple{0, red, 2}, {19, red, 2}, {20, red, 1},
                 {49, red, 1}, {50, yellow, 1}, {51, green, 1}, {int(SKB_CHARGING), green, 3}}) {
            manager.set_function_value(SKF_MOUSE_BATTERY, value, nullptr);
            QCOMPARE(manager.get_function_color(SKF_MOUSE_BATTERY), color);
            QCOMPARE(manager.get_function(SKF_MOUSE_BATTERY)->get_effect(), effect);
            QVERIFY(manager.get_active_map()[SKF_MOUSE_BATTERY]);
        }
        manager.set_function_value(SKF_MOUSE_BATTERY, 80, nullptr);
        QVERIFY(board.comes_to(SKF_MOUSE_BATTERY, green));
        manager.set_function_value(SKF_MOUSE_BATTERY, SKB_GONE, nullptr);
        QVERIFY(board.comes_to(SKF_MOUSE_BATTERY, black));
        QVERIFY(!manager.get_active_map()[SKF_MOUSE_BATTERY]);
    }

    void a_load_moves_through_its_levels()
    {
        std::atomic<int> load = 50;
        keyboard board;
        manager_parts parts;
        parts.make_meter = [&load](int, int) { return [&load] { return load.load(); }; };
        keydeck_mgr_c manager(SK_MONITOR, std::move(parts));
        manager.add_key(SKF_CPU_USAGE, &board);
        for (const auto &[value, color] : {std::pair{51, yellow}, {86, red}, {85, yellow}, {50, green}}) {
            load = value;
            QVERIFY(board.comes_to(SKF_CPU_USAGE, color));
        }
        function_settings settings = manager.find(SKF_CPU_USAGE)->settings();
        settings.levels[0].is_used = false;
        manager.find(SKF_CPU_USAGE)->edit(settings);
        QVERIFY(!manager.get_active_map()[SKF_CPU_USAGE]);
    }

    void the_machine_is_measured()
    {
        QTemporaryDir folder;
        write_file(folder.filePath("stat"), "cpu  100 0 100 700 100 0 0 0 50 0\ncpu0 1 2 3\n");
        processor_meter processor(folder.filePath("stat"));
        QCOMPARE(processor.read(), 0);
        write_file(folder.filePath("stat"), "cpu  200 10 139 740 111 0 0 0 90 0\n");
        QCOMPARE(processor.read(), 74);
        write_file(
            folder.filePath("memory"), "MemTotal:  8000 kB\nMemFree: 100 kB\nMemAvailable:   2010 kB\n");
        QCOMPARE(memory_load(folder.filePath("memory")), 74);

        write_file(folder.filePath("card0/device/vendor"), "0x8086\n");
        write_file(folder.filePath("card1/device/vendor"), "0x1002\n");
        write_file(folder.filePath("card1/device/gpu_busy_percent"), "37\n");
        write_file(folder.filePath("card1/device/hwmon/hwmon4/temp1_input"), "61999\n");
        QCOMPARE(graphics_meter(folder.path()).load(), 0);
        write_file(folder.filePath("card1/card1-DP-1/status"), "connected\n");
        QCOMPARE(graphics_meter(folder.path()).load(), 37);
        QCOMPARE(graphics_meter(folder.path()).temperature(), 61);

        write_file(folder.filePath("card1/device/vendor"), "0x10de\n");
        graphics_meter by_library(folder.path());
        QVERIFY(!by_library.has_failed());
        QCOMPARE(by_library.load(), 55);
        QCOMPARE(by_library.temperature(), 62);
    }

    void volume_and_mute_follow_the_desktop()
    {
        set_clock_speed(1);
        keyboard board;
        keydeck_mgr_c manager(SK_MONITOR, {});
        manager.add_key(SKF_VOLUME_UP, &board);
        manager.add_key(SKF_MUTE_VOL, &board);
        audio_control desktop;
        QTRY_VERIFY_WITH_TIMEOUT(
            desktop.has_device(audio_end::speaker) && manager.audio().has_device(audio_end::speaker),
            patience);
        desktop.set_level(audio_end::speaker, 0.6);
        QVERIFY(board.has_shown(SKF_VOLUME_UP, QColor(153, 153, 153)));
        QVERIFY(board.comes_to(SKF_VOLUME_UP, black));

        manager.set_function_value(SKF_MUTE_VOL, 1, &board);
        QTRY_VERIFY_WITH_TIMEOUT(
            desktop.is_muted(audio_end::speaker) && manager.get_active_map()[SKF_MUTE_VOL], patience);
        manager.remove_key_from_all(&board);
        desktop.set_muted(audio_end::speaker, false);
        QTRY_VERIFY_WITH_TIMEOUT(!manager.audio().is_muted(audio_end::speaker), patience);
        manager.add_key(SKF_MUTE_VOL, &board);
        QVERIFY(!manager.get_active_map()[SKF_MUTE_VOL]);
    }

    void an_offered_update_blinks()
    {
        struct host final : message_center_owner_i {
            void *query_interface(const guid &id) override
            {
                return find_interface<message_center_owner_i>(this, id);
            }
            void release() override { }
            message_center_i *get_message_center() override { return &messages; }
            message_center_c messages;
        } host;
        keyboard board;
        keydeck_mgr_c manager(SK_MONITOR, {.host = &host});
        manager.add_key(SKF_VEXLOR, &board);
        for (const QByteArray offered : {"false", "true"}) {
            write_file(global_func_c::get_update_path() + "update.ini",
                "[plexa]\nlasted_version=999\nCDN=" + offered);
            host.messages.notify_observers(0, {});
            QCOMPARE(manager.get_active_map()[SKF_VEXLOR], offered == "true");
        }
        QVERIFY(board.has_shown(SKF_VEXLOR, QColor(125, 225, 228)) && board.has_shown(SKF_VEXLOR, black));
    }

    void a_message_ages_and_goes()
    {
        set_clock_speed(1000);
        keyboard board;
        chat program;
        keydeck_mgr_c manager(SK_MONITOR, program.parts());
        manager.add_key(SKF_INSTANT_MSG, &board);
        program.become("message");
        for (const auto &[seconds, color] : {std::pair{0, green}, {5, yellow}, {20, red}, {140, black}}) {
            program.age = seconds * 1000;
            QVERIFY(board.comes_to(SKF_INSTANT_MSG, color));
        }
        program.age = 0;
        program.become("message");
        manager.set_function_value(SKF_INSTANT_MSG, 1, &board);
        QVERIFY(program.has_new_message());
        manager.set_function_value(SKF_INSTANT_MSG, 0, &board);
        QCOMPARE(program.done, QStringList({"start", "clear", "clear"}));
    }

    void a_call_is_answered_declined_and_ended()
    {
        keyboard board;
        chat program;
        keydeck_mgr_c manager(SK_MONITOR, program.parts());
        manager.add_key(SKF_INSTANT_CALL, &board);
        manager.add_key(SKF_INSTANT_MSG, &board);
        QTRY_COMPARE(program.done, QStringList{"start"});
        const auto key = [&](int value) { manager.set_function_value(SKF_INSTANT_CALL, value, &board); };

        program.become("ringing");
        key(0); // it went down before the call came
        QVERIFY(board.has_shown(SKF_INSTANT_CALL, white));
        key(1), key(0);
        QVERIFY(board.comes_to(SKF_INSTANT_CALL, green));
        key(1), key(0);
        QVERIFY(board.comes_to(SKF_INSTANT_CALL, black));

        program.become("ringing");
        key(1);
        program.become("talking"); // answered on the computer
        key(0);
        program.become("ringing");
        key(1);
        QTRY_VERIFY_WITH_TIMEOUT(program.state.isEmpty(), patience);
        key(0);
        QCOMPARE(program.done, QStringList({"start", "accept", "hang up", "hang up"}));

        // The link stays for the other key, and across a change of profile.
        program.done.clear();
        manager.remove_key_from_all(&board);
        manager.add_key(SKF_INSTANT_MSG, &board);
        QCoreApplication::processEvents();
        QCOMPARE(program.done, QStringList());
        manager.remove_key_from_all(&board);
        QTRY_COMPARE(program.done, QStringList{"stop"});
    }

    void stored_groups_are_read_as_they_stand()
    {
        write_file(keydeck_settings_path(),
            "[VolumeUp]\nSpeed=7\n[MuteVol]\nSpeed=2\n[InstantMsg]\nSpeed0=9\n[GPU_USAGE]\nThreshold0="
            "30\nUsage1=true\n"
            "[MouseBattery]\nThreshold0=30\n");
        keydeck_mgr_c manager(SK_MONITOR, {});
        const auto first = [&manager](int id) { return manager.find(id)->settings().levels.first(); };
        QVERIFY(first(SKF_VOLUME_UP) == level_look({.color = Qt::red, .effect = 0, .speed = 7}));
        QCOMPARE(first(SKF_MUTE_VOL).effect, 3);
        QCOMPARE(first(SKF_INSTANT_MSG).speed, 5);
        QCOMPARE(first(SKF_GPU_USAGE).threshold, 0);
        QCOMPARE(first(SKF_MOUSE_BATTERY).threshold, 30);
        QCOMPARE(manager.find(SKF_GPU_USAGE)->settings().reading, 0);
        QVERIFY(manager.find(SKF_GPU_USAGE)->settings().levels[1].is_used);
    }

    void settings_travel_column_by_column()
    {
        const smart_key_row &play = *std::ranges::find(smart_key_rows(), SKF_PLAY_PAUSE, &smart_key_row::id);
        QByteArray wanted, written;
        QDataStream(&wanted, QIODevice::WriteOnly)
            << -1 << QVector{1, 1} << QVector{5, 5} << QVector{255, 255} << QVector{green, red};
        QDataStream out(&written, QIODevice::WriteOnly);
        write_settings(play, play.defaults, out);
        QCOMPARE(written, wanted);

        for (const QByteArray &bad : {wanted.chopped(1), QByteArray(wanted).replace(7, 1, "\1")}) {
            function_settings settings{{{white}, {white}}};
            QDataStream in(bad);
            QVERIFY(!read_settings(play, settings, in));
            QCOMPARE(settings.levels[0].color, white);
        }
    }

    void an_edit_reaches_the_key_and_the_file()
    {
        const auto editing = [](const QColor &color) {
            manager_parts parts;
            parts.run_editor = [color](keydeck_mgr_c &manager) {
                manager.find(SKF_NEXT_TRACK)->edit({{{color}}});
            };
            return parts;
        };
        write_file(keydeck_settings_path(), "[Profile1]\nEffect=2\n");
        {
            keydeck_mgr_c alone(SK_PLEXA, editing(Qt::cyan)); // no monitor has told it the settings
            alone.show_editor();
        }
        QCOMPARE(QSettings(keydeck_settings_path(), QSettings::IniFormat).allKeys().size(), 1);

        keyboard board;
        keydeck_mgr_c monitor(SK_MONITOR, {});
        monitor.add_key(SKF_NEXT_TRACK, &board);
        keydeck_mgr_c plexa(SK_PLEXA, editing(Qt::blue));
        QTRY_VERIFY_WITH_TIMEOUT(plexa.knows_settings(), patience);
        QCOMPARE(plexa.get_function(SKF_PROFILE1)->get_effect(), 2);
        plexa.show_editor();
        QVERIFY(board.comes_to(SKF_NEXT_TRACK, Qt::blue));
        const QSettings file(keydeck_settings_path(), QSettings::IniFormat);
        QCOMPARE(file.value("NextTrack/Color").value<QColor>(), QColor(Qt::blue));
        QCOMPARE(file.value("InstantMsg_/Threshold2").toInt(), 20);
        QCOMPARE(file.childGroups().size(), 22);
    }
};

QTEST_MAIN(smart_keys_test)
#include "smart_keys_test.moc"
