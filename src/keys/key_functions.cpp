#include "keys/key_functions.h"

#include "foundation/ui_text.h"
#include "keys/own_lock_aim.h"

#include <QMap>

namespace
{
using enum function_group::id;

constexpr function_row rows[] = {
    {0x0000, none, "{194}"},
    {0x0700, none, "", 190, 48},
    {0xFE01, none, "{252}", 1},
    {0x0A00, none, "{71}{194}"},

    {0x0101, mouse, "{87}", 0, 1},
    {0x0102, mouse, "{3381}", 0, 2},
    {0x0103, mouse, "{3382}", 0, 3},
    {0x0105, mouse, "{3383}", 0, 7},
    {0x0106, mouse, "{3384}", 0, 8},
    {0x0107, mouse, "{3365}", 0, 9},
    {0x0108, mouse, "{3366}", 0, 10},
    {0x0109, mouse, "{3385}", 0, 13},
    {0x010A, mouse, "{3386}", 0, 14},
    {0x0201, mouse, "{3387}", 0, 20},
    {0x0202, mouse, "{104}", 112, 21},
    {0x0203, mouse, "{105}", 113, 22},
    {own_lock_aim::code, mouse, "{379}"},
    {0x0401, mouse, "{3388}", 0, 23},
    {0x0402, mouse, "{3389}", 0, 24},
    {0x0403, mouse, "{3390}", 0, 25},

    {0x0600, keys, "{275}", 184, 5},
    {0xFE02, keys, "{507}", 3},
    {0xFE03, keys, "{505}", 227},
    {0x0C39, keys, "{274}", 57, 111},
    {0x0CE7, keys, "{276}", 231},
    {0x0C4A, keys, "{3391}", 74, 98},
    {0x0C4D, keys, "{3392}", 77, 99},
    {0x0C4B, keys, "{3393}", 75, 100},
    {0x0C4E, keys, "{3394}", 78, 101},
    {0x0F02, keys, "FN", 241},
    {0x0F11, keys, "Shift + 1", 211},
    {0x0F12, keys, "Shift + 2", 212},
    {0x0F13, keys, "Shift + 3", 213},
    {0x0F14, keys, "Shift + 4", 214},
    {0x0F15, keys, "Shift + 5", 215},
    {0x0F21, keys, "Ctrl + 1", 216},
    {0x0F22, keys, "Ctrl + 2", 217},
    {0x0F23, keys, "Ctrl + 3", 218},
    {0x0F24, keys, "Ctrl + 4", 219},
    {0x0F25, keys, "Ctrl + 5", 220},

    {0x0304, multimedia, "{129}", 204, 35},
    {0x0305, multimedia, "{510}", 207, 36},
    {0x0302, multimedia, "{128}", 206, 33},
    {0x0303, multimedia, "{127}", 205, 34},
    {0x0306, multimedia, "{123}", 210, 37},
    {0x0307, multimedia, "{124}", 208, 38},
    {0x0308, multimedia, "{125}", 209, 39},
    {0x0F01, multimedia, "{283}", 127},
    {0x0B08, multimedia, "{126}", 115, 140},
    {0x0301, multimedia, "{Open media player}", 203},

    {0x0309, browser, "{287}", 195, 126},
    {0x0314, browser, "{113}", 198},
    {0x0315, browser, "{114}", 199},
    {0x0313, browser, "{116}", 197, 129},
    {0x030B, browser, "{115}", 196, 128},
    {0x030A, browser, "{140}", 0, 127},
    {0x030C, browser, "{117}", 200, 130},
    {0x030D, browser, "{118}", 201, 131},
    {0x030E, browser, "{119}", 0, 132},
    {0x030F, browser, "{120}", 0, 133},

    {0x0B01, files, "{133}", 185, 15},
    {0x0B05, files, "{134}", 242, 137},
    {0x0B06, files, "{135}", 243, 138},
    {0x0B07, files, "{136}", 244, 139},
    {0x0B02, files, "{132}", 221, 27},
    {0x0311, files, "{150}", 193, 135},
    {0x0312, files, "{151}", 192, 136},
    {0x0310, files, "{138}", 194, 134},
    {0x0B09, files, "{139}", 116, 141},
    {0x0B0A, files, "{140}", 117, 142},
    {0x0B0B, files, "{141}", 118, 143},
    {0x0B0C, files, "{142}", 119, 144},
    {0x0B0D, files, "{143}", 120, 145},
    {0x0B0E, files, "{144}", 121, 146},
    {0x0B0F, files, "{145}", 122, 147},
    {0x0B10, files, "{146}", 123, 148},
    {0x0B11, files, "{147}", 124, 149},
    {0x0B12, files, "{148}", 125, 150},

    {0x0B23, system, "{169}", 159, 167},
    {0x0B24, system, "{170}", 160, 168},
    {0x0B25, system, "{171}", 161, 169},
    {0x0B26, system, "{172}", 162, 170},
    {0x0501, system, "{173}", 129, 188},
    {0x0502, system, "{174}", 130, 189},
    {0x0503, system, "{175}", 131, 190},
    {0x0B27, system, "{177}", 168, 171},
    {0x0B28, system, "{178}", 169, 172},
    {0x0B29, system, "{179}", 170, 173},
    {0x0B2A, system, "{180}", 171, 174},
    {0x0B2B, system, "{181}", 172, 175},
    {0x0B2C, system, "{182}", 173, 176},
    {0x0B2D, system, "{183}", 174, 177},
    {0x0B2E, system, "{184}", 175, 178},
    {0x0B2F, system, "{185}", 232, 179},
    {0x0B30, system, "{186}", 233, 180},
    {0x0B31, system, "{187}", 234, 181},
    {0x0B32, system, "{188}", 235, 182},
    {0x0B33, system, "{189}", 236, 183},
    {0x0B34, system, "{190}", 237, 184},
    {0x0B35, system, "{191}", 238, 185},
    {0x0B36, system, "{192}", 239, 186},
    {0x0B37, system, "{193}", 240, 187},

    {0x0801, device, "{106}", 0, 16},
    {0x0802, device, "{107}", 0, 17},
    {0x0803, device, "{108}", 0, 18},
    {0x0804, device, "{504} 1", 0, 191},
    {0x0805, device, "{504} 2", 0, 192},
    {0x0806, device, "{504} 3", 0, 193},
    {0x0807, device, "{504} 4", 0, 194},
    {0x0808, device, "{504} 5", 0, 195},
    {0x0809, device, "{509}", 164},
    {0x080A, device, "{508}", 142},
    {0x080B, device, "{506}", 252},
    {0x080C, device, "FX-", 254},
    {0x080D, device, "FX+", 253},
    {0x080E, device, "{1027}", 176},
    {0x080F, device, "{1028}", 177},
    {0x08A2, device, "{463}", 178},
    {0x0F03, device, "{277}", 167},
    {0x0F04, device, "{808}", 163},

    {0x0B03, timers, "{81}", 188, 49},
    {0xFE00, timers, "{82}", 2},
    {0x0B04, timers, "{83}", 189, 50},

    {0x0A0B, partners, "{164}", 255, 65},
    {0x0A04, partners, "{165}", 140, 81},
    {0x0A05, partners, "{166}", 141, 83},
    {0x0A02, partners, "{71}", 245, 84},
    {0x0A03, partners, "{282}", 246, 85},
    {0x0A06, partners, "{155}{156}1", 247, 86},
    {0x0A07, partners, "{155}{156}2", 248, 87},
    {0x0A08, partners, "{155}{156}3", 249, 88},
    {0x0A09, partners, "{155}{156}4", 250, 89},
    {0x0A0A, partners, "{155}{156}5", 251, 90},

    {0x0E01, gamepad, "{3352} A", 0, 236},
    {0x0E02, gamepad, "{3352} B", 0, 237},
    {0x0E03, gamepad, "{3352} X", 0, 238},
    {0x0E04, gamepad, "{3352} Y", 0, 239},
    {0x0E05, gamepad, "{3352} LB", 0, 240},
    {0x0E06, gamepad, "{3352} RB", 0, 241},
    {0x0E07, gamepad, "{3352} BACK", 0, 242},
    {0x0E08, gamepad, "{3352} START", 0, 243},
    {0x0E09, gamepad, "{3352} LT", 0, 244},
    {0x0E0A, gamepad, "{3352} RT", 0, 245},
    {0x0E0B, gamepad, "{3395} ←", 0, 246},
    {0x0E0C, gamepad, "{3395} →", 0, 247},
    {0x0E0D, gamepad, "{3395} ↑", 0, 248},
    {0x0E0E, gamepad, "{3395} ↓", 0, 249},
    {0x0E0F, gamepad, "{3396} ←", 0, 250},
    {0x0E10, gamepad, "{3396} →", 0, 251},

    {0x0D01, smart_keys, "{504} 1"},
    {0x0D02, smart_keys, "{504} 2"},
    {0x0D03, smart_keys, "{504} 3"},
    {0x0D04, smart_keys, "{504} 4"},
    {0x0D05, smart_keys, "{504} 5"},
    {0x0D06, smart_keys, "{106}"},
    {0x0D07, smart_keys, "{132}"},
    {0x0D09, smart_keys, "{966}"},
    {0x0D08, smart_keys, "{126}"},
    {0x0D0A, smart_keys, "{127}"},
    {0x0D0B, smart_keys, "{128}"},
    {0x0D0C, smart_keys, "{129}"},
    {0x0D0D, smart_keys, "{124}"},
    {0x0D0E, smart_keys, "{125}"},
    {0x0D0F, smart_keys, "{971}"},
    {0x0D10, smart_keys, "{972}"},
    {0x0D11, smart_keys, "{969}"},
    {0x0D12, smart_keys, "{968}"},
    {0x0D13, smart_keys, "{277}"},
    {0x0D14, smart_keys, "{985}"},
    {0x0D15, smart_keys, "{981}"},
    {0x0D16, smart_keys, "{982}"},
    {0x0D17, smart_keys, "{983}"},
    {0x0D18, smart_keys, "{978}"},
    {0x0D19, smart_keys, "{979}"},
    {0x0D1A, smart_keys, "{980}"},

    {0x08A0, none, "F/FN", 156},
    {0x08A1, none, "FN/{505}"},
    {0x0B13, none, "{121}"},
    {0x0B38, none, "{812}"},
    {0x0F05, none, "{253}", 143},
};

template <class Value> const function_row *find_row(Value function_row::*column, int value)
{
    const auto found = std::ranges::find(rows, value, column);
    return found == std::end(rows) ? nullptr : found;
}

// A modifier's flag, and its two keys in the first byte of a keyboard's report.
constexpr struct {
    quint8 flag;
    quint8 keys;
} modifier_keys[] = {{4, 0x11}, {2, 0x22}, {8, 0x44}, {16, 0x88}};
} // namespace

