#include "devices/mice/melo_200_settings.h"

#include "contracts/effect_setting.h"
#include "devices/base/version_query.h"
#include "devices/mice/melo_200_channel.h"
#include "devices/mice/melo_200_codes.h"
#include "devices/mice/melo_200_requests.h"
#include "foundation/log.h"
#include "products/mice/command_mice.h"
#include "products/mice/command_mouse_model.h"

#include <QRandomGenerator>

using namespace melo_200;
using namespace melo_200_setting;
using version_queries::byte_at;
using version_queries::word_at;

namespace
{
constexpr int gap = 20; // ms, behind most commands
constexpr int layer_size = 8, button_count = sixteen_buttons.count;
constexpr int slowest = 9; // the mouse counts the speed the other way round
constexpr int keeps_rate = 0x48; // while it saves energy

constexpr int rate_500 = 1, rate_250 = 3, rate_125 = 7;
constexpr function_pair polling_codes[] = {{0, rate_125}, {1, rate_250}, {2, rate_500}, {3, 0}};

struct mouse_effect {
    int page; // its number in the suite
    int code = 0;
    int mode = 0;
};
constexpr mouse_effect mouse_effects[] = {{page_effect::blinking, 1, 1}, {page_effect::breathing, 2, 1},
    {page_effect::color_wave, 4, 3}, {page_effect::heartbeat, 6, 1}, {page_effect::orva, 8, 3},
    {page_effect::fully_lit, 9, 2}, {page_effect::battery, 10, 2}};

// The bytes of each profile that stand in the suite's block, and what a mouse without one stands for.
constexpr std::pair<int, int> own_bytes[] = {{light_state, 0x80}, {brightness, 255}, {wheel_light + 1, 255},
    {wheel_light + 2, 0}, {wheel_light + 3, 0}, {wheel_light, 255}, {logo_light + 1, 230},
    {logo_light + 2, 140}, {logo_light + 3, 0}, {logo_light, 255}, {light_state + 1, 0},
    {automatic_stages, 0}, {automatic_stages + 1, 0}};

int button_id(int button)
{
    return button < layer_size ? button : (button - layer_size) | 0x80;
}
QString macro_name(int profile, int button)
{
    return QString("macro failed, Profile %1, Button %2").arg(profile).arg(button);
}

// --- reading ---

// The name of the setting that a question is for: see command.
QByteArray setting_behind(QByteArray question)
{
    if (question.startsWith(make_request(read_effect)))
        return question.replace(0, 2, make_request(write_effect));
    question[1] = char(question[1] - 1);
    return question;
}

class settings_reader
{
public:
    settings_reader(device_link &device, mouse_contents &read)
        : m_device(device)
        , m_mouse(device)
        , m_blocks(device)
        , m_read(read)
    {
    }

    bool read_all()
    {
        read_profiles();
        for (int profile = 0; profile < profile_count; ++profile)
            read_main(profile, m_read.m_settings[profile]);
        read_own_block();
        read_buttons();
        read_macros();
        read_power();
        for (int profile = 0; QByteArray & record : m_read.m_settings)
            ask(make_request(read_sensor, profile++), "Read HRX failed", gap,
                [&](auto &told) { record.replace(lift_off, 2, told.mid(6, 2)); });
        ask(make_request(read_debounce), "Read Button debounce failed", 0,
            [&](auto &told) { m_read.m_debounce = told.mid(4, 1); });
        write_log(QString("m_Btn_debounce.debounce %1").arg(byte_at(m_read.m_debounce, 0)));
        ask(make_request(read_battery), "Send battery command failed", 0,
            [&](auto &told) { m_read.m_level = byte_at(told, 4); });
        return m_mouse.is_whole();
    }

private:
    void ask(const QByteArray &question, const char *failure, int pause,
        const std::function<void(const QByteArray &)> &take)
    {
        if (const auto told = m_mouse.ask(question, failure))
            take(*told);
        else
            m_device.note_unread(setting_behind(question));
        m_mouse.pause(pause);
    }

    void read_profiles()
    {
        profile_setting_t &profiles = m_read.m_profile;
        ask(make_request(read_profile), "Read Current profile failed", gap,
            [&](auto &told) { profiles.current = quint8(std::min(byte_at(told, 4), profile_count - 1)); });
        ask(make_request(read_profile_count), "Read Profile count failed", gap,
            [&](auto &told) { profiles.count = quint8(std::min(byte_at(told, 4) + 1, +profile_count)); });
    }

