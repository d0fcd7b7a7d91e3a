#include "keys/keyboard_layout.h"

namespace
{
struct key_row {
    int id;
    quint8 usage;
    int wire;
    const char *label;
};

// clang-format off
constexpr key_row key_rows[] = {
    {1, 41, 1, "Esc"}, {2, 58, 0, "F1"}, {3, 59, 8, "F2"}, {4, 60, 2, "F3"}, {5, 61, 3, "F4"}, {6, 62, 4, "F5"},
    {7, 63, 5, "F6"}, {8, 64, 6, "F7"}, {9, 65, 7, "F8"}, {10, 66, 9, "F9"}, {11, 67, 14, "F10"},
    {12, 68, 15, "F11"}, {13, 69, 16, "F12"}, {14, 70, 17, "Prt"}, {15, 71, 18, "Scr"}, {16, 72, 19, "Pau"},
    {17, 0, -1, "Mute"}, {18, 0, -1, "FX"}, {19, 0, -1, "Vol"},

    {21, 0, -1, "M1"}, {22, 53, 22}, {23, 30, 23}, {24, 31, 24}, {25, 32, 25}, {26, 33, 26}, {27, 34, 29},
    {28, 35, 30}, {29, 36, 31}, {30, 37, 32}, {31, 38, 33}, {32, 39, 34}, {33, 45, 39}, {34, 46, 40},
    {35, 137, 41, "¥"}, {36, 42, 42, "Back"}, {37, 73, 48, "Ins"}, {38, 74, 49, "Home"}, {39, 75, 50, "PgUp"},
    {40, 83, 54, "Num"}, {41, 84, 56, "/"}, {42, 85, 57, "*"}, {43, 86, 58, "-"},

    {44, 0, -1, "M2"}, {45, 43, 59, "Tab"}, {46, 20, 10}, {47, 26, 11}, {48, 8, 20}, {49, 21, 27}, {50, 23, 35},
    {51, 28, 43}, {52, 24, 44}, {53, 12, 51}, {54, 18, 60}, {55, 19, 62}, {56, 47, 63}, {57, 48, 64},
    {58, 49, 83}, {59, 76, 65, "Del"}, {60, 77, 66, "End"}, {61, 78, 67, "PgDn"}, {62, 95, 68, "7"},
    {63, 96, 70, "8"}, {64, 97, 71, "9"}, {65, 87, 72, "+"},

    {66, 0, -1, "M3"}, {67, 57, 73, "Caps"}, {68, 4, 12}, {69, 22, 21}, {70, 7, 28}, {71, 9, 37}, {72, 10, 36},
    {73, 11, 45}, {74, 13, 52}, {75, 14, 53}, {76, 15, 61}, {77, 51, 69}, {78, 52, 77}, {79, 50, 74, "#"},
    {80, 40, 75, "Enter"}, {81, 92, 76, "4"}, {82, 93, 78, "5"}, {83, 94, 79, "6"},

    {85, 0, -1, "M4"}, {86, 225, 80, "Shift"}, {87, 100, 13}, {88, 29, 81}, {89, 27, 82}, {90, 6, 84},
    {91, 25, 38}, {92, 5, 46}, {93, 17, 55}, {94, 16, 85}, {95, 54, 86}, {96, 55, 87}, {97, 56, 88},
    {98, 135, 89, "Ro"}, {99, 229, 90, "Shift"}, {100, 82, 91, "↑"}, {101, 89, 92, "1"}, {102, 90, 93, "2"},
    {103, 91, 94, "3"}, {104, 88, 95, "Ent"},

    {105, 0, -1, "M5"}, {106, 224, 96, "Ctrl"}, {107, 227, 97, "Super"}, {108, 226, 98, "Alt"},
    {109, 139, 99, "Muh"}, {110, 145, 100, "Hanja"}, {111, 44, 47, "Space"}, {112, 138, 101, "Hen"},
    {113, 144, 102, "Han"}, {114, 230, 103, "Alt"}, {115, 136, 104, "Kana"}, {116, 231, 105, "FN"},
    {117, 101, 106, "Menu"}, {118, 228, 107, "Ctrl"}, {119, 80, 108, "←"}, {120, 81, 109, "↓"},
    {121, 79, 110, "→"}, {122, 98, 111, "0"}, {123, 99, 125, "."},

    {key_id::dial, 0, -1, "Dial"}, {260, 0, -1, "T1"}, {261, 0, -1, "T2"}, {262, 0, -1, "T3"},
};
// clang-format on

constexpr double rim = 0.3;
constexpr double block_gap = 0.25;
constexpr double main_width = 15;

// Lays keys down from left to right. A row counts from that of the digits.
class layout_builder
{
public:
    layout_builder(QPointF origin)
        : m_origin(origin)
    {
    }

