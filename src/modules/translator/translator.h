#pragma once

#include "foundation/component_registry.h"
#include "foundation/ui_text.h"

// The texts of the suite, read from the tables in data/texts: in the language of the host, and in
// English what that language lacks.
class translator_c final : public text_provider_i
{
public:
    explicit translator_c(comp_creator_i *registry)
        : m_registry(registry)
    {
    }

    void *query_interface(const guid &id) override { return find_interface<text_provider_i>(this, id); }
    void release() override { delete this; }
    QString get_text(int id, int variant) override;
    QString get_text_by_key(const QString &key) override; // the key itself is the English text

private:
    QString find(const QString &name) const;

    comp_creator_i *m_registry;
};
