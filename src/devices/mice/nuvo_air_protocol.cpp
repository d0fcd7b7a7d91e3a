#include "devices/base/version_query.h"
#include "devices/mice/command_mouse.h"
#include "devices/mice/macro_modes.h"
#include "devices/mice/nuvo_air_codes.h"
#include "devices/mice/nuvo_air_wire.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "persistence/product_notes.h"
#include "products/mice/nuvo_mice.h"

#include <map>

using namespace nuvo_air;
using namespace nuvo_air_setting;

namespace
{
enum code : quint8 {
    information_code, // written: Flip-Shift
    profile_code,
    sensor_code,
    buttons_code,
    lighting_code,
    macro_code,
    configuration_code = 8,
};
constexpr int macro_at = offsetof(mouse_macro_info_t, group_name);
constexpr int macro_size = offsetof(mouse_macro_info_t, sum) - macro_at;
constexpr int dark_at = 9; // per cent of the battery

// The settings that all profiles share, in the order of their commands.
constexpr struct {
    quint8 code;
    int at;
    int size;
    int size_when_read;
    const char *name;
} advanced_blocks[] = {
    {0x0B, nuvo_air_advanced::standby_on, 2, 2, "powersaving"},
    {0x07, nuvo_air_advanced::lift_off, 1, 4, "lift_cut_off"},
    {0x06, nuvo_air_advanced::debounce, 1, 1, "debounce"},
};

const mouse_model &model()
{
    return find_command_mouse_model(product::nuvo_air)->mouse;
}

template <class Result> Result noting(Result result, const QString &failure)
{
    if (!result)
        qDebug("[NUVO]%s", qPrintable(failure));
    return result;
}

// --- macros ---

// Calls it with each button of the profile that plays a macro, its mode, and the macro.
template <class Visit> void each_played(mouse_records &records, int profile, Visit visit)
{
    const button_layout &layout = model().button;
    for (int button = 0; button < layout.count; ++button)
        if (const QByteArray &buttons = records.m_buttons.at(profile); layout.plays_macro(buttons, button))
            visit(button, buttons[layout.place_of(button) + 2], records.m_unit_macros[profile][button]);
}

mouse_records as_played(mouse_records records)
{
    for (int profile = 0; profile < profile_count; ++profile) {
        each_played(records, profile, [](int, int mode, mouse_macro_info_t &macro) {
            if (mode == 0)
                macro.repeats = 1;
        });
        convert_macro_modes_for_mouse(model(), records, profile);
    }
    return records;
}

// What could not be read is not written, by these names.
constexpr char profile_choice[] = "profiles";
QByteArray profile_name(int profile)
{
    return "profile " + QByteArray::number(profile);
}

QByteArray macro_name(int profile, int button)
{
    return QString("macro %1 %2").arg(profile).arg(button).toUtf8();
}

QByteArray macro_block(const mouse_macro_info_t &macro)
{
    return {reinterpret_cast<const char *>(&macro) + macro_at, macro_size};
}

// --- a profile ---

bool read_buttons(nuvo_air_wire &wire, mouse_contents &read, int profile)
{
    const auto block = noting(wire.read({buttons_code, profile}, 64), "read_button_setting_data failed");
    if (!block)
        return false;
    read.m_buttons[profile] = buttons_of(*block);
    bool is_whole = true;
    each_played(read, profile, [&](int button, int mode, mouse_macro_info_t &macro) {
        const auto played = noting(wire.read({macro_code, profile, button + 1}, macro_size),
            QString("read_macro_data profile %1 btn: %2").arg(profile).arg(button));
        is_whole &= played.has_value();
        if (played)
            memcpy(reinterpret_cast<char *>(&macro) + macro_at, played->constData(), macro_size);
        if (mode == 0)
            macro.repeats = 0;
    });
    convert_macro_modes_for_page(model(), read, profile);
    return is_whole;
}

bool read_profile(nuvo_air_wire &wire, mouse_contents &read, int profile, int standby_time)
{
    QByteArray &settings = read.m_settings[profile];
    const auto sensor = wire.read({sensor_code, profile, 1}, 40);
    if (sensor)
        take_sensor(*sensor, settings);
    const auto lighting = wire.read({lighting_code, profile, 1}, 12);
    if (lighting) {
        take_lighting(*lighting, settings);
        if (!settings[sleep_time])
            settings[sleep_time] = char(standby_time);
    }
    return read_buttons(wire, read, profile) && sensor && lighting;
}

bool write_sensor(nuvo_air_wire wire, const QByteArray &settings, int profile, bool is_stored)
{
    return noting(
        wire.write({sensor_code, profile, is_stored}, sensor_block(settings, model().light.stage_colors)),
        QString("write_sensor_data profile %1 failed").arg(profile));
}

bool write_profile(device_link &device, nuvo_air_wire &wire, mouse_records &held, int profile)
{
    const QByteArray &settings = held.m_settings.at(profile);
    bool is_whole = write_sensor(wire, settings, profile, true);
    is_whole &= noting(wire.write({lighting_code, profile, true}, lighting_block(settings)),
        QString("write_sensor_data profile %1 failed").arg(profile));
    each_played(held, profile, [&](int button, int, const mouse_macro_info_t &macro) {
        is_whole &= device.bring(macro_name(profile, button), macro_block(macro), [&] {
            return noting(wire.write({macro_code, profile, button + 1}, macro_block(macro)),
                QString("write_macro_data profile %1 btn: %2").arg(profile).arg(button));
        });
    });
    return noting(wire.write({buttons_code, profile}, button_block(held.m_buttons.at(profile))),
               QString("write_button_setting_data in profile %1 failed").arg(profile))
        && is_whole;
}

bool write_choice(nuvo_air_wire wire, const profile_setting_t &profile)
{
    return noting(wire.write({profile_code}, QByteArray(1, char(profile.current)) + char(profile.count)),
        " write_profile_data failed");
}

void set_configuration(nuvo_air_wire wire, bool is_left_alone)
{
    qDebug("[NUVO] change_config_mode: %d", is_left_alone);
    wire.write({configuration_code}, QByteArray(1, !is_left_alone));
}

// --- battery and link ---

std::optional<QByteArray> read_information(device_link &device, bool is_receiver)
{
    return nuvo_air_wire(device, is_receiver).read({information_code}, 10);
}

template <bool is_receiver> mouse_status ask_battery(device_link &device)
{
    const auto told = noting(read_information(device, is_receiver), "Send battery command failed");
    return told ? mouse_status{.level = quint8(told->at(5)), .is_charging = told->at(6) != 0}
                : mouse_status();
}

mouse_status ask_link(device_link &device)
{
    return {.is_linked = read_information(device, true).has_value()};
}

// The Nuvo Air: see nuvo_air_wire.h for its transfers. An apply writes every block of the profiles that are
// in use, and of the macros those that differ.
class nuvo_air_commands final : public command_protocol
{
public:
    explicit nuvo_air_commands(int product_type)
        : command_protocol({
            .log = {.firmware = "[NUVO]Device : Device = %1, PLEXA supported FW = %2, Current device FW = %3",
                .no_firmware = "[NUVO]Device : Device = %1, read device FW version failed",
                .other_firmware = "[NUVO] FW version failed",
                .read = "[NUVO]Send device information to Vexlor Parl.\n[NUVO]After %1 read device info",
                .apply = "[NUVO]On device apply setting",
                .reset = "[NUVO] On device reseting",
                .reset_done = "[NUVO] On device reset finish"},
            .ask_link = ask_link,
            .cable_polls = {{ask_battery<false>, 6000, true}},
            .receiver_polls = {{ask_battery<true>, 6000, true}},
            .resets_after_update = true,
            .tells_reset_end = true,
            .dark_at = dark_at,
        })
        , m_type(product_type)
        , m_is_receiver(is_like(product_type, {product::nuvo_air_dongle}))
    {
    }

