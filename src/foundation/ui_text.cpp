#include "foundation/ui_text.h"

static std::function<text_provider_i *()> text_source;

void set_text_source(std::function<text_provider_i *()> source)
{
    text_source = std::move(source);
}

QString get_ui_text(int id, int variant)
{
    text_provider_i *provider = text_source ? text_source() : nullptr;
    return provider ? provider->get_text(id, variant) : QString();
}

QString get_ui_text_by_key(const QString &key)
{
    text_provider_i *provider = text_source ? text_source() : nullptr;
    return provider ? provider->get_text_by_key(key) : QString();
}
