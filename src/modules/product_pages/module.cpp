#include "contracts/product_modules.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "kit/host.h"
#include "modules/product_pages/keyboard_controls.h"
#include "modules/product_pages/mouse_controls.h"
#include "modules/product_pages/product_kernel.h"

// The pages of every product that has a model: one module for all groups of products.

namespace
{
constexpr int type_limit = 128;

std::unique_ptr<product_controls> make_controls(int type)
{
    if (const mouse_model *model = find_mouse_model(type))
        return std::make_unique<mouse_controls>(*model);
    if (const keyboard_model *model = find_keyboard_model(type))
        return std::make_unique<keyboard_controls>(*model);
    return nullptr;
}

template <int Type> interface_i *make_kernel()
{
    return static_cast<product_kernel_i *>(new product_kernel(make_controls(Type)));
}

template <int... Types> constexpr auto make_factories(std::integer_sequence<int, Types...>)
{
    return std::array{component_factory_fn(make_kernel<Types>)...};
}

bool has_page(int type)
{
    return get_product_component(type) && (find_mouse_model(type) || find_keyboard_model(type));
}
} // namespace

extern "C" Q_DECL_EXPORT void init_module(comp_creator_i *registry)
{
    static constexpr auto factories = make_factories(std::make_integer_sequence<int, type_limit>());
    set_component_registry(registry);
    process_log().init_log(global_func_c::get_user_data_path(), "product_pages");
    global_func_c::init();
    for (int type = 0; type < type_limit; ++type)
        if (has_page(type))
            registry->register_factory(factories[type], get_product_component(type));
}

extern "C" Q_DECL_EXPORT void exit_module()
{
    for (int type = 0; type < type_limit; ++type)
        if (has_page(type))
            get_component_registry()->unregister_factory(get_product_component(type));
    set_component_registry(nullptr);
}
