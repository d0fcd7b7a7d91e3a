#include "devices/mice/ror_avo_settings.h"

#include "contracts/effect_setting.h"
#include "devices/base/version_query.h"
#include "devices/mice/ror_avo_channel.h"
#include "devices/mice/ror_avo_codes.h"
#include "foundation/log.h"
#include "products/mice/command_mice.h"
#include "products/mice/command_mouse_model.h"

#include <QDebug>

using namespace ror_avo_setting;
using ror_avo::macro_slot;
using version_queries::byte_at;

namespace
{
enum code {
    main_block = 0x00,
    light_block = 0x01,
    button_codes = 0x02,
    current_profile = 0x03,
    first_parameters = 0x04, // of the buttons, and once more with Flip-Shift
    second_parameters = 0x05,
    battery = 0x0A,
    profile_colors = 0x11,
    select_profile = 0x13,
    before_macros = 0x1F,
    pages = 0x50,
    store_macro = 0x60,
    standby = 0x71,
    energy_saving = 0x72
};
constexpr int button_count = sixteen_buttons.count, on = 0xAA;

// As the link remembers them.
constexpr char all_settings[] = "settings", profile_in_use[] = "profile", power_settings[] = "power";
QByteArray name_of(int profile)
{
    return "profile " + QByteArray::number(profile);
}

QVector<int> macro_buttons(const QByteArray &buttons)
{
    QVector<int> found;
    for (int button = 0; button < button_count; ++button)
        if (sixteen_buttons.plays_macro(buttons, button) && macro_slot(button))
            found += button;
    return found;
}

// --- writing ---

struct command {
    int code;
    QByteArray data;
    QString failure;
    int page = 0;
    int pause = 0; // ms, behind it
    int button = 0; // of a macro, whose head the data is
    QByteArray events = {};
};
using commands = QVector<command>;

command sensor_page(int profile, const QByteArray &record, const char *failure)
{
    return {pages, char(profile + 1) + ror_avo::encode_sensor(record), failure, 0, 5};
}

commands button_pages(const QByteArray &record, const QVector<macro_data_t> &macros)
{
    QByteArray codes, plays, parameters;
    for (int number = 0; number < button_count; ++number) {
        const ror_avo::button one = ror_avo::encode_button(
            record.constData() + sixteen_buttons.place_of(number), number, macros[number]);
        codes += char(one.code);
        parameters += one.parameters;
        if (macro_slot(number))
            plays += char(one.play);
    }
    return {{pages, codes + plays, "[VPA]Write button failed 1", 2},
        {pages, parameters.left(24), "[VPA]Write button failed 2", 3},
        {pages, parameters.mid(24), "[VPA]Write button failed 3", 4, 20}};
}

commands macros_in_use(const mouse_contents &wanted)
{
    commands all;
    const int profile = wanted.m_profile.current;
    for (const int button : macro_buttons(wanted.m_buttons[profile])) {
        const macro_data_t &macro = wanted.m_macros[profile][button];
        all += {.code = before_macros + macro_slot(button),
            .data = ror_avo::macro_head(macro_slot(button), macro),
            .failure = QString("[VPA]Write macro failed, Profile %1, Button %2").arg(profile).arg(button),
            .button = button,
            .events = ror_avo::macro_events(macro)};
    }
    return all;
}

// With a device, without those parts that nobody has read.
commands commands_for(const mouse_contents &wanted, const device_link *device = nullptr)
{
    using namespace power;
    const auto is_known = [device](const QByteArray &part) { return !device || !device->is_unread(part); };
    commands all;
    for (int profile = wanted.m_profile.count; profile < profile_count; ++profile)
        all += {profile_colors, to_bytes({profile + 1, 0, 0, 0, 0, 0}), "[VPA]disable profile failed"};
    const QByteArray &record = wanted.m_wireless;
    const auto state = [&record](int at) { return record[at] == 1 ? on : 0; };
    if (is_known(power_settings)) {
        all += {standby,
            to_bytes({state(standby_on), record[standby_time], state(standby_switches),
                state(standby_switches + 1), state(standby_switches + 2)}),
            "[VPA]Write Automatic Standby setting failed", 0, 20};
        all += {energy_saving, to_bytes({state(saving_on)}), "[VPA]Write Energy Saving failed"};
    }
    for (int profile = 0; profile < wanted.m_profile.count; ++profile) {
        if (!is_known(name_of(profile)))
            continue;
        const QByteArray &settings = wanted.m_settings[profile];
        all += {profile_colors,
            to_bytes({profile + 1, 1, 100}) + settings.mid(ror_avo_setting::profile_color + 1, 3),
            "[VPA]write_profile_color_data failed"};
        all += {sensor_page(profile, settings, "[VPA]Write main setting failed 2"),
            {pages, ror_avo::encode_light(settings), "[VPA]Write lighting setting failed", 1}};
        all += button_pages(wanted.m_buttons[profile], wanted.m_macros[profile]);
        if (profile == wanted.m_profile.current)
            all += macros_in_use(wanted);
    }
    return all;
}

void send_macro(ror_avo_channel &mouse, const command &macro, int profile)
{
    constexpr int store_key = 0xA55A;
    const int slot = macro.code - before_macros;
    write_log(
        QString("[VPA]Write macro Profile: %1 Index %2 map to %3").arg(profile).arg(macro.button).arg(slot));
    if (mouse.set_macro(macro.code, macro.data, macro.events, macro.failure))
        mouse.set(store_macro, to_bytes({store_key, store_key >> 8, 0, 0, 0, slot}),
            QString("[VPA]save macro %1 to external failed: ").arg(slot));
}

// Pages whose first has not arrived would go into another profile.
void send(ror_avo_channel &mouse, const commands &all, int profile)
{
    bool is_profile_named = false;
    for (const command &one : all) {
        if (!one.events.isEmpty())
            send_macro(mouse, one, profile);
        else if (one.code == pages && one.page == 0)
            is_profile_named = mouse.set(one.code, one.data, one.failure);
        else if (one.code != pages || is_profile_named)
            mouse.set(one.code, one.data, one.failure, one.page);
        mouse.pause(one.pause);
    }
}

// --- reading ---

class settings_reader
{
public:
    settings_reader(device_link &device, mouse_contents &read)
        : m_device(device)
        , m_mouse(device)
        , m_macros(device)
        , m_read(read)
    {
    }

