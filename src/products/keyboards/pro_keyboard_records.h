#pragma once

#include "contracts/lighting.h"
#include "persistence/color_themes.h"
#include "persistence/macro_layouts.h"
#include "products/base/common_state.h"
#include "products/keyboards/pro_keyboard_model.h"

// What a newer keyboard keeps, as the monitor and the configuration program exchange it. All lists are by
// profile.
struct pro_keyboard_records : grouped_key_state {
    explicit pro_keyboard_records(const pro_keyboard_model &model);

    void add_fields(field_list &fields, common_keyboard_state &common); // in the order of the exchange

    // The colours of the LEDs by their ids: as the keyboard is told them, and as the suite's effects are.
    QMap<int, QColor> record_colors(int profile) const;
    QMap<int, QColor> listed_colors(int profile) const;
    void list_colors(int profile, int list, const QMap<int, QColor> &colors);
    void paint_themes(const color_theme_list &themes); // each profile begins with another

    void write_default_data(const QString &path) const;

    // With each macro that a key plays, and the byte of the key's word that says how.
    using macro_visitor = std::function<void(const key_entry &entry, kaldor_macro_t &, char &mode)>;
    void visit_macros(int profile, const macro_visitor &visit);
    void take_recording(int profile, const key_entry &entry, const kaldor_macro_t &macro); // of the keyboard
    bool join_played_macros(int profile, QVector<macro_group_t> &list); // true when one was renamed

    const pro_keyboard_model &m_model;
    std::array<QVector<QByteArray>, pro_keyboard_model::record_count> m_tables; // empty where it has none
    QVector<QByteArray> m_factory_key_maps;
    QVector<QVector<kaldor_macro_t>> m_macros{profile_count}; // that the keyboard plays
    QVector<QVector<macro_data_t>> m_played_macros{profile_count}; // by the computer
    QVector<QMap<int, QVector<kaldor_led_setting_t>>> m_key_colors{profile_count};
    QVector<QMap<int, key_gradient_t>> m_key_gradients{profile_count};
    QVector<qint8> m_own_themes = QVector<qint8>(profile_count); // of a Kaldor2 that is fully lit
    qint8 m_color_state = 1; // as the keyboard reports it
    quint8 m_region = 0; // of the layout

private:
    void add_core_fields(field_list &fields);
    void add_group_fields(field_list &fields);
};
