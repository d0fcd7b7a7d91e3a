#include "defaults.h"

#include "contracts/lighting.h"
#include "contracts/profile_records.h"
#include "foundation/product_types.h"
#include "persistence/color_themes.h"
#include "products/keyboards/keyboard_keys.h"
#include "products/keyboards/mini_air_records.h"
#include "products/keyboards/pro_keyboard_records.h"

// The Kaldor, Solen and Teskor keyboards hold nothing but the profile in use: the suite has to bring their
// first settings.

namespace
{
// --- records, as the keyboard takes them ---

template <class Value> QVector<Value> for_each_profile(const std::function<Value(int profile)> &make)
{
    QVector<Value> values;
    for (int profile = 0; profile < profile_count; ++profile)
        values.append(make(profile));
    return values;
}

void write_keys(settings_file &file, const keyboard_model &model)
{
    QMap<int, QByteArray> records; // by keyboard_item
    keyboard_key_table(model).write_factory([&](int item) -> QByteArray & {
        if (!records.contains(item))
            records[item] = model.tables[model.place_of(keyboard_item(item))].block.empty();
        return records[item];
    });
    for (const keyboard_table &table : model.tables) {
        const QByteArray first = records.value(int(table.item));
        if (first.isEmpty())
            continue;
        file.write(table.setting,
            for_each_profile<QByteArray>([&](int profile) { return table.block.sealed(first, profile); }));
        if (table.held_setting && model.form.size != keyboard_size::full)
            file.write(table.held_setting, for_each_profile<QByteArray>([&](int profile) {
                return table.held_block().sealed(table.to_keyboard(first, profile), profile);
            }));
    }
}

// --- light ---

constexpr int key_count = 123;
const QColor profile_colors[profile_count] = {
    {101, 195, 247}, {255, 60, 40}, {60, 220, 90}, {255, 170, 30}, {170, 90, 255}};

// Twelve LEDs at a time: their red, then their green, then their blue.
QByteArray make_light(int profile, bool has_number_pad)
{
    constexpr int sum_at = 441;
    const int groups = has_number_pad ? 12 : 8;
    const QColor &color = profile_colors[profile];
    QByteArray report = record(9, "0D 01BB 00 09 06 05 45");
    report[8] = has_number_pad ? '\x80' : '\0';
    for (int group = 0; group < groups; ++group)
        for (const int part : {color.red(), color.green(), color.blue()})
            report += QByteArray(12, char(part));
    report = report.leftJustified(sum_at + 2, '\0');
    store_block_sum(report.data(), sum_at);
    return report;
}

QByteArray make_white_light(int)
{
    QByteArray report =
        record(14, "0D 9C 0000 01 06 05 00000000 09 01 0F") + QByteArray(128, '\xFF') + QByteArray(14, 0);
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

void write_kaldor(const QString &folder, const keyboard_model &model)
{
    const bool is_white = model.light.kind == keyboard_light_kind::white_keys;
    settings_file file(folder + model.first_settings);
    file.write("profile_setting", record(4, "05 04 00 04"));
    write_keys(file, model);
    file.write("backlight_setting", for_each_profile<QByteArray>([&](int profile) {
        return is_white ? make_white_light(profile)
                        : make_light(profile, model.form.size == keyboard_size::full);
    }));
    file.write("LedSettings", for_each_profile<QMap<int, QVector<kaldor_led_setting_t>>>(make_key_colors));
    file.write("KeyGradients", for_each_profile<QMap<int, key_gradient_t>>(make_gradients));
}

// Record and list have the same colours: those of a theme, or stripes from magenta to cyan.
void write_core(const QString &folder, const pro_keyboard_model &model)
{
    const QMap<int, QColor> stripes = {
        {1, Qt::magenta}, {2, Qt::blue}, {3, Qt::cyan}, {4, Qt::magenta}, {5, Qt::blue}};
    pro_keyboard_records records(model);
    records.paint_themes(delivered_color_themes());
    for (int profile = 0; profile < profile_count; ++profile) {
        if (model.is_striped)
            records.list_colors(profile, -1, stripes);
        QByteArray &light = records.m_tables[model.backlight][profile];
        for (int led = 0; const QColor &color : model.led_colors(records.listed_colors(profile)))
            for (int at = model.color_at(led++); const int part : {color.red(), color.green(), color.blue()})
                light[std::exchange(at, at + model.channel_step())] = char(part);
        for (int record = 0; record <= model.backlight; ++record)
            records.m_tables[record][profile] =
                model.tables[record].block.sealed(records.m_tables[record][profile], profile);
    }
    records.write_default_data(folder + model.on_computer->first_settings);
}

// It begins with the colours of the wired one. Three keys are on the Japanese keyboard alone.
void write_mini_air(const QString &path)
{
    pro_keyboard_records wired(*find_pro_keyboard_model(product::kaldor2_mini));
    wired.paint_themes(delivered_color_themes());
    mini_air_records records;
    for (int profile = 0; profile < profile_count; ++profile) {
        QMap<int, QColor> colors = wired.listed_colors(profile);
        for (const int key : {98, 115, 117})
            colors[key] = colors[key - 1];
        records.set_colors(profile, colors);
    }
    settings_file file(path);
    records.write_defaults(file);
}
} // namespace

void write_keyboards(const QString &folder)
{
    write_mini_air(folder + "../" + mini_air_records::default_file);
    for (const int type :
        {product::kaldor, product::kaldor_100_orva, product::kaldor_orva, product::kaldor_tkl})
        write_kaldor(folder, *find_keyboard_model(type));
    for (const int type : {product::teskor, product::solen, product::solen_mini})
        write_core(folder, *find_pro_keyboard_model(type));
}
