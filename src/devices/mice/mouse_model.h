#pragma once

#include "devices/base/report_block.h"

#include <array>

// What such a mouse keeps beside the settings that every device has.
enum class mouse_item : quint8 {
    none,
    buttons,
    settings,
    extra,
    custom_colors,
    macros,
    custom_scroll,
    side_button_library,
    side_buttons,
    sub_settings,
    second_extra,
    lights,
};

// How a mouse keeps its macros.
enum class macro_kind {
    keys, // a list of keys in two reports
    units, // a stream of units in one, played by the mouse itself
    mcu_units, // the same for newer controllers, which count the repeats otherwise
};

// A mouse that keeps its settings in blocks: where its records stand, and what stands where in them.
// Everything else in a record is between the product's page and the mouse. A place 0: there is none.
struct mouse_model {
    int type = 0; // see product_types.h
    const char *log_name = nullptr; // of a mouse whose start the log follows step by step
    report_rules rules = {};

    report_block settings; // one for each profile
    report_block buttons; // likewise
    report_block extra = {}; // one for all profiles
    report_block second_extra = {};
    bool has_extra = true; // in the mouse; otherwise the record only travels between the programs
    report_block side_buttons = {}; // which of them are there: the plate can be changed
    int color_size = 48; // of the colour picker's own record

    int button_count = 0;
    struct { // what the record holds for each button, from byte 3 on
        int size = 3;
        int function_at = 0;
        int macro = 0x30; // the function that plays one
    } button = {};
    macro_kind macros = macro_kind::keys;

    struct {
        int x = 0;
        int y = 0;
        int even = 6; // the value for the sensor's own
    } sensitivity = {};
    int stages_at = 0; // which DPI stages are switched on, a bit for each
    int stage_at = 0; // the one in use
    int automatic_stages_at = 0; // which of them adapt to the user
    int polling_rate_at = 0;

    struct {
        int at = 0; // of the first of five stages
        int y_at = 0; // the same for the other direction, when the mouse tells them apart
        int width = 1; // bytes, low byte first
        int unit = 50; // DPI = (value + offset) * unit
        int offset = 0;
        int highest = 0; // of the sensor
        int lowest = 0; // 0: one unit
        int step = 0; // between the values to choose from; 0: one unit
        int if_unknown = 0; // what a value stands for that the sensor does not have; 0: there is none
        const char *codes = nullptr; // the file with the sensor's own code for each DPI value
    } dpi = {};

    struct { // of mice that the suite can light
        // The LEDs where they are, seen from above: a capital for each, row after row. Around them small
        // letters tell whose colour a place without an LED has.
        const char *leds = nullptr;
        int type = 0; // by which effects know the mouse; 0: its own

        // In the settings. What stands behind the colours is in the light record when there is one.
        int mode_at = 0;
        int own_modes = 0; // a bit for each mode that the mouse runs by itself
        int old_engine_mode = -1; // another number for the mode of the spatial effects
        bool streams_all_modes = false; // otherwise only that one
        int speed_at = 0;
        bool has_speed_steps = false; // 1 to 3, in place of the speed itself
        int colors_at = 0; // alpha, red, green, blue
        int color_step = 5; // from one to the next
        int brightness_at = 0;
        int state_at = 0; // whether all devices are lit, and how
        int record_size = 0; // of the light record, one for each profile that only the suite keeps

        bool is_strict = false; // after a frame that failed, the light waits for the user's next change
        quint8 frame_report = 0;
        int frame_size = 0;
        int frame_step = 3; // from one colour to the next
        bool from_behind = false; // the last LED comes first
    } light = {};

    // In the order in which the monitor and the configuration program exchange them.
    std::array<mouse_item, 7> items = {mouse_item::buttons, mouse_item::settings, mouse_item::custom_colors,
        mouse_item::macros, mouse_item::extra};

    bool one_profile = false; // which is read without asking for it
    bool is_kept_on_computer = false; // the mouse holds nothing but the profile in use
    bool is_synced = true; // with the maker's other programs
    bool reports_keys_too = false; // functions that are none of the monitor's business
    bool knows_flip_shift = false; // it is told the state of the Flip-Shift key only when that changes

    struct {
        int at = 0;
        int value = 0;
    } presets[6] = {}; // in the settings of a mouse that was not read yet

    int get_dpi(const QByteArray &record, int stage) const;
    int get_y_dpi(const QByteArray &record, int stage) const; // the same, as a rule
    void set_dpi(QByteArray &record, int stage, int value) const; // in both directions
    void set_x_dpi(QByteArray &record, int stage, int value) const;
    void set_y_dpi(QByteArray &record, int stage, int value) const; // where the mouse tells them apart
    void step_dpi(QByteArray &record, int stage, bool up) const; // in each direction by itself

    int lowest_dpi() const { return dpi.lowest ? dpi.lowest : (1 + dpi.offset) * dpi.unit; }
    int dpi_step() const { return dpi.step ? dpi.step : dpi.unit; }

    int place_of(int button) const { return 3 + button * this->button.size; }
    bool plays_macro(const QByteArray &buttons, int button) const
    {
        return quint8(buttons[place_of(button) + this->button.function_at]) == this->button.macro;
    }

private:
    int read_dpi(const QByteArray &record, int at) const;
    void write_dpi(QByteArray &record, int at, int value) const;
};

const mouse_model *find_mouse_model(int product_type); // null when the product is no such mouse
