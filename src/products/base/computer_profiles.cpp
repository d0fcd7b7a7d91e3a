#include "products/base/computer_profiles.h"

void add_profile_fields(
    field_list &fields, common_device_state &state, std::initializer_list<profile_field> order)
{
    state.m_profile.count = profile_count;
    for (const profile_field field : order)
        switch (field) {
        case profile_field::choice:
            fields.add(state.m_profile, {.key = "ProfileSettings"}, common_device_state::is_valid);
            break;
        case profile_field::desktop:
            fields.add(state.m_main_sub_data, {.key = "MainSubDatas"});
            break;
        case profile_field::names:
            fields.add(state.m_profile_datas, {.key = "ProfileDatas", .part = "data"});
            break;
        case profile_field::programs:
            fields.add(state.m_game_file_names, {.key = "GameFileName", .part = "programs"});
            break;
        case profile_field::pictures:
            fields.add(state.m_icons, {.key = "Icons", .part = "picture"});
            break;
        }
}
