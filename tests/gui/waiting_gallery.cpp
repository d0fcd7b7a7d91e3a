#include "contracts/firmware_upgrade.h"
#include "dormant/gui/tracking_consent.h"
#include "foundation/product_registry.h"
#include "kit/style.h"
#include "persistence/settings.h"
#include "shell_desk.h"

#include <QtTest>

// Saves pictures of the window while the user waits or is told something:  waiting_gallery <language>
// <folder>

static QString folder;

static void save(const shell_desk &desk, const char *name)
{
    QTest::qWait(600);
    const QRect area = desk.window.geometry();
    QGuiApplication::primaryScreen()
        ->grabWindow(0, area.x(), area.y(), area.width(), area.height())
        .save(folder + "/waiting_" + name + ".png");
}

static void show_dialog(const shell_desk &desk, const char *name, const std::function<void()> &run)
{
    QTimer::singleShot(300, [&] {
        save(desk, name);
        QApplication::activeModalWidget()->close();
    });
    run();
}

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    if (argc != 3 || !QDir().mkpath(argv[2]))
        qFatal("usage: waiting_gallery <language> <folder>");
    folder = argv[2];
    global_func_c::init();
    load_style();
    shell_desk desk(atoi(argv[1]));

    desk.plug({product::vask_nuvo_vizor}, {desk.favorites, desk.settings});
    desk.center.set_dark_text("PLEASE WAIT");
    desk.center.set_main_form_dark(true, true, true);
    save(desk, "dark");
    desk.center.set_main_form_dark(false, true, false);
    desk.center.set_main_form_dark(true, false, true);
    save(desk, "dark_page");
    desk.center.set_main_form_dark(false, true, false);

    show_dialog(desk, "hardware",
        [&] { emit desk.center.told(MSC_HARDWARE_NOTICE, QByteArray::fromHex("00000004 19000000")); });
    show_dialog(desk, "consent", [] { ask_for_tracking_consent(); });

    for (const int type : {product::vambo_orva, product::tobu_orva}) {
        const QString settings = global_func_c::get_product_setting_name(type);
        write_setting(settings, "firmware_update_result",
            quint8(type == product::tobu_orva ? FIRMWARE_UPDATED : FIRMWARE_UPDATE_FAILED));
        desk.plug({type});
        desk.window.products().select(type);
        save(desk, type == product::tobu_orva ? "updated" : "update_failed");
    }
    show_dialog(desk, "monitor_lost", [&] { emit desk.center.monitor_lost(true); });
}
