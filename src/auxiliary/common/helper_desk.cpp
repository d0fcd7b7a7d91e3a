#include "auxiliary/common/helper_desk.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/host.h"
#include "kit/style.h"

#include <QLibrary>

helper_desk::helper_desk()
{
    QLibrary pictures(global_func_c::get_dll_path("resource", product::suite));
    QLibrary translator(global_func_c::get_dll_path("translator", product::suite));
    for (QLibrary *module : {&pictures, &translator}) // they stay loaded
        if (!module->load())
            write_log(module->fileName() + " load failed!");

    m_registry.set_host(static_cast<listener_mgr_i *>(this));
    if (auto *start = reinterpret_cast<void (*)(comp_creator_i *)>(translator.resolve("init_module")))
        start(&m_registry);
    m_texts = create_component<text_provider_i>(&m_registry, text_provider_i::component);
    set_component_registry(&m_registry);
    set_text_source([this] { return m_texts.get(); });
    load_style();
}

helper_desk::~helper_desk()
{
    set_component_registry(nullptr);
}
