#pragma once

#include "devices/mice/mouse_model.h"
#include "persistence/fields.h"
#include "persistence/macro_layouts.h"

// What such a mouse keeps, as the monitor and the configuration program exchange it.
struct mouse_records {
    explicit mouse_records(const mouse_model &model);

    void add_fields(const mouse_model &model, field_list &fields);
    static bool plays_macro(const QByteArray &buttons, int button) { return buttons[3 + 3 * button] == 0x30; }

    QVector<QByteArray> m_buttons; // by profile
    QVector<QByteArray> m_settings;
    QByteArray m_custom_colors = QByteArray(48, 0); // of the page's colour picker
    QVector<QVector<macro_data_t>> m_macros; // by profile and button
    QByteArray m_extra;
    qint8 m_custom_scroll = 0;
    QVector<QByteArray> m_side_buttons; // by profile
    QVector<QByteArray> m_side_button_library; // every plate that the user has named, in the same form
    QVector<quint8> m_sub_settings = QVector<quint8>(5); // of the page, by profile
};
