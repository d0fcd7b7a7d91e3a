#pragma once

#include "persistence/fields.h"
#include "persistence/macro_layouts.h"
#include "products/mice/radio_model.h"

// What a radio mouse keeps, as the monitor and the configuration program exchange it. Lists go by profile.
struct radio_records {
    explicit radio_records(const radio_model &model); // as from the factory

    void add_fields(const radio_model &model, field_list &fields, bool with_debounce = true);
    void add_stored_fields(const radio_model &model, field_list &fields);

    void number_macros();
    void join_macro_list(const radio_model &model, int profile, QVector<macro_group_t> &list);
    int battery_minutes_left(const radio_model &model, int profile, int percent) const;
    bool plays_macros(const radio_model &model, int profiles) const;

    QVector<QByteArray> m_buttons;
    QVector<QByteArray> m_settings;
    QVector<QVector<macro_data_t>> m_macros; // and by button
    QVector<QByteArray> m_extras;
    QByteArray m_common_colors; // of the page's colour picker
    QByteArray m_lift_off;
    QByteArray m_wireless;
    QByteArray m_debounce;

    // With a dock.
    QVector<QByteArray> m_custom_colors; // in place of the common ones
    QVector<bool> m_sync_lighting; // the dock shows the light of the mouse
    QVector<qint8> m_sync_lighting_effect; // the effect meanwhile: the mouse itself only knows that it is fed
    QVector<bool> m_custom_colors_enable; // the whole dock takes the colour of the wheel

    // What the monitor only tells.
    bool m_is_reachable = true;
    bool m_is_docked = false;
    qint8 m_battery_level = 100;
};

// Forward and back have two numbers each: the pages know them as buttons of a mouse, while the settings file
// keeps them as keys of a browser, and a mouse may tell either.
QByteArray with_mouse_buttons(const radio_model &model, QByteArray buttons);
QByteArray with_browser_keys(const radio_model &model, QByteArray buttons);
