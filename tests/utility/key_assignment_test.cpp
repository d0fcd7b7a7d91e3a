#include "contracts/function_controls.h"
#include "contracts/key_assignment.h"
#include "control_center.h"
#include "foundation/product_registry.h"
#include "key_user.h"
#include "keys/keyboard_layout.h"
#include "platform/keys.h"
#include "product_stub.h"
#include "utility/key_assignment/key_components.h"
#include "utility/key_assignment/key_rules.h"

namespace
{
constexpr int f1 = 2, a = 68, knob = key_id::volume_knob;

// A keyboard of the first generation, as a product's module would hold it.
struct byte_keyboard final : key_assignment_host_i, key_data_provider_i {
    void *query_interface(const guid &id) override { return find_interface<key_data_provider_i>(this, id); }
    void release() override { }
    product_kernel_i *product_kernel() override { return &product; }
    interface_i *provider_root() override { return static_cast<key_data_provider_i *>(this); }

    hotkey_data_t *get_key_function(quint8 layer, quint16 key, bool defaults) override
    {
        return defaults ? &factory : &records[{layer, key}];
    }
    void set_key_function(quint8 layer, quint16 key, quint8 code) override
    {
        records[{layer, key}].code = code;
    }
    quint8 function_slot(quint8 layer, quint16 key) override { return quint8(100 * layer + key % 10); }
    key_sections_t key_lists() override
    {
        return {{0, {f1, knob}}, {4, {a, key_id::caps_lock, 999}}, {5, {3}}};
    }
    QVector<quint16> section_keys(quint8 section) override { return key_lists()[section]; }
    quint16 key_at(int) override { return no_key; }
    int key_count() override { return 0; }
    void set_remap(quint16, quint8 usage) override { remapped = usage; }
    quint8 remap_target(quint16) override { return remapped; }
    QString remap_name(quint16) override { return QString::number(remapped); }
    quint8 default_usage(quint16) override { return 4; }
    const void *macro_record(quint8, quint16) override { return nullptr; }
    QString macro_name(quint8, quint16) override { return "Jump"; }
    void clear_macro(quint8 layer, quint16 key) override { records[{layer, key}] = {0, 0xCC}; }
    void set_macro(quint8, quint16, quint8, quint8) override { }
    void report_assignments() override { control->mark_function_code(208); }
    bool layer_flag(quint16) override { return true; }
    bool is_thumb_key(quint16) override { return false; }
    int thumb_index(quint16) override { return -1; }
    bool is_remap_key(quint16 key) override { return key == a; }
    bool has_second_function(quint16) override { return true; }
    QString function_path(quint8, quint8 slot) override { return paths[slot]; }
    void set_function_path(quint8, quint8 slot, const QString &path) override { paths[slot] = path; }
    const qint32 *timer_ref(quint8) override { return &unknown_timer; }
    void set_timer_ref(quint8, quint8, const qint32 *) override { }
    parl_key_info_t *parl_key_info(quint8 slot) override { return &partners[slot]; }
    void set_parl_key_info(quint8, quint8 slot, const parl_key_info_t *info) override
    {
        partners[slot] = *info;
    }
    void parl_key_infos_changed() override { ++partner_changes; }
    void drag_enter(quint8, quint8 code, quint16, QDragEnterEvent *event) override
    {
        event->setAccepted(quint8(event->mimeData()->data("assign_func").at(0)) == code && code != 210);
    }
    void select_key(quint16 key) override { control->set_function_code_unavailable(210, key == f1); }
    const quint8 *caps_fn_functions(bool) override { return special_keys; }
    bool is_caps_lock_key(quint16 key) override { return key == key_id::caps_lock; }
    bool is_fn_key(quint16) override { return false; }

