#include "devices/mice/ror_avo_codes.h"

#include "contracts/effect_setting.h"
#include "devices/base/version_query.h"
#include "devices/mice/command_channel.h"
#include "products/mice/command_mice.h"
#include "products/mice/command_mouse_model.h"

#include <bit>

using namespace ror_avo_setting;
using version_queries::byte_at;
using version_queries::word_at;

namespace
{
constexpr int none = 0xFF, even_sensitivity = 6, fastest_rate = 3;
constexpr function_pair effects[] = {{0, 0}, {1, 1}, {2, 8}, {3, 2}, {4, 5}, {9, 9}, {10, 6}, {19, 10}};
constexpr std::span<const function_pair> sleep_effects = std::span(effects).first(6);
constexpr std::pair<int, int> levels[] = {
    {wheel_light, 5}, {logo_light, 6}, {brightness, 7}}; // and in the answer

// Group and id of the pages, and the functions that have a code of their own in the mouse.
constexpr function_pair own_functions[] = {{0x0201, 0x42}, {0x0202, 0x52}, {0x0203, 0x53}, {0x0207, 0x55},
    {0x0208, 0x56}, {0x0209, 0x57}, {0x020A, 0x58}, {0x020B, 0x59}, {0x020D, 0x54}, {0x0801, 0x41},
    {0x0802, 0x46}, {0x0803, 0x47}, {0x0804, 0x48}, {0x0805, 0x49}, {0x0806, 0x4A}, {0x0807, 0x4B},
    {0x0808, 0x4C}, {0x0902, 0x4D}, {0x0903, 0x4E}, {0x0904, 0x4F}, {0x0905, 0x50}, {0x0906, 0x51},
    {0x0A01, 0x45}, {0x0A04, 0x45}};

// All others have the code 40, and three parameters.
constexpr function_pair general_functions[] = {{0x0101, 0x000100}, {0x0102, 0x000200}, {0x0103, 0x000300},
    {0x0104, 0x000600}, {0x0105, 0x000500}, {0x0106, 0x000400}, {0x0109, 0x000700}, {0x010A, 0x000800},
    {0x0301, 0x028301}, {0x0302, 0x02B600}, {0x0303, 0x02B500}, {0x0304, 0x02CD00}, {0x0305, 0x02B700},
    {0x0306, 0x02E200}, {0x0307, 0x02E900}, {0x0308, 0x02EA00}, {0x0309, 0x022302}, {0x030A, 0x022A02},
    {0x030B, 0x022102}, {0x030C, 0x022602}, {0x030D, 0x022702}, {0x030E, 0x010117}, {0x030F, 0x010111},
    {0x0310, 0x029401}, {0x0311, 0x029201}, {0x0312, 0x028A01}, {0x0401, 0x010049}, {0x0402, 0x01004C},
    {0x0403, 0x01004A}, {0x0404, 0x01004D}, {0x0405, 0x01004B}, {0x0406, 0x01004E}, {0x0407, 0x010100},
    {0x0408, 0x010200}, {0x0409, 0x010400}, {0x0501, 0x057400}, {0x0502, 0x058E00}, {0x0503, 0x058F00}};

constexpr quint8 general = 0x40, factory = 0xFF, while_held = 0xFD, until_stopped = 0xFE;
constexpr int name_size = 28, head_size = 60, event_size = 5, most_events = 240;
constexpr int first_click = 0xF0, first_modifier = 0xE0, key_event = 0x01, up = 0x80;

int to_percent(char level)
{
    return quint8(level) * 100 / 255;
}

QByteArray colors_of(const QByteArray &settings)
{
    return settings.mid(wheel_light + 1, 3) + settings.mid(logo_light + 1, 3);
}

quint8 play_byte(const macro_data_t &macro)
{
    const int way = macro.type_and_count >> 12;
    return way == 0 ? std::min<quint8>(macro.loop_count, while_held - 1)
        : way == 1  ? while_held
        : way == 2  ? until_stopped
                    : 0;
}

int general_function(const QByteArray &parameters, int old)
{
    const int kind = quint8(parameters[0]), first = quint8(parameters[1]), second = quint8(parameters[2]);
    if (const auto listed = find_page_code(
            general_functions, kind << 16 | first << 8 | (kind == 1 || kind == 2 ? second : 0)))
        return *listed;
    switch (kind) {
    case 0:
    case 2:
        return (kind + 1) << 8 | quint8(old);
    case 1:
        return 0x0600 | first;
    case 5:
        return 0x0500 | quint8(old);
    }
    return kind == 12 ? 0x020C : kind << 8 | first;
}
} // namespace