std::span<const function_row> function_rows()
{
    return rows;
}

function_kind kind_of(quint16 code)
{
    using namespace function_code;
    if (type_of(code) == hotkey)
        return function_kind::hotkey;
    if (type_of(code) == macro)
        return function_kind::macro;
    if (code == timer)
        return function_kind::timer;
    if (code == program || code == document || code == folder || code == website)
        return function_kind::path;
    if (code == type_of(flip_shift) || (code >= partner_flip_shift && code < flip_shift))
        return function_kind::partner;
    return function_kind::plain;
}

bool needs_knob(quint16 code)
{
    constexpr quint16 dpi_up = 0x0202, dpi_down = 0x0203, effect = 0x0809, brightness = 0x080A;
    return code == dpi_up || code == dpi_down || code == effect || code == brightness
        || code == function_code::volume_knob;
}

bool is_flip_shift_key(quint16 code)
{
    using namespace function_code;
    return code == flip_shift || code == flip_shift_others || code == flip_shift_all;
}

QString function_text(quint16 code)
{
    const function_row *row = find_row(&function_row::code, code);
    QString text = QString::fromUtf8(row ? row->text : "");
    for (int start = text.lastIndexOf('{'); start >= 0; start = text.left(start).lastIndexOf('{')) {
        const QString name = text.mid(start + 1, text.indexOf('}', start) - start - 1);
        text.replace(
            start, name.size() + 2, name.toInt() ? get_ui_text(name.toInt()) : get_ui_text_by_key(name));
    }
    return text;
}

