#include "devices/mice/nuvo_se_mouse.h"

#include "contracts/ipc.h"
#include "hid/hid_requests.h"

#include <QtEndian>

namespace
{
constexpr int stage_interval = 500; // ms
constexpr int pause_between_commands = 200;
constexpr int dpi_when_unknown = 400;

enum command : quint8 {
    write_settings = 0x01,
    write_stages = 0x07,
    write_last_stage = 0x08,
    write_color = 0x0C,
    reset_mouse = 0x13,
    read_settings = 0x81,
    read_stages = 0x87,
    read_last_stage = 0x88,
    read_color = 0x8C,
};

// The suite's own record of the mouse.
enum place { first_stage = 0, dpi = 1, stage_now = 17, settings = 18, color = 20 };
constexpr int dpi_values = 8; // five stages, and three that the mouse only tells

QByteArray make_command(command code, const QByteArray &data = {})
{
    const QByteArray bytes = (QByteArray(1, 0) + char(code) + data).leftJustified(8, 0, true);
    return bytes + char(~byte_sum(bytes.constData(), bytes.size()));
}

// The sensor counts in steps of 43 DPI. It has codes for 200, 300, ... 5000; anything else means 800.
constexpr int lowest_dpi = 200;
constexpr int highest_dpi = 5000;
constexpr int usual_dpi = 800;

quint8 code_of(int dpi)
{
    const bool is_known = dpi >= lowest_dpi && dpi <= highest_dpi && dpi % 100 == 0;
    return quint8(((is_known ? dpi : usual_dpi) + 21) / 43 - 1);
}

int dpi_of(quint8 code)
{
    for (int dpi = lowest_dpi; dpi <= highest_dpi; dpi += 100)
        if (code_of(dpi) == code)
            return dpi;
    return usual_dpi;
}

quint8 code_at(const QByteArray &record, int stage)
{
    return code_of(qFromLittleEndian<quint16>(record.constData() + dpi + 2 * stage));
}

void put_dpi(QByteArray &record, int stage, char code)
{
    qToLittleEndian(quint16(dpi_of(quint8(code))), record.data() + dpi + 2 * stage);
}

// The commands that give the mouse this record's settings, in the order of writing.
QVector<QByteArray> commands_for(const QByteArray &record)
{
    QByteArray stages = QByteArray(1, record[stage_now]) + char(5);
    for (int number = 0; number < 4; ++number)
        stages += char(code_at(record, number));
    return {
        make_command(write_last_stage, QByteArray(1, char(code_at(record, 4)))),
        make_command(write_stages, stages),
        make_command(
            write_settings, QByteArray(1, record[settings]) + QByteArray(2, 0) + record[settings + 1]),
        make_command(write_color, QByteArray(1, 0) + record.mid(color, 4)),
    };
}

// The mouse gets all of the record, or nothing.
bool write_record(device_link &device, const QByteArray &record)
{
    const QVector<QByteArray> commands = commands_for(record);
    bool is_sent = true;
    for (int i = 0; i < commands.size(); ++i) {
        if (i > 0)
            device.pause(pause_between_commands);
        is_sent &= device.send_feature(commands[i]);
    }
    return is_sent;
}

QByteArray ask(device_link &device, command code) // empty when there is no answer
{
    QByteArray report = make_command(code);
    return device.send_feature(report) && device.get_feature(report) ? report : QByteArray();
}

std::optional<int> read_stage(device_link &device)
{
    const QByteArray answer =
        ask(device, read_last_stage).isEmpty() ? QByteArray() : ask(device, read_stages);
    return answer.isEmpty() ? std::nullopt : std::optional<int>(quint8(answer[2]));
}

// Of the stage the mouse is asked twice a second. One that the user has chosen there since then stays.
void keep_chosen_stage(device_link &device, QByteArray &record, char last_heard)
{
    const std::optional<int> stage = read_stage(device);
    if (stage && *stage != last_heard)
        record[stage_now] = char(*stage);
}

// False when an answer is missing. What it would tell stays as it is in the record.
bool read_record(device_link &device, QByteArray &record)
{
    bool is_whole = true;
    const auto answer_to = [&](command code) {
        const QByteArray answer = ask(device, code);
        is_whole &= !answer.isEmpty();
        return answer;
    };
    if (const QByteArray answer = answer_to(read_last_stage); !answer.isEmpty())
        for (int number = 4; number < dpi_values; ++number)
            put_dpi(record, number, answer[number - 2]);
    if (const QByteArray answer = answer_to(read_stages); !answer.isEmpty()) {
        record[first_stage] = answer[2];
        record[stage_now] = 0; // the poll tells of any other, also after a reset
        for (int number = 0; number < 4; ++number)
            put_dpi(record, number, answer[number + 4]);
    }
    if (const QByteArray answer = answer_to(read_settings); !answer.isEmpty()) {
        record[settings] = answer[2];
        record[settings + 1] = answer[5];
    }
    if (const QByteArray answer = answer_to(read_color); !answer.isEmpty())
        record.replace(color, 4, answer.mid(3, 4));
    return is_whole;
}
} // namespace