    bool read(device_link &device, mouse_contents &read) const override
    {
        nuvo_air_wire wire = wire_of(device);
        const auto choice = wire.read({profile_code}, 2);
        if (choice) {
            read.m_profile.count = std::clamp<quint8>(choice->at(1), 1, profile_count);
            read.m_profile.current = quint8(choice->at(0)) < profile_count ? choice->at(0) : 0;
        }
        if (!choice)
            device.note_unread(profile_choice);
        for (const auto &[code, at, size, size_when_read, name] : advanced_blocks) {
            const auto block =
                noting(wire.read({code}, size_when_read), QString("read_%1_data failed").arg(name));
            if (block)
                read.m_wireless.replace(at, size, block->left(size));
            else
                device.note_unread(name);
        }
        qint8 standby_time = 0;
        read_setting(settings_path(), "StandbyTime", standby_time);
        for (int profile = 0; profile < read.m_profile.count; ++profile)
            if (!read_profile(wire, read, profile, standby_time))
                device.note_unread(profile_name(profile));
        if (device.has_read_all())
            furnish_spare_profiles(read);
        return device.has_read_all();
    }

    bool write(device_link &device, mouse_contents &wanted) const override
    {
        if (device.is_unread(profile_choice)) // nor does anybody know how many profiles there are
            return false;
        nuvo_air_wire wire = wire_of(device);
        mouse_records held = as_played(wanted);
        if (wanted.settings()[sleep_effect] == no_sleep_effect)
            write_setting_later(settings_path(), "StandbyTime", qint8(wanted.settings()[sleep_time]));
        bool is_whole = write_choice(wire, wanted.m_profile);
        for (int profile = 0; profile < wanted.m_profile.count; ++profile)
            is_whole &=
                !device.is_unread(profile_name(profile)) && write_profile(device, wire, held, profile);
        for (const auto &[code, at, size, size_when_read, name] : advanced_blocks)
            is_whole &= !device.is_unread(name)
                && noting(wire.write({code}, wanted.m_wireless.mid(at, size)),
                    QString("write_%1_data failed").arg(name));
        return is_whole;
    }

