#pragma once

#include "persistence/fields.h"
#include "products/keyboards/keyboard_model.h"

// What the suite keeps for a keyboard that is lit by presets, and the keyboard knows nothing of.
struct custom_light_records {
    explicit custom_light_records(const preset_layout &layout);

    void add_field(field_list &fields, keyboard_item item);
    void mend(QVector<QVector<key_chain>> &chains) const; // every light of every profile has a setting

    int sub_value(int profile, int at, int otherwise = 0) const;
    void set_sub_value(int profile, int at, int value);
    bool heats_all_keys(int profile) const;
    QVector<QColor> color_bars(int profile) const; // through which the keys of a Fenk step
    QVector<marqen_custom_zone_setting_t> zones_in(const QVector<QByteArray> &records) const;

    QVector<QVector<key_chain>> keys; // by profile and light
    QVector<QByteArray> zone_presets; // a name, then a byte for each light
    QVector<QByteArray> own_zones;
    QVector<QByteArray> sub_settings; // by profile
    QVector<QByteArray> heat_modes; // likewise, of the mechanical Lidu

private:
    bool is_fenk() const { return m_layout->style == key_style::colored_keys; }
    QByteArray zone_record(const preset_layout::zone &zone) const;

    const preset_layout *m_layout;

    // What users keep in the colour pickers; it is only carried.
    QVector<QByteArray> m_fenk_colors{12, QByteArray(484, 0)};
    QVector<custom_color_bar_t> m_fenk_mix;
    QVector<QVector<custom_color_bar_t>> m_colors{12};
    QVector<QVector<custom_color_bar_t>> m_mixes{5};
};
