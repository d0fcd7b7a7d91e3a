#include "keys/keyboard_layout.h"
#include "platform/audio.h"
#include "products/keyboards/mini_air_model.h"
#include "simulated/devices/kaldor2_keyboard.h"
#include "simulated/devices/mini_air_keyboard.h"
#include "simulated/programs/chat_program.h"
#include "simulated/programs/studio_program.h"
#include "simulated/system.h"
#include "tests/suite/product_user.h"
#include "tests/utility/key_user.h"

#include <future>

#define WAIT_FOR(condition) QVERIFY2(QTest::qWaitFor([&] { return bool(condition); }, 20000), #condition)

namespace
{
const QColor blue(35, 25, 255), red(244, 0, 0), green(81, 255, 0), yellow(246, 255, 57), pink(197, 11, 220);
constexpr int pink_choice = 13, fully_lit = 1, blinking = 2;

// Of the Max. From the factory F1 to F4 are profiles, F5 tells of updates, F8 goes through the profiles.
enum key : int {
    f2 = 3,
    f5 = 6,
    f7_mute = 8,
    f8 = 9,
    f10 = 11,
    f11 = 12,
    scroll_louder = 15,
    pause_key = 16
};
constexpr int tab = 45; // goes through the profiles on the small ones

struct keyboard {
    explicit keyboard(const char *name)
        : twin(make_simulated<simulated_device>(name))
    {
        twin->plug();
    }

    bool shows(int key, const QColor &wanted) const
    {
        if (const auto *wired = dynamic_cast<const kaldor2_keyboard *>(twin.get()))
            return wired->smart_light(key) == wanted;
        const QColor shown =
            static_cast<const mini_air_keyboard &>(*twin).strip_led(mini_air::keys_of_strip().key(key));
        constexpr int coarse = 5; // the wireless one has few steps of green and blue
        return qAbs(shown.red() - wanted.red()) + qAbs(shown.green() - wanted.green())
            + qAbs(shown.blue() - wanted.blue())
            <= 2 * coarse;
    }

    bool breathes(int key, const QColor &wanted) const // and is half way
    {
        const QColor shown = static_cast<const kaldor2_keyboard &>(*twin).smart_light(key);
        return qAbs(shown.hue() - wanted.hue()) <= 1 && shown.blue() == 0 && shown.value() < 200;
    }

    void move(int key, bool down) // with FN
    {
        twin->press_key(down ? int(key_id::fn) : key, down);
        twin->press_key(down ? key : int(key_id::fn), down);
    }
    void tap(int key)
    {
        move(key, true);
        move(key, false);
    }