nuvo_se_mouse_c::nuvo_se_mouse_c(const mouse_model &model)
    : mouse_device_c(model.type)
    , mouse_records(model)
    , m_model(model)
    , m_stage_poll(*this, read_stage, [this](std::optional<int> stage) {
        if (stage && !is_busy())
            on_stage(*stage);
    })
{
    add_fields(model, m_fields);
}

void nuvo_se_mouse_c::read_device_info()
{
    if (!is_busy()) // with a reset
        load_settings();
    m_worker.run(
        [record = m_settings[0]](device_link &device) mutable {
            if (!read_record(device, record))
                device.note_unread("record");
            device.assume("record", record);
            return record;
        },
        [this](const QByteArray &record) { m_settings[0] = record; });
}

void nuvo_se_mouse_c::after_read_device_info()
{
    mouse_device_c::after_read_device_info();
    m_stage_poll.start(stage_interval);
}

bool nuvo_se_mouse_c::read_state(record_reader &in)
{
    m_last_heard = m_settings[0][stage_now];
    return mouse_device_c::read_state(in);
}

void nuvo_se_mouse_c::write_changes()
{
    const bool is_new = is_applying(); // otherwise it was cut short, and the mouse may hold any part of it
    m_worker.run([is_new, record = m_settings[0], last_heard = m_last_heard](device_link &device) {
        if (!is_new)
            device.assume("record", {});
        device.bring("record", record, [&] {
            QByteArray wanted = record;
            if (is_new)
                keep_chosen_stage(device, wanted, last_heard);
            return write_record(device, wanted);
        });
    });
}

// The mouse does not say when it has finished.
void nuvo_se_mouse_c::send_reset()
{
    m_worker.run(
        [](device_link &device) {
            const bool is_sent = device.send_feature(make_command(reset_mouse, "\xFF"));
            device.pause(pause_between_commands);
            return is_sent;
        },
        [this](bool is_sent) { is_sent ? finish_reset() : fail_reset(); });
}

void nuvo_se_mouse_c::assume_factory_state()
{
    m_worker.run([record = m_settings[0]](device_link &device) { device.assume("record", record); });
}

// --- DPI ---

void nuvo_se_mouse_c::on_stage(int number)
{
    QByteArray &record = m_settings[0];
    if (quint8(record[stage_now]) == number || number > 4)
        return;
    on_dpi_change(get_dpi(0, number), get_current_dpi(0));
    follow_user([this, number] { m_settings[0][first_stage] = m_settings[0][stage_now] = char(number); });
    m_worker.run([record](device_link &device) { device.follow("record", record); });
    send_to_gui(MSC_GET_MAIN_SETTING, write_all(m_settings));
}

int nuvo_se_mouse_c::get_dpi(int profile, int number)
{
    return profile || number < 0 || number > 4 ? dpi_when_unknown : m_model.dpi.get(m_settings[0], number);
}

int nuvo_se_mouse_c::get_current_dpi(int profile)
{
    return get_dpi(profile, quint8(m_settings[0][first_stage]));
}
