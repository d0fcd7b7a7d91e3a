#include "contracts/common_data.h"
#include "foundation/ui_text.h"
#include "persistence/macro_files.h"
#include "persistence/settings.h"
#include "simulated/devices/pelto_keyboard.h"
#include "tests/kit/menu_rows.h"
#include "tests/kit/real_pointer.h"
#include "tests/monitor/played_partner.h"
#include "tests/program/key_desk.h"

// Functions that reach beyond the device, from the drop to their effect.
class key_functions_test : public QObject
{
    Q_OBJECT

    static constexpr int f1 = 2, f2 = 3, f3 = 4, q = 46, w = 47, p = 55, caps_lock = 67;

    QTemporaryDir m_programs;

    QByteArray opened() const
    {
        QFile list(m_programs.filePath("opened"));
        return list.open(QFile::ReadOnly) ? list.readAll() : QByteArray();
    }

    static bool is_recording() { return !key_user::dialog()->findChild<QWidget *>("btn_ok")->isEnabled(); }

    // The partner program tells of an Ostra.
    static bool announce_mouse(partner &other)
    {
        const parl_device_info_t mouse = {
            0xF0A1, quint16(global_func_c::get_pid(product::ostra)), u"Far", {400, 800, 1600, 3200, 6400}};
        const QByteArray list(reinterpret_cast<const char *>(&mouse), sizeof mouse);
        return QTest::qWaitFor([&] { return other.monitor.is_peer_present(); }, 20000)
            && other.monitor.send({notices, 6, 1}) && other.monitor.send({records, 0, list_of_devices, list});
    }

    static bool has_got(const partner &other, quint8 function)
    {
        return std::ranges::any_of(other.records_got, [=](const link_message &message) {
            parl_key_record_s key;
            return message.data.size() == sizeof key && memcpy(&key, message.data.constData(), sizeof key)
                && key.function == function
                && int(key.target_product_id) == global_func_c::get_pid(product::ostra);
        });
    }

private slots:
    void initTestCase()
    {
        prepare_suite();
        const QString opener = m_programs.filePath("xdg-open");
        save_file(opener, "#!/bin/sh\necho \"$1\" >>'" + m_programs.filePath("opened").toUtf8() + "'\n");
        QFile::setPermissions(opener, QFile::ReadOwner | QFile::ExeOwner);
        qputenv("PATH", m_programs.path().toLocal8Bit() + ':' + qgetenv("PATH"));
    }