    void read_main(int profile, QByteArray &record)
    {
        for (int number = 0; number < dpi_stage_count; ++number)
            ask(make_request(read_stage, profile, number), "Read DPI failed", gap,
                [&](auto &told) { record.replace(dpi + 2 * number, 2, told.mid(4, 2)); });
        ask(make_request(read_enabled_stages, profile), "Read DPI enable failed", gap, [&](auto &told) {
            int mask = 0;
            for (int number = 0; number < dpi_stage_count; ++number)
                mask |= (told[4 + number] != 0) << number;
            record[stages_on] = char(mask);
        });
        ask(make_request(read_current_stage, profile), "Read Current DPI failed", 0,
            [&](auto &told) { record[stage] = told[5]; });
        ask(make_request(read_polling_rate, profile), "", 0, [&](auto &told) {
            record[polling_rate] =
                char(find_page_code(polling_codes, told[4]).value_or(record.at(polling_rate)));
        });
        ask(make_request(read_effect, profile), "", 0, [&](auto &told) {
            if (const auto *known = std::ranges::find(mouse_effects, told[4], &mouse_effect::code);
                known != std::end(mouse_effects))
                record[effect] = char(known->page);
            record[speed] = char(std::max(slowest - byte_at(told, 7), 0));
        });
    }

    // A new mouse has none.
    void read_own_block()
    {
        const QByteArray block =
            m_blocks.read_block(make_request(read_suite_block, own_settings), {}).value_or(QByteArray());
        const bool is_there = block.size() >= int(std::size(own_bytes)) * profile_count;
        for (int at = 0; QByteArray & record : m_read.m_settings)
            for (const auto &[place, otherwise] : own_bytes)
                record[place] = is_there ? block[at++] : char(otherwise);
    }

    void read_buttons()
    {
        for (int profile = 0; profile < profile_count; ++profile)
            for (int first = 0; first < layer_size; ++first)
                ask(make_request(read_button, profile, first), "Read Button failed", gap, [&](auto &told) {
                    for (const auto &[button, at] : {std::pair(first, 4), std::pair(first + layer_size, 7)}) {
                        m_triples[profile][button] = told.mid(at, 3);
                        melo_200::decode_button(told.mid(at, 3), button,
                            m_read.m_buttons[profile].data() + sixteen_buttons.place_of(button));
                    }
                });
    }

    // A macro without keys cannot be read, and is no loss.
    void read_macros()
    {
        for (int profile = 0; profile < profile_count; ++profile)
            for (int button = 0; button < button_count; ++button) {
                if (!sixteen_buttons.plays_macro(m_read.m_buttons[profile], button)
                    || m_triples[profile][button].isEmpty())
                    continue;
                if (const auto items =
                        m_blocks.read_block(make_request(read_macro, profile, button_id(button)),
                            "Read " + macro_name(profile, button)))
                    melo_200::decode_macro(
                        *items, m_triples[profile][button], m_read.m_macros[profile][button]);
            }
    }

    void read_power()
    {
        using namespace power;
        QByteArray &record = m_read.m_wireless;
        ask(make_request(read_standby), "Read Automatic Standby setting failed", 0, [&](auto &told) {
            record.replace(standby_switches, 3, to_bytes({!told[4], !told[5], !told[6]}));
        });
        ask(make_request(read_sleep_switch), "Read RF sleep enable", 0,
            [&](auto &told) { record[standby_on] = told[4]; });
        ask(make_request(read_sleep_time), "Read RF sleep time failed", 0, [&](auto &told) {
            record.replace(standby_time, 4, to_bytes({told[4], told[5], 0, 0}));
        });
        ask(make_request(read_saving_switch), "Read Energy Saving enable failed", 0,
            [&](auto &told) { record[saving_on] = told[4]; });
        ask(make_request(read_saving), "Read Energy Saving failed", 0, [&](auto &told) {
            record[low_level] = told[4];
            record[saving_slows] = char(told[5] != keeps_rate);
            record[saving_light] = told[6];
        });
    }

