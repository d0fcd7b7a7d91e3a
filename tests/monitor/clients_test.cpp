#include "contracts/common_data_set.h"
#include "foundation/input_settings.h"
#include "foundation/system_helpers.h"
#include "persistence/macro_files.h"
#include "persistence/settings.h"
#include "simulated/system.h"
#include "tests/monitor/running_monitor.h"

#include <QSettings>

using namespace product;

// The other programs that the monitor works with, besides the pages of a product.
class clients_test : public QObject
{
    Q_OBJECT

    static QByteArray shared_settings(const common_data_t &desktop, const QVector<macro_group_t> &macros)
    {
        QVector<timer_data_t> timers(1);
        timers[0].id = 5;
        return write_all(desktop.mouse, timers, desktop.keyboard, macros);
    }

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance(); // before the first monitor, which then shares it
    }

    void shared_settings_are_kept_and_damaged_ones_refused()
    {
        macro_record_t macro;
        macro.set_name("Jump");
        common_data_t desktop;
        desktop.mouse.vertical_scroll = 9;
        desktop.mouse.horizontal_tilt = 2;
        const QByteArray wanted = shared_settings(desktop, {{"Games", {macro}}});
        {
            running_monitor monitor;
            gui_client gui;
            QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
            QVERIFY(gui.apply(IPC_GUI, wanted));
            QVERIFY(gui.apply(IPC_GUI, wanted.left(wanted.size() / 2))); // unlocks all the same
            QVERIFY(gui.apply(IPC_GUI, QByteArray()));
            QVERIFY(gui.apply(halm_black, QByteArray(100, 0))); // which has just left
        }
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
        common_data_t read;
        QVector<timer_data_t> timers;
        QVector<macro_group_t> macros;
        QVERIFY(read_all(gui.states[IPC_GUI], read.mouse, timers, read.keyboard, macros));
        QCOMPARE(int(read.mouse.vertical_scroll), 9);
        QCOMPARE(int(read.mouse.horizontal_tilt), 2);
        QCOMPARE(timers.size(), 1);
        QCOMPARE(timers[0].id, 5);
        QCOMPARE(macros, QVector<macro_group_t>({{"Games", {macro}}}));
    }

    void an_old_copy_of_the_macros_deletes_no_new_ones()
    {
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
        common_data_set old = *read_common_data(gui.states.take(IPC_GUI));
        QVERIFY(save_user_macros(old.macros, old.macros + QVector<macro_group_t>{{"New", {}}}));
        gui.monitor.send(IPC_GUI, CSC_UPDATE_MACRO_LIST);
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);

        old.desktop.mouse.vertical_scroll = 7;
        QVERIFY(gui.apply(IPC_GUI, write_common_data(old)));
        const common_data_set now = *read_common_data(gui.states[IPC_GUI]);
        QCOMPARE(int(now.desktop.mouse.vertical_scroll), 7);
        QCOMPARE(now.macros.value(old.macros.size()).name, QString("New"));
        QCOMPARE(read_user_macros({}), now.macros);
    }

    void the_window_shows_the_settings_that_the_desktop_has_now()
    {
        running_monitor monitor;
        // The desktop may be slower or faster than the steps of the window go.
        constexpr double a_page = 4294967295;
        for (const auto &[delay, double_click, step, scrolled, lines] :
            {std::tuple(0, 1000, 1, 5.0, 5), {3, 100, 12, a_page, 0}}) {
            set_keyboard_param(KP_DELAY, delay);
            set_mouse_param(MP_DOUBLE_CLICK, double_click);
            set_mouse_param(MP_WHEEL_LINES, scrolled);
            gui_client gui;
            QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
            common_data_t read;
            QVector<timer_data_t> timers;
            record_reader in(gui.states[IPC_GUI]);
            get(in, read.mouse);
            get(in, timers);
            get(in, read.keyboard);
            QCOMPARE(int(read.keyboard.repeat_delay), delay);
            QCOMPARE(int(read.mouse.double_click), step);
            QCOMPARE(bool(read.mouse.scroll_by_page), scrolled == a_page);
            QCOMPARE(int(read.mouse.vertical_scroll), lines);
        }
    }

    void a_window_that_crashes_leaves_the_keyboard_as_it_was()
    {
        running_monitor monitor;
        set_keyboard_param(KP_DELAY, 1);
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.states.contains(IPC_GUI), 20000);
        try_input_setting(input_setting::repeat_delay, 0);
        QCOMPARE(get_keyboard_param(KP_DELAY), 3.0);
        gui.monitor.close();
        QTRY_COMPARE_WITH_TIMEOUT(get_keyboard_param(KP_DELAY), 1.0, 20000);
    }

    void the_last_program_of_a_kind_is_the_one_that_is_served()
    {
        running_monitor monitor;
        gui_client first;
        QTRY_VERIFY_WITH_TIMEOUT(first.states.contains(IPC_GUI), 20000);
        gui_client second;
        QTRY_VERIFY(second.states.contains(IPC_GUI));
        first.monitor.close();
        const int heard = first.records.size();
        QTest::qWait(50);
        QVERIFY(second.apply(IPC_GUI, QByteArray()));
        QCOMPARE(first.records.size(), heard);
    }

    void the_updater_follows_the_language()
    {
        running_monitor monitor;
        gui_client gui;
        record_channel updater("vexlor_monitor");
        QVector<QByteArray> heard;
        connect(&updater, &record_channel::received, this,
            [&](const ipc_message &message) { heard.append(message.bytes); });
        QTRY_VERIFY_WITH_TIMEOUT(updater.is_connected() && gui.monitor.is_connected(), 20000);
        updater.send(IPC_FIRMWARE, FUC_SOCKET_CONNECTED);
        QVERIFY(QTest::qWaitFor(
            [&] { // the updater's record may still be on its way
                gui.monitor.send(IPC_GUI, CSC_CHANGE_LANGUAGE, {}, write_all(qint32(4)));
                QTest::qWait(20);
                return !heard.isEmpty();
            },
            20000));
        QCOMPARE(heard[0], write_all(qint32(MSF_CHANGE_LANGUANGE), qint32(4)));
    }

    void the_successor_takes_a_mouse_and_gives_it_back_data()
    {
        QTest::addColumn<bool>("is_served");
        QTest::newRow("in use") << true;
        QTest::newRow("just plugged in") << false;
    }
    void the_successor_takes_a_mouse_and_gives_it_back()
    {
        QFETCH(bool, is_served);
        const auto mouse = make_mouse("vizor");
        mouse->plug();
        const auto product = qint16(global_func_c::get_pid(vask_nuvo_vizor));
        share_memory_pool_c pool;
        QVector<QByteArray> heard;
        const auto ask = [&](quint32 command) {
            record_channel successor("PlexaMonitor");
            connect(&successor, &record_channel::received, this, [&](const ipc_message &message) {
                heard.append(read_share_memory(message.record().text()));
            });
            (void)QTest::qWaitFor([&] { return successor.is_connected(); }, 20000);
            successor.send(0, command, pool.share("TEST", write_all(QVector<qint16>{product})));
            const int before = heard.size();
            (void)QTest::qWaitFor([&] { return heard.size() > before; }, 20000);
        };
        const auto is_listed = [&] {
            QSettings list(global_func_c::get_setting_path() + "Plexa_II.ini", QSettings::IniFormat);
            return list.value("General/" + QString::number(quint16(product), 16)).toInt() == 1;
        };
        {
            running_monitor monitor(is_served ? 10 : 1);
            gui_client gui;
            QVERIFY(!is_served || gui.wait_for_product(vask_nuvo_vizor));
            ask(7);
            QTRY_VERIFY_WITH_TIMEOUT(gui.connected.isEmpty(), 20000);
            QCOMPARE(heard.last(), write_all(qint16(7), QVector<qint16>{product}));
            QVERIFY(is_listed());
        }
        running_monitor monitor;
        gui_client gui;
        QTRY_VERIFY_WITH_TIMEOUT(gui.monitor.is_connected(), 20000);
        QTest::qWait(500);
        QVERIFY(gui.connected.isEmpty());
        ask(8);
        QCOMPARE(heard.last(), write_all(qint16(8), QVector<qint16>{product}));
        QVERIFY(gui.wait_for_product(vask_nuvo_vizor));
        QVERIFY(!is_listed());
    }
};

QTEST_MAIN(clients_test)
#include "clients_test.moc"
