#include "simulated/devices/mouse_firmware.h"

namespace
{
enum code : quint16 {
    click_type = 0x0100,
    dpi_cycle = 0x0201,
    dpi_up = 0x0202,
    dpi_down = 0x0203,
    previous_track = 0x0302,
    volume_down = 0x0308,
    profile_cycle = 0x0801,
    profile_up = 0x0802,
    profile_down = 0x0803,
    first_profile = 0x0804,
    last_profile = 0x0808,
    own_flip_shift = 0x0A01,
    partner_type = 0x0A00,
    suite_type = 0x0B00,
    open_suite = 0x0B02,
    stop_timer = 0x0B04,
    first_system_function = 0x0B08,
};

bool is_media_key(quint16 code)
{
    return code >= previous_track && code <= volume_down;
}

bool is_for_partners(quint16 code)
{
    return function_code::type_of(code) == partner_type && code > own_flip_shift
        && code != function_code::flip_shift;
}

QByteArray bytes(int kind, int first, int second, int third = 0)
{
    const char report[] = {char(kind), char(first), char(second), char(third)};
    return {report, sizeof report};
}
} // namespace

QString mouse_firmware::click_name(quint16 code)
{
    static const QStringList names = {"", "Click", "Right click", "Middle click", "Double click", "Forward",
        "Back", "Tilt left", "Tilt right", "Scroll up", "Scroll down"};
    return names.value(code - click_type);
}

QByteArray mouse_firmware::older_function_report(quint16 code, int entry, bool down)
{
    const int key = entry + 1, low = code & 0xFF;
    if (is_media_key(code))
        return bytes(0xF0, 33 + code - previous_track, !down);
    if (is_for_partners(code))
        return bytes(0xFF, key, !down);
    switch (code) {
    case function_code::macro:
        return bytes(0x03, key, !down);
    case function_code::program:
        return bytes(0x60, key, !down);
    case function_code::timer:
        return bytes(0x80, key, !down);
    case stop_timer:
        return bytes(0x90, key, !down);
    case open_suite:
        return down ? bytes(0xA0, 0, 0) : QByteArray();
    case function_code::document:
    case function_code::folder:
    case function_code::website:
        return down ? bytes(0xF3, low - 4, key) : QByteArray();
    }
    const bool is_system_function =
        function_code::type_of(code) == suite_type && code >= first_system_function;
    return is_system_function ? bytes(0xF2, low - 7, !down) : QByteArray();
}

QByteArray mouse_firmware::newer_function_report(quint16 code, int entry, bool down)
{
    if (is_media_key(code))
        return bytes(0xF0, code & 0xFF, 0, !down);
    if (is_for_partners(code))
        return bytes(0xFF, entry + 1, !down);
    return function_code::type_of(code) == suite_type ? bytes(0xF1, code & 0xFF, entry + 1, !down)
                                                      : QByteArray();
}

function_word mouse_firmware::function_in(const QByteArray &entry)
{
    const auto byte = [&entry](int at) { return quint8(entry[at]); };
    if (byte(3) == function_code::hotkey >> 8)
        return function_word::unpack(byte(3) << 24 | byte(2) << 16 | byte(1) << 8);
    return {quint16(byte(3) << 8 | byte(2)), byte(2), byte(1)};
}

int mouse_firmware::next_stage(int stage, int stages_on, int direction)
{
    for (int tries = 0; tries < 5; ++tries) {
        stage = direction == cycle ? (stage + 1) % 5 : stage + direction;
        if (stage < 0 || stage > 4)
            break;
        if (stages_on >> stage & 1)
            return stage;
    }
    return -1;
}

void mouse_firmware::move_button(int button, bool down, int buttons, typed_input &output)
{
    if (button < 0 || button >= buttons || down == m_held.contains(button))
        return;
    if (down)
        m_held[button] = button + (m_is_flipped || m_is_flipped_by_partner ? buttons : 0);
    const int entry = down ? m_held[button] : m_held.take(button);
    carry_out(function_at(entry), entry, down, output);
}

void mouse_firmware::carry_out(const function_word &function, int entry, bool down, typed_input &output)
{
    const quint16 code = function.code, type = function_code::type_of(code);
    if (code == own_flip_shift || code == function_code::flip_shift || code == function_code::flip_shift_all)
        m_is_flipped = down;

    if (type == click_type) {
        output.other(click_name(code), down);
    } else if (type == function_code::key) {
        output.key(quint8(code), down);
    } else if (type == function_code::hotkey) {
        output.hotkey(function.modifiers, function.usage, down);
    } else if (type == function_code::macro && !macro_at(entry).steps.isEmpty()) {
        macro_at(entry).trigger(down, output);
    } else if (code >= dpi_cycle && code <= dpi_down) {
        if (down)
            step_dpi(code == dpi_cycle ? cycle : code == dpi_up ? 1 : -1);
    } else if (code >= profile_cycle && code <= profile_down) {
        if (down)
            step_profile(code == profile_cycle ? cycle : code == profile_up ? 1 : -1);
    } else if (code >= first_profile && code <= last_profile) {
        if (down)
            set_profile(code - first_profile);
    } else if (code != function_code::none) {
        if (type != suite_type && type != partner_type && type != function_code::macro)
            output.other(QString::asprintf("Function %04X", code), down);
        ask_suite(code, entry, down);
    }
}
