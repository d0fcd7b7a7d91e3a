#include "dormant/gui/monitoring_page.h"
#include "foundation/product_registry.h"
#include "gui/shell/migration_dialog.h"
#include "gui/shell/settings_link.h"
#include "gui/shell/uninstall_question.h"
#include "gui/shell/update_prompt.h"
#include "kit/style.h"
#include "persistence/settings.h"
#include "shell_desk.h"

#include <QtTest>

// Saves pictures of the window in its states:  window_gallery <language> <folder>

static QString folder;

static void save(shell_desk &desk, const char *name)
{
    QTest::qWait(600);
    if (desk.center.get_current_product_kernel())
        desk.center.wait_for_page(false); // it waits for the monitor
    QTest::qWait(100);
    const QRect area = desk.window.geometry();
    QGuiApplication::primaryScreen()
        ->grabWindow(0, area.x(), area.y(), area.width(), area.height())
        .save(folder + "/window_" + name + ".png");
}

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    if (argc != 3 || !QDir().mkpath(argv[2]))
        qFatal("usage: window_gallery <language> <folder>");
    folder = argv[2];
    global_func_c::init();
    load_style();

    write_setting(
        global_func_c::get_product_setting_name(product::suite), "MigrationEnable", true); // not now
    shell_desk desk(atoi(argv[1]));
    QTest::qWait(2200); // until the logo stands still
    save(desk, "empty");

    desk.plug({product::vask_nuvo_vizor}, {});
    save(desk, "one_product");

    desk.plug({product::kaldor_pro, product::tobu_orva}, {});
    QTest::mouseMove(&desk.strip(), desk.place(product::kaldor_pro));
    save(desk, "three_products");

    const QPoint from = desk.place(product::vask_nuvo_vizor), to = desk.place(product::kaldor_pro);
    QTest::mousePress(&desk.strip(), Qt::LeftButton, {}, from);
    QTest::qWait(300);
    QTest::mouseMove(&desk.strip(), to - QPoint(40, 0));
    save(desk, "dragged_product");
    QTest::mouseRelease(&desk.strip(), Qt::LeftButton, {}, from);

    desk.unplug({product::kaldor_pro});
    desk.plug_outdated(product::vambo);
    save(desk, "unplugged");
    QTest::mouseClick(&desk.strip(), Qt::LeftButton, {}, desk.place(product::vambo));
    save(desk, "old_firmware");

    uninstall_question question(product::kaldor_pro, &desk.window, [] {});
    question.setAttribute(Qt::WA_DeleteOnClose, false);
    question.ask(desk.strip().mapToGlobal(desk.place(product::kaldor_pro) + QPoint(0, 47)));
    save(desk, "uninstall");
    question.close();

    const QWidget *corner = desk.find<QWidget>("wd_right_back");
    update_prompt prompt;
    prompt.show_below(corner);
    save(desk, "update_prompt");
    prompt.close();

    {
        settings_link settings(desk.window);
        settings.open(0);
        auto *page =
            qobject_cast<QScrollArea *>(desk.find<QStackedWidget>("wg_setting_content")->currentWidget());
        page->setWidget(make_monitoring_page(settings, [](bool) {})); // which no button brings up
        save(desk, "monitoring");
    }

    {
        migration_dialog_c offer(
            {{product::vask_nuvo_vizor}, {product::tobu_orva, product::vambo}}, &desk.window);
        offer.setAttribute(Qt::WA_DeleteOnClose, false);
        offer.open();
        save(desk, "successor");
        offer.findChild<QPushButton *>("next_button")->click();
        save(desk, "successor_devices");
    } // the window is dimmed until then

    desk.plug({product::vask_xp_air, product::kaldor2_max, product::qir_max_air, product::orva_pad,
                  product::wicka_microphone, product::vask_emp, product::teskor},
        {});
    QTest::mouseClick(
        &desk.strip(), Qt::LeftButton, {}, desk.strip().get_place(product::vask_nuvo_vizor).center());
    save(desk, "ten_products");
    desk.window.resize(1500, 900);
    save(desk, "ten_products_wide");
}
