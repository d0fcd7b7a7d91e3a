// The module of everything that pages are made of: widgets, dialogs and function controls, each created by
// number through the registry of the program that loads the module.

#include "foundation/language.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "kit/component_table.h"
#include "kit/host.h"
#include "persistence/settings.h"
#include "utility/function_controls/control_table.h"
#include "utility/key_assignment/key_components.h"
#include "utility/lighting/lighting_table.h"
#include "utility/macro/macro_components.h"
#include "utility/profile_manager/profile_components.h"

static const std::span<const component_row> tables[] = {
    kit_components(),
    profile_components(),
    function_control_components(),
    key_assignment_components(),
    lighting_components(),
    macro_components(),
};

static language_listener_c *language_listener;

extern "C" Q_DECL_EXPORT void init_module(comp_creator_i *registry)
{
    process_log().init_log(global_func_c::get_user_data_path(), "utility");
    global_func_c::init();
    set_component_registry(registry);
    if (!registry)
        return;

    language_listener = new language_listener_c;
    language_listener->attach_host(get_host());
    for (const auto &table : tables)
        for (const component_row &row : table)
            registry->register_factory(row.factory, row.id);
}

extern "C" Q_DECL_EXPORT void exit_module()
{
    wait_for_savings();
    comp_creator_i *registry = get_component_registry();
    if (!registry)
        return;
    if (language_listener_c *listener = std::exchange(language_listener, nullptr)) {
        listener->detach_host(get_host());
        listener->release();
    }
    for (const auto &table : tables)
        for (const component_row &row : table)
            registry->unregister_factory(row.id);
}