    layout_builder &at(double x, double row)
    {
        m_next = m_origin + QPointF(x, row);
        return *this;
    }
    layout_builder &gap(double width)
    {
        m_next.rx() += width;
        return *this;
    }
    layout_builder &key(int id, double width = 1, double height = 1)
    {
        layout.keys.append(keyboard_key(id));
        layout.keys.last().place = {m_next, QSizeF(width, height)};
        return gap(width);
    }
    layout_builder &keys(int first, int last, double width = 1)
    {
        for (int id = first; id <= last; ++id)
            key(id, width);
        return *this;
    }

    key_layout layout;

private:
    const QPointF m_origin;
    QPointF m_next;
};

void add_tall_enter(layout_builder &board)
{
    board.at(13.5, 1).key(80, 1.5, 2);
    layout_key &enter = board.layout.keys.last();
    enter.outline = QPolygonF(
        {{0, 0}, {1.5, 0}, {1.5, 2}, {0.25, 2}, {0.25, 1},
            {0, 1}}).translated(enter.place.topLeft());
}

void add_main_block(layout_builder &board, keyboard_standard standard, bool is_mini)
{
    const bool is_ansi = standard == keyboard_standard::ansi;
    const bool is_jis = standard == keyboard_standard::jis;

    board.at(0, 0).key(is_mini ? 1 : 22).keys(23, is_jis ? 35 : 34).key(36, is_jis ? 1 : 2);
    board.at(0, 1).key(45, 1.5).keys(46, 57);
    if (is_ansi)
        board.key(58, 1.5);
    board.at(0, 2).key(67, 1.75).keys(68, is_ansi ? 78 : 79);
    if (is_ansi)
        board.key(80, 2.25);
    else
        add_tall_enter(board);

    if (standard == keyboard_standard::iso)
        board.at(0, 3).key(86, 1.25).key(87);
    else
        board.at(0, 3).key(86, 2.25);
    board.keys(88, is_jis ? 98 : 97).key(99, 2.75 - is_jis - is_mini);

    board.at(0, 4).keys(106, 108, 1.25);
    if (is_jis)
        board.key(109).key(111, 3.25).key(112).key(115);
    else
        board.key(111, 6.25);
    if (is_mini)
        board.key(114).key(116).key(118);
    else
        board.key(114, 1.25).keys(116, 118, 1.25);
}

void add_mini_side(layout_builder &board)
{
    board.at(15, 0).key(59).at(15, 1).key(38).at(15, 2).key(39);
    board.at(14, 3).key(100).key(61).at(13, 4).keys(119, 121);
}

void add_upper_row_and_arrows(layout_builder &board, const keyboard_form &form)
{
    const double top = -1 - block_gap, left = main_width + block_gap;
    board.at(0, top).key(1).gap(1).keys(2, 5).gap(0.5).keys(6, 9).gap(0.5).keys(10, 13);
    if (form.size == keyboard_size::full || !form.has_knobs)
        board.at(left, top).keys(14, 16);
    board.at(left, 0).keys(37, 39).at(left, 1).keys(59, 61);
    board.at(left + 1, 3).key(100).at(left, 4).keys(119, 121);
}

void add_number_pad(layout_builder &board)
{
    const double left = main_width + 3 + 2 * block_gap;
    const int first = board.layout.keys.size();
    board.at(left, 0).keys(40, 43).at(left, 1).keys(62, 64).key(65, 1, 2).at(left, 2).keys(81, 83);
    board.at(left, 3).keys(101, 103).key(104, 1, 2).at(left, 4).key(122, 2).key(123);
    for (int index = first; index < board.layout.keys.size(); ++index)
        board.layout.keys[index].section = key_section::number_pad;
}

void add_extras(layout_builder &board, const keyboard_form &form)
{
    const double top = -1 - block_gap, pad = main_width + 3 + 2 * block_gap;
    if (form.has_knobs && form.size == keyboard_size::full)
        board.at(pad, top)
            .key(key_id::mute)
            .gap(0.5)
            .key(key_id::light_knob)
            .gap(0.5)
            .key(key_id::volume_knob);
    else if (form.has_knobs) // where others have Print, Scroll Lock and Pause
        board.at(main_width + block_gap, top).key(key_id::mute).gap(1).key(key_id::volume_knob);
    if (form.has_dial)
        board.at(pad + 3, top).key(key_id::dial);
    if (form.has_macro_keys)
        for (int row = 0; const int id : {21, 44, 66, 85, 105}) {
            board.at(-1 - block_gap, row++).key(id);
            board.layout.keys.last().section = key_section::macro_keys;
        }
    for (int key = 0; form.has_thumb_keys && key < 3; ++key) {
        board.at(4.625 + 1.5 * key, 5 + block_gap).key(key_id::first_thumb_key + key, 1.5, 0.7);
        board.layout.keys.last().section = key_section::thumb_keys;
    }
}
} // namespace

