#include "products/base/state_profiles.h"

static int index_after_move(int index, int from, int to)
{
    if (index == from)
        return to;
    return index - (index > from && index <= to) + (index < from && index >= to);
}

// Only the settings of a spare profile mean something.
static void clear_profile(product_state &state, int index)
{
    state.m_profile_datas[index] = {};
    set_text(state.m_profile_datas[index].name, default_profile_name(index));
    state.m_game_file_names[index] = {};
    state.m_icons[index] = {};
}

// A keyboard may be switched to a profile beyond those that it counts. From then on it counts.
static void keep_count(product_state &state)
{
    if (!state.m_uses_all_profiles)
        state.m_profile.count = quint8(count_profiles(state));
}

int count_profiles(const product_state &state)
{
    return std::clamp(state.used_profiles(), state.profile() + 1, state.max_profiles());
}

profile_content get_profile(product_state &state, int index)
{
    return {
        .model_id = get_profile_model(state.type()),
        .data = state.m_profile_datas.at(index),
        .programs = state.m_game_file_names.at(index),
        .picture = state.m_icons.at(index),
        .parts = state.fields().write_parts(index),
    };
}

void set_profile(product_state &state, int index, const profile_content &profile)
{
    constexpr int loudest = 100;
    state.fields().read_parts(index, profile.parts);
    state.m_profile_datas[index] = profile.data;
    state.m_profile_datas[index].volume = std::min<quint8>(profile.data.volume, loudest);
    state.m_game_file_names[index] = profile.programs;
    state.m_icons[index] = profile.picture;
    state.complete_profile(index);
    state.settle_profile(index);
}

void select_profile(product_state &state, int index)
{
    keep_count(state);
    state.m_profile.current = quint8(index);
}

void move_profile(product_state &state, int from, int to)
{
    keep_count(state);
    state.fields().move_parts(from, to);
    for (int index = std::min(from, to); index <= std::max(from, to); ++index)
        state.settle_profile(index);
    state.m_profile.current = quint8(index_after_move(state.m_profile.current, from, to));
    qint32 &desktop = state.m_main_sub_data.desktop_profile;
    desktop = index_after_move(desktop, from, to);
}

void insert_profile(product_state &state, int before)
{
    const int spare = count_profiles(state);
    if (state.m_main_sub_data.desktop_profile >= spare)
        state.m_main_sub_data.desktop_profile = -1;
    clear_profile(state, spare);
    state.m_profile.count = quint8(spare + 1);
    move_profile(state, spare, before);
}

void delete_profile(product_state &state, int index)
{
    const int last = count_profiles(state) - 1;
    const bool was_in_use = state.m_profile.current == index;
    move_profile(state, index, last);
    state.m_profile.count = quint8(last);
    if (was_in_use)
        state.m_profile.current = quint8(std::max(index - 1, 0));
    if (state.m_main_sub_data.desktop_profile == last)
        state.m_main_sub_data.desktop_profile = -1;

    // Its keys and macros must not come back with the next new profile. A spare one is nearest to the
    // factory.
    const int model = last + 1 < state.max_profiles() ? last + 1 : 0;
    state.fields().read_parts(last, state.fields().write_parts(model));
    state.settle_profile(last);
    clear_profile(state, last);
}
