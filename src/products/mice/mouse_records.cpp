#include "products/mice/mouse_records.h"

#include "contracts/profile_records.h"
#include "persistence/macro_sync.h"

// A button may be meant for a macro that was never stored there, or could not be read.
static bool join_list(
    QVector<macro_group_t> &list, const mouse_model &, const QByteArray &, macro_data_t &macro)
{
    return (macro.member_name[0] || macro.type_and_count) && sync_macro_to_database(list, macro);
}

static bool join_list(QVector<macro_group_t> &list, const mouse_model &model, const QByteArray &assignment,
    mouse_macro_info_t &macro)
{
    const auto sync =
        model.button.macros == macro_kind::units ? sync_mouse_macro_to_database : sync_mcu_macro_to_database;
    const bool is_there = macro.member_name[0] || macro.units[0] || macro.units[1];
    return is_there && sync(list, macro, quint8(assignment[2]));
}

mouse_records::mouse_records(const mouse_model &model)
    : m_settings(model.settings.empty_set(model.one_profile ? 1 : model.profiles))
    , m_custom_colors(model.color_size, 0)
    , m_extra(model.extra.empty())
    , m_debounce(model.debounce.empty())
    , m_version(model.version.empty())
{
    if (model.side_buttons.size)
        m_side_buttons = model.side_buttons.empty_set();
    for (QByteArray &record : m_settings)
        for (const auto &[at, value] : model.presets)
            if (at)
                record[at] = char(value);
    if (!model.buttons.size)
        return;

    m_buttons = model.buttons.empty_set(model.profiles);
    if (model.button.macros == macro_kind::keys)
        m_macros.fill(QVector<macro_data_t>(model.button.count), profile_count);
    else
        m_unit_macros.fill(QVector<mouse_macro_info_t>(model.button.count), profile_count);
    number_macros();

    if (model.light.record_size) {
        QByteArray light(model.light.record_size, 0);
        light[0] = light[4] = light[9] = char(255);
        light[8] = char(0x80);
        m_lights.fill(light, profile_count);
    }
}

void mouse_records::add_fields(const mouse_model &model, field_list &fields)
{
    // Mice that play macros themselves have names of their own in the settings file.
    const auto stored = [&model](const char *key, const char *own_key, const char *part) {
        const bool plays_macros = model.button.macros != macro_kind::keys;
        return field_options{.key = !model.is_kept_on_computer && !model.is_noted_on_computer ? nullptr
                : plays_macros                                                                ? own_key
                                                                                              : key,
            .part = part};
    };
    const auto mend_sizes = [size = model.side_buttons.size](QVector<QByteArray> &read) {
        for (QByteArray &record : read)
            record = record.leftJustified(size, 0, true);
        return true;
    };
    for (const mouse_item item : model.items)
        switch (item) {
        case mouse_item::none:
            break;
        case mouse_item::buttons:
            fields.add(m_buttons, stored("btn_setting", "m_btn_setting", "buttons"));
            break;
        case mouse_item::settings:
            fields.add(m_settings, stored("main_setting", "m_main_setting", "settings"));
            break;
        case mouse_item::extra:
            if (model.extra.size)
                fields.add(m_extra, {.part = "extra"});
            break;
        case mouse_item::custom_colors:
            fields.add(m_custom_colors, {.key = "CustomColors", .part = "colors"});
            break;
        case mouse_item::macros:
            if (model.button.macros == macro_kind::keys)
                fields.add(m_macros, stored("btn_macro_data", nullptr, "macros"));
            else
                fields.add(m_unit_macros, stored(nullptr, "m_macro_info", "macros"));
            break;
        case mouse_item::custom_scroll:
            fields.add(m_custom_scroll, {.key = "custom_scroll_enable"});
            break;
        case mouse_item::side_button_library:
            fields.add(m_side_button_library, {.key = "SideButtonEx", .any_length = true}, mend_sizes);
            break;
        case mouse_item::side_buttons:
            fields.add(m_side_buttons, {.part = "side_buttons"});
            break;
        case mouse_item::sub_settings:
            fields.add(m_sub_settings, {.key = "sub_setting", .part = "sub_settings"});
            break;
        case mouse_item::debounce:
            fields.add(m_debounce);
            break;
        case mouse_item::version:
            fields.add(m_version, {.comes_back = false});
            break;
        case mouse_item::lights:
            fields.add(m_lights, {.key = "APLedInfos", .part = "lights"});
            break;
        }
}

std::vector<mouse_records::block> mouse_records::blocks(
    const mouse_model &model, mouse_item item, int first, int last)
{
    const auto of_profiles = [first, last](const report_block &layout, QVector<QByteArray> &records) {
        std::vector<block> found;
        for (int profile = first; profile <= last && profile < records.size(); ++profile)
            found.push_back({layout, profile, records[profile]});
        return found;
    };
    const auto of_all = [](const report_block &layout, QByteArray &record) {
        return layout.size ? std::vector<block>{{layout, 0, record}} : std::vector<block>();
    };
    switch (item) {
    case mouse_item::buttons:
        return of_profiles(model.buttons, m_buttons);
    case mouse_item::side_buttons:
        return of_profiles(model.side_buttons, m_side_buttons);
    case mouse_item::settings:
        return of_profiles(model.settings, m_settings);
    case mouse_item::extra:
        return of_all(model.extra, m_extra);
    case mouse_item::debounce:
        return of_all(model.debounce, m_debounce);
    case mouse_item::version:
        return of_all(model.version, m_version);
    default:
        return {};
    }
}

void mouse_records::number_macros()
{
    each_macro([](int profile, int button, auto &macro) {
        using record = std::remove_reference_t<decltype(macro)>;
        macro.report_id = record().report_id;
        macro.length = record().length;
        macro.profile = quint8(profile);
        if constexpr (requires { macro.key_index; })
            macro.key_index = quint8(button);
        else
            macro.button = quint8(button + 1);
    });
}

void mouse_records::number_records(const mouse_model &model, int profile)
{
    const auto seal = [profile](QVector<QByteArray> &records, const report_block &block) {
        if (profile < records.size())
            records[profile] = block.sealed(records[profile], profile);
    };
    seal(m_settings, model.settings);
    seal(m_buttons, model.buttons);
    seal(m_side_buttons, model.side_buttons);
    number_macros();
}

bool mouse_records::join_macro_list(const mouse_model &model, int profile, QVector<macro_group_t> &list)
{
    bool is_renamed = false;
    each_macro([&](int of_profile, int button, auto &macro) {
        const QByteArray &buttons = m_buttons[of_profile];
        if (of_profile == profile && model.button.plays_macro(buttons, button))
            is_renamed |= join_list(list, model, buttons.mid(model.button.place_of(button)), macro);
    });
    return is_renamed;
}