    void keys_open_things_play_a_recording_and_reach_a_partner()
    {
        key_desk<table_keyboard> desk("vambo");
        key_user &user = desk.user;
        partner other;
        QVERIFY(desk.open_keys() && announce_mouse(other));

        choose(user.drag("OPEN FOLDER", {user.key(f1)}), m_programs.path());
        desk.until_selected("wd_primary", get_ui_text(299) + QDir(m_programs.path()).dirName());
        user.drag("OPEN WEBSITE", {user.key(f2)}).fill("edit_web", "http://example.org/").confirm();
        const QString aim = get_ui_text(155) + " Far DPI 1600";
        user.drag(aim, {user.key(f3)});
        desk.until_selected("wd_primary", aim).drag("RECORD A MACRO", {user.key(q)});
        // The real click below needs the dialog on the screen, in its place.
        user.until([] { return key_user::dialog() && key_user::dialog()->isActiveWindow(); });
        user.press("btn_record").until(is_recording);
        user.in_dialog<QWidget>("btn_record", [](QWidget &stop) { // a real click comes behind the real keys
            tap_key(quint8(0x0B));
            QVERIFY(point_at(stop));
            send_button(mouse_button::left, true);
            send_button(mouse_button::left, false);
        });
        user.until([] { return !is_recording(); }).confirm();
        desk.until_selected("wd_second", "My Macro 001");
        QVERIFY(user.play());

        desk.device->clear_log();
        QVERIFY(desk.apply().play());
        QTRY_VERIFY_WITH_TIMEOUT(!desk.device->written(14).isEmpty(), 20000); // the macro
        QVERIFY(desk.is_page_open());
        desk.tap(f1);
        QTRY_COMPARE_WITH_TIMEOUT(opened(), "file://" + m_programs.path().toUtf8() + '\n', 20000);
        desk.tap(f2);
        QTRY_VERIFY_WITH_TIMEOUT(opened().endsWith("http://example.org/\n"), 20000);
        desk.tap(f3);
        QTRY_VERIFY_WITH_TIMEOUT(has_got(other, 0xF9), 20000);
        desk.device->press_key(caps_lock, true);
        desk.tap(q);
        desk.device->press_key(caps_lock, false);
        QTRY_COMPARE(desk.device->typed().sent().join(' '), "+0B -0B");

        // The box of the settings page keeps the partner of Caps Lock, also for when it is away.
        const auto caps_lock_box = [&] {
            desk.show_tab("SETTINGS");
            return desk.window.findChild<QWidget *>("caps_lock_ctrl_funcs_fm_c")
                ->findChild<QAbstractButton *>("btn_drop_down");
        };
        const QString shift = get_ui_text(164) + " Far";
        caps_lock_box()->click();
        for (const QString &text : {get_ui_text(650), QString("Vexlor Parl: Far"), shift}) {
            QTRY_VERIFY(find_row(text));
            QCursor::setPos(find_row(text)->mapToGlobal(find_row(text)->rect().center()));
        }
        QTest::mouseClick(find_row(shift), Qt::LeftButton);
        QTRY_COMPARE(caps_lock_box()->text(), shift);
        QVERIFY(desk.apply().play());
        QTRY_COMPARE_WITH_TIMEOUT(desk.device->table(10).at(3), '\xF5', 20000);
        QVERIFY(desk.is_page_open());
        desk.tap(caps_lock);
        QTRY_VERIFY_WITH_TIMEOUT(has_got(other, 0xF5), 20000);
        other.monitor.send({records, 0, list_of_devices, {}});
        QVERIFY(desk.open_keys());
        QCOMPARE(caps_lock_box()->text(), shift);
    }

    void a_pelto_takes_functions_but_no_macro_that_is_too_long()
    {
        key_desk<pelto_keyboard> desk("pelto");
        key_user &user = desk.user;
        QVERIFY(desk.open_keys());
        macro_record_t macro;
        macro.set_name("Essay");
        macro.keys.fill({4, macro_key_info_t::press}, 63);
        QVERIFY(save_macro_dat(m_programs.filePath("macros.dat"), {{"Long ones", {macro}}}));
        choose(user.click(user.widget("CKey_Assignment", "bt_preset_collection")),
            m_programs.filePath("macros.dat"));

        user.drag("Essay", {user.key(q)}).drag("HOTKEY", {user.key(p)});
        user.press("cb_ctrl").type(62, "edit_key", "F5").confirm().click(user.key(w));
        desk.until_selected("wd_second", "W").click(user.widget("CSelect_Key", "bt_second_del"));
        desk.until_selected("wd_second", "NONE");
        desk.device->clear_log();
        QVERIFY(desk.apply().play() && user.item("Essay")->isDisabled() && !user.is_used("Essay"));
        QTRY_VERIFY_WITH_TIMEOUT(!desk.device->written(0).isEmpty(), 20000);
        QVERIFY(desk.is_page_open());
        for (const int key : {q, w, p})
            desk.tap(key);
        QCOMPARE(desk.device->typed().sent().join(' '), "+14 -14 +E0 +3E -3E -E0");

        // An imported group can go from the list again. Its macros stay.
        QTreeWidget *list = user.item("Long ones")->treeWidget();
        const QPoint row = list->visualItemRect(user.item("Long ones")).center();
        QContextMenuEvent right_click(QContextMenuEvent::Mouse, row, list->viewport()->mapToGlobal(row));
        QApplication::sendEvent(list->viewport(), &right_click);
        QTRY_VERIFY(QApplication::activePopupWidget());
        QTest::mouseClick(QApplication::activePopupWidget(), Qt::LeftButton);
        QTRY_VERIFY(!user.item("Long ones"));
        const auto &macros = *desk.center.get_common_data_mgr()->macro_groups();
        QVERIFY(std::ranges::count(macros, "Long ones", &macro_group_t::name) == 1);
    }
};

QTEST_MAIN(key_functions_test)
#include "key_functions_test.moc"
