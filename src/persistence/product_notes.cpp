#include "persistence/product_notes.h"

#include "foundation/firmware_guard.h"
#include "foundation/product_registry.h"
#include "foundation/save_ini.h"

product_notes::product_notes(int product_type)
    : m_file(global_func_c::get_product_setting_name(product_type))
{
}

bool is_product_under_updating(int product_type)
{
    return products_being_written().contains(product_type)
        || product_notes(product_type).get(notes::firmware_updating);
}

void forget_updating(int product_type)
{
    if (product_notes noted(product_type); noted.get(notes::firmware_updating))
        noted.set_later(notes::firmware_updating, false);
}

void forget_crashed_updates()
{
    const QVector<int> written = products_being_written();
    for (const int type : global_func_c::get_alias_map().keys())
        if (!written.contains(type))
            forget_updating(type);
}

stand_versions::stand_versions(const product_pair &pair)
    : m_pair(pair)
    , m_file(get_user_notes(global_func_c::get_alias_name(pair.device)))
{
}

bool stand_versions::has(int product_type) const
{
    return settings_file(m_file).plain_value(global_func_c::get_alias_name(product_type)).isValid();
}

int stand_versions::get(int product_type) const
{
    return settings_file(m_file).plain_value(global_func_c::get_alias_name(product_type)).toInt();
}

void stand_versions::set(int product_type, int version)
{
    settings_file(m_file).set_plain_value(global_func_c::get_alias_name(product_type), version);
}

void stand_versions::start(int version)
{
    if (exist())
        return;
    set(m_pair.device, version);
    set(m_pair.partner, version);
}

void stand_versions::remove_when_both_are(int supported)
{
    const bool is_done = exist() && get(m_pair.device) == supported && get(m_pair.partner) == supported;
    if (!is_done && exist() == has(m_pair.partner))
        return;
    settings_file file(m_file);
    for (const int type : {m_pair.device, m_pair.partner})
        file.set_plain_value(global_func_c::get_alias_name(type), {});
}
