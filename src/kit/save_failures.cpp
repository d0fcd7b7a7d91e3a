#include "kit/save_failures.h"

#include "foundation/product_registry.h"
#include "foundation/run_guard.h"
#include "kit/message_box.h"
#include "kit/windows.h"
#include "persistence/settings.h"

#include <QApplication>

void tell_of_save_failures(std::function<QString()> title, std::function<QString()> message)
{
    const auto on_saving = [=](const QString &path, const QString &failure) {
        static RunGuard told("VexlorPlexaSaveFailure");
        static QString told_of;
        const QString folder = global_func_c::get_maker_data_root();
        if (failure.isEmpty() && path == told_of) {
            told_of.clear();
            told.release_instance();
        }
        if (failure.isEmpty() || !told_of.isEmpty() || !path.startsWith(folder) || !told.acquire_instance())
            return;
        told_of = path;
        auto *box = new message_box(title(), message().arg(folder, failure));
        box->setAttribute(Qt::WA_DeleteOnClose);
        keep_above(box);
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, box, &QObject::deleteLater);
        box->show();
    };
    observe_savings([on_saving](const QString &path, const QString &failure) {
        if (qApp)
            QMetaObject::invokeMethod(
                qApp, [=] { on_saving(path, failure); }, Qt::QueuedConnection);
    });
}
