#include "dormant/devices/keyboard_answers.h"

#include "devices/keyboards/mini_air_commands.h"
#include "devices/keyboards/pro_transfer.h"
#include "dormant/foundation/product_facts.h"
#include "products/keyboards/mini_air_records.h"

#include <QDebug>
#include <QtEndian>

// Each profile has its own backlight only on keyboards that keep all profiles.
void capture_default_data(device_link &device, const pro_keyboard_model &model)
{
    pro_keyboard_records records(model);
    using enum pro_keyboard_model::record;
    for (const int record :
        {key_map, caps_lock, function_keys, macro_keys, flip_shift, backlight, smart_colors, smart_slots}) {
        const pro_keyboard_model::table &table = model.tables[record];
        QVector<QByteArray> &profiles = records.m_tables[record];
        for (int profile = 0; table.setting && profile < profile_count; ++profile)
            if (profile == 0 || (record == backlight && !model.on_computer))
                pro_transfer::read_selected(device, profile, table.selector, 0, profiles[profile]);
            else
                profiles[profile] = table.block.sealed(profiles.first(), profile);
    }
    records.paint_themes(read_color_themes());
    records.write_default_data(get_default_dat_path());
}

void read_wireless_settings(device_link &device, QByteArray &settings)
{
    using namespace mini_air;
    constexpr command get_proximity_switch = {0x74, 0x0B, "", "get_proximity_switch_fail"},
                      get_sleep_time = {0x54, 0x81, "", "Read get_sleep_mode_time_fail", 1},
                      get_sleep_switch = {0x54, 0x82, "", "Read get_sleep_mode_switch_fail", 1},
                      get_hibernate_time = {0x54, 0x83, "", "Read get_hibernate_mode_time_fail", 1},
                      get_hibernate_switch = {0x54, 0x84, "", "Read get_hibernate_mode_switch_fail", 1};
    constexpr struct {
        command question;
        wireless_place at;
        const char *failed;
        int time_unit = 0; // 0: a switch
    } rows[] = {{get_hibernate_switch, hibernate_on_at, "Read hibernate_enable failed"},
        {get_hibernate_time, hibernate_time_at, "Read hibernate_time Failed", 1},
        {get_sleep_switch, sleep_on_at, "Read auto_sleep_enable failed"},
        {get_sleep_time, sleep_time_at, "Read auto_sleep_time failed", 5},
        {get_proximity_switch, proximity_on_at, "Read auto_proximity_enable failed"}};
    for (const auto &[question, at, failed, time_unit] : rows) {
        constexpr int report = 7, length = 3;
        const int sum = report + length + question.least_values + question.number + question.sub;
        const auto told = ask(device, question, to_bytes({sum}).left(question.least_values));
        if (!told)
            qDebug() << failed;
        else if (time_unit)
            qToLittleEndian<qint32>(quint8(told->at(0)) * time_unit, settings.data() + at);
        else
            settings[at] = told->at(0);
    }
}
