#pragma once

#include "foundation/component_registry.h"
#include "foundation/language.h"
#include "foundation/ui_text.h"

// Gives a helper program that shows a window the suite's look, and its texts in the user's language.
// There is one, made after the application object. Forms attach to it.
class helper_desk final : public listener_mgr_i, public language_listener_mgr_i
{
public:
    helper_desk();
    ~helper_desk();

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_mgr_i, language_listener_mgr_i>(this, id);
    }
    void release() override { }
    void attach_listener(listener_i *) override { } // the language stays as it is
    void detach_listener(listener_i *) override { }
    int get_language() override { return m_language; }

private:
    const int m_language = detect_language();
    comp_creator_c m_registry;
    component_ptr<text_provider_i> m_texts;
};
