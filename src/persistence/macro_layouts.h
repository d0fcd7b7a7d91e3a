#pragma once

#include "persistence/macros.h"

// How devices keep their macros: one record for each button or key that plays one.

#pragma pack(push, 1)

// Most first-generation devices: 480 keys with their delays.
struct macro_data_t {
    quint8 report_id = 14;
    quint16 length = 2002;
    quint8 profile = 0;
    quint8 key_index = 0;
    quint8 loop_count = 0;
    char group_name[40] = {};
    char member_name[32] = {};
    quint16 type_and_count = 0; // macro_type_e in the upper four bits
    quint8 keys[480][4] = {};
    quint16 reserved = 0;
};

// Mice whose controller plays macros by itself. Keys and delays are a stream of units.
struct mouse_macro_info_t {
    quint8 report_id = 8;
    quint16 length = 1043;
    quint8 profile = 0;
    quint8 button = 0;
    char group_name[40] = {};
    char member_name[32] = {};
    quint16 repeats = 0; // until stopped; newer controllers only
    quint16 loop_count = 0;
    quint8 units[960] = {};
    quint16 sum = 0;
};

// Keyboards of the second and third generation.
struct kaldor_macro_t {
    quint8 report_id = 8;
    quint16 length = 1044;
    quint8 profile = 0;
    quint8 key_index = 0;
    quint8 device_byte = 0;
    char group_name[40] = {};
    char member_name[32] = {};
    quint16 always_one = 0;
    quint16 loop_count = 0;
    quint8 units[960] = {};
    quint16 sum = 0;
};

#pragma pack(pop)
static_assert(sizeof(macro_data_t) == 2002);
static_assert(sizeof(mouse_macro_info_t) == 1043);
static_assert(sizeof(kaldor_macro_t) == 1044);

using holtek_macro_info_t = QVector<QVector<mouse_macro_info_t>>; // profile, button

enum class macro_refresh {
    unaffected, // the record holds another macro
    rewritten,
    remove, // the macro is gone, or the product cannot play it any more
};

// One of the layouts above. The operations take a record of this layout.
class macro_layout
{
public:
    static constexpr int longest_group = 40; // in bytes
    static constexpr int longest_name = 31;

    // Leaves the profile, the key and the sum to the caller.
    void encode(const QString &group, const macro_record_t &macro, void *record) const;

    // Most records do not say how their macro is played: that stands with the button's assignment.
    macro_record_t decode(const void *record, int type) const;

    QString group(const void *record) const;
    QString name(const void *record) const;
    void set_name(const QString &name, void *record) const;

    // A device cannot keep every delay and loop count: the macro as it would come back from it.
    macro_record_t as_stored(const macro_record_t &macro) const;
    bool equals(
        const void *record, const macro_record_t &macro, int type) const; // the same keys and way to play
    bool has_name(const void *record, const QString &group, const QString &name) const; // as far as it fits

    // Brings a device's copy of an edited macro up to date.
    macro_refresh refresh(const macro_change_t &change, int product_type, int type, void *record) const;

    const enum class format { key_list, mouse, mouse_mcu, keyboard } format;
    const int size;
    const int group_at; // the name follows the group
    const int loops_at;
    const int keys_at;
};

extern const macro_layout macro_data_layout;
extern const macro_layout mouse_macro_layout; // Melo 100 and 120, Vask Nuvo Ultra
extern const macro_layout mcu_macro_layout; // the other mice
extern const macro_layout kb_macro_layout;

// Whether a record of a device can be used as it is.
bool is_valid_macro_data(const macro_data_t &record);
