#include "auxiliary/agent/headset_driver.h"
#include "auxiliary/installer/firmware_queue.h"
#include "auxiliary/installer/progress_window.h"
#include "contracts/components.h"
#include "contracts/key_assignment.h"
#include "contracts/smart_keys.h"
#include "dormant/gui/companion_page.h"
#include "dormant/gui/pairing_dialog.h"
#include "dormant/gui/zirco_promotion.h"
#include "foundation/language.h"
#include "fwflash/dialog/update_dialog.h"
#include "gui/profiles_settings/authorize_bubble.h"
#include "gui/shell/product_list.h"
#include "kit/host.h"
#include "persistence/suite_settings.h"
#include "platform/system_setup.h"
#include "tests/fwflash/firmware_desk.h"
#include "tests/suite/pictures.h"
#include "tests/suite/product_user.h"

// Saves pictures of the dialogs of the window, and of the pages that belong to no device.

constexpr int page_of_keys = 1, page_of_lighting = 2;

static void visit_button(
    const QString &name, const QString &button, const std::function<void(QWidget &)> &inside = {})
{
    gallery::visit(
        name, [&] { click(button); }, inside);
}

static void save_settings(QWidget &dialog)
{
    visit_button("settings_languages", "bt_language");
    for (const QString page : {"update_center", "help"}) {
        click("bt_" + page);
        gallery::save("settings_" + page, dialog);
    }
}

static void save_profile_dialogs(product_user &user)
{
    click("bt_profile_dialog_2");
    gallery::save("profile_menu", user.window);
    click("bt_profile_dialog_2");
    visit_button("profile_picture", "btn_icon_2");
    visit_button("profile_manager", "bt_profile_manager", [](QWidget &) {
        for (const QString button : {"btn_dropdown", "btn_del", "btn_icon_edit"})
            gallery::visit("profile_manager_" + button, [&] { click(button, find_rows(true).value(1)); });
    });
}

static void save_key_dialogs(product_user &user)
{
    user.open(page_of_keys);
    gallery::visit("key_hotkey", [] {
        hotkey_data_t keys{};
        create_component<assign_short_cut_fm_i>(component::assign_hotkey)->exec(&keys, 0, 4);
    });
    gallery::visit("key_timer", [] { create_component<create_timer_fm_i>(component::create_timer)->exec(); });
    gallery::visit("key_timers", [] {
        const auto dialog = create_component<edit_timer_fm_i>(component::edit_timer);
        dialog->add_timer({"Respawn", 30, 1});
        dialog->exec(nullptr);
    });
    gallery::visit("key_warning",
        [] { create_component<mosue_btn_warning_fm_i>(component::mouse_button_warning)->show(); });
}

static void save_keys(product_user &user)
{
    user.open(page_of_keys);
    auto *keys = static_cast<kb_layout_c *>(user.window.findChild<QWidget *>("kb_layout_c"));
    const auto key_a = std::ranges::find(keys->keys(), 68, &kb_layout_key_c::index); // has two functions
    QTest::mouseClick(keys, Qt::LeftButton, {}, keys->image_rect().topLeft() + key_a->rect.center());
    gallery::save("key_selected", user.window);
    click("bt_list_view");
    (void)QTest::qWaitFor(
        [] { return find_shown<QWidget>("CList_Key_Item"); }); // a row comes when it is seen
    gallery::save("key_list", user.window);
}

// No service of today waits for the user's word, so they are told that they do.
static void save_authorization(product_user &user)
{
    keydeck_mgr_i *manager = user.center.keydeck_mgr();
    for (int app = 0; app < manager->get_app_count(); ++app) {
        QDataStream waiting(write_all(QByteArray("\2\0\0\0", 4)));
        manager->get_app(app)->read_state(waiting);
    }
    keydeck_authorize_fm_c bubble;
    gallery::visit("smart_key_authorization", [&] { bubble.show_popup(800, 400); });
}

static void save_lighting_choices(product_user &user, const QString &name)
{
    user.open(page_of_lighting);
    for (QAbstractButton *button : product_user::shown<QAbstractButton>(user.page()))
        if (button->property("look") == "drop_down" || button->text().isEmpty()) // a list, or a colour
            gallery::visit(
                name + '_' + button->objectName(), [&] { QTest::mouseClick(button, Qt::LeftButton); });
}

