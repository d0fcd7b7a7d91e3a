// Pictures of the smart-key editor with each kind of form, and of the setup pages.

#include "../suite/pictures.h"
#include "dormant/keydeck/clients.h"
#include "foundation/product_registry.h"
#include "keydeck/core/manager.h"
#include "keydeck/editor/editor.h"
#include "kit/style.h"
#include "tests/utility/control_center.h"

int main(int count, char **arguments)
{
    const gallery application(count, arguments);
    global_func_c::init();
    control_center center;
    load_style();
    center.set_language(gallery::language());

    const auto secrets = std::make_shared<secret_store>();
    manager_parts parts;
    for (third_party_app_base_c *client :
        {create_discord_c(secrets), create_obs_c(secrets), create_steam_c(secrets)})
        parts.apps.emplace_back(client);
    keydeck_mgr_c manager(SK_PLEXA, std::move(parts));
    gallery::visit(
        "smart_keys", [&] { run_editor(manager); },
        [](QWidget &editor) {
            auto *list = editor.findChild<QTreeWidget *>();
            for (QTreeWidgetItemIterator row(list, QTreeWidgetItemIterator::NoChildren); *row; ++row) {
                list->setCurrentItem(*row);
                gallery::save(QString("smart_key_%1").arg((*row)->data(0, Qt::UserRole).toInt()), editor);
            }
            gallery::visit(
                "smart_key_colors", [&] { editor.findChild<QAbstractButton *>("btn_color")->click(); });
        });

    for (int app = 0; app < manager.get_app_count(); ++app) {
        const QString name = QString("smart_key_setup_%1_").arg(app);
        gallery::visit(
            name + "0", [&] { manager.get_app(app)->show_setup_dialog(0); },
            [&name](QWidget &dialog) {
                auto *steps = dialog.findChild<QStackedWidget *>();
                for (int step = 1; step < steps->count(); ++step) {
                    steps->setCurrentIndex(step);
                    gallery::save(name + QString::number(step), dialog);
                }
            });
    }
}
