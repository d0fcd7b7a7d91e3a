#pragma once

#include "contracts/lighting.h"
#include "persistence/macro_layouts.h"
#include "products/base/common_state.h"
#include "products/keyboards/custom_light_records.h"

#include <optional>

// What a zone of the Vambo Orva shows in the custom mode.
struct vambo_orva_custom_mode_setting_t {
    quint8 effect = 1;
    quint8 red = 255;
    quint8 green = 0;
    quint8 blue = 0;
    quint8 alpha = 255;
    quint8 speed = 5;
    quint8 brightness = 255;
};

// What such a keyboard keeps, as the monitor and the configuration program exchange it. The keys that can
// play a macro are numbered through all its tables.
struct keyboard_records {
    explicit keyboard_records(const keyboard_model &model);

    void add_fields(field_list &fields, common_keyboard_state &common); // in the order of the exchange

    // What a macro changes that the user records on the keyboard.
    void add_macro_fields(field_list &fields);

    // For whoever prepares delivered settings: the records of the first profile, or those of the profile in
    // use for all profiles.
    void write_default_data(const QString &path, std::optional<profile_setting_t> in_use = {}) const;

    // By profile; empty when the product has no such keys. The model must have the table.
    QVector<QByteArray> &table(keyboard_item item) { return m_tables.at(m_model->place_of(item)); }

    bool plays_macro(int profile, int macro_key) const;
    std::optional<size_t> let_play_macro(int profile, int macro_key); // the table that has changed
    void number_macros(); // one that came from another place belongs to this one

    // Calls it with each macro that a key plays.
    template <class Visit> void visit_macros(Visit visit)
    {
        for (int profile = 0; profile < m_macros.size(); ++profile)
            for (int key = 0; key < m_macros[profile].size(); ++key)
                if (plays_macro(profile, key))
                    visit(m_macros[profile][key]);
    }

    // As in the model, by profile. They stay in their places: fields refer to them.
    std::vector<QVector<QByteArray>> m_tables;
    QVector<QVector<macro_data_t>> m_macros; // by profile and key
    quint8 m_region = 0; // of the layout

    // How the suite lights the keys, by profile. The colours stand in groups.
    QVector<QMap<int, QVector<kaldor_led_setting_t>>> m_key_colors{profile_count};
    QVector<QMap<int, key_gradient_t>> m_key_gradients{profile_count};
    QVector<QVector<vambo_orva_custom_mode_setting_t>> m_zone_settings{
        profile_count, QVector<vambo_orva_custom_mode_setting_t>(vambo_zones::count)};
    custom_light_records m_custom;

    QByteArray m_bluetooth = marqen_bluetooth::block.empty();
    QVector<QVector<QByteArray>> m_pressure_presets; // by profile

private:
    struct place {
        size_t table;
        int at;
    };
    std::optional<place> find_macro_key(int macro_key) const;

    const keyboard_model *m_model;
};