    device_link &m_device;
    melo_200_channel m_mouse;
    melo_200_channel m_blocks; // which may well be missing
    mouse_contents &m_read;
    QByteArray m_triples[profile_count][button_count];
};

// --- writing ---

struct command {
    QByteArray name;
    QByteArray request;
    QString failure;
    int pause = gap;
    // What leads the light is always written, and without it the rest of its profile is left out.
    enum { when_changed, always, leads_light } rule = when_changed;
    int profile = -1; // -1: it belongs to none, and is never left out
    std::optional<QByteArray> block = {};

    QByteArray content() const { return request + block.value_or(QByteArray()); }
};

// The first `naming` bytes of the request say which setting it changes.
command setting(int naming, const QByteArray &request, const QString &failure, int pause = gap)
{
    return {request.left(naming), request, failure, pause};
}

void add_light(std::vector<command> &all, int profile, const QByteArray &record)
{
    const auto lead = [&](request_code what, const QByteArray &data, const char *failure, int pause) {
        all.push_back(setting(3, make_request(what, profile) + data, failure, pause));
        all.back().rule = command::leads_light;
    };
    const int v = byte_at(record, brightness), chosen = byte_at(record, effect);
    if (chosen == page_effect::color_wave) {
        lead(write_wave_start, to_bytes({v, 0, 0, v, v, 0, 0, v, 0, 0, v, v, 0, 0, v}),
            "Write 7 Led color step 1 failed", 10);
        lead(write_wave_end, to_bytes({v, 0, v, v, 0, v * 8 / 255}), "Write 7 Led color step 2 failed", gap);
    }
    QByteArray colors;
    for (const int at : {wheel_light, logo_light})
        for (int part = 1; part <= 3; ++part)
            colors += char(byte_at(record, at + part) * (byte_at(record, at) * v / 255) / 255);
    lead(write_colors, colors, "Write Led color failed", gap);

    const auto *known = std::ranges::find(mouse_effects, chosen, &mouse_effect::page);
    const bool is_known = known != std::end(mouse_effects);
    const mouse_effect shown = is_known ? *known : mouse_effect();
    const int pace = byte_at(record, speed) > slowest ? slowest : slowest - record[speed];
    all.push_back(
        setting(3, make_request(write_effect, profile, shown.code, 0, shown.mode, pace, 0, is_known),
            "Write Effect type failed", 0));
}

void add_main(std::vector<command> &all, const mouse_contents &wanted)
{
    QByteArray own_block;
    for (int profile = 0; const QByteArray &record : wanted.m_settings) {
        const size_t first = all.size();
        QByteArray stages = make_request(write_enabled_stages, profile);
        for (int number = 0; number < dpi_stage_count; ++number) {
            all.push_back(setting(4, melo_200::stage_command(wanted, profile, number), "Write DPI failed"));
            stages += char(record[stages_on] >> number & 1);
        }
        all.push_back(setting(3, stages, "Write DPI enable failed"));
        all.push_back(setting(
            3, make_request(write_current_stage, profile, record[stage]), "Write Current DPI failed"));
        all.push_back(setting(3,
            make_request(write_polling_rate, profile,
                find_mouse_code(polling_codes, record[polling_rate]).value_or(0)),
            "Write Polling rate failed"));
        add_light(all, profile, record);
        all.push_back(setting(3, make_request(write_sensor, profile, 0, 0) + record.mid(lift_off, 2),
            "Write HRX and angle snapping failed"));
        for (command &one : std::span(all).subspan(first))
            one.profile = profile;
        for (const auto &[place, otherwise] : own_bytes)
            own_block += record[place];
        ++profile;
    }
    all.push_back({"own block", make_request(write_suite_block, own_settings), "Write custom data failed",
        gap, command::always, -1, own_block});
}

void add_buttons(std::vector<command> &all, const mouse_contents &wanted)
{
    for (int profile = 0; profile < profile_count; ++profile)
        for (int button = 0; button < button_count; ++button)
            if (sixteen_buttons.plays_macro(wanted.m_buttons[profile], button)) {
                all.push_back(setting(4, make_request(write_macro, profile, button_id(button)),
                    "Write " + macro_name(profile, button), 0));
                all.back().block = melo_200::encode_macro(wanted.m_macros[profile][button]);
            }
    for (int profile = 0; profile < profile_count; ++profile)
        for (int first = 0; first < layer_size; ++first) {
            QByteArray request = make_request(write_button, profile, first);
            for (const int button : {first, first + layer_size})
                request += melo_200::encode_button(
                    wanted.m_buttons[profile].constData() + sixteen_buttons.place_of(button),
                    wanted.m_macros[profile][button]);
            all.push_back(setting(4, request, "Write button failed"));
        }
}

void add_power(std::vector<command> &all, const mouse_contents &wanted)
{
    using namespace power;
    const QByteArray &record = wanted.m_wireless;
    const int reduced = record[saving_slows] != 1      ? keeps_rate
        : byte_at(wanted.settings(), polling_rate) < 2 ? rate_125
                                                       : rate_250;
    const auto add = [&all](const QByteArray &request, const char *failure) {
        all.push_back(setting(2, request, failure, 0));
    };
    add(make_request(write_standby, !record[standby_switches], !record[standby_switches + 1],
            !record[standby_switches + 2]),
        "Write Automatic Standby setting failed");
    add(make_request(switch_sleep, record[standby_on]), "Write RF sleep enable failed");
    add(make_request(write_sleep_time) + record.mid(standby_time, 2), "Write RF sleep time failed");
    add(make_request(write_saving, record[low_level], reduced, record[saving_light]),
        "Write Energy Saving failed");
    add(make_request(switch_saving, record[saving_on]), "Write Energy Saving enable failed");
    add(make_request(write_debounce) + wanted.m_debounce, "Write Button debounce failed");
}

std::vector<command> commands_for(const mouse_contents &wanted)
{
    std::vector<command> all = {
        {melo_200::profile_command, make_request(write_profile, wanted.m_profile.current),
            "Write Current profile failed", 0},
        setting(2, make_request(write_profile_count, std::max(wanted.m_profile.count - 1, 0)),
            "Write profile count failed", 0)};
    add_main(all, wanted);
    add_buttons(all, wanted);
    add_power(all, wanted);
    return all;
}

bool write_check_code(melo_200_channel &mouse, mouse_contents &contents)
{
    const int code = QRandomGenerator::global()->bounded(1, 0x10000);
    contents.m_check_code = quint16(code);
    return mouse.write_block(
        make_request(write_suite_block, check_code), to_bytes({code, code >> 8}), "Write check code failed");
}

bool send(melo_200_channel &mouse, const command &one)
{
    if (one.block && one.block->isEmpty()) // the mouse would refuse it with every apply
        return write_log(one.failure), true;
    const bool is_done = one.block ? mouse.write_block(one.request, *one.block, one.failure)
                                   : mouse.write(one.request, one.failure);
    mouse.pause(one.pause);
    return is_done;
}
} // namespace

