#include "fwflash/dialog/fwflash.h"

#include <QLibrary>

static bool prepare_module()
{
    process_log().init_log(global_func_c::get_user_data_path(), "fwflash");
    global_func_c::init();
    const QString pictures = global_func_c::get_dll_path("fwflash_resource", product::suite);
    if (!QLibrary(pictures).load())
        write_log(pictures + " load failed!");
    return true;
}

extern "C" Q_DECL_EXPORT fwflash_i *create(QWidget *caller)
{
    [[maybe_unused]] static const bool is_prepared = prepare_module();
    return new CFwflash(caller);
}
