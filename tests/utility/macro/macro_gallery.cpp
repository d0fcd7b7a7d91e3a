// Pictures of the macro manager and the quick recorder.

#include "../../suite/pictures.h"
#include "../control_center.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/style.h"
#include "utility/macro/macro_manager.h"
#include "utility/macro/macro_tree.h"
#include "utility/macro/quick_recorder.h"

struct no_client final : macro_mgr_fm_client_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void apply_macro_list(const QVector<macro_group_t> *) override { }
};

int main(int argc, char **argv)
{
    const gallery application(argc, argv);
    global_func_c::init();
    load_style();
    control_center center;
    center.set_language(gallery::language());

    macro_record_t macro;
    macro.set_name("Greeting");
    macro.keys = {
        {0xE1, 1, 0, 40}, {0x0B, 1, 0, 85}, {0x0B, 2}, {0xE1, 2, 0, 1200}, {240, 1, 0, 20}, {240, 2}};
    const QVector<macro_group_t> macros = {{"My Macros", {macro, macro}}, {"Racing"}, {"Strategy"}};

    macro_manager_fm_c manager;
    QTimer::singleShot(0, [&] {
        gallery::save("macro_manager", manager);
        auto *tree = manager.findChild<macro_tree *>();
        for (const QPoint &place : {QPoint(80, 10), {80, 70}, {tree->viewport()->width() - 10, 70}})
            QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, place);
        gallery::save("macro_list", manager);
        manager.findChild<QPushButton *>("btn_tile_view")->click();
        gallery::save("macro_tiles", manager);
        manager.close();
    });
    no_client client;
    manager.exec(&client, &macros);

    macro_quick_recording_fm_c recorder;
    QTimer::singleShot(0, [&] {
        recorder.findChild<QPushButton *>("btn_record")->click();
        gallery::save("macro_quick_recorder", recorder);
        recorder.close();
    });
    return recorder.exec(&macros, product::ostra);
}
