// privagent does one job for the suite's other programs, which they leave in a request file. They start it as
// the user. For a step that needs more it starts itself a second time, through pkexec and with an argument.

#include "auxiliary/agent/elevated_jobs.h"
#include "auxiliary/agent/jobs.h"
#include "auxiliary/common/helper_desk.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/desktop.h"
#include "platform/session.h"
#include "platform/system_setup.h"

#include <QApplication>

int main(int count, char **arguments)
{
    outlive_peers();
    if (count > 1 || qEnvironmentVariableIsSet("PKEXEC_UID")) {
        const QCoreApplication application(count, arguments);
        return int(do_elevated_job(count > 1 ? privagent_kind_e(atoi(arguments[1])) : PK_NONE));
    }

    global_func_c::init();
    process_log().init_log(global_func_c::get_user_data_path(), "privagent");
    const std::optional<received_request> request = take_request();
    if (!request)
        return 0;
    system_setup system;
    if (needs_window(request->kind())) {
        use_plain_x11();
        const QApplication application(count, arguments);
        const helper_desk desk;
        perform_request(*request, system);
    } else {
        const QCoreApplication application(count, arguments);
        perform_request(*request, system);
    }
    return 0;
}
