#include "../suite/pictures.h"
#include "contracts/dpi_switcher.h"
#include "contracts/plain_control.h"
#include "contracts/popups.h"
#include "control_center.h"
#include "foundation/product_registry.h"
#include "kit/style.h"
#include "product_stub.h"
#include "utility/function_controls/control_table.h"
#include "utility/function_controls/dpi_calibration.h"

#include <QApplication>
#include <QDir>
#include <QTimer>
#include <QVBoxLayout>
#include <QtTest>

// What only some products have, and lists that a product fills.
static void show_all(ctrl_funcs_i *control)
{
    if (auto *snapping = query<angle_snapping_ctrl_funcs_i>(control))
        snapping->set_angle_shown(true);
    if (auto *lights = query<led_fb_ex_ctrl_funcs_i>(control)) {
        lights->set_timeout_list({{0, "Fade to black"}});
        lights->set_sleep_time(15);
    }
    if (auto *levels = query<dpi_switcher_ex_ctrl_funcs_i>(control)) {
        levels->set_scale({100, 3000, 12000}, {"100", "3000", "12000"}, {0, 50, 100});
        levels->set_xy_mode(true);
        levels->set_slot_x(1, 1600);
        levels->set_slot_auto(2, true);
        levels->set_slot_enabled(3, false);
    }
    if (auto *plain = query<plain_ctrl_funcs_i>(control)) {
        constexpr int standby = 4507, on = 4272, after = 4252, battery = 4253, pair = 4009, minutes = 5180;
        plain->set_box({standby, standby, "Standby_Icon.png",
            {{.kind = plain_row::toggle, .name = "toggle", .text = on},
                {.kind = plain_row::slider, .name = "slider", .text = battery, .unit = "%"},
                {.kind = plain_row::choice, .name = "choice", .text = after, .options = {{0, minutes, "5"}}},
                {.kind = plain_row::button, .name = "button", .text = pair}}});
    }
}

// Saves what a modal call shows, and ends it.
static void save_dialog(const QString &file, const std::function<void()> &run)
{
    QTimer::singleShot(0, [file] {
        QWidget *dialog = QApplication::activeModalWidget();
        QApplication::processEvents();
        name_cut_texts(file, *dialog);
        dialog->grab().save(file);
        dialog->close();
    });
    run();
}

static void save_calibration(const QString &file)
{
    dpi_calibration_window window({}, 1600);
    window.show();
    window.on_animation_finished(); // of the countdown
    for (const QPoint &place : {QPoint(300, 300), {800, 200}, {900, 500}, {400, 600}, {1100, 400}}) {
        for (int part = 0; part < 4; ++part)
            for (int i = 0; i < 50; ++i)
                QTest::mouseMove(&window, place / 2 + place * part / 8 + QPoint(i % 2, 10 * (part % 2)));
        QTest::mouseClick(&window, Qt::LeftButton, {}, place);
    }
    name_cut_texts(file, window);
    window.grab().save(file);
}

// Saves pictures of the panels of all function controls and of their dialogs:
//     control_gallery <language> <folder>
int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    if (argc != 3 || !QDir().mkpath(argv[2]))
        qFatal("usage: control_gallery <language> <folder>");
    global_func_c::init();
    load_style();
    control_center center;
    center.set_language(atoi(argv[1]));

    QWidget page;
    page.setProperty("look", "page");
    page.setAttribute(Qt::WA_StyledBackground);
    auto *row = new QHBoxLayout(&page);
    QVBoxLayout *columns[] = {new QVBoxLayout, new QVBoxLayout, new QVBoxLayout};
    for (QVBoxLayout *column : columns)
        row->addLayout(column);

    product_stub product(global_func_c::get_product_type_at(0));
    std::vector<component_ptr<ctrl_funcs_i>> controls;
    for (const component_row &one : function_control_components()) {
        center.registry().register_factory(one.factory, one.id);
        auto control = create_component<ctrl_funcs_i>(one.id);
        if (!control)
            continue; // the box alone
        auto *place = new QWidget;
        place->setFixedWidth(474); // the least that a page gives it
        control->init(&product, &product);
        show_all(control.get());
        control->create_panel(place);
        QVBoxLayout *shortest = *std::min_element(std::begin(columns), std::end(columns),
            [](auto *a, auto *b) { return a->sizeHint().height() < b->sizeHint().height(); });
        shortest->addWidget(place);
        controls.push_back(std::move(control));
    }
    for (QVBoxLayout *column : columns)
        column->addStretch();

    const QString folder = argv[2];
    save_dialog(folder + "/calibration_start.png", [] {
        const QWidget panel;
        calibrate_dpi({}, 1600, &panel);
    });
    save_dialog(folder + "/custom_dpi.png", [] {
        const auto dialog = create_component<custom_dpi_fm_i>(component::custom_dpi);
        dialog->setup(12000, 100, 50, 800, 10000, -1);
        dialog->add_scale_mark(100, "100", 0);
        dialog->add_scale_mark(12000, "12000", 100);
        dialog->exec();
    });
    save_dialog(folder + "/pairing.png", [] {
        const int type = global_func_c::get_product_type_at(0);
        create_component<wireless_pair_fm_i>(component::wireless_pairing)
            ->exec("WIRELESS", {}, {}, 0xF0A1, global_func_c::get_pid(type), nullptr);
    });
    save_calibration(folder + "/calibration.png");

    page.show();
    QTest::qWait(300);
    name_cut_texts("function_controls", page);
    const bool saved = page.grab().save(folder + "/function_controls.png");
    controls.clear();
    return saved ? 0 : 1;
}
