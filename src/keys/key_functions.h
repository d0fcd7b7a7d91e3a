#pragma once

#include <QString>

#include <span>

// Everything that a key or button can do. A code has the type of the function in its high byte; the newer
// devices keep it as it is, the older keyboards and mice have one byte of their own for it.
namespace function_code
{
enum code : quint16 {
    none = 0x0000,
    click = 0x0101,
    right_click = 0x0102,
    hotkey = 0x0600, // in a record the low byte holds the modifiers
    macro = 0x0700, // and here the way to play it
    partner_flip_shift = 0x0A02,
    partner_flip_shift_lock = 0x0A03,
    flip_shift_others = 0x0A04,
    flip_shift_all = 0x0A05,
    partner_lock_aim = 0x0A06, // the first of five DPI levels
    flip_shift = 0x0A0B,
    program = 0x0B01,
    timer = 0x0B03,
    document = 0x0B05,
    folder = 0x0B06,
    website = 0x0B07,
    key = 0x0C00, // with its usage in the low byte
    smart_key = 0x0D00, // the type
    gamepad = 0x0E00, // the type
    volume_knob = 0x0F01,
    fn = 0x0F02,
    unknown = 0xF000, // with a mouse's own byte

    // These lead to a dialog and never stand in a record.
    edit_timers = 0xFE00,
    record_macro = 0xFE01,
    remap = 0xFE02,
    remap_to_super = 0xFE03,
};

constexpr quint16 type_of(quint16 code)
{
    return code & 0xFF00;
}
} // namespace function_code

namespace function_group
{
enum id : quint8 {
    none = 0,
    my_macros = 1,
    imported_macros = 2,
    mouse = 4,
    partners = 5,
    system = 6,
    browser = 7,
    multimedia = 8,
    files = 9,
    timers = 10,
    smart_keys = 11,
    keys = 12,
    device = 13,
    gamepad = 14,
};
}

// What a key has to know beside the code.
enum class function_kind : quint8 { plain, hotkey, macro, timer, path, partner };

struct function_row {
    quint16 code;
    function_group::id group; // where our own products list it
    const char *text; // numbers in braces stand for those texts
    quint8 keyboard_byte = 0; // 0: they do not have it
    quint8 mouse_byte = 0;
};

std::span<const function_row> function_rows(); // in the order in which users see them

function_kind kind_of(quint16 code);
bool needs_knob(quint16 code); // on a keyboard
bool is_flip_shift_key(quint16 code); // then it has no second layer
QString function_text(quint16 code); // empty when it has none
QString group_title(quint8 group);

quint8 to_keyboard_byte(quint16 code);
quint16 from_keyboard_byte(quint8 byte); // one that is no function is a key
quint8 to_mouse_byte(quint16 code);
quint16 from_mouse_byte(quint8 byte);

// The four bytes in which the newer devices keep a function: its code, then the usage of a hotkey.
struct function_word {
    quint16 code = function_code::none;
    quint8 modifiers = 0; // of a hotkey: 2 Shift, 4 Ctrl, 8 Alt, 16 Win
    quint8 usage = 0;

    static function_word unpack(quint32 word);
    quint32 pack() const;
    bool operator==(const function_word &) const = default;
};
