#include "foundation/debug_output.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/run_guard.h"
#include "foundation/system_helpers.h"
#include "gui/shell/control_center.h"
#include "gui/shell/main_window.h"
#include "kit/first_instance.h"
#include "kit/save_failures.h"
#include "kit/style.h"
#include "platform/crash_report.h"
#include "platform/desktop.h"
#include "platform/memory.h"
#include "platform/session.h"
#include "updates/update_options.h"

#include <QApplication>
#include <QFontDatabase>
#include <QIcon>
#include <QThreadPool>
#include <QTimer>
#include <QWindow>

// Starts the rest of the program when the user sees its window.
class late_start final : public QObject
{
public:
    late_start(main_window &window, control_center &center)
        : m_center(center)
    {
        window.windowHandle()->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *window, QEvent *event) override
    {
        if (event->type() == QEvent::Expose) {
            window->removeEventFilter(this);
            QTimer::singleShot(0, &m_center, &control_center::start);
        }
        return false;
    }

private:
    control_center &m_center;
};

int main(int count, char **arguments)
{
    outlive_peers();
    const QString name = "VexlorPlexa";
    RunGuard guard(name);
    if (!guard.acquire_instance()) {
        const QCoreApplication application(count, arguments);
        call_first_instance(name);
        return 0;
    }
    keep_memory(5 << 20); // the list of macros takes so much
    apply_scale_factor();
    use_plain_x11();

    QApplication application(count, arguments);
    QThreadPool::globalInstance()->start([] { QFontDatabase().families(); }); // the first text waits for them
    global_func_c::make_user_data_private();
    process_log().init_log(global_func_c::get_user_data_path(), "plexa");
    report_crashes(global_func_c::get_user_data_path() + "log/", "PLEXA");
    global_func_c::init();
    log_output(option::extended_log.read());
    if (is_being_upgraded())
        return 0;
    for (const char *pictures : {"resource", "plexa_resource", "plexa_resource2"})
        loaded_module(global_func_c::get_dll_path(pictures, product::suite)); // the pictures stay
    load_style();
    watch_save_failures(&main_window::tell_of_save_failure);
    QApplication::setWindowIcon(QIcon(":/graphics/header/program.png"));

    control_center center;
    main_window window(center);
    const first_instance instance(name, &window);
    const late_start start(window, center);
    quit_on_termination([&window] { window.end(); });
    window.show();
    return application.exec();
}
