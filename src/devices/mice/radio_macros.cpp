#include "devices/mice/radio_macros.h"

#include "foundation/log.h"

#include <QtEndian>

namespace
{
constexpr int most_keys = 480;
constexpr int mode_at = 2; // in a button's assignment
enum mode : quint8 { so_many_times = 0, while_held = 1, repeated = 2 };

#pragma pack(push, 1)
struct key_event {
    quint8 key;
    quint8 action;
    quint32 delay;
};
#pragma pack(pop)

struct macro_names {
    char group[sizeof macro_data_t::group_name];
    char member[sizeof macro_data_t::member_name];
};

// The Zinth has one mode for "so many times" and "until pressed again": a count of 0 means the latter.
bool counts_repeats(const radio_model &model)
{
    return !model.is_kept_on_computer;
}

void log_macro(const radio_model &model, const char *step, int profile, int key, const macro_data_t &macro)
{
    if (model.is_kept_on_computer)
        write_log(QString("%1 %2 ProfileNo: %3,Key: %4,GroupName: %5,MemberName: %6")
                      .arg(model.log_name, step, QString::number(profile), QString::number(key),
                          macro_data_layout.group(&macro), macro_data_layout.name(&macro)));
}
} // namespace

void write_macro(device_link &device, const radio_library &library, const radio_model &model,
    const radio_records &records, int profile, int button)
{
    const macro_data_t &macro = records.m_macros[profile][button];
    int mode = quint8(records.m_buttons[profile][model.button.place_of(button) + mode_at]);
    const int loops = mode == while_held || mode == repeated ? 0 : macro.loop_count;
    if (counts_repeats(model) ? mode == so_many_times : mode > repeated)
        mode = counts_repeats(model) ? repeated : so_many_times;

    macro_names names;
    memcpy(names.group, macro.group_name, sizeof names.group);
    memcpy(names.member, macro.member_name, sizeof names.member);
    const int count = std::min(macro.type_and_count & 0xFFF, most_keys);
    key_event events[most_keys] = {};
    for (int i = 0; i < count; ++i)
        events[i] = {macro.keys[i][0], macro.keys[i][1], qFromLittleEndian<quint16>(macro.keys[i] + 2)};

    constexpr int is_active = 1, time_base = 1;
    const auto [layer, key] = std::div(button, model.button.count / 2);
    library.call("SetMacro", profile, key, layer, mode, is_active, &names, loops, count, time_base, +events);
    device.pause(130);
    log_macro(model, "set_macro", profile, key, macro);
}

void read_macro(
    const radio_library &library, const radio_model &model, radio_records &records, int profile, int button)
{
    quint8 type = 0, is_active = 0, time_base = 1;
    quint16 loops = 0, count = 0;
    macro_names names = {};
    std::vector<key_event> events(2048);
    const auto [layer, key] = std::div(button, model.button.count / 2);
    if (library.call("GetMacro", profile, key, layer, &type, &is_active, &names, &loops, &count, &time_base,
            events.data()))
        return;

    char &mode = records.m_buttons[profile].data()[model.button.place_of(button) + mode_at];
    if (counts_repeats(model) && mode == repeated && loops)
        mode = so_many_times;
    const bool is_endless = mode == while_held || mode == repeated;
    count = std::min<quint16>(count & 0xFFF, most_keys);

    macro_data_t macro{.profile = quint8(profile),
        .key_index = quint8(button),
        .loop_count = quint8(is_endless ? 1 : std::min<int>(loops, 255)),
        .type_and_count = quint16((is_endless ? mode : 0) << 12 | count)};
    memcpy(macro.group_name, names.group, sizeof names.group);
    memcpy(macro.member_name, names.member, sizeof names.member);
    for (int i = 0; i < count; ++i) {
        const quint32 delay = events[i].delay;
        const bool means_none = delay == 1 && model.is_kept_on_computer;
        macro.keys[i][0] = events[i].key;
        macro.keys[i][1] = events[i].action;
        qToLittleEndian(quint16(means_none ? 0 : std::min(delay, 0xFFFFu)), macro.keys[i] + 2);
    }
    records.m_macros[profile][button] = macro;
    log_macro(model, "read_macro", profile, button, macro);
}