QString group_title(quint8 group)
{
    static const QMap<int, int> titles = {{my_macros, 248}, {mouse, 85}, {partners, 152},
        {function_group::system, 167}, {browser, 110}, {multimedia, 121}, {files, 502}, {timers, 503},
        {smart_keys, 963}, {keys, 3350}, {device, 3351}, {gamepad, 3352}};
    return titles.contains(group) ? get_ui_text(titles[group]) : QString();
}

quint8 to_keyboard_byte(quint16 code)
{
    if (function_code::type_of(code) == function_code::key)
        return quint8(code);
    const function_row *row = find_row(&function_row::code, code);
    return row ? row->keyboard_byte : 0;
}

quint16 from_keyboard_byte(quint8 byte)
{
    const function_row *row = find_row(&function_row::keyboard_byte, byte);
    return row ? row->code : function_code::key | byte;
}

quint8 to_mouse_byte(quint16 code)
{
    if (function_code::type_of(code) == function_code::unknown)
        return quint8(code);
    const function_row *row = find_row(&function_row::code, code);
    return row ? row->mouse_byte : 0;
}

quint16 from_mouse_byte(quint8 byte)
{
    const function_row *row = find_row(&function_row::mouse_byte, byte);
    return row ? row->code : function_code::unknown | byte;
}

function_word function_word::unpack(quint32 word)
{
    const quint16 code = quint16(word >> 16);
    if (kind_of(code) == function_kind::macro)
        return {function_code::macro};
    if (code == own_lock_aim::code)
        return {code, quint8(word), quint8(word >> 8)};
    if (kind_of(code) != function_kind::hotkey)
        return {code};
    function_word hotkey{.code = function_code::hotkey, .usage = quint8(word >> 8)};
    for (const auto &[flag, keys] : modifier_keys)
        if (code & keys)
            hotkey.modifiers |= flag;
    return hotkey;
}

quint32 function_word::pack() const
{
    constexpr quint8 left_keys = 0x0F;
    if (code == own_lock_aim::code)
        return code << 16 | usage << 8 | modifiers;
    quint32 low = 0;
    for (const auto &[flag, keys] : modifier_keys)
        if (modifiers & flag)
            low |= keys & left_keys;
    return (code | low) << 16 | usage << 8;
}
