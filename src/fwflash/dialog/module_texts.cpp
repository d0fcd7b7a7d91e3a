#include "fwflash/dialog/module_texts.h"

#include "foundation/language.h"
#include "modules/translator/translator.h"

namespace
{
struct module_texts final : language_listener_mgr_i {
    module_texts() { registry.set_host(this); }

    void *query_interface(const guid &id) override
    {
        return find_interface<language_listener_mgr_i>(this, id);
    }
    void release() override { }
    int get_language() override { return language; }

    int language = 0;
    comp_creator_c registry;
    translator_c translator{&registry};
} texts;
} // namespace

void set_module_language(int language)
{
    texts.language = language;
    set_text_source([] { return &texts.translator; });
}

int get_module_language()
{
    return texts.language;
}
