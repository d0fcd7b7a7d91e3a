#include "devices/keyboards/pelto_link.h"

#include "foundation/log.h"
#include "hid/hid_requests.h"

namespace
{
constexpr int packet_size = 64;
constexpr int breath = 50; // ms that the keyboard needs after most things
constexpr int answer_limit = 2000; // ms
constexpr int reading = 0x80;

QByteArray name_of(int command, int index = 0)
{
    return QByteArray(1, char(command)) + char(index);
}
} // namespace

QByteArray pelto_link::sealed(QByteArray report, int command) const
{
    report = report.leftJustified(9, 0, true);
    report[0] = 0;
    report[1] = char(command);
    report[8] = char(byte_sum(report.constData(), 8) ^ m_model.sum_mask);
    return report;
}

QByteArray pelto_link::request(int command, int second, int index, int packets) const
{
    return sealed(QByteArray(2, 0) + char(second) + char(index) + char(packets), command);
}

// --- reading ---

QByteArray pelto_link::ask(int command, int second, int index)
{
    QByteArray answer(9, 0);
    const bool is_answered = m_device.send_feature(request(command | reading, second, index))
        && m_device.pause(breath) && m_device.get_feature(answer) && m_device.pause(breath);
    return is_answered ? answer : QByteArray();
}

QByteArray pelto_link::read_block(int command, int size, int second, int index)
{
    while (!m_device.read(m_device.control(), 0).isEmpty()) { } // of a block that was broken off
    if (ask(command, second, index).isEmpty())
        return {};
    QByteArray block;
    while (block.size() < size) {
        const QByteArray packet = m_device.read(m_device.control(), answer_limit);
        if (packet.size() < packet_size) {
            write_log("hid_read_file fail");
            return {};
        }
        block += packet.right(packet_size);
    }
    return block;
}

QByteArray pelto_link::read_light()
{
    constexpr char highest_level = 10;
    QByteArray record = ask(light);
    if (record.isEmpty())
        return {};
    m_device.assume(name_of(light), sealed(record, light));
    if (!m_model.is_fx && quint8(record[pelto_light::level_at]) > highest_level)
        record[pelto_light::level_at] = highest_level;
    return record;
}

void pelto_link::read_macros(pelto_profile &profile)
{
    for (int at = 0; at < std::min(profile.key_map.size(), 4 * m_model.positions); at += 4)
        if (profile.key_map[at] == m_model.macro_type) {
            const quint8 number = quint8(profile.key_map[at + 2]);
            profile.macros[number] = read_block(macro, m_model.macro_size, 0, number);
            if (profile.macros[number].isEmpty())
                m_device.note_unread();
            m_device.assume(name_of(macro, number), profile.macros[number]);
        }
}

pelto_profile pelto_link::read_profile()
{
    constexpr int report_rate = 0x01, pictures = 5;
    const auto known = [this](int command, const QByteArray &told) {
        if (told.isEmpty())
            m_device.note_unread(name_of(command));
        return told;
    };
    pelto_profile profile = {.light = known(light, read_light())};
    if (m_model.is_fx) {
        profile.reaction_times = known(reaction_times, ask(reaction_times));
        m_device.assume(name_of(reaction_times), sealed(profile.reaction_times, reaction_times));
        m_device.pause(breath);
        profile.options = ask(options);
    }
    profile.key_map = known(key_map, read_block(key_map, m_model.key_map_size, !m_model.is_fx));
    m_device.assume(name_of(key_map), profile.key_map);
    read_macros(profile);
    if (!m_model.is_fx) {
        profile.option = ask(option).leftJustified(3, 0).at(2);
        write_log(QString("Pelto report rate: %1").arg(quint8(ask(report_rate).leftJustified(3, 0).at(2))));
        return profile;
    }
    for (int number = 0; number < pictures; ++number)
        profile.pictures.append(known(picture, read_block(picture, pelto_light::picture_size, 0, number)));
    m_device.assume(name_of(picture), profile.pictures[0]);
    m_device.send_feature(request(option | reading));
    m_device.pause(breath);
    return profile;
}

// --- writing ---

bool pelto_link::write_block(const QByteArray &head, int pause, const QByteArray &block, bool is_confirmed)
{
    const auto send = [&] {
        bool is_sent = m_device.send_feature(head) && m_device.pause(pause);
        for (int at = 0; is_sent && at < block.size(); at += packet_size)
            if (is_sent = m_device.write('\0' + block.mid(at, packet_size)); !is_sent)
                write_log("hid_write_file fail");
        return is_sent;
    };
    if (!is_confirmed || !m_events)
        return send();
    const auto confirms = [](const QByteArray &report) { return report.startsWith("\4\4"); };
    return m_device.exchange(m_events, send, confirms, answer_limit).has_value();
}

void pelto_link::write_record(int command, const QByteArray &record)
{
    const QByteArray report = sealed(record, command);
    m_device.bring(name_of(command), report, [&] { return m_device.send_feature(report); });
    m_device.pause(breath);
}

// The FX gets its macros every time.
void pelto_link::write_keys(const pelto_profile &profile, int pause)
{
    const QByteArray head = request(key_map, !m_model.is_fx, 0, m_model.key_map_size / packet_size);
    m_device.bring(name_of(key_map), profile.key_map,
        [&] { return write_block(head, m_model.is_fx ? 100 : 1000, profile.key_map, true); });
    m_device.pause(pause);
    for (const int number : profile.macros.keys()) {
        const QByteArray held = profile.macros[number];
        if (m_model.is_fx)
            m_device.assume(name_of(macro, number), {});
        m_device.bring(name_of(macro, number), held,
            [&] { return write_block(request(macro, 0, number, held.size() / packet_size), 0, held, true); });
    }
    m_device.pause(breath);
}

void pelto_link::write_picture(const QByteArray &block)
{
    m_device.bring(name_of(picture), block, [&] {
        return write_block(request(picture, 0, 0, block.size() / packet_size), breath, block, false);
    });
}

// The FX is dark while it takes the rest of a profile.
void pelto_link::write_fx_light(QByteArray record, bool is_final)
{
    record[2] = is_final ? 2 : 1;
    if (!is_final)
        record.replace(pelto_light::level_at, 3, QByteArray("\0\x08\x01", 3));
    if (m_device.is_unread(name_of(light)) || !m_device.send_feature(sealed(record, light)))
        m_device.note_miss();
    m_device.pause(breath);
}

void pelto_link::write_changes(const pelto_profile &profile)
{
    if (!m_model.is_fx) {
        write_record(light, profile.light);
        write_keys(profile, breath);
        m_device.pause(breath);
        return;
    }
    write_fx_light(profile.light, false);
    write_picture(profile.pictures[0]);
    write_record(reaction_times, profile.reaction_times);
    write_keys(profile, 2 * breath);
    write_fx_light(profile.light, true);
}

void pelto_link::switch_to(const pelto_profile &profile)
{
    m_device.forget();
    if (!m_model.is_fx)
        return write_changes(profile);
    write_fx_light(profile.light, false);
    write_record(reaction_times, profile.reaction_times);
    write_keys(profile, breath);
    m_device.pause(breath);
    write_picture(profile.pictures[0]);
    write_fx_light(profile.light, true);
}

bool pelto_link::reset()
{
    return m_device.send_feature(m_model.is_fx ? request(0x13, 0xFF) : request(0x12));
}