QByteArray melo_200::stage_command(const mouse_contents &contents, int profile, int number)
{
    return make_request(write_stage, profile, number) + contents.m_settings[profile].mid(dpi + 2 * number, 2)
        + to_bytes({0, 0});
}

// Another code means another computer: then the file here stays as it is until the next apply.
bool melo_200::read_settings(device_link &device, mouse_contents &read)
{
    melo_200_channel mouse(device);
    const auto code = read.m_check_code
        ? mouse.read_block(make_request(read_suite_block, check_code), "Read check code failed")
        : std::nullopt;
    read.m_is_to_be_saved = !code;
    if (code && code->size() > 1 && word_at(*code, 0) == read.m_check_code)
        return true;
    if (!settings_reader(device, read).read_all())
        return read.m_check_code = 0, false;
    if (!code)
        write_check_code(mouse, read);
    return true;
}

bool melo_200::write_settings(device_link &device, mouse_contents &wanted)
{
    const std::vector<command> all = commands_for(wanted);
    if (std::ranges::all_of(
            all, [&device](const command &one) { return device.holds(one.name, one.content()); }))
        return true;
    melo_200_channel mouse(device);
    write_check_code(mouse, wanted);
    bool is_whole = true;
    std::optional<int> left_profile;
    for (const command &one : all) {
        if (one.profile == left_profile)
            continue;
        if (one.rule != command::when_changed)
            device.assume(one.name, {});
        const bool is_held = device.bring(one.name, one.content(), [&] { return send(mouse, one); });
        is_whole &= is_held;
        if (!is_held && one.rule == command::leads_light)
            left_profile = one.profile;
    }
    return is_whole && mouse.is_whole();
}

QMap<QByteArray, QByteArray> melo_200::as_held(const mouse_contents &contents)
{
    QMap<QByteArray, QByteArray> held;
    for (const command &one : commands_for(contents))
        held[one.name] = one.content();
    return held;
}
