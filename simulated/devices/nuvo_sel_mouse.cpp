#include "simulated/devices/nuvo_sel_mouse.h"

#include "foundation/product_types.h"
#include "products/mice/mouse_keys.h"
#include "simulated/devices/devices.h"
#include "simulated/wire_bytes.h"

using namespace wire;

namespace
{
enum command : quint8 { read_command = 0x12, write_command = 0x51, reset_command = 0xFA };
enum record_id : quint8 {
    profile_id = 5,
    settings_id,
    buttons_id,
    macro_id,
    version_id,
    reset_id,
    color_id = 0x0D,
    light_id,
    debounce_id = 0x11,
};
enum { stages_at = 6, stage_at, dpi_at, rate_at = 20, effect_at, speed_at, brightness_at, red_at = 26 };
constexpr int debounce_at = 3; // in its record
constexpr int interface_number = 2, button_count = 8, packet_step = 42;

QVector<own_led> own_light(const QByteArray &record)
{
    const own_effect effect = {own_effect::of_mode(byte(record, effect_at)), byte(record, speed_at) / 11.0,
        byte(record, brightness_at) / 255.0};
    return {{effect, QColor(byte(record, red_at), byte(record, red_at + 1), byte(record, red_at + 2))}};
}

int length_of(int id)
{
    static const QMap<int, int> lengths = {{profile_id, 7}, {settings_id, 46}, {buttons_id, 38},
        {macro_id, 64}, {version_id, 7}, {reset_id, 7}, {color_id, 6}, {light_id, 5}, {debounce_id, 8}};
    return lengths.value(id, -1);
}

QByteArray padded(const QByteArray &record)
{
    return record.leftJustified(64, 0);
}

QByteArray with_sum(QByteArray record)
{
    const int at = byte(record, 2) - 2;
    record.replace(at, 2, QByteArray(2, 0));
    return record.replace(at, 2, number(sum(record.left(62)), 2));
}
} // namespace

std::vector<simulated_model> nuvo_sel_mice()
{
    const simulated_collection records = {
        0xFF01, 1, {{report_kind::input, 0, 65}, {report_kind::output, 0, 65}}};
    return {{.name = "nuvo_sel_rgb",
        .type = product::nuvo_sel,
        .interfaces = {{{1, 2, {{report_kind::input, 1, 8}}}}, {{1, 6, {{report_kind::input, 1, 8}}}},
            {records}},
        .look = [] { return mouse_look(mouse_key_layout(product::nuvo_sel), 1); },
        .make = [](const simulated_model &model) { return std::make_unique<nuvo_sel_mouse>(model); }}};
}

nuvo_sel_mouse::nuvo_sel_mouse(const simulated_model &model)
    : simulated_device(model)
{
    reset();
}

void nuvo_sel_mouse::reset()
{
    m_saved.fill({
        padded(hex("51 06 2E 000000 1F 01 0700 0F00 1700 1F00 3F00 0000 03 01 06 FF 0000 0064FA")),
        padded(hex("51 07 26 00 00000101 00000201 00000301 00000901 00000A01 00000501 00000601 00000102")),
        padded(hex("51 07 26 01")),
        padded(hex("51 11 08 0A")),
    });
    for (auto &slot : m_macros)
        slot.fill(padded(hex("51 08 40 00 0000 EE00")));
    m_records = m_saved;
    m_profile = 0;
}

void nuvo_sel_mouse::on_plugged(bool)
{
    const auto lock = this->lock();
    m_records = m_saved;
    m_takes_colors = false;
}

QByteArray nuvo_sel_mouse::saved(int profile, record_kind kind) const
{
    const auto lock = this->lock();
    return m_saved.at(profile)[kind];
}

// --- records ---

bool nuvo_sel_mouse::on_output(int, const QByteArray &report)
{
    const QByteArray record = report.mid(1);
    if (record.size() != 64 || byte(record, 2) != length_of(byte(record, 1))
        || next_mood() != device_mood::well)
        return true;
    if (m_is_interrupting)
        notify(0x77, 0);
    if (byte(record, 0) == read_command) {
        tell(read(record));
    } else if (byte(record, 0) == write_command && write(record)) {
        tell(record);
    } else if (record == padded(hex("FA 0A 07 01"))) {
        reset();
        tell(record);
        notify(0x08, 1);
    }
    return true;
}

QByteArray *nuvo_sel_mouse::record_named_by(const QByteArray &record)
{
    profile_records &records = m_records[m_profile];
    switch (byte(record, 1)) {
    case settings_id:
        return &records[settings];
    case buttons_id:
        return &records[byte(record, 3) ? second_layer : first_layer];
    case debounce_id:
        return &records[debounce];
    }
    return nullptr;
}

QByteArray nuvo_sel_mouse::read(const QByteArray &request)
{
    const auto as_reply = [](QByteArray record) { return with_sum(record.replace(0, 1, hex("12"))); };
    const auto bcd = [](int value) { return char(value / 10 * 16 + value % 10); };
    if (const QByteArray *held = record_named_by(request))
        return as_reply(*held);
    const int place = int(low_first(request, 4, 2));
    const int packet = place == 0xFFFF ? 0 : place && place % packet_step == 0 ? place / packet_step : 6;
    switch (byte(request, 1)) {
    case profile_id:
        return hex("12 05 07 02 00") + char(m_profile);
    case version_id:
        return hex("12 09 07 00") + bcd(firmware_version() % 100) + '\0' + bcd(firmware_version() / 100);
    case macro_id:
        if (byte(request, 3) < 8 && packet < 6)
            return as_reply(request.left(6) + m_macros[byte(request, 3)][packet].mid(6));
    }
    return {};
}

