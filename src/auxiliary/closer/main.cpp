#include "auxiliary/closer/removal.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/session.h"
#include "platform/system_setup.h"

#include <QCoreApplication>

int main(int count, char **arguments)
{
    outlive_peers();
    const QCoreApplication application(count, arguments);
    global_func_c::init();
    process_log().init_log(global_func_c::get_user_data_path(), "taskcloser");
    system_setup system;
    prepare_removal(system);
    return 0;
}