    product_stub product{product::kaldor_orva};
    key_assignment_ctrl_funcs_i *control = nullptr;
    QMap<QPair<int, int>, hotkey_data_t> records;
    hotkey_data_t factory{204};
    quint8 remapped = 4;
    QMap<int, QString> paths;
    QMap<int, parl_key_info_t> partners;
    int partner_changes = 0;
    const qint32 unknown_timer = 5;
    const quint8 special_keys[5] = {0, 0, 0, 255, 241};
};

struct shown_page {
    shown_page()
    {
        for (const auto &table : {kit_components(), key_assignment_components()})
            for (const component_row &row : table)
                center.registry().register_factory(row.factory, row.id);
        center.partners = &partners;
        control = create_component<ctrl_funcs_i>(component::key_assignment_control);
        keyboard.control = query<key_assignment_ctrl_funcs_i>(control.get());
        keyboard.control->set_host(&keyboard);
        keyboard.control->set_groups("\x08\x05");
        keyboard.control->set_group_functions({{8, "\xD0\xD1\xD2\x7F\xB8\xE3\xF4"}});
        query<key_assignment_drawing_i>(control.get())
            ->set_drawn_layout(keyboard_layout({.has_knobs = true}, keyboard_standard::ansi));
        window.resize(1100, 640);
        control->create_panel(&window);
        window.show();
        QVERIFY(QTest::qWaitForWindowActive(&window));
    }

    quint8 code(int layer, int key) const { return keyboard.records[{layer, key}].code; }

    control_center center;
    partner_list partners{{{0xF0A1, 0x2C30, u"EMP", {400, 800, 1600, 3200, 6400}}}};
    byte_keyboard keyboard;
    QWidget window;
    component_ptr<ctrl_funcs_i> control;
    key_user user{window};
};
} // namespace