static void save_features(product_user &user)
{
    for (const int type : {product::gui_lighting, product::parl, product::alien_fx}) {
        if (!user.window.products().shown().contains(type)) // it comes with the devices that it serves
            continue;
        user.window.products().select(type);
        product_kernel_i *feature = user.center.get_product_kernel(type);
        for (int index = 0; index < feature->get_page_count(); ++index) {
            const std::unique_ptr<QPushButton> wanted(feature->get_page(index)->get_tab_button());
            QTest::qWait(300);
            for (QPushButton *tab : product_user::shown<QPushButton>(user.window))
                if (tab->property("look") == "tab" && tab->text() == wanted->text())
                    tab->click();
            gallery::save(QString("feature_%1_%2").arg(type).arg(index), user.window);
        }
        if (auto *preview = user.window.findChild<QPushButton *>("btn_basic_theme")) {
            preview->click();
            QTest::qWait(1500); // the light reaches all devices
            gallery::save("feature_preview", user.window);
        }
    }
}

static void with_product(const char *name, const std::function<void(product_user &)> &steps)
{
    const simulated_model *model = find_simulated_model(name);
    const auto twin = model->make(*model);
    twin->plug();
    product_user user(*twin);
    if (!user.is_ready())
        qFatal("%s does not appear", name);
    steps(user);
}

// What only the recovery tool, the installer, the agent and a phone bring up.
static void save_rare_windows()
{
    CUpdateProgressDialog recovery;
    recovery.set_mode(FWFLASH_RECOVERY);
    recovery.show_products({"MELO 120"});
    recovery.show_device({.target = {.type = product::melo_120}, .verdict = inspection::updatable});
    recovery.apply_language(gallery::language());
    gallery::visit("firmware_recovery", [&] { recovery.show(); });

    const firmware_queue firmware({});
    CUpdate_Progress installer(firmware);
    gallery::visit("installer", [&] { installer.show(); });

    system_setup system;
    gallery::visit(
        "headset_driver", [&] { offer_headset_driver(product::tobu_orva, system); },
        [](QWidget &dialog) {
            click("btn_install", &dialog);
            gallery::save("headset_driver_missing", dialog);
        });
    gallery::visit("zirco", promote_zirco);

    app_pairing_fm_c question;
    gallery::visit("phone_pairing", [&] { question.ask({.id = "1", .name = "Kim's phone"}); });
    mobile_app_fm_c phones;
    gallery::visit("phones", [&] { phones.show(); });
}

static void save_firmware_update()
{
    firmware_desk desk(product::melo_120);
    product_user user(desk.device());
    if (!QTest::qWaitFor(
            [] { return find_shown("bt_update") && find_shown("bt_update")->isEnabled(); }, patience))
        qFatal("no update is offered");
    gallery::save("firmware_offer", user.window);
    click("bt_update");
    gallery::save("firmware_progress", user.window);
    if (!QTest::qWaitFor(QApplication::activeModalWidget, patience))
        qFatal("the update does not end");
    gallery::save("firmware_result", *QApplication::activeModalWidget());
    QApplication::activeModalWidget()->close();
    save_rare_windows(); // with the pictures of the update
}

int main(int argc, char **argv)
{
    const gallery application(argc, argv);
    qputenv("PLEXA_CLOCK_SPEED", "5"); // of the firmware module
    prepare_suite();
    write_language_setting(gallery::language());

    with_product("vizor", [](product_user &user) {
        visit_button("settings", "bt_setting", save_settings);
        save_profile_dialogs(user);
        save_key_dialogs(user);
        save_lighting_choices(user, "mouse_lighting");
        save_features(user);
    });
    with_product("emp", [](product_user &) { visit_button("profile_color", "btn_icon_2"); });
    with_product("kaldor_pro", [](product_user &user) {
        save_keys(user);
        save_lighting_choices(user, "keyboard_lighting");
    });
    with_product("kaldor2_max", [](product_user &user) {
        save_features(user);
        user.window.products().select(product::kaldor2_max);
        user.open(page_of_keys);
        click("bt_list_view");
        QTRY_VERIFY(find_shown<QWidget>("CList_View"));
        const QWidget *keys = find_shown<QWidget>("CList_View");
        auto *list = qobject_cast<QScrollArea *>(keys->parentWidget()->parentWidget());
        (void)QTest::qWaitFor([list] { // the plain keys come last
            list->verticalScrollBar()->triggerAction(QScrollBar::SliderToMaximum);
            return find_shown("bt_remap");
        });
        visit_button("key_remap", "bt_remap");
        save_authorization(user);
    });
    save_firmware_update();
}
