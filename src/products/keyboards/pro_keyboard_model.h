#pragma once

#include "keys/key_grid.h"
#include "keys/keyboard_layout.h"
#include "products/base/key_table.h"
#include "products/base/report_block.h"

#include <QColor>

// The newer keyboards, which keep a word of four bytes for each function of a key.
//
// A key is known by its id everywhere in the suite. The keyboard has other orders, and this row translates:
//
//     wires   the keyboard's own: in its key map, and counted from first_wire in what it reports
//     zones   whose word is the first, second ... in each of the records that assign functions
//     leds    whose light is the first, second ... in a frame and in the backlight record
//     cells   where the lighting effects see the key, by column and row (keys/key_grid.h)
struct pro_keyboard_model {
    enum record {
        key_map,
        caps_lock,
        function_keys,
        flip_shift,
        backlight,
        macro_keys,
        smart_colors,
        smart_slots, // function, red, green and blue of each smart key
        record_count
    };
    enum kaldor2_kind { no_kaldor2, kaldor2_mk, kaldor2_max, kaldor2_mini };
    enum group { alone = 1, shifted = 2 }; // under which a key keeps its path, timer or partner

    static constexpr int first_wire = 16; // as the keyboard counts them

    struct table {
        const char *part = nullptr; // its name in a profile; null: it is the monitor's own
        int selector = 0;
        report_block block = {}; // without a size where the keyboard has no such record
        const char *setting = nullptr; // its name in a file of settings or of default data
    };
    static constexpr table summed(const char *part, int selector, quint8 report, int size)
    {
        return {part, selector,
            {.report = report, .size = size, .sum_at = size - 2, .profile_at = size > 255 ? 3 : 2}};
    }

    // Ids of keys in the order of their words in a record; 0 for a word that no key has.
    struct key_zones {
        QVector<int> flip_shift = {};
        QVector<int> function_keys = {}; // alone, then once more with FN
        QVector<int> macro_keys = {};
        QVector<int> knobs = {}; // behind the macro keys: alone, then with Flip-Shift
        QMap<int, quint16> with_fn = {}; // from the factory, by id
        int smart_count = 0; // the first function keys, which take a smart function with FN
        bool doubles_macro_keys = false; // they stand once more for the second layer
        bool packs_macros = false; // their list follows the zones; otherwise the ids of the keys
    };

    // Of a keyboard that holds only the profile in use, and no macros.
    struct settings_on_computer {
        const char *first_settings; // the delivered file
        const char *missing_text; // for the log
        const char *log_word;
    };

    int type = 0; // see product_types.h
    kaldor2_kind kaldor2 = no_kaldor2; // the one whose ways it has
    keyboard_form form = {};
    keyboard_standard (*standard)(int region) = standard_of_region;
    std::array<table, record_count> tables = {};
    key_zones zones = {};
    int macro_count = key_id::last_numbered; // of a profile
    QMap<int, int> own_wires = {}; // by id, of keys that are not wired as on the other keyboards
    std::optional<settings_on_computer> on_computer = {};

    // In the backlight record.
    int effect_at = 4, speed_at = 5, level_at = 6, common_state_at = 7, selection_at = 8, colors_at = 9;
    quint8 first_level = 255; // until the keyboard is read

    bool is_striped = false; // an LED lights a stripe of keys; their ids count from 1 at the left
    int lighting_type = 0; // the product by which the effects know it
    QSize grid = key_grid_size;
    key_cells cells = all_key_cells(); // of the keys of all countries
    QVector<int> theme_keys = {1, 3, 7, 11, 38, 41};
    std::optional<int> mirror_list = {}; // of the key colours, which follows the backlight record
    QVector<int> leds = {}; // the ids of their keys, in the order of frame and backlight record; 0: no key's
    int leds_of_driver = 1; // whose reds stand together in both, before their greens and their blues
    int frame_size = 0;
    int brightness_step = 0; // of all devices, for a notch of the knob or a press of the key; 0: seven levels
    bool tells_level = false; // its state report follows the brightness of all devices
    bool has_color_state = false; // that the user chooses on the keyboard
    const char *start_text = "Kaldor Pro start effect = %1"; // for the log
    const char *tag = ""; // of its lines in the debug output

    // Some keys have a second LED for their smart function: the ids of these keys, by slot; 0 for none.
    QVector<int> smart_keys = {};
    int first_smart_led = 0; // of leds
    QVector<int> palm_lights = {}; // their ids, from the left

    key_table keys = {}; // follows from the zones
    // Those entries of the table that take a macro, in the order of their words.
    std::vector<key_entry> macro_entries = {};

    bool is_small() const { return form.size != keyboard_size::full; }
    key_layout layout(int region) const { return keyboard_layout(form, standard(region)); }
    key_layout lit_layout(int region) const; // with the palm rest
    int wire_of(int key) const { return own_wires.value(key, keyboard_key(key).wire); }
    static constexpr char fn_mark = '\xF1'; // in the key map of a keyboard whose settings are on the computer
    int fn_mark_at() const { return 3 + wire_of(key_id::fn); }
    int key_on(int wire) const; // 0 for none
    int stripe_of(int key) const; // from 0; -1 for none
    int channel_step() const { return is_striped ? leds.size() : leds_of_driver; } // from red to green
    int red_of(int led) const { return led / channel_step() * 3 * channel_step() + led % channel_step(); }
    int color_at(int led) const { return colors_at + red_of(led); } // in the backlight record
    QVector<QColor> led_colors(const QMap<int, QColor> &by_key) const;
    QByteArray frame_of(const QVector<QColor> &by_led) const;
    const key_entry *macro_key(int wire, int layer) const; // null when that is none of the macro keys
    int macro_layer(const key_entry &entry) const; // by which the keyboard tells the macros of a key apart
};

const pro_keyboard_model *find_pro_keyboard_model(int product_type); // null for any other product

QVector<int> keys_with_lights(keyboard_size size);
QVector<int> spread_leds(QVector<int> keys, int places);

std::vector<pro_keyboard_model> core_models();
std::vector<pro_keyboard_model> kaldor2_models();
