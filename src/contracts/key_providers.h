#pragma once

#include "contracts/profile_records.h"
#include "foundation/interface.h"

class QDragEnterEvent;

// What a product's module tells the page of keys, and where the page stores what the user assigns. Callers
// free nothing. There are two generations: functions in one byte, and in a word (keys/key_functions.h).

namespace key_layer
{
enum id : quint8 { remap, primary, second }; // remap: the key that a key types
}
constexpr quint16 no_key = 0xFFFF;
constexpr quint8 caps_lock_slot = 57; // where a keyboard keeps the partner of that key
using key_sections_t = QMap<quint8, QVector<quint16>>; // by key_section

struct hotkey_data_t {
    quint8 code = 0;
    quint8 modifiers = 0; // 2 Shift, 4 Ctrl, 8 Alt, 16 Win
    quint8 usage = 0;
};

// A slot is where a layer of a key keeps its path, timer or partner.
class key_data_provider_i : public interface_i
{
public:
    static constexpr guid iid{"{BEC6FB78-41BE-4285-92D2-D5897B8CE141}"};

    virtual hotkey_data_t *get_key_function(quint8 layer, quint16 key, bool defaults) = 0; // may be written
    virtual quint8 function_slot(quint8 layer, quint16 key) = 0;
    virtual quint16 key_at(int index) = 0;
    virtual void set_key_function(quint8 layer, quint16 key, quint8 code) = 0;
    virtual QVector<quint16> section_keys(quint8 section) = 0;
    virtual key_sections_t key_lists() = 0;
    virtual void set_remap(quint16 key, quint8 usage) = 0;
    virtual quint8 remap_target(quint16 key) = 0;
    virtual QString remap_name(quint16 key) = 0;
    virtual quint8 default_usage(quint16 key) = 0;
    virtual void reserved_12() { }
    virtual void reserved_13() { }
    virtual const void *macro_record(quint8 layer, quint16 key) = 0; // a macro_data_t
    virtual QString macro_name(quint8 layer, quint16 key) = 0;
    virtual void clear_macro(quint8 layer, quint16 key) = 0;
    virtual void set_macro(quint8 layer, quint16 key, quint8 group, quint8 index) = 0;
    virtual void report_assignments() = 0; // calls the control's mark_ operations
    virtual void reserved_19() { }
    virtual bool layer_flag(quint16 key) = 0; // the second layer is that of Flip-Shift
    virtual void reserved_21() { }
    virtual bool is_thumb_key(quint16 key) = 0;
    virtual void reserved_23() { }
    virtual bool is_remap_key(quint16 key) = 0;
    virtual bool has_second_function(quint16 key) = 0;
    virtual int thumb_index(quint16 key) = 0; // -1: none
    virtual QString function_path(quint8 profile, quint8 slot) = 0;
    virtual void set_function_path(quint8 profile, quint8 slot, const QString &path) = 0;
    virtual const qint32 *timer_ref(quint8 slot) = 0;
    virtual void set_timer_ref(quint8 profile, quint8 slot, const qint32 *id) = 0;
    virtual parl_key_info_t *parl_key_info(quint8 slot) = 0;
    virtual void set_parl_key_info(quint8 profile, quint8 slot, const parl_key_info_t *info) = 0;
    virtual void parl_key_infos_changed() = 0; // they were written in place
    virtual int key_count() = 0;
    virtual void drag_enter(quint8 layer, quint8 code, quint16 key, QDragEnterEvent *event) = 0;
    virtual void reserved_36() { }
    virtual void reserved_37() { }
    virtual void select_key(quint16 key) = 0; // calls the control's set_..._unavailable operations
    virtual const quint8 *caps_fn_functions(bool defaults) = 0; // byte 3 Caps Lock, byte 4 FN
    virtual bool is_caps_lock_key(quint16 key) = 0;
    virtual bool is_fn_key(quint16 key) = 0;
};

struct key_function_use_t {
    quint16 code;
    quint16 key;
    quint8 layer;
};

struct key_ref_t {
    quint8 layer;
    quint16 key;
};

// Records are function words, null where a key has no such layer. "which" is 0 for the present one, which may
// be written, and 1 for that of the factory.
class key_data_provider_ex_i : public interface_i
{
public:
    static constexpr guid iid{"{2AF16EC7-1824-4466-B0F8-9BE3E6946905}"};

    virtual quint32 *function_record(quint8 profile, quint8 layer, quint16 key, quint8 which) = 0;
    virtual void set_function_from_record(
        quint8 profile, quint8 layer, quint16 key, quint8 type, quint8 value, const void *record) = 0;
    virtual void set_function_code(quint8 profile, quint8 layer, quint16 key, quint16 code, int zero) = 0;
    virtual QVector<quint16> keys_of_section(quint8 section) = 0;
    virtual key_sections_t key_sections() = 0;
    virtual void set_key_remap(quint16 key, quint8 usage) = 0;
    virtual quint8 key_remap(quint16 key) = 0;
    virtual quint8 default_key_remap(quint16 key) = 0;
    virtual QString macro_group_name(quint8 layer, quint16 key) = 0;
    virtual QString macro_name(quint8 layer, quint16 key) = 0;
    virtual void clear_macro(quint8 profile, quint8 layer, quint16 key) = 0;
    virtual void set_macro(quint8 profile, quint8 layer, quint16 key, quint8 group, quint8 index) = 0;
    virtual bool has_second_function(quint16 key) = 0; // with Flip-Shift
    virtual bool has_alt_second_function(quint16 key) = 0; // with the FN key
    virtual bool is_thumb_key(quint16 key) = 0;
    virtual void reserved_16() { }
    virtual bool is_remappable(quint16 key) = 0;
    virtual bool remappable_has_second(quint16 key) = 0; // either way; asked of every key
    virtual int thumb_index(quint16 key) = 0; // -1: none
    virtual QString function_path(quint8 profile, quint8 layer, quint16 key) = 0;
    virtual void set_function_path(quint8 profile, quint8 layer, quint16 key, const QString &path) = 0;
    virtual const button_timer_t *timer_record(quint8 profile, quint8 layer, quint16 key) = 0;
    virtual void set_timer_record(quint8 profile, quint8 layer, quint16 key, const button_timer_t *timer) = 0;
    virtual parl_key_info_t *dpi_record(quint8 profile, quint8 layer, quint16 key) = 0;
    virtual void set_dpi_record(quint8 profile, quint8 layer, quint16 key, const parl_key_info_t *info) = 0;
    virtual void dpi_records_changed() = 0; // they were written in place
    virtual void reserved_27() { }
    virtual quint32 *caps_lock_record(quint8 which) = 0;
    virtual quint32 *fn_key_record(quint8 which) = 0;
    virtual bool is_caps_lock_key(quint16 key) = 0;
    virtual bool is_fn_key(quint16 key) = 0;
    virtual bool can_drop(quint8 layer, quint16 code, quint16 key) = 0;
    virtual void allowed_functions(quint16 key, QByteArray *refused_groups, QVector<qint16> *codes) = 0;
    virtual QVector<key_function_use_t> used_functions() = 0;
    virtual void keys_with_function(quint8 type, quint8 value, QVector<key_ref_t> *keys) = 0;
};

class key_state_provider_ex_i : public interface_i
{
public:
    static constexpr guid iid{"{A8F1C787-44D0-4D86-B5FF-1E7777373050}"};

    virtual quint8 primary_delete_state(quint16 key) = 0; // 0: its function cannot be deleted
};
