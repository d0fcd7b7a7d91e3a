#include "products/base/common_state.h"

common_device_state::common_device_state()
{
    for (int profile = 0; profile < profile_count; ++profile) {
        profile_data_t data;
        set_text(data.name, default_profile_name(profile));
        m_profile_datas.append(data);
    }
    m_game_file_names.resize(profile_count);
    m_sound_datas.resize(profile_count);
    m_button_timers.resize(profile_count);
    m_quick_launches.resize(profile_count);
    m_parl_key_infos.resize(profile_count);
    m_icons.resize(profile_count);
}

void common_device_state::clear_profiles()
{
    common_device_state first;
    first.m_profile = m_profile;
    first.m_uses_all_profiles = m_uses_all_profiles;
    *this = first;
}

bool common_device_state::is_valid(profile_setting_t &read)
{
    read = {.current = read.current, .count = std::min<quint8>(read.count, profile_count)};
    return read.current < profile_count;
}

void common_device_state::add_common_fields(field_list &fields)
{
    fields.add(m_profile_datas, {.key = "ProfileDatas", .part = "data"});
    fields.add(m_game_file_names, {.key = "GameFileName", .part = "programs"});
    fields.add(m_main_sub_data);
    fields.add(m_button_timers, {.key = "ButtonTimers", .part = "timers"});
    fields.add(m_sound_datas, {.key = "SoundData", .part = "sounds"});
    fields.add(m_profile, {}, is_valid);
    fields.add(m_icons, {.key = "Icons", .part = "picture"});
    fields.add(m_quick_launches, {.key = "QuickLaunches", .part = "quick_launches"});
    fields.add(m_is_active);
    fields.add(m_parl_key_infos, {.key = "ParlKeyInfosData", .part = "partner_keys"});
}
