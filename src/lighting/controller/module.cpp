#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "lighting/controller/effect_controller.h"

static orva_effect_ctrl_c *controller;

// The caller is 1 for the configuration program, 2 for the monitor.
extern "C" Q_DECL_EXPORT orva_effect_controller_i *create_orva_effect_ctrl(int caller)
{
    if (!controller) {
        global_func_c::init();
        process_log().init_log(
            global_func_c::get_user_data_path(), caller == 1 ? "orva_effect/Plexa" : "orva_effect/Monitor");
        controller = new orva_effect_ctrl_c;
    }
    return controller;
}

extern "C" Q_DECL_EXPORT void release_orva_effect_ctrl()
{
    delete std::exchange(controller, nullptr);
}