char ror_avo::from_percent(int percent)
{
    return char(std::min(percent, 100) * 255 / 100);
}

QByteArray ror_avo::stage_values(const QByteArray &settings)
{
    QByteArray values;
    for (int number = 0; number < dpi_stage_count; ++number)
        values += settings[stages_on] >> number & 1 ? settings.mid(dpi + 2 * number, 2) : QByteArray(2, 0);
    return values;
}

QByteArray ror_avo::encode_sensor(const QByteArray &settings)
{
    const auto sleep = find_mouse_code(sleep_effects, byte_at(settings, sleep_effect));
    return to_bytes({fastest_rate - settings[polling_rate], settings[angle_snapping], settings[stage]})
        + stage_values(settings)
        + to_bytes(
            {settings[sensitivity] + even_sensitivity, settings[automatic_stages], settings[light_state],
                sleep ? settings[sleep_time] : 0, sleep.value_or(none), settings[lift_off]});
}

void ror_avo::decode_sensor(const QByteArray &told, QByteArray &settings)
{
    int mask = 0;
    for (int number = 0; number < dpi_stage_count; ++number)
        if (word_at(told, 14 + 2 * number)) {
            settings.replace(dpi + 2 * number, 2, told.mid(14 + 2 * number, 2));
            mask |= 1 << number;
        }
    settings[stages_on] = char(mask);
    settings[polling_rate] = char(fastest_rate - told[11]);
    settings[angle_snapping] = told[12];
    settings[stage] = told[13];
    settings[sensitivity] = char(told[24] - even_sensitivity);
    settings[automatic_stages] = byte_at(told, 25) == none ? '\0' : told[25];
    settings[sleep_time] = told[27];
    settings[sleep_effect] = char(find_page_code(sleep_effects, byte_at(told, 28)).value_or(none));
    settings[lift_off] = told[41];
}

QByteArray ror_avo::encode_light(const QByteArray &settings)
{
    QByteArray data = to_bytes({find_mouse_code(effects, byte_at(settings, effect)).value_or(0)});
    for (const auto &[at, told_at] : levels)
        data += char(settings[effect] == page_effect::battery ? 100 : to_percent(settings[at]));
    return data + settings[speed] + colors_of(settings);
}

// A level that the mouse has rounded to percent keeps its own value, or it would sink with every read.
bool ror_avo::decode_light(const QByteArray &told, QByteArray &settings)
{
    settings[effect] = char(find_page_code(effects, told[4]).value_or(settings.at(effect)));
    for (const auto &[at, told_at] : levels)
        if (settings.at(effect) != page_effect::battery
            && to_percent(settings.at(at)) != byte_at(told, told_at))
            settings[at] = from_percent(byte_at(told, told_at));
    settings[speed] = told[8];
    const bool has_other_colors = told.mid(9, 6) != colors_of(settings);
    settings.replace(wheel_light + 1, 3, told.mid(9, 3));
    settings.replace(logo_light + 1, 3, told.mid(12, 3));
    return has_other_colors;
}

