#pragma once

#include "contracts/key_providers.h"
#include "products/base/key_access.h"

// A product's keys as the control of the page asks for them. It always speaks of the profile that the product
// shows, whichever one the control names.
class key_provider final : public key_data_provider_ex_i, public key_state_provider_ex_i
{
public:
    // A change that would take a mouse's last left or right click is refused, as is one macro too many.
    enum class refusal { last_click, no_room };
    key_provider(product_state &state, key_access &keys, std::function<void(refusal)> on_refused);

    void *query_interface(const guid &id) override
    {
        return find_interface<key_data_provider_ex_i, key_state_provider_ex_i>(this, id);
    }
    void release() override { } // it belongs to its page

    QVector<quint16> keys_of_section(quint8 section) override { return key_sections().value(section); }
    key_sections_t key_sections() override;
    bool has_second_function(quint16 key) override { return row(key).second && !row(key).second_is_fn; }
    bool has_alt_second_function(quint16 key) override { return row(key).second_is_fn; }
    bool remappable_has_second(quint16 key) override { return row(key).second.has_value(); }
    bool is_remappable(quint16 key) override { return row(key).is_remappable(); }
    bool is_thumb_key(quint16 key) override { return thumb_index(key) >= 0; }
    int thumb_index(quint16 key) override;
    bool is_caps_lock_key(quint16 key) override;
    bool is_fn_key(quint16 key) override;
    quint8 primary_delete_state(quint16 key) override { return !is_fn_key(key); }

    bool can_drop(quint8 layer, quint16 code, quint16 key) override;
    void allowed_functions(quint16 key, QByteArray *refused_groups, QVector<qint16> *codes) override;
    QVector<key_function_use_t> used_functions() override;
    void keys_with_function(quint8 type, quint8 value, QVector<key_ref_t> *keys) override;

    quint8 key_remap(quint16 key) override { return m_keys.usage(profile(), row(key)); }
    quint8 default_key_remap(quint16 key) override;
    void set_key_remap(quint16 key, quint8 usage) override { m_keys.set_usage(profile(), row(key), usage); }

    quint32 *function_record(quint8, quint8 layer, quint16 key, quint8 which) override;
    quint32 *caps_lock_record(quint8 which) override;
    quint32 *fn_key_record(quint8 which) override;
    void set_function_from_record(
        quint8, quint8 layer, quint16 key, quint8 type, quint8 value, const void *record) override;
    void set_function_code(quint8, quint8 layer, quint16 key, quint16 code, int) override;

    QString macro_group_name(quint8 layer, quint16 key) override;
    QString macro_name(quint8 layer, quint16 key) override;
    void clear_macro(quint8, quint8 layer, quint16 key) override { set_function(layer, key, {}); }
    void set_macro(quint8, quint8 layer, quint16 key, quint8 group, quint8 index) override;

    QString function_path(quint8, quint8 layer, quint16 key) override;
    void set_function_path(quint8, quint8 layer, quint16 key, const QString &path) override;
    const button_timer_t *timer_record(quint8, quint8 layer, quint16 key) override;
    void set_timer_record(quint8, quint8 layer, quint16 key, const button_timer_t *timer) override;
    parl_key_info_t *dpi_record(quint8, quint8 layer, quint16 key) override;
    void set_dpi_record(quint8, quint8 layer, quint16 key, const parl_key_info_t *info) override;
    void dpi_records_changed() override { } // the next apply finds them

private:
    int profile() const { return m_state.profile(); }
    const key_row &row(quint16 key) const;
    void set_function(quint8 layer, quint16 key, function_word function);
    bool may_replace(const key_entry &entry);

    // What a layer keeps in one of the product's maps, by profile and slot.
    template <class Value> using map_of = QMap<int, Value> &(key_access::*)(int, const key_entry &) const;
    template <class Value> Value *find_in(map_of<Value> map, quint8 layer, quint16 key);
    template <class Value> void put_in(map_of<Value> map, quint8 layer, quint16 key, const Value &value);

    product_state &m_state;
    key_access &m_keys;
    const std::function<void(refusal)> m_on_refused;
    quint32 m_word = 0; // the last one that was asked for: the records hold other forms
};