    bool read_all()
    {
        read_profile_colors();
        if (visit_profiles(0, [this](int profile) {
                if (!read_main(profile) || !read_buttons(profile))
                    m_device.note_unread(name_of(profile));
            }))
            match_macros();
        else
            m_device.note_unread(all_settings);
        read_power();
        m_mouse.pause(5);
        if (const auto told = m_mouse.get(battery, "[VPA]Send battery command failed"))
            m_read.m_level = byte_at(*told, 5);
        return m_mouse.is_whole();
    }

    bool read_again()
    {
        visit_profiles(5, [this](int profile) { read_main(profile); });
        return m_mouse.is_whole();
    }

private:
    std::optional<QByteArray> get_main_block()
    {
        return m_mouse.get(main_block, {}, QByteArray::fromHex("18 25 51 32"));
    }

    // The one in use comes last, and so stays selected.
    bool visit_profiles(int pause, const std::function<void(int profile)> &visit)
    {
        const auto told = get_main_block();
        if (!told)
            return false;
        profile_setting_t &profiles = m_read.m_profile;
        profiles.current = quint8(std::clamp(byte_at(*told, 10), 1, +profile_count) - 1);
        profiles.count = std::max<quint8>(profiles.count, profiles.current + 1);
        m_mouse.pause(5 - pause);
        for (int step = 1; step <= profiles.count; ++step) {
            const int profile = (profiles.current + step) % profiles.count;
            m_mouse.pause(pause);
            if (m_mouse.set(select_profile, to_bytes({profile + 1})))
                visit(profile);
            else
                m_device.note_unread(name_of(profile));
        }
        return true;
    }

