// The Nuvo SEL takes records of 64 bytes as output reports, and answers each with an input report:
//
//     <12 read, 51 write, FA reset> <id> <length> ... <sum of the first 62 bytes, at the end of its length>
//
// Record 5 selects the profile that the following ones are meant for, or saves it. In between the mouse may
// send {12 12 07 kind 00 value}, or a function report.

#include "devices/mice/command_mouse.h"
#include "foundation/log.h"
#include "hid/hid_requests.h"
#include "persistence/product_notes.h"
#include "products/mice/macro_slots.h"
#include "products/mice/nuvo_mice.h"

#include <QtEndian>

using namespace nuvo_sel_setting;

namespace
{
constexpr char read_command = 0x12, write_command = 0x51;
constexpr int record_size = 64;
constexpr int gap = 50; // ms that the mouse needs after each step of a read or an apply

constexpr char selection[] = "profile in use"; // as the link remembers it

// What each profile has, in the order of reading and writing.
const struct record_kind {
    QByteArray head;
    QVector<QByteArray> mouse_records::*records;
} kinds[] = {
    {QByteArray::fromHex("51 06 2E"), &mouse_records::m_settings},
    {QByteArray::fromHex("51 07 26 00"), &mouse_records::m_buttons},
    {QByteArray::fromHex("51 07 26 01"), &mouse_records::m_second_buttons},
    {QByteArray::fromHex("51 11 08"), &mouse_records::m_debounces},
};

std::optional<QByteArray> transfer(device_link &device, const QByteArray &record)
{
    constexpr int reply_limit = 1000; // ms
    const auto reply = device.exchange(
        device.input(), [&] { return device.write('\0' + record.leftJustified(record_size, 0)); },
        [&](const QByteArray &read) { return read.size() > 2 && read[0] != char(3) && read[1] == record[1]; },
        reply_limit);
    return reply ? std::optional(reply->leftJustified(record_size, 0, true)) : std::nullopt;
}

QByteArray sealed(QByteArray record, const QByteArray &head)
{
    const int sum_at = head[2] - 2;
    record.replace(0, head.size(), head).replace(sum_at, 2, QByteArray(2, 0));
    qToLittleEndian(quint16(byte_sum(record.constData(), record_size - 2)), record.data() + sum_at);
    return record;
}

bool read_record(device_link &device, QByteArray &record, const QByteArray &head)
{
    const auto reply = transfer(device, read_command + head.mid(1) + record.mid(head.size()));
    record = reply.value_or(record);
    return reply.has_value();
}

enum profile_action { select = 2, save = 3 };
bool address_profile(device_link &device, profile_action action, int profile)
{
    const char record[] = {write_command, 5, 7, char(action), 0, char(profile)};
    return transfer(device, {record, sizeof record}).has_value();
}

bool control_light(device_link &device, bool is_suite_there, bool takes_colors)
{
    const char record[] = {write_command, 0x0E, 5, is_suite_there, takes_colors};
    return transfer(device, {record, sizeof record}).has_value();
}

QByteArray name_of(const record_kind &kind, int profile)
{
    return kind.head + char(profile);
}

QByteArray content_of(const record_kind &kind, const mouse_records &records, int profile)
{
    return sealed((records.*kind.records).at(profile), kind.head);
}

// --- macros ---

QByteArray packet_head(int slot, int place)
{
    const char head[] = {write_command, 8, record_size, char(slot), char(place), char(place >> 8)};
    return {head, sizeof head};
}

QByteArray slot_name(int slot)
{
    return packet_head(slot, 0);
}

QByteArray slot_content(const mouse_records &records, int slot)
{
    QByteArray packets;
    for (int number = 0; const QByteArray &packet : records.m_macro_slots.at(slot))
        packets += sealed(packet, packet_head(slot, macro_slot::packet_step * number++));
    return packets;
}

bool read_macros(device_link &device, mouse_records &read, const QByteArray &buttons)
{
    constexpr int from_the_start = 0xFFFF;
    for (const int slot : macro_slot::all_named_by(buttons))
        for (int number = 0; QByteArray & packet : read.m_macro_slots[slot]) {
            const int place = macro_slot::packet_step * number++;
            if (!read_record(device, packet, packet_head(slot, place ? place : from_the_start)))
                return false;
        }
    return true;
}

bool write_slot(device_link &device, const mouse_records &wanted, int slot)
{
    const QByteArray packets = slot_content(wanted, slot);
    return device.bring(slot_name(slot), packets, [&] {
        for (int at = 0; at < packets.size(); at += record_size)
            if (!transfer(device, packets.mid(at, record_size)))
                return false;
        return true;
    });
}

QVector<int> played_slots(const mouse_records &records)
{
    QVector<int> found;
    for (const QByteArray &buttons : records.m_buttons + records.m_second_buttons)
        found += macro_slot::all_named_by(buttons);
    return found;
}

// --- profiles; records for one that could not be selected would reach another ---

void read_profile(device_link &device, mouse_records &read, int profile)
{
    const bool is_selected =
        !device.is_unread(selection) && address_profile(device, select, profile) && device.pause(gap);
    for (const record_kind &kind : kinds) {
        if (!is_selected || !read_record(device, (read.*kind.records)[profile], kind.head))
            device.note_unread(name_of(kind, profile));
        device.pause(is_selected ? gap : 0);
    }
}

bool write_profile(device_link &device, const mouse_records &wanted, int profile)
{
    if (!address_profile(device, select, profile))
        return false;
    bool is_whole = device.pause(gap);
    bool has_written = false;
    for (const record_kind &kind : kinds) {
        const QByteArray record = content_of(kind, wanted, profile);
        is_whole &= device.bring(name_of(kind, profile), record, [&] {
            has_written = true;
            return transfer(device, record) && device.pause(gap);
        });
    }
    if (!has_written || (address_profile(device, save, profile) && device.pause(gap)))
        return is_whole;
    for (const record_kind &kind : kinds) // not saved: gone with the power
        device.assume(name_of(kind, profile), {});
    return false;
}

class nuvo_sel_commands final : public command_protocol
{
public:
    nuvo_sel_commands()
        : command_protocol({.tells_reset_end = true})
    {
    }

