#include "contracts/product_modules.h"
#include "foundation/product_registry.h"
#include "kit/host.h"
#include "modules/product_pages/mouse_kernel.h"

// The pages of every product that has a model: one module for all groups of products.

namespace
{
comp_creator_i *registry;

template <int Type> interface_i *make_kernel()
{
    return static_cast<product_kernel_i *>(new mouse_kernel(*find_mouse_model(Type), registry));
}

constexpr int type_limit = 128;

template <int... Types> constexpr auto make_factories(std::integer_sequence<int, Types...>)
{
    return std::array{component_factory_fn(make_kernel<Types>)...};
}
} // namespace

extern "C" Q_DECL_EXPORT void init_module(comp_creator_i *creator)
{
    static constexpr auto factories = make_factories(std::make_integer_sequence<int, type_limit>());
    registry = creator;
    set_component_registry(creator);
    global_func_c::init();
    for (int type = 0; type < type_limit; ++type)
        if (find_mouse_model(type) && get_product_component(type))
            registry->register_factory(factories[type], get_product_component(type));
}

extern "C" Q_DECL_EXPORT void exit_module()
{
    for (int type = 0; type < type_limit; ++type)
        if (find_mouse_model(type))
            registry->unregister_factory(get_product_component(type));
    set_component_registry(nullptr);
}
