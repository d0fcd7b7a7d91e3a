#include "kit/save_failures.h"

#include "foundation/product_registry.h"
#include "foundation/run_guard.h"
#include "persistence/settings.h"

#include <QCoreApplication>

void watch_save_failures(std::function<void(const QString &reason)> tell)
{
    const auto on_saving = [=](const QString &path, const QString &failure) {
        static RunGuard told("VexlorPlexaSaveFailure");
        static QString told_of;
        if (failure.isEmpty() && path == told_of) {
            told_of.clear();
            told.release_instance();
        }
        if (failure.isEmpty() || !told_of.isEmpty() || !path.startsWith(global_func_c::get_maker_data_root())
            || !told.acquire_instance())
            return;
        told_of = path;
        tell(failure);
    };
    observe_savings([on_saving](const QString &path, const QString &failure) {
        if (qApp)
            QMetaObject::invokeMethod(
                qApp, [=] { on_saving(path, failure); }, Qt::QueuedConnection);
    });
}
