#pragma once

#include "keys/key_functions.h"
#include "simulated/own_macro.h"

#include <QMap>

// What the firmware of any of the maker's mice does with a button: it looks up the button's entry, the one of
// the second layer while Flip-Shift is held, and carries the function out or leaves it to the suite. A twin
// says where its entries stand and how it speaks.
class mouse_firmware
{
public:
    static constexpr int cycle = 0; // as a direction: onwards, and from the last to the first

    virtual ~mouse_firmware() = default;

    static QString click_name(quint16 code); // empty for other functions

    // The bytes 2 to 5 of the input report that asks the suite for a function; empty when it needs none.
    static QByteArray older_function_report(quint16 code, int entry, bool down);
    static QByteArray newer_function_report(quint16 code, int entry, bool down);

protected:
    static function_word function_in(const QByteArray &entry); // of four bytes, as the newer mice keep it
    static int next_stage(int stage, int stages_on, int direction); // of the DPI; -1 at the end

    void move_button(int button, bool down, int buttons, typed_input &output); // buttons count from 0

    virtual function_word function_at(int entry) const = 0;
    virtual own_macro macro_at(int entry) const = 0; // without steps where the suite plays it
    virtual void step_dpi(int direction) = 0;
    virtual void step_profile(int direction) = 0;
    virtual void set_profile(int profile) = 0;
    virtual void ask_suite(quint16 code, int entry, bool down) = 0;

    bool m_is_flipped_by_partner = false;

private:
    void carry_out(const function_word &function, int entry, bool down, typed_input &output);

    bool m_is_flipped = false;
    QMap<int, int> m_held; // entries by button: a button is let go on the layer on which it went down
};