class key_assignment_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void drops_reach_the_product_in_its_own_bytes()
    {
        shown_page page;
        key_user &user = page.user;
        user.drag("MUTE", {user.key(f1)}).drag("VOLUME", {user.key(f1)}).drag("VOLUME", {user.key(knob)});
        user.drag("SUPER", {user.key(a)});
        user.drag("OPEN WEBSITE", {user.key(a)}).fill("edit_web", "example.org/a").confirm();
        QVERIFY(user.until([&] { return user.selected("wd_second") == "Website: example.org/a"; }).play());
        QVERIFY(page.window.findChild<QWidget *>("lb_flip_shift")->isVisible());
        QCOMPARE(page.code(1, f1), 0);
        QCOMPARE(page.code(1, knob), 127);
        QCOMPARE(page.keyboard.remapped, 227);
        QCOMPARE(page.code(2, a), 244);
        QCOMPARE(page.keyboard.paths[208], "example.org/a");
    }

    void a_function_is_assigned_with_the_keys_alone()
    {
        shown_page page;
        const auto press = [&](std::initializer_list<Qt::Key> keys) {
            for (const Qt::Key key : keys)
                QTest::keyClick(page.window.focusWidget(), key);
        };
        page.window.findChild<QLineEdit *>("ed_search")->setFocus();
        press({Qt::Key_Tab});
        const auto *list = qobject_cast<QTreeWidget *>(page.window.focusWidget());
        QVERIFY(list);
        for (int row = 0; row < 40 && list->currentItem()->text(0) != "VOLUME UP"; ++row)
            press({Qt::Key_Right, Qt::Key_Down}); // opens a group, and into it
        press({Qt::Key_Return, Qt::Key_Space}); // no key is selected
        for (const char *view : {"bt_list_view", "bt_keyboard_view"}) {
            page.window.findChild<QAbstractButton *>(view)->click();
            press({Qt::Key_Return});
        }

        press({Qt::Key_Tab, Qt::Key_Right, Qt::Key_Right}); // past Esc
        QCOMPARE(page.user.picture()->selected_keys(), QVector<int>{f1});
        press({Qt::Key_Backtab, Qt::Key_Return});
        QTRY_COMPARE(page.user.selected("wd_primary"), "VOLUME UP");
        QVERIFY(list->hasFocus() && list->currentItem()->text(0) == "VOLUME UP");
        QVERIFY(!page.code(1, a) && !page.code(2, f1));
    }

    void a_partner_function_takes_the_whole_key_and_follows_its_partner()
    {
        shown_page page;
        key_user &user = page.user;
        page.keyboard.records[{2, f1}].code = 204;
        user.click(user.key(f1)).drag("Lock-Aim EMP DPI 1600", {user.widget("CSelect_Key", "wd_second")});
        QVERIFY(user.until([&] { return page.code(1, f1) == 249; }).play());
        QCOMPARE(page.code(2, f1), 0);
        const QByteArray record(reinterpret_cast<char *>(&page.keyboard.partners[102]), 75);
        QCOMPARE(record.left(13).toHex(), "a1f0302cf945004d0050000000");
        QCOMPARE(record.mid(45, 8).toHex(), "9001000020030000");

        page.partners.devices[0].dpi_levels[2] = 1700;
        page.keyboard.control->reload_functions();
        QCOMPARE(user.selected("wd_primary"), "Lock-Aim EMP DPI 1700");
        QVERIFY(user.is_used("Lock-Aim EMP DPI 1700") && !user.is_used("Lock-Aim EMP DPI 800"));
        QCOMPARE(page.keyboard.partner_changes, 1);
    }

    void a_drop_from_another_program_is_refused()
    {
        shown_page page;
        QMimeData foreign;
        foreign.setData("assign_func", QByteArray::fromHex("d000000000"));
        kb_layout_c *view = page.user.picture();
        const QPoint point = view->mapFromGlobal(*page.user.key(f1)());
        QDragEnterEvent enter(point, Qt::MoveAction, &foreign, Qt::LeftButton, {});
        QDropEvent drop(point, Qt::MoveAction, &foreign, Qt::LeftButton, {});
        QApplication::sendEvent(view, &enter);
        QApplication::sendEvent(view, &drop);
        QVERIFY(!drop.isAccepted());
    }

    void marks_search_trash_and_default()
    {
        shown_page page;
        key_user &user = page.user;
        page.keyboard.records[{1, f1}].code = 190;
        page.keyboard.records[{2, f1}].code = 188;
        page.keyboard.records[{2, a}].code = 209;
        page.keyboard.control->refresh_page();
        QVERIFY(user.is_used("VOLUME UP") && user.is_used("VOLUME DOWN") && !user.is_used("MUTE"));
        QVERIFY(user.click(user.entry("VOLUME DOWN"))
                    .until([&] { return user.picture()->key(a)->is_marked; })
                    .play());
        QVERIFY(!user.picture()->key(f1)->is_marked);
        QTreeWidget *list = user.item("MUTE")->treeWidget();
        list->setMaximumHeight(150);
        QTRY_VERIFY(list->verticalScrollBar()->maximum() > 0);
        for (const int way : {-1, 1}) { // the rows move under the pointer
            const QPoint pointer = QCursor::pos();
            QWheelEvent turn(
                list->viewport()->mapFromGlobal(pointer), pointer, {}, {0, 120 * way}, {}, {}, {}, false);
            QApplication::sendEvent(list->viewport(), &turn);
            QCOMPARE(user.picture()->key(a)->is_marked, way > 0);
        }
        list->setMaximumHeight(QWIDGETSIZE_MAX);

        page.window.findChild<QLineEdit *>("ed_search")->setText("vol");
        page.keyboard.control->reload_functions();
        QVERIFY(user.item("MUTE")->isHidden() && user.item("OTHER DEVICES")->isHidden());
        QVERIFY(!user.item("VOLUME UP")->isHidden() && !user.item("RECORD A MACRO")->isHidden());

        user.picture()->set_key_selected(f1, true);
        QVERIFY(user.item("MUTE")->isDisabled() && user.item("RECORD A MACRO")->isDisabled());
        QVERIFY(user.item("VOLUME")->isDisabled() && !user.item("VOLUME UP")->isDisabled()); // F1 is no knob
        QCOMPARE(user.selected("wd_primary"), "Jump");
        QCOMPARE(user.selected("wd_second"), "Disabled");
        user.click(user.widget("CSelect_Key", "bt_primary_del"))
            .click(user.widget("CSelect_Key", "bt_second_default"));
        QVERIFY(user.until([&] { return page.code(2, f1) == 204; }).play());
        QTRY_COMPARE((page.keyboard.records[{1, f1}].modifiers), 0xCC);

        page.window.findChild<QAbstractButton *>("bt_list_view")->click();
        QTRY_COMPARE(page.window.findChildren<QWidget *>("CList_Key_Item").size(), 4);
        QVERIFY(!user.item("MUTE")->isDisabled() && !page.window.findChild<QWidget *>("lb_m_key"));
    }

    void the_hotkey_dialog_keeps_to_its_limit_and_wants_a_key()
    {
        shown_page page;
        key_user &user = page.user;
        page.keyboard.control->set_hotkey_option(1);
        bool is_alt_offered = true;
        user.drag("HOTKEY", {user.key(f1)}).press("btn_ok").type(0xE1, "edit_key", get_usage_key_name(0xE1));
        user.press("cb_shift").until([] {
            return key_user::dialog()->findChild<QLineEdit *>("edit_key")->text() == "";
        });
        user.in_dialog<QCheckBox>("cb_alt", [&](auto &box) { is_alt_offered = box.isEnabled(); });
        user.type(41, "edit_key", get_usage_key_name(41)).confirm();
        QVERIFY(user.until([&] { return page.code(1, f1) == 184; }).play());
        QVERIFY(!is_alt_offered);
        const hotkey_data_t stored = page.keyboard.records[{1, f1}];
        QVERIFY(stored.modifiers == 2 && stored.usage == 41);
    }

    void timers_are_edited_as_copies()
    {
        shown_page page;
        struct careful_client final : edit_timer_fm_client_i {
            void *query_interface(const guid &) override { return nullptr; }
            void release() override { }
            int confirm_delete(int) override { return 0; }
        } client;
        const auto form = create_component<edit_timer_fm_i>(component::edit_timer);
        form->add_timer({"First", 20, 7});
        form->add_timer({"Second", 30, 8});
        page.user.then([&] { QTimer::singleShot(0, [&] { form->exec(&client); }); }).press("btn_del");
        page.user.until([&] { return form->deleted_count() == 1; }).fill("edit_name", "Much too long");
        page.user.then([&] { page.center.set_language(4); });
        page.user.in_dialog<QSpinBox>("sb_time", [](auto &box) { box.setValue(3); }).confirm();
        QVERIFY(page.user.play());
        QCOMPARE(form->deleted_id_at(0), 7);
        QCOMPARE(form->timer_count(), 1);
        QCOMPARE(form->timer_at(0)->name, "Much too");
        QCOMPARE(int(form->timer_at(0)->value), 15);
    }

    void the_first_picture_that_fits_is_shown()
    {
        shown_page page;
        const QTemporaryDir folder;
        const auto picture = [&](int width) {
            const QString path = folder.filePath(QString("%1.png").arg(width));
            QImage image(width, 50, QImage::Format_RGB32);
            image.fill(Qt::black);
            image.save(path);
            return path;
        };
        kb_layout_c *view = page.user.picture();
        page.keyboard.control->add_layout_variant(1, 900, 0, picture(300), {}, {}, {});
        page.keyboard.control->add_layout_variant(2, 800, 0, picture(200), {}, {}, {});
        page.keyboard.control->set_keyboard_layout(0, {"", picture(100), "", "", "", ""}, 0);
        for (const auto &[room, shown] : {std::pair{500, 200}, {901, 300}, {900, 200}}) {
            view->setFixedWidth(room);
            QCOMPARE(view->image_rect().width(), shown);
        }
    }

    void products_differ_in_their_lines()
    {
        const key_facts typing{.is_remappable = true}, two{.takes_second = true, .is_flip_shift = true};
        const struct {
            int type, key;
            key_facts facts;
            int caption;
            bool has_second, second_in_popup;
        } cases[] = {{product::marqen, 5, typing, 302, false, false},
            {product::marqen, 5, {}, 302, true, false}, {product::tavo_plus, 5, two, 302, true, true},
            {product::kaldor, 5, {}, 303, false, false}, {product::kaldor, 18, two, 303, true, false},
            {product::kaldor_pro, 18, {}, 301, true, false},
            {product::kaldor_tkl_pro, 37, two, 303, true, false},
            {product::solen_mini, 45, two, 303, false, false}, {product::vambo, 259, two, 301, true, true},
            {product::pelto, 5, typing, 302, true, true}};
        for (const auto &one : cases) {
            const auto [first, second] = look_of_key(one.type, quint16(one.key), one.facts).lines;
            QVERIFY2(first.caption == one.caption && second.is_shown == one.has_second
                    && second.is_in_popup == one.second_in_popup,
                qPrintable(QString::number(&one - cases)));
        }
    }
};

QTEST_MAIN(key_assignment_test)
#include "key_assignment_test.moc"
