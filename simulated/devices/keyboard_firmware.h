#pragma once

#include "products/base/key_table.h"
#include "simulated/own_macro.h"

// What the firmware of a keyboard does with a key: it looks up the key's entry, that of the second layer
// while FN or Flip-Shift is held, and carries the function out or leaves it to the suite. A twin says where
// its records are and how it speaks. It begins in the game mode; outside that only FN changes what is printed
// on a key.
class keyboard_firmware
{
public:
    virtual ~keyboard_firmware() = default;

    // The input report that asks the suite for a function; empty when it needs none.
    static QByteArray function_report(quint16 code, int slot, bool down);

protected:
    void move_key(const key_table &keys, int id, bool down, typed_input &output);
    void hold_fn(bool down) { m_has_fn = down; } // where that key has no entry

    virtual QByteArray key_record(int record) const = 0; // of the profile in use, as the key table knows it
    virtual own_macro macro_at(int slot) const = 0; // without steps where the suite plays it
    virtual void carry_out_own(quint16 code, int slot, bool down) = 0; // all that does not type

private:
    struct action {
        function_word function;
        int slot = 0;
    };

    action look_up(const key_table &keys, const key_row &key) const;

    bool m_is_game_on = true;
    bool m_is_flipped = false;
    bool m_has_fn = false;
    QMap<int, action> m_held; // a key is let go on the layer on which it went down
};
