#include "contracts/monitor_kernel.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "keydeck/core/manager.h"
#include "keydeck/editor/editor.h"
#include "keydeck/services/app_client.h"
#include "kit/host.h"

static keydeck_mgr_c *monitor_manager;
static keydeck_mgr_c *plexa_manager;

static keydeck_mgr_c *make_manager(keydeck_side_e side, interface_i *host)
{
    global_func_c::init();
    process_log().init_log(
        global_func_c::get_user_data_path(), side == SK_PLEXA ? "keydeck/plexa" : "keydeck/monitor");
    manager_parts parts{.host = host};
    const auto secrets = std::make_shared<secret_store>();
    parts.apps.emplace_back(create_discord_c(secrets));
    parts.apps.emplace_back(create_obs_c(secrets));
    if (side == SK_PLEXA)
        parts.run_editor = run_editor;
    return new keydeck_mgr_c(side, std::move(parts));
}

extern "C" Q_DECL_EXPORT keydeck_mgr_i *create_monitor_keydeck_mgr(monitor_kernel_i *kernel)
{
    if (!monitor_manager)
        monitor_manager = make_manager(SK_MONITOR, kernel);
    return monitor_manager;
}

extern "C" Q_DECL_EXPORT void release_monitor_keydeck_mgr()
{
    delete std::exchange(monitor_manager, nullptr);
}

extern "C" Q_DECL_EXPORT keydeck_mgr_i *create_plexa_keydeck_mgr(comp_creator_i *registry)
{
    set_component_registry(registry);
    if (!plexa_manager)
        plexa_manager = make_manager(SK_PLEXA, get_host());
    return plexa_manager;
}

extern "C" Q_DECL_EXPORT void release_plexa_keydeck_mgr()
{
    delete std::exchange(plexa_manager, nullptr);
    set_component_registry(nullptr);
}
