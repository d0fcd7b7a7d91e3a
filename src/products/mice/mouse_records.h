#pragma once

#include "persistence/fields.h"
#include "persistence/macro_layouts.h"
#include "products/mice/mouse_model.h"

struct profile_setting_t;

// The Nuvo SEL's own record of the profile in use. It repeats the one that every device has, which holds.
struct profile_selection {
    const profile_setting_t *profile = nullptr;
};
void put(QDataStream &out, const profile_selection &selection);
void get(record_reader &in, profile_selection &selection);

// What such a mouse keeps, as the monitor and the configuration program exchange it.
struct mouse_records {
    explicit mouse_records(const mouse_model &model);

    void add_fields(const mouse_model &model, field_list &fields);

    // What came from another place belongs to this one.
    void number_records(const mouse_model &model, int profile);
    void number_macros();

    // The macros that a profile's buttons play join the user's list. True when one had to be renamed for it.
    bool join_macro_list(const mouse_model &model, int profile, QVector<macro_group_t> &list);

    // The blocks of an item that the mouse keeps: those of the profiles from first to last, or the only one.
    struct block {
        const report_block &layout;
        int profile;
        QByteArray &bytes;
    };
    std::vector<block> blocks(const mouse_model &model, mouse_item item, int first, int last);

    // Calls it with the profile, the button and the macro, whatever its kind.
    template <class Visit> void each_macro(Visit visit)
    {
        const auto walk = [&visit](auto &macros) {
            for (int profile = 0; profile < macros.size(); ++profile)
                for (int button = 0; button < macros[profile].size(); ++button)
                    visit(profile, button, macros[profile][button]);
        };
        walk(m_macros);
        walk(m_unit_macros);
    }

    QVector<QByteArray> m_buttons; // by profile
    QVector<QByteArray> m_settings;
    QByteArray m_custom_colors; // of the page's colour picker
    QVector<QVector<macro_data_t>> m_macros; // by profile and button; a mouse has this kind
    holtek_macro_info_t m_unit_macros; // or that
    QByteArray m_extra;
    QByteArray m_debounce;
    QByteArray m_version;
    qint8 m_custom_scroll = 0;
    QVector<QByteArray> m_side_buttons; // by profile
    QVector<QByteArray> m_side_button_library; // every plate that the user has named, in the same form
    QVector<QByteArray> m_sub_settings{5, QByteArray(1, 0)}; // of the page, by profile
    QVector<QByteArray> m_lights; // by profile

    // Of the Nuvo SEL.
    profile_selection m_selection;
    QVector<QByteArray> m_second_buttons; // by profile, for Flip-Shift
    QVector<QByteArray> m_debounces; // by profile
    QVector<QVector<QByteArray>> m_macro_slots; // see macro_slots.h
};