    // The mouse stays in the profile that was selected last, also when it leaves in the middle.
    bool read(device_link &device, mouse_contents &read) const override
    {
        control_light(device, false, false);
        const auto told = transfer(device, QByteArray::fromHex("12 05 07 02"));
        product_notes noted(product::nuvo_sel);
        const int left = noted.get(notes::profile_before_read);
        const int current = left >= 0 ? left : told && quint8(told->at(5)) < profiles ? told->at(5) : 0;
        read.m_profile = {.current = quint8(current), .count = profiles};
        write_log(QString("nuvo_sel_base_c::read_device_info, get profile No.: %1").arg(current));
        if (told)
            noted.set_later(notes::profile_before_read, current);
        else
            device.note_unread(selection);
        for (int profile = 0; profile < profiles; ++profile)
            read_profile(device, read, profile);
        bool is_whole = told && address_profile(device, select, current);
        if (is_whole)
            noted.set_later(notes::profile_before_read, -1);
        for (int profile = 0; profile < profiles; ++profile)
            for (const auto layer : {&mouse_records::m_buttons, &mouse_records::m_second_buttons})
                is_whole &= read_macros(device, read, (read.*layer).at(profile));
        return device.pause(gap) && is_whole;
    }

    bool write(device_link &device, mouse_contents &wanted) const override
    {
        const int current = wanted.m_profile.current;
        if (device.is_unread(selection)) // nobody could select it again afterwards
            return false;
        control_light(device, false, false);
        write_log(
            QString("nuvo_sel_base_c::read_all_data_from_plexa_apply, get profile No.: %1").arg(current));
        bool is_whole = true;
        for (int profile = 0; profile < profiles; ++profile)
            is_whole &= write_profile(device, wanted, profile);
        for (const int slot : played_slots(wanted))
            is_whole &= write_slot(device, wanted, slot);
        device.pause(gap);
        return address_profile(device, select, current) && address_profile(device, save, current) && is_whole;
    }

    QMap<QByteArray, QByteArray> as_held(const mouse_contents &held) const override
    {
        QMap<QByteArray, QByteArray> records;
        for (const record_kind &kind : kinds)
            for (int profile = 0; profile < profiles; ++profile)
                records[name_of(kind, profile)] = content_of(kind, held, profile);
        for (const int slot : played_slots(held))
            records[slot_name(slot)] = slot_content(held, slot);
        return records;
    }

    bool reset(device_link &device) const override
    {
        return transfer(device, QByteArray::fromHex("FA 0A 07 01")).has_value();
    }
    bool is_reset_end(const QByteArray &report) const override
    {
        return is_notification(report) && report[3] == char(8) && report[5] == char(1);
    }

    void say_farewell(device_link &device, const mouse_contents &, bool) const override
    {
        write_log(
            QString("void nuvo_sel_base_c::before_release() 1 %1").arg(control_light(device, false, false)));
    }

    void switch_profile(device_link &device, const mouse_contents &held, bool from_device) const override
    {
        write_log(QString("nuvo_sel_base_c::on_profile_id_changed: %1").arg(held.m_profile.current));
        if (!from_device)
            address_profile(device, select, held.m_profile.current);
    }

    QByteArray profile_news(const profile_setting_t &profile) const override
    {
        return write_all(nuvo_sel_selection(profile.current));
    }

    bool hand_light_over(device_link &device, bool is_by_suite) const override
    {
        write_log(QString("void nuvo_sel_base_c::illumination_check() ") + (is_by_suite ? "start" : "stop"));
        return control_light(device, true, is_by_suite);
    }

    void send_colors(device_link &device, const QByteArray &colors) const override
    {
        transfer(device, "\x51\x0D\x06" + colors);
    }

    void hear(const QByteArray &report, command_mouse_c &mouse) const override
    {
        if (is_notification(report))
            on_notification(quint8(report[3]), quint8(report[5]), mouse);
        else if (report.startsWith(char(function_report::id)))
            on_function({report}, mouse);
    }

private:
    static bool is_notification(const QByteArray &report)
    {
        return report.size() > 5 && report.startsWith("\x12\x12");
    }

    static void on_notification(int kind, int value, command_mouse_c &mouse)
    {
        constexpr int time_to_show_stage = 2000; // ms, in which the mouse lights itself
        if (kind == 0x20 && value < profiles && value != mouse.current_profile())
            mouse.keys().select_profile(value);
        if (kind != 0xB0)
            return;
        mouse.colors().hold(time_to_show_stage);
        if (value - 1 != mouse.settings()[stage])
            mouse.set_dpi_stage(value - 1);
    }

    static void on_function(const function_report &report, command_mouse_c &mouse)
    {
        constexpr int buttons = 8, thumb_button = 6, flip_shift = 0x0A01;
        if (report.function() == 0xF0 && report.at(5) != 1)
            mouse.keys().run_media_function(report.value() - 2);
        if (report.function() != 0xEE)
            return mouse.on_function_report(report);
        mouse.light().on_buttons_changed(block_mouse_light::pressed_buttons(report.at(4), buttons),
            {[&](int button) { return mouse.function_of(button) == flip_shift; },
                [](int button) { return button == thumb_button; }});
    }
};
} // namespace

const command_protocol &nuvo_sel_protocol()
{
    static const auto *const protocol = new nuvo_sel_commands;
    return *protocol;
}