ror_avo::button ror_avo::encode_button(const char *entry, int number, const macro_data_t &macro)
{
    const int id = quint8(entry[2]), group = quint8(entry[3]), function = group << 8 | id;
    const auto with = [](int kind, int first, int second = 0) {
        return button{general, 0, to_bytes({kind, first, second})};
    };
    if (const auto code = find_mouse_code(own_functions, function))
        return {quint8(*code)};
    if (const auto listed = find_mouse_code(general_functions, function))
        return with(*listed >> 16, *listed >> 8, *listed);
    if (function == 0x020C)
        return with(12, entry[1], entry[0]);
    switch (group) {
    case 3:
        return with(2, 0);
    case 6:
        return with(1, id, entry[1]);
    case 7:
        return {quint8(macro_slot(number)), play_byte(macro)};
    case 10:
    case 11:
        return with(group, id);
    }
    return {};
}

void ror_avo::decode_button(const button &held, int number, char *entry)
{
    constexpr int factory_functions[] = {0x0101, 0x0102, 0x0103, 0x0106, 0x0105, 0x0801, 0x0109, 0x010A};
    const int old = quint8(entry[3]) << 8 | quint8(entry[2]);
    if (held.code == general && encode_button(entry, number, {}).parameters == held.parameters
        && old >> 8 == 6)
        return; // a hotkey such as Home, which the mouse cannot tell from the function of that name
    if (held.code == 0x45 && old == 0x0A04)
        return;

    int function = find_page_code(own_functions, held.code).value_or(0);
    if (held.code >= 1 && held.code <= 12)
        function = 0x0700 | (held.play == until_stopped ? 2 : held.play == while_held);
    else if (held.code == general)
        function = general_function(held.parameters, old);
    else if (held.code == factory && number < 8)
        function = factory_functions[number];
    entry[2] = char(function);
    entry[3] = char(function >> 8);
    if (function >> 8 == 6)
        entry[1] = held.parameters[2];
    if (function == 0x020C) {
        entry[0] = held.parameters[2];
        entry[1] = held.parameters[1];
    }
}

QByteArray ror_avo::macro_head(int slot, const macro_data_t &macro)
{
    return to_bytes({slot, 9, 4, 2 * name_size}) + QByteArray(macro.group_name, name_size)
        + QByteArray(macro.member_name, name_size);
}

QByteArray ror_avo::macro_events(const macro_data_t &macro)
{
    const int count = std::min(macro.type_and_count & 0xFFF, most_events);
    QByteArray events = to_bytes({count, count * event_size, count * event_size >> 8, 0, 0});
    for (const auto &[key, action, low, high] : std::span(macro.keys, count)) {
        const bool is_click = key >= first_click && key < first_click + 3;
        const bool is_modifier = key >= first_modifier && key < first_modifier + 8;
        const int down = is_click ? 0 : key_event;
        events += to_bytes({action == 1 ? down
                : action == 2           ? down | up
                                        : 0,
            is_click          ? key - first_click + 1
                : is_modifier ? 1 << (key - first_modifier)
                              : 0,
            is_click || is_modifier ? 0 : key, low, high});
    }
    return events;
}

void ror_avo::decode_macro(const QByteArray &bytes, quint8 play, macro_data_t &macro)
{
    const int way = play == until_stopped ? 2 : play == while_held;
    const int count = quint8(bytes[head_size]);
    macro = {.profile = macro.profile,
        .key_index = macro.key_index,
        .loop_count = way ? quint8(1) : play,
        .type_and_count = quint16(way << 12 | count)};
    std::copy_n(bytes.begin() + 4, name_size, macro.group_name);
    std::copy_n(bytes.begin() + 4 + name_size, name_size, macro.member_name);
    int at = head_size;
    for (auto &[key, action, low, high] : std::span(macro.keys, count)) {
        const QByteArray event = bytes.mid(at += event_size, event_size);
        const quint8 bits = event[1];
        key = quint8(!(event[0] & key_event) ? first_click + bits - 1
                : bits                       ? first_modifier + std::countr_zero(bits)
                                             : event[2]);
        action = event[0] & up ? 2 : 1;
        low = event[3];
        high = event[4];
    }
}

bool ror_avo::is_same_macro(const macro_data_t &one, const macro_data_t &other)
{
    return one.group_name[0] == other.group_name[0] && one.member_name[0] == other.member_name[0]
        && play_byte(one) == play_byte(other) && macro_events(one) == macro_events(other);
}