    QMap<QByteArray, QByteArray> as_held(const mouse_contents &contents) const override
    {
        QMap<QByteArray, QByteArray> blocks;
        mouse_records held = as_played(contents);
        for (int profile = 0; profile < contents.m_profile.count; ++profile)
            each_played(held, profile, [&](int button, int, const mouse_macro_info_t &macro) {
                blocks[macro_name(profile, button)] = macro_block(macro);
            });
        return blocks;
    }

    bool reset(device_link &device) const override { return wire_of(device).send_reset(); }
    bool is_reset_end(const QByteArray &report) const override
    {
        return is_news(report) && report.mid(2, 2) == QByteArray("\x08\0", 2);
    }
    void after_reset(device_link &device) const override { wire_of(device).set_access(false); }

    // A receiver whose mouse is away goes by the version that it had, and waits for one that it never saw.
    receiver_check check_receiver(device_link &device, const std::optional<fw_info_t> &) const override
    {
        if (const auto told = read_information(device, true))
            return {version_queries::bcd<1, 0>(*told)};
        return {.needs_supported_mouse = product_notes(m_type).get(notes::mouse_version) != 0};
    }

    void pair(device_link &device, int receiver, bool) const override { wire_of(device).pair(receiver); }
    void greet(device_link &device) const override { set_configuration(wire_of(device), false); }
    void say_farewell(device_link &device, const mouse_contents &held, bool has_adapted_dpi) const override
    {
        set_configuration(wire_of(device), true);
        if (has_adapted_dpi)
            send_stage(device, held);
    }

    void switch_profile(device_link &device, const mouse_contents &held, bool from_device) const override
    {
        if (!from_device && !write_choice(wire_of(device), held.m_profile))
            device.note_miss();
    }

    void send_colors(device_link &device, const QByteArray &colors) const override
    {
        wire_of(device).send_color(colors);
    }

    void send_adapted_dpi(device_link &device, const mouse_contents &held) const override
    {
        lock_aim(device, held, {});
        qDebug("[NUVO]Change DPI : %d",
            model().dpi.get(held.settings(), held.settings()[stage]) / model().dpi.unit);
    }

    bool takes_stage() const override { return true; }
    void send_stage(device_link &device, const mouse_contents &held) const override
    {
        write_sensor(wire_of(device), held.settings(), held.m_profile.current, true);
    }

    void flip(device_link &device, bool is_pressed, bool) const override
    {
        noting(wire_of(device).write({information_code, is_pressed}), "write_parl_data failed");
    }

    void lock_aim(device_link &device, const mouse_contents &held, std::optional<int> number) const override
    {
        QByteArray settings = held.settings();
        settings[stage] = char(number.value_or(settings.at(stage)));
        write_sensor(wire_of(device), settings, held.m_profile.current, false);
    }

    void hear(const QByteArray &bytes, command_mouse_c &mouse) const override
    {
        const function_report report{bytes};
        switch (is_news(bytes) ? report.function() : -1) {
        case -1:
        case 0x08:
        case 0xF0: // the mouse presses the media keys itself
            return;
        case 0xB0:
            if (report.value() - 1 != mouse.settings()[stage] && mouse.set_dpi_stage(report.value() - 1))
                write_log(QString("[NUVO] On DPI change to %1").arg(report.value() - 1));
            return;
        case 0xEE:
            return mouse.light().on_flip_shift(report.value() == 0, 0);
        case 0xF4:
            if (mouse.battery_level() > dark_at)
                mouse.colors().fade(report.value() == 1);
            return;
        }
        mouse.on_function_report(report);
    }

private:
    nuvo_air_wire wire_of(device_link &device) const { return {device, m_is_receiver}; }
    QString settings_path() const
    {
        return global_func_c::get_product_setting_name(get_settings_owner(m_type));
    }
    static bool is_news(const QByteArray &report) { return report.size() == 8 && report[0] == char(3); }

    // The mouse does not tell what it has beyond the profiles in use. A new one must not begin without
    // buttons.
    static void furnish_spare_profiles(mouse_contents &read)
    {
        for (int profile = read.m_profile.count; profile < profile_count; ++profile)
            if (read.m_buttons[profile].count('\0') == read.m_buttons[profile].size()) {
                read.m_buttons[profile] = read.m_buttons[0];
                read.m_settings[profile] = read.m_settings[0];
                read.m_unit_macros[profile] = read.m_unit_macros[0];
            }
        read.number_macros();
    }

    const int m_type;
    const bool m_is_receiver;
};
} // namespace

const command_protocol &nuvo_air_protocol(int product_type)
{
    static auto *const protocols = new std::map<int, nuvo_air_commands>;
    return protocols->try_emplace(product_type, product_type).first->second;
}
