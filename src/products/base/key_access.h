#pragma once

#include "keys/key_layout.h"
#include "persistence/macro_layouts.h"
#include "products/base/key_table.h"
#include "products/base/product_state.h"

// The window offers the smart-key manager for a product that has this.
class smart_key_ability final : public product_ability
{
};

// What the keys of a product do, by profile. A product that has this ability has a page of keys; its family
// gives a key table and says where the records are.
class key_access final : public product_ability
{
public:
    struct sources {
        std::function<key_layout()> layout; // a keyboard's depends on where it was sold
        std::function<QByteArray &(int record, int profile)> record;
        std::function<void *(int profile, int slot)> macro; // null when there is no such record
        const macro_layout *macros = &macro_data_layout;
        grouped_key_state *groups = nullptr; // for the entries that have a group

        // Where the keys share a few places for macros: puts the record into one, and gives the number by
        // which the entry names it; -1 when all are taken.
        std::function<int(int profile, const key_entry &, const void *record)> share_macro = {};
    };

    key_access(product_state &state, key_table table, sources from);

    const key_table &table() const { return m_table; }
    key_layout layout() const;

    function_word function(int profile, const key_entry &entry) const;
    void set_function(
        int profile, const key_entry &entry, function_word function); // forgets what the old one needed
    bool is_last_click(int profile, const key_entry &entry) const; // that the mouse has of its kind

    // Where the entry keeps what its function needs, under its slot.
    quick_launches &launches(int profile, const key_entry &entry) const;
    button_timers &timers(int profile, const key_entry &entry) const;
    parl_key_infos &partners(int profile, const key_entry &entry) const;

    quint8 usage(int profile, const key_row &key) const;
    void set_usage(int profile, const key_row &key, quint8 usage);

    QString macro_group(int profile, const key_entry &entry) const;
    QString macro_name(int profile, const key_entry &entry) const;
    // False when the product has no room for it.
    bool set_macro(int profile, const key_entry &entry, const QString &group, const macro_record_t &macro);

    void restore_all(int profile);

    // In all profiles. True when a key was affected.
    bool follow_macro(const macro_change_t &change);
    bool forget_timer(int id);

    void drop_empty_launches(int profile); // of a profile that came without its programs

private:
    bool each_entry_with(quint16 code, const std::function<bool(int profile, const key_entry &)> &change);

    product_state &m_state;
    const key_table m_table;
    const sources m_from;
};
