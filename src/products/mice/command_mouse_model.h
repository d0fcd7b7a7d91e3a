#pragma once

#include "contracts/profile_records.h"
#include "keys/mouse_layout.h"
#include "products/base/key_table.h"
#include "products/mice/mouse_records.h"

class mouse_state;
struct command_mouse_model;

// Places in the record that says how a wireless mouse saves its battery, and how the user is told of it.
namespace power
{
enum : int {
    standby_on = 0,
    standby_time = 1, // four bytes
    standby_switches = 5, // three: with the computer's sleep, its end, and its display
    saving_on = 8,
    low_level = 9, // as the mouse counts its battery
    warning_on = 10,
    saving_slows = 11, // the polling rate
    saving_light = 12, // 1 dims it, 2 turns it off
    icon_on = 13,
    size = 14,
};
}

// What a command mouse has beside the records of any mouse.
struct wireless_records {
    explicit wireless_records(const command_mouse_model &model, int type);

    // Behind those of the model's items.
    void add_wireless_fields(const command_mouse_model &model, mouse_records &records,
        profile_setting_t &profile, field_list &fields);

    QByteArray m_wireless;
    qint8 m_level; // of the battery, as the mouse counts it
    qint8 m_signal = 100;
    bool m_is_linked;
    field_list m_news; // of those three, what the window is told when one changes
};

// A mouse that is set with commands. Its records are the suite's own: the protocol turns them into commands.
struct command_mouse_model {
    mouse_model mouse; // its type is that of the mouse on its cable
    int receiver = 0; // a mouse without one has no battery

    // For a mouse whose records travel and are stored in an order of its own; it has no items then.
    void (*add_fields)(mouse_records &, QByteArray &wireless, profile_setting_t &, field_list &) = nullptr;

    struct button {
        mouse_part part;
        quint16 function; // from the factory
    };
    std::vector<button> buttons; // of one layer, in the order of the record
    bool (*has_function)(quint16 code); // of those that mice have
    int macro_buttons; // the first so many of a layer
    std::array<quint8, 3> macro_modes = {0, 1, 2}; // see key_table

    struct {
        int size = power::size;
        int icon_at = power::icon_on;
        int warning_at = power::warning_on;
        int low_level = -1; // where the user cannot choose it
    } wireless = {};
    bool tells_signal = true;
    int first_level = 50; // until the mouse has told
    int (*percent)(int level) = [](int level) { return level; };
    int (*minutes_left)(int level, const QByteArray &settings, const QByteArray &wireless) = nullptr;
    const char *battery_picture = nullptr;

    bool makes_sounds = true;
    void (*add_boxes)(mouse_state &state, QByteArray &wireless) = nullptr; // behind the battery

    key_layout layout() const;
    key_table keys() const;
};

const command_mouse_model *find_command_mouse_model(int product_type); // also by its receiver; null for none