layout_key keyboard_key(int id)
{
    layout_key key{.id = id};
    for (const key_row &row : key_rows)
        if (row.id == id)
            key = {.id = id, .usage = row.usage, .wire = row.wire, .label = QString::fromUtf8(row.label)};
    if (id == key_id::light_knob || id == key_id::volume_knob || id == key_id::dial)
        key.shape = layout_key::knob;
    if ((id > 1 && id <= key_id::volume_knob) || id == key_id::dial)
        key.section = key_section::function_keys;
    return key;
}

int key_on_wire(int wire)
{
    const auto found = std::ranges::find(key_rows, wire, &key_row::wire);
    return wire < 0 || found == std::end(key_rows) ? 0 : found->id;
}

key_layout with_housing_lights(key_layout keys, const keyboard_form &form)
{
    constexpr double strip = 0.4, room = strip + rim;
    if (!form.has_housing_lights)
        return keys;
    for (layout_key &key : keys.keys) {
        key.place.translate(0, room);
        key.outline.translate(0, room);
    }
    keys.size.rheight() += 2 * room;
    const double half = keys.size.width() / 2;
    for (int light = 0; light < 4; ++light)
        keys.keys.append({.id = key_id::first_housing_light + light,
            .place = {rim + light / 2 * half, light % 2 ? keys.size.height() - room : rim, half - 2 * rim,
                strip},
            .label = " "});
    return keys;
}

key_layout keyboard_layout(const keyboard_form &form, keyboard_standard standard)
{
    const bool is_mini = form.size == keyboard_size::mini;
    layout_builder board(
        {rim + (form.has_macro_keys ? 1 + block_gap : 0), rim + (is_mini ? 0 : 1 + block_gap)});
    add_main_block(board, standard, is_mini);
    if (is_mini)
        add_mini_side(board);
    else
        add_upper_row_and_arrows(board, form);
    if (form.size == keyboard_size::full)
        add_number_pad(board);
    add_extras(board, form);

    key_layout &layout = board.layout;
    std::ranges::sort(layout.keys, {}, &layout_key::id);
    QRectF all;
    for (const layout_key &key : layout.keys)
        all |= key.place;
    layout.size = {all.right() + rim, all.bottom() + rim};
    return layout;
}

keyboard_standard standard_of_region(int region)
{
    constexpr int united_states = 0, japan = 6, united_states_international = 21;
    if (region == united_states || region == united_states_international)
        return keyboard_standard::ansi;
    return region == japan ? keyboard_standard::jis : keyboard_standard::iso;
}
