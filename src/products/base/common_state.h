#pragma once

#include "contracts/profile_records.h"
#include "persistence/fields.h"

#include <QPixmap>

// The state that every device has. The monitor keeps it, the configuration program shows it, and both name
// it once, here.
struct common_device_state {
    common_device_state();

    // In the order in which mice and keyboards send it. A family that sends it in another order adds the
    // members itself.
    void add_common_fields(field_list &fields);
    static bool is_valid(profile_setting_t &read); // and mends what can be mended

    void clear_profiles(); // names, programs, pictures, sounds, timers; the same profile stays in use

    int used_profiles() const { return m_uses_all_profiles ? profile_count : m_profile.count; }

    profile_setting_t m_profile;
    bool m_uses_all_profiles = false; // whatever the record says
    main_sub_data_t m_main_sub_data;
    bool m_is_active = true;
    QVector<profile_data_t> m_profile_datas;
    QVector<game_file_name_t> m_game_file_names;
    QVector<sound_data_t> m_sound_datas;
    QVector<button_timers> m_button_timers;
    QVector<quick_launches> m_quick_launches;
    QVector<parl_key_infos> m_parl_key_infos;
    QVector<QPixmap> m_icons;
};

// The same for every keyboard.
struct common_keyboard_state {
    QVector<kb_common_data_t> m_common_data = QVector<kb_common_data_t>(profile_count);
    QVector<kb_sound_fb_data_t> m_sound_feedback = QVector<kb_sound_fb_data_t>(profile_count);
};

// What the keys of the newer keyboards do on the computer: by profile, group of keys, and key.
struct grouped_key_state {
    QVector<QMap<int, quick_launches>> m_group_launches{profile_count};
    QVector<QMap<int, parl_key_infos>> m_group_partners{profile_count};
    QVector<QMap<int, button_timers>> m_group_timers{profile_count};
};
