#include "modules/product_pages/own_effect.h"

#include "contracts/effect_setting.h"
#include "persistence/suite_settings.h"

static QString get_key(const product_state &product)
{
    return QString("own_effect_%1_%2")
        .arg(global_func_c::get_alias_name(product.type()))
        .arg(product.profile());
}

void keep_own_effect(const product_state &product, int effect)
{
    if (effect != page_effect::orva)
        write_setting_later(suite_settings_path(), get_key(product), effect);
}

int get_own_effect(const product_state &product, const QVector<int> &offered)
{
    int effect = page_effect::fully_lit;
    read_setting(suite_settings_path(), get_key(product), effect);
    return offered.contains(effect) ? effect : page_effect::fully_lit;
}
