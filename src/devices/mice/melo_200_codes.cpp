#include "devices/mice/melo_200_codes.h"

#include "devices/mice/command_channel.h"

namespace
{
// Category and sub-code of the pages; type, code and further byte of the mouse.
constexpr function_pair functions[] = {{0x0101, 0x030000}, {0x0102, 0x030100}, {0x0103, 0x030200},
    {0x0104, 0x030001}, {0x0105, 0x030400}, {0x0106, 0x030300}, {0x0107, 0x05FF00}, {0x0108, 0x050100},
    {0x0109, 0x040100}, {0x010A, 0x04FF00}, {0x0201, 0x0C0000}, {0x0202, 0x0C0100}, {0x0203, 0x0C0200},
    {0x0302, 0x02B600}, {0x0303, 0x02B500}, {0x0304, 0x02CD00}, {0x0305, 0x02B700}, {0x0306, 0x02E200},
    {0x0307, 0x02E900}, {0x0308, 0x02EA00}, {0x030B, 0x022102}, {0x030C, 0x022602}, {0x030D, 0x022702},
    {0x0310, 0x029401}, {0x0311, 0x029201}, {0x0312, 0x028A01}, {0x0403, 0x014A00}, {0x0404, 0x014D00},
    {0x0405, 0x014B00}, {0x0406, 0x014E00}, {0x0407, 0x01E000}, {0x0408, 0x01E100}, {0x0409, 0x01E200},
    {0x0801, 0x0B0000}, {0x0802, 0x0B0100}, {0x0803, 0x0B0200}, {0x0804, 0x0B0300}, {0x0805, 0x0B0301},
    {0x0806, 0x0B0302}, {0x0807, 0x0B0303}, {0x0808, 0x0B0304}, {0x0A01, 0x0A0000}, {0x0A04, 0x0A0000}};

enum type {
    factory = 0,
    key = 1,
    consumer = 2,
    click = 3,
    wheel = 4,
    tilt = 5,
    hotkey = 6,
    passed_on = 7,
    dpi_stage = 8,
    macro_type = 9,
    flip_shift = 10,
    profile = 11,
    dpi_step = 12,
    nothing = 15
};
enum play_code { while_held = 2, until_stopped = 3, repeated = 4 };
enum item { key_down = 0x01, click_down = 0x03, up = 0x80, delay = 0xF0 };
constexpr int first_click = 0xF0, most_events = 240;

QByteArray macro_button(const macro_data_t &macro)
{
    constexpr int codes[] = {repeated, while_held, until_stopped};
    const int way = macro.type_and_count >> 12;
    return to_bytes({macro_type, way < 3 ? codes[way] : 0, way == 0 ? std::max(macro.loop_count - 1, 0) : 0});
}

// Category and sub-code; the old ones for what the mouse alone knows.
int function_of(int type, int code, int extra, int button, int old)
{
    constexpr int factory_functions[] = {0x0101, 0x0102, 0x0103, 0x0106, 0x0105, 0x0201, 0x0109, 0x010A};
    const bool has_extra = type == key || type == consumer || (type == click && code == 0 && extra == 1)
        || (type == profile && code == 3);
    if (const auto listed = find_page_code(functions, type << 16 | code << 8 | (has_extra ? extra : 0)))
        return *listed;
    switch (type) {
    case factory:
        return button < 8 ? factory_functions[button] : 0;
    case hotkey:
        return 0x0600 | code;
    case passed_on:
        return extra << 8 | code;
    case dpi_stage:
        return 0x0200 | quint8(code + 7);
    case macro_type:
        return 0x0700
            | (code == repeated             ? 0x80
                    : code == while_held    ? 2
                    : code == until_stopped ? 0x81
                                            : old & 0xFF);
    case flip_shift:
        return 0x0A01;
    case profile:
        return 0x0800 | quint8(code == 3 ? extra + 4 : old);
    case dpi_step:
        return 0x0200 | quint8(old);
    }
    return type == nothing ? 0 : old;
}
} // namespace

QByteArray melo_200::encode_button(const char *entry, const macro_data_t &macro)
{
    const int extra = quint8(entry[1]), sub = quint8(entry[2]), category = quint8(entry[3]);
    if (const auto listed = find_mouse_code(functions, category << 8 | sub))
        return to_bytes({*listed >> 16, *listed >> 8, *listed});
    switch (category) {
    case 2:
        return to_bytes({dpi_stage, sub - 7, sub == 12 ? extra : 0});
    case 3:
        return to_bytes({consumer, 0, 0});
    case 4:
        return to_bytes({key, 0, 0});
    case 6:
        return to_bytes({hotkey, sub, extra});
    case 7:
        return macro_button(macro);
    case 8:
        return to_bytes({profile, 0, 0});
    }
    return sub || category == 1 || category == 5 ? to_bytes({passed_on, sub, category})
                                                 : to_bytes({nothing, 0, 0});
}

void melo_200::decode_button(const QByteArray &triple, int button, char *entry)
{
    const int type = quint8(triple[0]), code = quint8(triple[1]), extra = quint8(triple[2]);
    const int function = function_of(type, code, extra, button, quint8(entry[3]) << 8 | quint8(entry[2]));
    entry[2] = char(function);
    entry[3] = char(function >> 8);
    if (type == hotkey)
        entry[0] = 0;
    if (type == hotkey || (type == dpi_stage && code == 5))
        entry[1] = char(extra);
}

QByteArray melo_200::encode_macro(const macro_data_t &macro)
{
    QByteArray items;
    for (const auto &[code, action, low, high] :
        std::span(macro.keys, std::min(macro.type_and_count & 0xFFF, most_events))) {
        const bool is_click = code >= first_click && code < first_click + 3;
        const int down = is_click ? click_down : key_down;
        items += to_bytes({action == 1 ? down
                : action == 2          ? down | up
                                       : 0,
            is_click ? code - first_click : code, 0});
        items += to_bytes({delay, low || high ? low : 1, high});
    }
    return items;
}

// The mouse keeps no names: a macro that the suite knows keeps its own.
void melo_200::decode_macro(const QByteArray &items, const QByteArray &triple, macro_data_t &macro)
{
    if (items == encode_macro(macro) && triple == macro_button(macro))
        return;
    macro_data_t read = {.profile = macro.profile,
        .key_index = macro.key_index,
        .loop_count = macro.loop_count,
        .group_name = "My Macros",
        .member_name = "My Macro"};
    size_t count = 0;
    for (int at = 0; at + 3 <= items.size(); at += 3) {
        const quint8 kind = items[at], first = items[at + 1], second = items[at + 2];
        if (kind >= delay && count > 0) {
            read.keys[count - 1][2] = first;
            read.keys[count - 1][3] = second;
        } else if ((kind & ~up) == key_down || (kind & ~up) == click_down) {
            if (count == std::size(read.keys))
                break;
            read.keys[count][0] = quint8((kind & ~up) == key_down ? first
                    : first < 3                                   ? first_click + first
                                                                  : 0);
            read.keys[count++][1] = kind & up ? 2 : 1;
        }
    }
    const int code = triple[1];
    const int way = code == while_held ? 1 : code == until_stopped ? 2 : 0;
    if (way || code == repeated)
        read.loop_count = quint8(way ? 0 : triple[2] + 1);
    read.type_and_count = quint16(way << 12 | count);
    macro = read;
}
