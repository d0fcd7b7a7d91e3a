#pragma once

#include "contracts/key_providers.h"
#include "keys/key_functions.h"

#include <array>
#include <functional>

// Where a layer of a key keeps its function.
struct key_entry {
    int record = 0; // the family numbers its records
    int at = 0;
    int slot = 0; // under this number the product keeps its macro, path, timer or partner
    function_word factory = {};
    bool takes_macro = false;
    bool is_code_only = false; // no room for the keys of a hotkey
    int group = -1; // of slots, where the product counts each group by itself
    int own_macro_slot = -1; // where the product counts its macros in another way
    bool takes_smart_function = false;

    int macro_slot() const { return own_macro_slot < 0 ? slot : own_macro_slot; }
};

struct key_row {
    int id = 0; // as in the layout
    std::optional<key_entry> primary = {}; // without one the key can only type another key
    std::optional<key_entry> second = {};
    bool second_is_fn = false; // otherwise it is reached with Flip-Shift
    int usage_at = 0; // in the key map, of a key that types; 0: none
    bool (*takes)(quint16 code) = nullptr; // of the functions that the product has; null: all

    bool is_remappable() const { return usage_at && !primary; }
    const key_entry *entry(quint8 layer) const; // null when it has no such layer
};

// What stands where in the records of a product's keys. A new product is such a table.
struct key_table {
    enum coding_kind {
        keyboard_bytes, // the function, then the modifiers and the usage of a hotkey
        mouse_bytes, // likewise
        matrix_bytes, // likewise, but a plain key has its usage in the third byte, too
        words, // a function_word, low byte first
    };

    coding_kind coding = keyboard_bytes;
    std::vector<key_row> keys;
    QVector<quint16> functions; // that the product has
    int key_map = 0; // the record
    std::array<quint8, 3> macro_modes = {0, 1, 2}; // what a word holds for each macro_type_e
    quint16 flip_shift_code = function_code::flip_shift; // and for that function
    bool keeps_clicks = false; // a left and a right one

    const key_row *find(int id) const;
    bool takes(int id, quint8 layer, quint16 code) const;
    bool is_of_use(quint16 code) const; // the product has it, and some key takes it

    function_word read(const QByteArray &record, const key_entry &entry) const;
    void write(QByteArray &record, const key_entry &entry, function_word function, int macro_type = 0) const;
    void write_macro(QByteArray &record, const key_entry &entry, int macro_type, int shared_place) const;
    int macro_type(const QByteArray &record, const key_entry &entry) const;

    // Gives every key what it has from the factory.
    void write_factory(const std::function<QByteArray &(int record)> &records) const;
};

// Those of the suite's functions that a user can choose and that pass the test.
QVector<quint16> functions_where(const std::function<bool(const function_row &)> &test);
