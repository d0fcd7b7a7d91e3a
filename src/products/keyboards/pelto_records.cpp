#include "products/keyboards/pelto_records.h"

#include "persistence/macro_sync.h"

static custom_color_bar_t first_color_bar(double position)
{
    constexpr float sizes[] = {150, 150, 150};
    custom_color_bar_t bar = {10, 100, 200};
    memcpy(bar.reserved, &position, sizeof position);
    memcpy(bar.reserved + 16, sizes, sizeof sizes);
    return bar;
}

pelto_records::pelto_records(const pelto_model &model)
    : m_lights(profile_count, model.first_light)
    , m_sound_enables(profile_count, QByteArray(3, 0))
    , m_matrices(profile_count, model.first_matrix)
    , m_macros(profile_count, QVector<macro_data_t>(model.positions))
    , m_reaction_times(profile_count, QByteArray("\0\0\4", 3).leftJustified(9, 0))
    , m_options(profile_count, QByteArray(9, 0))
    , m_pictures(profile_count, QByteArray(5 * pelto_light::picture_slot, 0))
    , m_model(&model)
    , m_key_gradients(profile_count, {model.positions, {first_color_bar(0), first_color_bar(1)}})
    , m_key_gradients_on(profile_count, QVector<bool>(model.positions, true))
{
    m_lights[0][1] = '\x88';
    number_macros();
}

void pelto_records::number_macros()
{
    for (int profile = 0; profile < profile_count; ++profile)
        for (int position = 0; position < m_model->positions; ++position) {
            m_macros[profile][position].profile = quint8(profile);
            m_macros[profile][position].key_index = quint8(position);
        }
}

void pelto_records::tidy_macros()
{
    for (int profile = 0; profile < profile_count; ++profile)
        for (int position = 0; position < m_model->positions; ++position)
            if (!plays_macro(profile, position))
                m_macros[profile][position] = {};
    number_macros();
}

void pelto_records::join_macro_list(int profile, QVector<macro_group_t> &list)
{
    for (macro_data_t &macro : m_macros[profile])
        if (macro.member_name[0] && plays_macro(profile, macro.key_index))
            sync_macro_to_database(list, macro);
}

void pelto_records::add_fields(field_list &fields, common_device_state &common)
{
    common.m_profile.count = profile_count;
    fields.add(common.m_profile, {.key = "ProfileSettings"},
        [](profile_setting_t &read) { return read.count > 0 && common_device_state::is_valid(read); });
    fields.add(common.m_main_sub_data, {.key = "MainSubDatas"});
    fields.add(m_lights, {.key = "LEDTypes", .part = "led_types"});
    if (m_model->is_fx)
        fields.add(m_reaction_times, {.key = "KeyReactionTimes", .part = "reaction_times"});
    fields.add(common.m_profile_datas, {.key = "ProfileDatas", .part = "data"});
    fields.add(m_sound_enables, {.key = "SoundEnables", .part = "sound_enables"});
    fields.add(common.m_icons, {.key = "Icons", .part = "picture"});
    fields.add(m_matrices, {.key = "KeyMatrixDatas", .part = "key_matrix"});
    fields.add(m_macros, {.key = "PeltoMacros", .part = "macros"});
    fields.add(common.m_game_file_names, {.key = "GameFileName", .part = "programs"});
    if (m_model->is_fx)
        add_fx_colors(fields);
    fields.add(m_region, {.comes_back = false});
}

void pelto_records::add_fx_colors(field_list &fields)
{
    fields.add(m_options, {.key = "KBOptions", .part = "options"});
    fields.add(m_pictures, {.key = "UserPictures", .part = "user_pictures"});
    fields.add(m_kept_colors, {.key = "CustomColors", .any_length = true, .part = "colors"});
    fields.add(m_kept_mixes, {.key = "MixColorBars", .any_length = true, .part = "mix_colors"});
    fields.add(m_key_gradients, {.key = "KeyColorSetting", .any_length = true, .part = "key_colors"});
    fields.add(m_key_gradients_on, {.key = "KeyColorsEnable", .part = "key_colors_on"});
}
