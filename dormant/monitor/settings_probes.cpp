#include "dormant/monitor/settings_probes.h"

#include "foundation/product_registry.h"
#include "persistence/settings.h"

template <class T> static bool probe(int product_type, const char *key, T &value)
{
    return read_setting(global_func_c::get_product_setting_name(product_type), key, value);
}

bool probe_favorites(int product_type, QVector<favorite_t> &favorites)
{
    return probe(product_type, "Favorite", favorites);
}

bool probe_mouse_common_data(int product_type, QVector<mouse_common_data_ex_t> &data)
{
    return probe(product_type, "MouseCommonDataEx", data);
}

bool probe_keyboard_common_data(int product_type, QVector<kb_common_data_t> &data)
{
    return probe(product_type, "KBCommonData", data);
}

// The families differ in what they call it.
bool probe_current_profile(int product_type, profile_setting_t &profile)
{
    return probe(product_type, "ProfileSettings", profile) || probe(product_type, "profile_setting", profile);
}

int count_named_profiles(int product_type)
{
    QVector<profile_data_t> profiles;
    probe(product_type, "ProfileDatas", profiles);
    return int(std::count_if(profiles.begin(), profiles.end(),
        [](const profile_data_t &profile) { return !get_text(profile.name).trimmed().isEmpty(); }));
}
