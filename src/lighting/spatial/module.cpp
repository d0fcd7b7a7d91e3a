#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "lighting/spatial/engine.h"

static orva_effect_c *engine;

// The caller is 1 for the configuration program, 2 for the monitor.
extern "C" Q_DECL_EXPORT orva_effect_i *create_orva_effect(int caller)
{
    if (!engine) {
        process_log().init_log(global_func_c::get_user_data_path(),
            caller == 1 ? "orva_light_effect/Plexa" : "orva_light_effect/Monitor");
        engine = new orva_effect_c;
    }
    return engine;
}

extern "C" Q_DECL_EXPORT void release_orva_effect()
{
    delete std::exchange(engine, nullptr);
}
