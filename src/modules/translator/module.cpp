#include "modules/translator/translator.h"

static comp_creator_i *registry;

extern "C" Q_DECL_EXPORT void init_module(comp_creator_i *creator)
{
    registry = creator;
    if (registry)
        registry->register_factory(
            []() -> interface_i * { return new translator_c(registry); }, text_provider_i::component);
}

extern "C" Q_DECL_EXPORT void exit_module()
{
    if (registry)
        registry->unregister_factory(text_provider_i::component);
}
