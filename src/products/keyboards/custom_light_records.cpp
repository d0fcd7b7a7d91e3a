#include "products/keyboards/custom_light_records.h"

#include "contracts/profile_records.h"

#include <QtEndian>

constexpr int members_at = 80; // of a zone

custom_light_records::custom_light_records(const preset_layout &layout)
    : sub_settings(profile_count, layout.first_sub_settings)
    , heat_modes(profile_count, QByteArray(1, 0))
    , m_layout(&layout)
{
    mend(keys);
    for (const preset_layout::zone &zone : layout.zones)
        zone_presets.append(zone_record(zone));
}

QByteArray custom_light_records::zone_record(const preset_layout::zone &zone) const
{
    marqen_custom_zone_setting_t record = {.key_count = m_layout->lights};
    std::copy(zone.name, zone.name + strlen(zone.name), record.name);
    for (int light = 0; light < (is_fenk() ? m_layout->lights : 250); ++light)
        record.members[light] = zone.lights.isEmpty() || zone.lights.contains(light);
    return QByteArray(reinterpret_cast<const char *>(&record), is_fenk() ? 201 : sizeof record);
}

QVector<marqen_custom_zone_setting_t> custom_light_records::zones_in(const QVector<QByteArray> &records) const
{
    QVector<marqen_custom_zone_setting_t> zones(records.size());
    for (int zone = 0; zone < zones.size(); ++zone)
        for (int light = 0; light < std::min(m_layout->lights, records[zone].size() - members_at); ++light)
            zones[zone].members[light] = quint8(records[zone][members_at + light]);
    return zones;
}

void custom_light_records::mend(QVector<QVector<key_chain>> &chains) const
{
    const QVector<key_chain> first = default_key_chains(m_layout->has_custom_keys ? m_layout->lights : 0);
    chains.resize(profile_count);
    for (QVector<key_chain> &profile : chains) {
        profile.resize(first.size());
        for (int light = 0; light < first.size(); ++light)
            if (profile[light].isEmpty())
                profile[light] = first[light];
    }
}

void custom_light_records::add_field(field_list &fields, keyboard_item item)
{
    const auto five_of = [](auto &lists) {
        lists.resize(profile_count);
        return true;
    };
    switch (item) {
    case keyboard_item::custom_keys:
        return fields.add(keys, {.key = "CustomKeySetting", .any_length = true, .part = "custom_keys"},
            [this](auto &read) { return mend(read), true; });
    case keyboard_item::zone_presets:
        return fields.add(zone_presets, {});
    case keyboard_item::own_zones:
        return fields.add(own_zones, {.key = "CustomZoneSetting", .any_length = true});
    case keyboard_item::sub_settings:
        return fields.add(sub_settings, {.key = "CustomSubSetting", .part = "sub_settings"});
    case keyboard_item::heat_modes:
        return fields.add(heat_modes, {.key = "CustomZoneSetting_ex", .part = "custom_zone"});
    case keyboard_item::kept_colors:
        return is_fenk() ? fields.add(m_fenk_colors, {.key = "CustomColors"})
                         : fields.add(m_colors, {.key = "CustomColors", .any_length = true});
    case keyboard_item::kept_mixes:
        if (is_fenk())
            fields.add(m_fenk_mix, {.key = "MixColorBar", .any_length = true});
        return fields.add(
            m_mixes, {.key = is_fenk() ? "MixColorBar5" : "MixColorBar", .any_length = true}, five_of);
    default:
        return;
    }
}

// --- the sub settings ---

int custom_light_records::sub_value(int profile, int at, int otherwise) const
{
    return at < 0 ? otherwise : qFromLittleEndian<qint32>(sub_settings[profile].constData() + at);
}

void custom_light_records::set_sub_value(int profile, int at, int value)
{
    qToLittleEndian<qint32>(value, sub_settings[profile].data() + at);
}

bool custom_light_records::heats_all_keys(int profile) const
{
    if (m_layout->style == key_style::colored_zones)
        return true;
    return sub_value(profile, m_layout->heats_all_at, heat_modes[profile][0]) == 1;
}

QVector<QColor> custom_light_records::color_bars(int profile) const
{
    constexpr int count_at = 24, first_at = 28;
    custom_color_bar_t bars[12];
    memcpy(bars, sub_settings[profile].constData() + first_at, sizeof bars);
    return colors_of_bars(bars, sub_value(profile, count_at));
}