    const std::unique_ptr<simulated_device> twin;
};

bool assign(product_user &user, const QMap<int, QString> &functions)
{
    if (!user.is_ready())
        return false;
    key_user hand(user.window);
    hand.until([&] {
        for (QPushButton *tab : user.shown<QPushButton>(user.window))
            if (tab->text() == "KEY ASSIGNMENT" && !tab->isChecked())
                tab->click();
        return hand.picture() && hand.picture()->isVisible();
    });
    for (const auto &[key, function] : functions.toStdMap())
        hand.drag(function, {hand.key(key)}).until([&, text = function] {
            return hand.selected("wd_second") == text;
        });
    return hand.play() && user.apply();
}

void edit(const QString &function, const std::function<void()> &steps)
{
    in_dialog(
        "popup_frame", [] { click("bt_smart_key_manager"); },
        [&](QDialog &editor) {
            auto *list = editor.findChild<QTreeWidget *>();
            QTreeWidgetItem *row = list->findItems(function, Qt::MatchEndsWith | Qt::MatchRecursive).value(0);
            for (const QTreeWidgetItem *wanted : {row->parent(), row}) {
                list->scrollToItem(wanted);
                QTest::mouseClick(
                    list->viewport(), Qt::LeftButton, {}, list->visualItemRect(wanted).center());
            }
            WAIT_FOR(find_shown("btn_reset", &editor));
            steps();
            QVERIFY(editor.isVisible());
        });
}

void choose_color(const QString &button, int number)
{
    click(button);
    find_shown(QString("rb_color_%1").arg(number))->click();
    QApplication::activePopupWidget()->close();
}

void choose_effect(const QString &button, int effect)
{
    QMetaObject::invokeMethod(find_shown(button), "chosen", Q_ARG(int, effect));
}

void type_number(const QString &box, int number)
{
    find_shown<QSpinBox>(box)->selectAll();
    QTest::keyClicks(find_shown<QSpinBox>(box), QString::number(number) + '\r');
}

void in_setup(const std::function<void()> &steps)
{
    in_dialog(
        "app_setup_fm_c", [] { click("btn_link"); }, [&](QDialog &) { steps(); });
}

void connect_with(const QMap<QString, QString> &fields)
{
    for (const auto &[name, text] : fields.toStdMap())
        find_shown<QLineEdit>(name)->setText(text);
    click("btn_connect");
}

QString message_after(const std::function<void()> &cause)
{
    QStringList texts;
    const QWidget *before = QApplication::activeModalWidget();
    QTimer reader;
    QObject::connect(&reader, &QTimer::timeout, [&] {
        if (QWidget *box = QApplication::activeModalWidget(); box != before) {
            for (const QLabel *label : box->findChildren<QLabel *>())
                texts += label->text();
            box->close();
        }
    });
    reader.start(1);
    cause();
    (void)QTest::qWaitFor([&] { return !texts.isEmpty(); }, patience);
    return texts.join(' ');
}

void write_file(const QString &path, const QByteArray &content)
{
    QVERIFY(QFileInfo(path).dir().mkpath(".") && save_file(path, content));
}

void load_graphics_card(int percent)
{
    const QString card = qEnvironmentVariable("UMOCKDEV_DIR") + "/sys/class/drm/card0/device/";
    write_file(card + "vendor", "0x1002");
    write_file(card + "gpu_busy_percent", QByteArray::number(percent));
}

class busy_processor // by more than one per cent
{
    std::atomic<bool> m_is_over = false;
    std::vector<std::future<void>> m_workers;

public:
    busy_processor()
    {
        for (int core = 0; core < QThread::idealThreadCount(); core += 8)
            m_workers.push_back(std::async(std::launch::async, [this] {
                while (!m_is_over)
                    ;
            }));
    }
    ~busy_processor() { m_is_over = true; }
};

QString stored(const char *key)
{
    return settings_file(global_func_c::get_setting_path() + "KeydeckSettings.ini")
        .plain_value(key)
        .toString();
}
} // namespace