    void read_profile_colors()
    {
        const auto told = m_mouse.get(profile_colors, "[VPA]read_profile_color_data failed");
        if (!told)
            return m_device.note_unread(all_settings); // as nobody knows how many profiles there are
        quint8 count = 0;
        for (int at = 4; QByteArray & record : m_read.m_settings) {
            const char level = ror_avo::from_percent(byte_at(*told, at + 1));
            record[has_profile_color] = char(level != 0);
            record.replace(ror_avo_setting::profile_color, 4, level + told->mid(at + 2, 3));
            count += told->at(at) == 1;
            at += 5;
        }
        m_read.m_profile.count = count ? count : std::max<quint8>(m_read.m_profile.count, 1);
    }

    // The mouse keeps the colour selection for the suite. A new one has none; other colours are no theme.
    bool read_main(int profile)
    {
        constexpr function_pair first_selections[] = {{page_effect::orva, 0}, {page_effect::breathing, 0},
            {page_effect::heartbeat, 0}, {page_effect::color_wave, 6}, {page_effect::fully_lit, 1}};
        QByteArray &record = m_read.m_settings[profile];
        const auto sensor = get_main_block();
        if (sensor)
            ror_avo::decode_sensor(*sensor, record);
        const auto light = sensor ? m_mouse.get(light_block, "[VPA]get Illumination failed") : std::nullopt;
        if (!light)
            return false;
        const bool has_other_colors = ror_avo::decode_light(*light, record);
        int selection = byte_at(*sensor, 26);
        const bool is_new = selection == 0xFF;
        if (is_new)
            selection = find_mouse_code(first_selections, record.at(effect)).value_or(record.at(light_state))
                | (profile < 4 ? theme_mode_bit : 0);
        record[light_state] = char(has_other_colors ? selection & ~theme_mode_bit : selection);
        if (is_new || has_other_colors) {
            const command page = sensor_page(profile, record, "[VPA]Write main setting failed 1");
            m_mouse.set(page.code, page.data, page.failure);
        }
        return true;
    }

    bool read_buttons(int profile)
    {
        const auto codes = m_mouse.get(button_codes, "[VPA]read_button_setting_data cIndex = 2 failed");
        m_mouse.pause(2);
        const auto first = codes
            ? m_mouse.get(first_parameters, "[VPA]read_button_setting_data cIndex == 4 failed")
            : std::nullopt;
        const auto second = first
            ? m_mouse.get(second_parameters, "[VPA]read_button_setting_data cIndex == 5 failed")
            : std::nullopt;
        for (int number = 0; second && number < button_count; ++number) {
            m_plays[profile][number] = macro_slot(number) ? codes->at(19 + macro_slot(number)) : 0;
            const ror_avo::button held = {quint8(codes->at(4 + number)), m_plays[profile][number],
                (number < 8 ? first : second)->mid(4 + number % 8 * 3, 3)};
            ror_avo::decode_button(
                held, number, m_read.m_buttons[profile].data() + sixteen_buttons.place_of(number));
        }
        return second.has_value();
    }

    // The macros of the mouse, as the buttons of this profile would play them. Nothing without any.
    std::optional<QVector<macro_data_t>> read_macros(int profile)
    {
        QVector<macro_data_t> macros = m_read.m_macros[profile];
        const QVector<int> buttons = macro_buttons(m_read.m_buttons[profile]);
        for (const int button : buttons) {
            const auto told = m_macros.get_macro(before_macros + macro_slot(button),
                QString("[VPA]Read macro failed, Profile %1, Button %2").arg(profile).arg(button));
            if (!told)
                return {};
            ror_avo::decode_macro(*told, m_plays[profile][button], macros[button]);
            write_log(macros[button].group_name);
        }
        return buttons.isEmpty() ? std::nullopt : std::optional(macros);
    }

