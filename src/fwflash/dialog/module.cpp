#include "fwflash/dialog/fwflash.h"

static bool prepare_module()
{
    process_log().init_log(global_func_c::get_user_data_path(), "fwflash");
    global_func_c::init();
    CFwflash::load_resource_dll();
    return true;
}

extern "C" Q_DECL_EXPORT fwflash_i *create(QWidget *caller)
{
    [[maybe_unused]] static const bool is_prepared = prepare_module();
    return new CFwflash(caller);
}
