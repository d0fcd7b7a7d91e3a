#include "contracts/product_modules.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "kit/host.h"
#include "modules/product_pages/product_kernel.h"
#include "products/all/product_states.h"
#include "products/base/stored_profile.h"

// The kernels and profiles of every product that has a state: one module for all groups of products.

namespace
{
constexpr int type_limit = 128;

struct factories {
    component_factory_fn kernel;
    component_factory_fn profile;
};

interface_i *make_kernel(int type)
{
    std::unique_ptr<product_state> state = make_product_state(type);
    product_kernel_i *kernel =
        state ? new product_kernel(std::move(state), make_product_state(type)) : nullptr;
    return kernel;
}

// The registry wants a function without arguments for each component.
template <int... Types> constexpr auto make_factories(std::integer_sequence<int, Types...>)
{
    return std::array{factories{[] { return make_kernel(Types); },
        []() -> interface_i * { return create_stored_profile(Types); }}...};
}
} // namespace

extern "C" Q_DECL_EXPORT void init_module(comp_creator_i *registry)
{
    static constexpr auto all = make_factories(std::make_integer_sequence<int, type_limit>());
    set_component_registry(registry);
    process_log().init_log(global_func_c::get_user_data_path(), "product_pages");
    global_func_c::init();
    for (int type = 0; type < type_limit; ++type)
        if (get_product_component(type)) {
            registry->register_factory(all[type].kernel, get_product_component(type));
            registry->register_factory(all[type].profile, get_profile_component(type));
        }
}

extern "C" Q_DECL_EXPORT void exit_module()
{
    for (int type = 0; type < type_limit; ++type)
        if (get_product_component(type)) {
            get_component_registry()->unregister_factory(get_product_component(type));
            get_component_registry()->unregister_factory(get_profile_component(type));
        }
    set_component_registry(nullptr);
}
