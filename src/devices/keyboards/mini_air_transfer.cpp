#include "devices/keyboards/mini_air_transfer.h"

#include "contracts/effect_setting.h"

#include <QDebug>
#include <QtEndian>

namespace mini_air
{
namespace
{
// A word of the function keys or of Flip-Shift.
struct word {
    word(const QByteArray &record, int index)
        : usage(quint8(record[first_word_at + 4 * index + 1]))
        , code(qFromLittleEndian<quint16>(record.constData() + first_word_at + 4 * index + 2))
    {
    }

    bool is(quint16 type) const { return function_code::type_of(code) == type; }

    // The upper four bits are modifiers.
    int for_firmware() const
    {
        return is(function_code::hotkey) ? (code & 0x0F) << 12 | usage
            : is(function_code::key)     ? code & 0xFF
            : code                       ? firmware_code(code)
                                         : 0;
    }

    quint8 usage;
    quint16 code;
};

QByteArray flip_shift_values(const word &key)
{
    constexpr int combination = 0x21, function = 0x10;
    const int code = key.for_firmware();
    return key.is(function_code::hotkey) || code >> 12 ? to_bytes({combination, 0, code >> 12, 0, code})
                                                       : to_bytes({function, code >> 8, code});
}

// The kind of an action and its key, then a pause.
QByteArray encode_action(const quint8 *action)
{
    using key = macro_key_info_t;
    constexpr int keyboard = 1, mouse = 3, wheel = 4, released = 0x80, pause = 0xD0;
    const bool is_press = action[1] == key::press, is_release = action[1] == key::release;
    const auto kind = [=](int device) { return is_press ? device : is_release ? device | released : 0; };
    const int code = action[0];
    const int delay = qFromLittleEndian<quint16>(action + 2);
    const QByteArray what = code == key::left || code == key::right
        ? to_bytes({kind(mouse), 0, code - key::left})
        : code == key::middle ? to_bytes({wheel, 0,
              is_press         ? 7
                  : is_release ? 6
                               : code})
                              : to_bytes({kind(keyboard), 0, code});
    return what + to_bytes({pause, delay >> 8, delay ? delay : 2});
}

void add_macro(setting &upload, const macro_data_t &macro)
{
    constexpr int most_actions = 240;
    const int type = macro.type_and_count >> 12;
    int items = 0;
    for (int at = 0; at < std::min(macro.type_and_count & 0xFFF, most_actions); ++at) {
        upload.more += encode_action(macro.keys[at]);
        items += macro.keys[at][0] || macro.keys[at][1] ? 2 : 1;
    }
    const int mode = type == MT_EXECUTE_WHILE_PRESSING ? 1 : type == MT_EXECUTE_INFINITE ? 0 : 2;
    upload.values += to_bytes({items, items >> 8, mode, macro.loop_count - 1});
}

std::vector<setting> power_settings(const mini_air_records &records)
{
    const auto of = [](const command &what, int value) {
        return setting{setting::power, 0, &what, to_bytes({value})};
    };
    const int level = records.wireless(proximity_level_at);
    return {of(set_proximity_switch, records.wireless(proximity_on_at)),
        of(set_proximity_sensor, level >= 1 && level <= 5 ? 6 - level : 3),
        of(set_sleep_switch, records.wireless(sleep_on_at) != 0),
        of(set_sleep_time, qFromLittleEndian<qint32>(records.m_wireless.constData() + sleep_time_at) / 5),
        of(set_hibernate_switch, records.wireless(hibernate_on_at) != 0),
        of(set_hibernate_time, records.wireless(hibernate_time_at))};
}

setting key_setting(const mini_air_records &records, setting::step_t step, int profile, int index)
{
    const int key = step == setting::function_keys ? key_of_function_word(index) : key_of_wire(index);
    const QByteArray head = to_bytes({profile + 1, scan_index(key, records.m_region)});
    if (step == setting::game_keys)
        return {step, profile, &set_game_key,
            head + '\0' + records.m_tables[key_map][profile].at(first_word_at + index)};
    if (step == setting::function_keys) {
        const int code = word(records.m_tables[function_keys][profile], index).for_firmware();
        return {step, profile, index < function_key_count ? &set_function_key : &set_key_with_fn,
            head + char(code >> 8) + char(code)};
    }
    const word flipped(records.m_tables[flip_shift][profile], index);
    const bool is_macro = flipped.is(function_code::macro);
    if (step == setting::flip_shift_keys)
        return {
            step, profile, &set_flip_shift_key, is_macro ? QByteArray() : head + flip_shift_values(flipped)};
    if (!is_macro || key < 0)
        return {step, profile, &set_macro, {}};
    setting upload = {step, profile, &set_macro, head};
    add_macro(upload, records.m_macros[profile][key]);
    return upload;
}

bool write_setting(device_link &device, const setting &one)
{
    if (one.step == setting::brightness)
        device.pause(short_pause);
    const bool is_macro = one.step == setting::macros;
    const bool is_done =
        is_macro ? send_macro(device, one.values, one.more) : order(device, *one.what, one.values);
    if (is_macro && !is_done)
        qDebug() << "Write macro failed, Profile" << one.profile << ", Button" << int(one.values[1]);
    device.pause(one.step <= setting::power || is_macro ? short_pause : long_pause);
    return is_done;
}
} // namespace

QByteArray used_profiles(int count)
{
    constexpr int unused = 0xF0;
    QByteArray flags;
    for (int profile = 1; profile <= profile_count; ++profile)
        flags += char(profile <= std::max(count, 1) ? profile : unused | profile);
    return flags;
}

std::vector<setting> list_settings(const mini_air_records &records, const profile_setting_t &profiles)
{
    std::vector<setting> all = {{setting::profiles, 0, &set_profile, to_bytes({profiles.current + 1})},
        {setting::profiles, 0, &set_profile_count, used_profiles(profiles.count)}};
    std::ranges::copy(power_settings(records), std::back_inserter(all));
    for (const auto step :
        {setting::game_keys, setting::function_keys, setting::flip_shift_keys, setting::macros})
        for (int profile = 0; profile < profile_count; ++profile)
            for (int index = 0;
                 index < (step == setting::function_keys ? 2 * function_key_count : wire_count); ++index)
                all.push_back(key_setting(records, step, profile, index));

    // The effect that goes across all devices comes dimmed from the computer.
    for (int profile = 0; profile < profile_count; ++profile) {
        const bool is_common = records.light(profile, effect_at) == page_effect::orva;
        all.push_back({setting::brightness, profile, &set_level,
            to_bytes({profile + 1, is_common ? highest_level : records.light(profile, level_at)}),
            records.m_tables[backlight][profile]});
    }
    return all;
}

QVector<int> find_changes(const std::vector<setting> &before, const std::vector<setting> &now)
{
    QVector<int> places;
    for (size_t place = 0; place < now.size(); ++place)
        if (now[place].values != before[place].values || now[place].more != before[place].more)
            places.append(int(place));
    return places;
}

// Each failure takes more than a second: a keyboard that has gone is not asked for all the rest.
QVector<int> write_settings(device_link &device, const std::map<int, setting> &by_place)
{
    constexpr int most_failures = 3; // in a row
    QVector<int> missed;
    std::optional<setting::step_t> last_step;
    int failures = 0;
    for (const auto &[place, one] : by_place) {
        if (one.values.isEmpty())
            continue;
        if (std::exchange(last_step, one.step).value_or(one.step) != one.step)
            device.pause(short_pause);
        const bool is_done = failures < most_failures && write_setting(device, one);
        if (one.values.mid(1, 1) == "\xFF") // a word that no key has: the keyboard may refuse it
            continue;
        failures = is_done ? 0 : failures + 1;
        if (failures)
            missed.append(place);
    }
    if (!missed.isEmpty())
        device.note_miss();
    return missed;
}
} // namespace mini_air
