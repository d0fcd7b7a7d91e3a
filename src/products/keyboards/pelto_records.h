#pragma once

#include "contracts/lighting.h"
#include "persistence/macro_layouts.h"
#include "products/base/common_state.h"
#include "products/keyboards/pelto_model.h"

// The five profiles of a Pelto, as the monitor keeps them and the programs exchange them.
struct pelto_records {
    static constexpr char macro_function = '\xBE';
    static constexpr int sound_theme_at = 1;

    explicit pelto_records(const pelto_model &model);

    void add_fields(field_list &fields, common_device_state &common);

    bool plays_macro(int profile, int position) const
    {
        return m_matrices[profile][3 * position] == macro_function;
    }
    void number_macros(); // one that came from another place belongs to this one
    void tidy_macros(); // and keys that play none have none
    void join_macro_list(int profile, QVector<macro_group_t> &list); // may rename them

    QVector<QByteArray> m_lights; // all of these by profile
    QVector<QByteArray> m_sound_enables;
    QVector<QByteArray> m_matrices;
    QVector<QVector<macro_data_t>> m_macros; // and by position
    quint8 m_region = 0;

    // Of the FX.
    QVector<QByteArray> m_reaction_times;
    QVector<QByteArray> m_options;
    QVector<QByteArray> m_pictures;

private:
    void add_fx_colors(field_list &fields);

    const pelto_model *m_model;

    // These are only carried.
    QVector<QVector<custom_color_bar_t>> m_kept_colors{profile_count};
    QVector<QVector<custom_color_bar_t>> m_kept_mixes{profile_count};
    QVector<QVector<QVector<custom_color_bar_t>>> m_key_gradients;
    QVector<QVector<bool>> m_key_gradients_on;
};