// What a user does with smart keys in the window and on the desktop, judged by the keyboards' LEDs.
class smart_key_stories_test : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase()
    {
        prepare_suite();
        simulated_system::instance();
    }

    void a_key_follows_its_load_and_its_settings_and_keeps_them()
    {
        load_graphics_card(60);
        keyboard max("kaldor2_max");
        std::optional<product_user> user(*max.twin);
        QVERIFY(assign(*user, {{pause_key, "GPU LOAD"}, {f10, "MEMORY"}, {f11, "CPU LOAD"}}));
        WAIT_FOR(max.shows(pause_key, yellow));
        load_graphics_card(86);
        WAIT_FOR(max.shows(pause_key, red));

        edit("GPU LOAD", [&] {
            type_number("sb_high_value", 90);
            WAIT_FOR(max.shows(pause_key, yellow));
            choose_color("btn_mid_color", pink_choice);
            WAIT_FOR(max.shows(pause_key, pink));
            choose_effect("btn_mid_effect", blinking);
            QTest::keyClick(find_shown<QWidget>("wg_mid_speed_slider"), Qt::Key_Left);
        });
        edit("MEMORY", [&] {
            click("cb_high");
            choose_color("btn_low_color", pink_choice);
            choose_color("btn_mid_color", pink_choice);
        });
        WAIT_FOR(max.shows(f10, pink));
        edit("CPU LOAD", [&] {
            type_number("sb_mid_value", 1);
            choose_color("btn_mid_color", pink_choice);
            choose_color("btn_high_color", pink_choice);
            const busy_processor work;
            WAIT_FOR(max.shows(f11, pink));
        });

        user.emplace(*max.twin);
        QVERIFY(user->is_ready());
        for (const QColor &step : {pink, QColor(Qt::black), pink})
            WAIT_FOR(max.shows(pause_key, step));
        WAIT_FOR(max.shows(f10, pink));
        QCOMPARE(stored("GPU_USAGE/Speed1"), "4");
        edit("GPU LOAD", [] { click("btn_reset", QApplication::activeModalWidget()); });
        WAIT_FOR(max.shows(pause_key, red));
    }

    void keys_follow_profiles_sound_batteries_and_updates()
    {
        keyboard max("kaldor2_max");
        product_user user(*max.twin, 10);
        QVERIFY(user.is_ready());
        write_file(global_func_c::get_update_path() + "update.ini", "[plexa]\nlasted_version=999\nCDN=true");
        QVERIFY(
            assign(user, {{pause_key, "MOUSE BATTERY"}, {f10, "MUTE MICROPHONE"}, {f11, "PLAY / PAUSE"}}));
        WAIT_FOR(max.shows(f5, QColor(125, 225, 228)));
        QFile::remove(global_func_c::get_update_path() + "update.ini");

        audio_control desktop;
        WAIT_FOR(desktop.has_device(audio_end::speaker));
        edit("MUTE SOUND", [] { choose_effect("btn_effect", fully_lit); });
        for (const bool is_muted : {true, false}) {
            desktop.set_muted(audio_end::speaker, is_muted);
            WAIT_FOR(max.shows(f7_mute, red) == is_muted);
        }
        QCOMPARE(QProcess::execute("pactl", {"load-module", "module-null-source"}), 0);
        WAIT_FOR(desktop.has_device(audio_end::microphone));
        max.tap(f10);
        WAIT_FOR(desktop.is_muted(audio_end::microphone) && max.breathes(f10, red));
        max.tap(f10);
        WAIT_FOR(!desktop.is_muted(audio_end::microphone));
        QVERIFY(max.shows(f11, green));
        int turns = 0; // each shows for a moment only
        QTimer knob;
        connect(
            &knob, &QTimer::timeout, [&] { desktop.set_level(audio_end::speaker, ++turns % 2 ? 0.6 : 0.2); });
        knob.start(35);
        WAIT_FOR(
            max.shows(scroll_louder, QColor(153, 153, 153)) || max.shows(scroll_louder, QColor(51, 51, 51)));
        knob.stop();

        const auto mouse = make_simulated<wireless_twin>("zinth_receiver");
        const auto mouse_on_cable = make_simulated<wireless_twin>("zinth");
        mouse->plug();
        WAIT_FOR(max.shows(pause_key, green));
        mouse->set_control("Battery", 30);
        WAIT_FOR(max.shows(pause_key, red));
        mouse->set_control("Cable", 1);
        WAIT_FOR(max.breathes(pause_key, green));
        mouse->set_control("Cable", 0);
        WAIT_FOR(max.shows(pause_key, red));
        mouse->unplug();
        WAIT_FOR(!max.shows(pause_key, red));

        keyboard mini("kaldor2_mini"), air("kaldor2_mini_air");
        WAIT_FOR(max.shows(f8, blue) && mini.shows(tab, blue) && air.shows(tab, blue));
        max.tap(f2);
        air.tap(tab);
        air.tap(tab);
        WAIT_FOR(max.shows(f8, red) && max.shows(f2, red) && mini.shows(tab, blue) && air.shows(tab, green));
    }

    void the_chat_is_linked_once_and_its_keys_show_and_act()
    {
        constexpr int message = f10, call = f11, slow = 2; // a tap must not last as long as a long press
        std::optional<chat_program> chat(std::in_place);
        keyboard max("kaldor2_max");
        std::optional<product_user> user(std::in_place, *max.twin, slow);
        QVERIFY(assign(*user, {{message, "MESSAGE"}, {call, "CALL"}}));
        edit("MESSAGE", [&] {
            in_setup([&] {
                click("btn_next");
                connect_with({{"edit_app_id", chat->client_id}, {"edit_app_secret", chat->client_secret}});
                WAIT_FOR(chat->asks_for_consent());
                chat->press("Consent", true);
                WAIT_FOR(find_shown("btn_save"));
                click("btn_save");
            });
            QCOMPARE(find_shown("btn_link")->text(), "[linked]");
            choose_color("btn_new_color", pink_choice);
            type_number("sb_old_value", 99);
            type_number("sb_recent_value", 98);
        });
        WAIT_FOR(!stored("Discord/APP_Secret").isEmpty());

        user.reset();
        chat.reset();
        user.emplace(*max.twin, slow);
        QVERIFY(user->is_ready());
        chat.emplace();
        WAIT_FOR(chat->is_followed());
        QCOMPARE(chat->consents, 0);
        chat->press("Message", true);
        WAIT_FOR(max.shows(message, pink));
        edit("MESSAGE", [] { type_number("sb_recent_value", 3); });
        WAIT_FOR(max.shows(message, yellow));
        max.tap(message);
        WAIT_FOR(!max.shows(message, yellow));

        chat->press("Call", true);
        for (const QColor step : {Qt::white, Qt::black})
            WAIT_FOR(max.shows(call, step));
        max.tap(call);
        WAIT_FOR(chat->channels == QStringList({"77"}) && max.shows(call, green));
        max.tap(call);
        WAIT_FOR(chat->channels == QStringList({"77", ""}));
        chat->press("Call", true);
        WAIT_FOR(max.shows(call, Qt::white));
        max.move(call, true);
        WAIT_FOR(chat->channels == QStringList({"77", "", "77", ""}));
        max.move(call, false);

        edit("CALL", [] { in_setup([] { click("btn_disconnect"); }); });
        WAIT_FOR(stored("Discord/APP_Secret").isEmpty());
        WAIT_FOR(!QFile::exists(global_func_c::get_setting_path() + "discordOauth.json"));
    }

    void a_press_starts_the_stream_data()
    {
        QTest::addColumn<int>("key");
        QTest::newRow("kaldor2_mini") << 31;
        QTest::newRow("kaldor2_mini_air") << 92;
    }

    void a_press_starts_the_stream()
    {
        QFETCH(int, key);
        const QColor violet(157, 20, 255);
        studio_program studio(0);
        keyboard board(QTest::currentDataTag());
        product_user user(*board.twin, 4);
        QVERIFY(assign(user, {{key, "STREAM STATE"}}));
        edit("STREAM STATE", [&] {
            choose_effect("btn_play_effect", fully_lit);
            in_setup([&] {
                click("btn_next");
                QVERIFY(message_after([&] {
                    connect_with({{"edit_ip", "127.0.0.1"}, {"edit_port", QString::number(studio.port())},
                        {"edit_pw", "wrong"}});
                }).contains("Please check address, port and password."));
                connect_with({{"edit_pw", studio.password}});
                WAIT_FOR(find_shown("btn_save"));
                click("btn_save");
            });
        });
        board.tap(key);
        WAIT_FOR(studio.is_streaming() && board.shows(key, violet));
        studio.set_control({}, false);
        WAIT_FOR(!board.shows(key, violet));

        WAIT_FOR(!stored("OBS/SERVER_PASSWORD").isEmpty());
        edit("STREAM STATE", [] { in_setup([] { click("btn_disconnect"); }); });
        WAIT_FOR(stored("OBS/SERVER_PASSWORD").isEmpty() && !studio.is_controlled());
    }
};

QTEST_MAIN(smart_key_stories_test)
#include "smart_key_stories_test.moc"
