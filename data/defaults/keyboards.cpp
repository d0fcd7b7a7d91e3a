#include "defaults.h"

#include "contracts/lighting.h"
#include "contracts/profile_records.h"

// The Kaldor keyboards hold nothing but the profile in use: the suite has to bring their first settings.

namespace
{
// What keys do that do not type. One that types has the number of its key in this place.
enum key_function : quint8 {
    volume_wheel = 127,
    brightness_wheel = 142,
    lock_super = 163,
    game_mode = 167,
    brighter = 176,
    darker = 177,
    light_switch = 178,
    play_pause = 204,
    next_track = 205,
    previous_track = 206,
    stop_playback = 207,
    volume_up = 208,
    volume_down = 209,
    mute = 210,
    open_suite = 221,
    next_effect = 252,
};

struct kaldor_key {
    QString name;
    int wire; // -1: none
};

QVector<kaldor_key> read_keys(const QString &text)
{
    QByteArray lines;
    load_file(text, lines);
    QVector<kaldor_key> keys;
    for (const QString &line : QString::fromUtf8(lines).split('\n', Qt::SkipEmptyParts)) {
        const QStringList words = line.simplified().split(' ');
        if (!line.startsWith('#'))
            keys.append({words[1], words[2] == "-" ? -1 : words[2].toInt()});
    }
    return keys;
}

// --- records, as the keyboard takes them ---

template <class Value> QVector<Value> for_each_profile(const std::function<Value(int profile)> &make)
{
    QVector<Value> values;
    for (int profile = 0; profile < profile_count; ++profile)
        values.append(make(profile));
    return values;
}

QVector<QByteArray> in_each_profile(QByteArray report)
{
    return for_each_profile<QByteArray>([&](int profile) {
        report[2] = char(profile);
        store_block_sum(report.data(), report.size() - 2);
        return report;
    });
}

QVector<QByteArray> make_key_maps(const QVector<kaldor_key> &keys)
{
    QByteArray report = record(133, "06 85");
    for (const kaldor_key &key : keys)
        if (key.wire >= 0)
            report[3 + key.wire] = char(usage_of(key.name));
    return in_each_profile(report);
}

// Three bytes for each key, of which the first says what it does.
QByteArray make_keys(const QByteArray &functions)
{
    QByteArray keys;
    for (const char function : functions)
        keys += QByteArray(1, function) + QByteArray(2, '\0');
    return keys;
}

// What the keys of the upper row do, alone and then with the FN key. Keyboards without a number pad count
// those above the arrows to it.
QVector<QByteArray> make_function_keys(const QStringList &more_keys)
{
    QByteArray alone;
    for (const QString &key : QStringList{"F1", "F2", "F3", "F4", "F5", "F6", "F7", "F8", "F9", "F10", "F11",
                                  "F12", "Print", "ScrollLock", "Pause"}
            + more_keys)
        alone += char(usage_of(key));
    const quint8 functions[] = {open_suite, lock_super, game_mode, 0, previous_track, play_pause, next_track,
        stop_playback, light_switch, darker, brighter, next_effect, mute, volume_down, volume_up};
    const QByteArray with_fn(reinterpret_cast<const char *>(functions), sizeof functions);

    const int size = 3 + 2 * 3 * alone.size() + 2;
    QByteArray report = record(size, "07");
    report[1] = char(size);
    return in_each_profile(report.replace(3, 3 * alone.size(), make_keys(alone))
                               .replace(3 + 3 * alone.size(), 3 * with_fn.size(), make_keys(with_fn)));
}

// Those around the wheel, of which a keyboard has up to twelve: mute, light, volume.
QByteArray make_wheel_keys()
{
    const char functions[] = {char(mute), char(brightness_wheel), char(volume_wheel)};
    return make_keys(QByteArray(functions, sizeof functions)).leftJustified(90, '\0');
}

// --- light ---

constexpr int key_count = 123;
const QColor profile_colors[profile_count] = {
    {101, 195, 247}, {255, 60, 40}, {60, 220, 90}, {255, 170, 30}, {170, 90, 255}};

// Twelve LEDs at a time: their red, then their green, then their blue.
QByteArray make_light(int profile, char engine_state)
{
    constexpr int groups = 12;
    const QColor &color = profile_colors[profile];
    QByteArray report = record(9, "0D 01BB 00 09 06 05 45");
    report[8] = engine_state;
    for (int group = 0; group < groups; ++group)
        for (const int part : {color.red(), color.green(), color.blue()})
            report += QByteArray(12, char(part));
    report += QByteArray(2, '\0');
    store_block_sum(report.data(), report.size() - 2);
    return report;
}

QMap<int, QVector<kaldor_led_setting_t>> make_key_colors(int profile)
{
    const QColor &color = profile_colors[profile];
    QVector<kaldor_led_setting_t> keys(key_count);
    for (int key = 0; key < key_count; ++key) {
        keys[key].key = key + 1;
        keys[key].red = quint8(color.red());
        keys[key].green = quint8(color.green());
        keys[key].blue = quint8(color.blue());
    }
    return {{-1, keys}, {0, keys}};
}

QMap<int, key_gradient_t> make_gradients(int profile)
{
    key_gradient_t gradient;
    gradient.stop_count = 2;
    gradient.effect = 13;
    gradient.speed = 6;
    gradient.stops[0] = {to_image(profile_colors[profile]), 0};
    gradient.stops[1] = {to_image(profile_colors[profile]), 1};
    return {{0, gradient}};
}

void write_kaldor(const QString &path, const QVector<kaldor_key> &keys, bool has_number_pad)
{
    const char engine_state = has_number_pad ? char(0x80) : 0;
    settings_file file(path);
    file.write("profile_setting", record(4, "05 04 00 04"));
    file.write("key_mapping_data", make_key_maps(keys));
    file.write("cap_lock_fn_key_data", in_each_profile(record(8, "0A 08 00 FF F1 00"))); // Flip-Shift, FN
    file.write("flip_key_data", for_each_profile<QByteArray>([](int profile) {
        return record(294, "0B 2601").replace(3, 1, QByteArray(1, char(profile)));
    }));
    file.write("extend_key", QVector<QByteArray>(profile_count, make_wheel_keys()));
    if (has_number_pad)
        file.write("f_key_data", make_function_keys({}));
    else
        file.write("fn_key_data",
            make_function_keys({"Insert", "Home", "PageUp", "Delete", "End", "PageDown", "Up", "Down"}));
    file.write("backlight_setting",
        for_each_profile<QByteArray>([=](int profile) { return make_light(profile, engine_state); }));
    file.write("LedSettings", for_each_profile<QMap<int, QVector<kaldor_led_setting_t>>>(make_key_colors));
    file.write("KeyGradients", for_each_profile<QMap<int, key_gradient_t>>(make_gradients));
}
} // namespace

void write_keyboards(const QString &keys_text, const QString &folder)
{
    const QVector<kaldor_key> keys = read_keys(keys_text);
    write_kaldor(folder + "kaldor/KALDOR_100_ORVA", keys, true);
    write_kaldor(folder + "kaldor/KALDOR_ORVA", keys, true);
    write_kaldor(folder + "kaldor/KALDOR_TKL", keys, false);
}
