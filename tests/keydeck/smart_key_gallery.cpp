// smart_key_gallery <language> <folder>: the editor with each kind of form, and the setup pages.

#include "foundation/product_registry.h"
#include "keydeck/core/manager.h"
#include "keydeck/editor/editor.h"
#include "keydeck/services/app_client.h"
#include "kit/style.h"
#include "tests/utility/control_center.h"

#include <QtTest>

int main(int count, char **arguments)
{
    QApplication application(count, arguments);
    global_func_c::init();
    control_center center;
    load_style();
    center.set_language(application.arguments().value(1).toInt());
    const QDir folder(application.arguments().value(2));
    folder.mkpath(".");

    manager_parts parts;
    for (third_party_app_base_c *client : {create_discord_c(), create_obs_c(), create_steam_c()})
        parts.apps.emplace_back(client);
    keydeck_mgr_c manager(SK_PLEXA, std::move(parts));
    QTimer::singleShot(0, [&] {
        QWidget *dialog = QApplication::activeModalWidget();
        (void)QTest::qWaitForWindowExposed(dialog);
        auto *list = dialog->findChild<QTreeWidget *>();
        for (QTreeWidgetItemIterator row(list, QTreeWidgetItemIterator::NoChildren); *row; ++row) {
            list->setCurrentItem(*row);
            QTest::qWait(50);
            dialog->grab().save(
                folder.filePath(QString("smart_key_%1.png").arg((*row)->data(0, Qt::UserRole).toInt())));
        }
        dialog->findChild<QAbstractButton *>("btn_color")->click();
        QApplication::activePopupWidget()->grab().save(folder.filePath("smart_key_colors.png"));
        QApplication::activePopupWidget()->close();
        dialog->close();
    });
    run_editor(manager);

    for (int app = 0; app < manager.get_app_count(); ++app) {
        QTimer::singleShot(0, [&] {
            QWidget *dialog = QApplication::activeModalWidget();
            auto *steps = dialog->findChild<QStackedWidget *>();
            for (int step = 0; step < steps->count(); ++step) {
                steps->setCurrentIndex(step);
                dialog->grab().save(folder.filePath(QString("smart_key_setup_%1_%2.png").arg(app).arg(step)));
            }
            dialog->close();
        });
        manager.get_app(app)->show_setup_dialog(0);
    }
}