bool nuvo_sel_mouse::write(const QByteArray &record)
{
    switch (byte(record, 1)) {
    case profile_id:
        return take_profile(record);
    case color_id:
        m_color = QColor(byte(record, 3), byte(record, 4), byte(record, 5));
        return true;
    case light_id:
        m_takes_colors = record[3] && record[4];
        return true;
    case macro_id:
        return record == with_sum(record) && take_macro_packet(record);
    }
    QByteArray *held = record_named_by(record);
    if (!held || record != with_sum(record))
        return false;
    *held = record;
    return true;
}

bool nuvo_sel_mouse::take_profile(const QByteArray &record)
{
    enum { select = 2, save = 3 };
    const int action = byte(record, 3), profile = byte(record, 5);
    if (profile > 2 || (action != select && action != save))
        return false;
    if (action == select)
        m_profile = profile;
    else
        m_saved[profile] = m_records[profile];
    return true;
}

bool nuvo_sel_mouse::take_macro_packet(const QByteArray &packet)
{
    const int slot = byte(packet, 3), place = int(low_first(packet, 4, 2));
    if (slot > 7 || place % packet_step || place / packet_step > 5)
        return false;
    m_macros[slot][place / packet_step] = packet;
    return true;
}

void nuvo_sel_mouse::tell(const QByteArray &news)
{
    if (!news.isEmpty())
        send('\0' + padded(news), interface_number);
}

void nuvo_sel_mouse::notify(quint8 kind, int value)
{
    tell(hex("12 12 07") + char(kind) + '\0' + char(value));
}

// --- the user's hand ---

void nuvo_sel_mouse::press_key(int id, bool down)
{
    const auto lock = this->lock();
    if (id < 1 || id > button_count)
        return;
    m_pressed = quint8(down ? m_pressed | 1 << (id - 1) : m_pressed & ~(1 << (id - 1)));
    tell(hex("03 08 EE 00") + char(0xE7 & ~m_pressed)); // those that are up; the wheel has no bits
    move_button(id - 1, down, button_count, m_typed);
}

void nuvo_sel_mouse::press(const QString &button, bool down)
{
    const auto lock = this->lock();
    if (down && button.startsWith("DPI"))
        step_dpi(button.endsWith('+') ? 1 : -1);
    else if (down)
        step_profile(cycle);
}

function_word nuvo_sel_mouse::function_at(int entry) const
{
    const QByteArray &layer = m_records[m_profile][first_layer + entry / button_count];
    return function_in(layer.mid(4 + 4 * (entry % button_count), 4));
}

// The entry has the way to play it above the slot. Of each packet 42 bytes belong to the macro itself: its
// rounds at 2, its keys from 14 on.
own_macro nuvo_sel_mouse::macro_at(int entry) const
{
    const int parameter = function_at(entry).code & 0xFF;
    QByteArray body;
    for (const QByteArray &packet : m_macros[parameter & 7])
        body += packet.mid(8, packet_step);
    return own_macro::from_units(body.mid(14), parameter >> 4, int(low_first(body, 2, 2)));
}

void nuvo_sel_mouse::step_dpi(int direction)
{
    QByteArray &record = m_records[m_profile][settings];
    if (const int stage = next_stage(record[stage_at], record[stages_at], direction); stage >= 0) {
        record[stage_at] = char(stage);
        notify(0xB0, stage + 1);
    }
}

void nuvo_sel_mouse::step_profile(int direction)
{
    set_profile(direction == cycle ? (m_profile + 1) % 3 : qBound(0, m_profile + direction, 2));
}

void nuvo_sel_mouse::set_profile(int profile)
{
    m_profile = qMin(profile, 2);
    notify(0x20, m_profile);
}

void nuvo_sel_mouse::ask_suite(quint16 code, int entry, bool down)
{
    if (const QByteArray request = newer_function_report(code, entry, down); !request.isEmpty())
        tell(hex("03 08") + request);
}

QVector<QColor> nuvo_sel_mouse::lights() const
{
    const auto lock = this->lock();
    if (m_takes_colors)
        return {m_color};
    return own_led::show(own_light(m_records[m_profile][settings]));
}

behaviour nuvo_sel_mouse::behaviour_in(int profile) const
{
    const QByteArray record = saved(profile, settings);
    behaviour all = {{"dpi_stage", {byte(record, stage_at)}},
        {"polling_rate", {reports_a_second(byte(record, rate_at))}},
        {"debounce", {byte(saved(profile, debounce), debounce_at)}}};
    for (int stage = 0; stage < 5; ++stage)
        all["dpi"] +=
            byte(record, stages_at) >> stage & 1 ? 50 * int(low_first(record, dpi_at + 2 * stage, 2) + 1) : 0;
    add_light(all, own_light(record));
    return all;
}