    // They are those of the profile that was in use when the suite last saw the mouse. If they are nobody's,
    // another computer has written them, most likely for the profile in use.
    void match_macros()
    {
        const int current = m_read.m_profile.current;
        QMap<int, QVector<macro_data_t>> strange;
        for (int profile = 0; profile < m_read.m_profile.count; ++profile) {
            const auto macros = read_macros(profile);
            if (macros && std::ranges::equal(*macros, m_read.m_macros[profile], ror_avo::is_same_macro)) {
                qDebug() << "[VPA]macros of profile all the same:" << button_count;
                if (profile != current)
                    send(m_mouse, macros_in_use(m_read), current);
                return;
            }
            if (macros)
                strange[profile] = *macros;
        }
        if (strange.isEmpty())
            return qDebug("[VPA]no macro exists");
        const int owner = strange.contains(current) ? current : strange.lastKey();
        m_read.m_macros[owner] = strange[owner];
    }

    void read_power()
    {
        using namespace power;
        constexpr char low_percent = 20;
        QByteArray &record = m_read.m_wireless;
        const auto told = m_mouse.get(standby, "[VPA]read_wireless_setting_data failed");
        if (!told)
            return m_device.note_unread(power_settings);
        const auto is_on = [&told](int at) { return byte_at(*told, at) == on; };
        record.replace(
            standby_on, 8, to_bytes({is_on(4), told->at(5), 0, 0, 0, is_on(6), is_on(7), is_on(8)}));
        record[low_level] = low_percent;
        m_mouse.pause(5);
        if (const auto saving = m_mouse.get(energy_saving, "[VPA]Get Energy Saving Info failed"))
            record[saving_on] = char(byte_at(*saving, 4) == on);
        else
            m_device.note_unread(power_settings);
    }

    device_link &m_device;
    ror_avo_channel m_mouse;
    ror_avo_channel m_macros; // apart: one that is missing is no failure
    mouse_contents &m_read;
    quint8 m_plays[profile_count][button_count] = {};
};

} // namespace

bool ror_avo::read_settings(device_link &device, mouse_contents &read)
{
    return settings_reader(device, read).read_all();
}

bool ror_avo::read_main_settings(device_link &device, mouse_contents &read)
{
    return settings_reader(device, read).read_again();
}

QMap<QByteArray, QByteArray> ror_avo::as_held(const mouse_contents &contents)
{
    QByteArray all;
    for (const command &one : commands_for(contents))
        all += one.data + one.events;
    return {{profile_in_use, to_bytes({contents.m_profile.current + 1})}, {all_settings, all}};
}

bool ror_avo::write_settings(device_link &device, mouse_contents &wanted)
{
    ror_avo_channel mouse(device);
    const QMap<QByteArray, QByteArray> held = as_held(wanted);
    const bool is_selected = device.bring(profile_in_use, held[profile_in_use], [&] {
        return mouse.set(current_profile, held[profile_in_use], "[VPA]Write Current profile failed");
    });
    return device.bring(all_settings, held[all_settings], [&] {
        send(mouse, commands_for(wanted, &device), wanted.m_profile.current);
        return mouse.is_whole() && device.has_read_all();
    }) && is_selected;
}

void ror_avo::switch_profile(device_link &device, const mouse_contents &held, bool from_device)
{
    ror_avo_channel mouse(device);
    if (!from_device)
        mouse.set(
            current_profile, to_bytes({held.m_profile.current + 1}), "[VPA]Write profile commnad failed");
    send(mouse, macros_in_use(held), held.m_profile.current);
    if (mouse.is_whole())
        return;
    for (const char *name : {profile_in_use, all_settings})
        device.assume(name, {});
    device.note_miss();
}
