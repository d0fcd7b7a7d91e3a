#include "auxiliary/device_service/mouse_reporter.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/session.h"

#include <QGuiApplication>

#include <sys/resource.h>

int main(int count, char **arguments)
{
    outlive_peers();
    QGuiApplication application(count, arguments);
    stay_out_of_saved_session();
    quit_on_termination();
    setpriority(PRIO_PROCESS, 0, -5); // where the user is allowed to
    process_log().init_log(global_func_c::get_user_data_path(), "Vexlor_dev_service");
    mouse_reporter reporter;
    QObject::connect(&reporter, &mouse_reporter::dismissed, &application, &QCoreApplication::quit);
    return application.exec();
}
