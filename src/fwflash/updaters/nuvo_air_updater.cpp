// The Nuvo Air and its receiver take their image while their firmware runs, in feature report 3:
//
//     03 <sum of what follows> 65 3A <sequence> 00 <packet type> <packet counter> <length> <data>
//
// Commands are answered, data packets are not: the device confirms the sum of all of them every few packets.
// It keeps finished blocks, and names the one to go on with.

#include "fwflash/updaters/updaters.h"

namespace
{
constexpr int report_id = 3;
constexpr int update_command = 0x65;
constexpr int longest_data = 55;
constexpr int attempts = 5;

enum packet_type {
    install = 0x18,
    reset = 0x22,
    tell_version = 0x23,
    create_block = 0x25,
    announce = 0x27,
    image_data = 0x40,
    check_sum = 0x41,
    tell_plan = 0x42
};

// How the device wants the image.
struct transfer_plan {
    qint64 start = 0;
    qint64 block_size = 0;
    int packet_size = 0;
    int packets_per_check = 0;
};

class ota_link
{
public:
    ota_link(int type, const update_progress &progress)
        : m_device(open_control_handle(maker_vendor_id, global_func_c::get_pid(type)))
        , m_progress(progress)
    {
    }

    std::optional<transfer_plan> begin(int image_size)
    {
        m_counter = 1;
        if (!ask(announce, little_endian(image_size, 4) + '\0'))
            return std::nullopt;
        m_progress.pause(5);
        const QByteArray reply = query(tell_plan).value_or(QByteArray());
        const qint64 block_size = number_at(reply, 9, 4);
        const transfer_plan plan = {number_at(reply, 5, 2) * block_size, block_size,
            int(number_at(reply, 13, 2)), int(number_at(reply, 15, 2))};
        return plan.packets_per_check ? std::optional(plan) : std::nullopt;
    }

    // A mouse that is switched on tells no proper version. Nothing when it tells none at all.
    std::optional<bool> has_valid_version()
    {
        const std::optional<QByteArray> reply = query(tell_version);
        if (!reply)
            return std::nullopt;
        const QByteArray text = padded(*reply, 9).mid(4, 5);
        return text == QByteArray(5, 0) || QRegularExpression("^\\d\\.\\d\\.\\d$").match(text).hasMatch();
    }

    bool obeys(packet_type command, const QByteArray &arguments)
    {
        const std::optional<QByteArray> answer = ask(command, arguments);
        return answer && answer->startsWith('\0');
    }

    bool send_data(const QByteArray &data)
    {
        for (int tries = 0; tries <= attempts; ++tries)
            if (m_device.send_feature(report(0, image_data, data)))
                return true;
        return false;
    }

private:
    // A query that the device declines has an empty reply.
    std::optional<QByteArray> query(packet_type command)
    {
        const std::optional<QByteArray> answer = ask(command, to_bytes({0}));
        return answer ? std::optional(answer->startsWith('\0') ? answer->mid(1) : QByteArray())
                      : std::nullopt;
    }

    // The command's status and reply.
    std::optional<QByteArray> ask(packet_type command, const QByteArray &arguments)
    {
        for (int tries = 0; tries < attempts; ++tries) {
            if (!m_device.send_feature(report(m_sequence, command, char(command) + arguments)))
                continue;
            m_progress.pause(10);
            const QByteArray answer = m_device.get_feature(report_id, 64);
            if (answer.mid(1, 2) != to_bytes({update_command, 0}) || number_at(answer, 4) != m_sequence)
                continue;
            ++m_sequence;
            const QByteArray data = padded(answer.mid(5, int(number_at(answer, 3))), 1);
            m_counter += data.startsWith('\0');
            return data;
        }
        return std::nullopt;
    }

    QByteArray report(int sequence, packet_type type, const QByteArray &data) const
    {
        const QByteArray content =
            padded(to_bytes({update_command, 58, sequence, 0, type, m_counter, data.size()}) + data, 62);
        return to_bytes({report_id, quint8(sum_of(content))}) + content;
    }

    hid_port m_device;
    const update_progress &m_progress;
    quint8 m_sequence = 0;
    quint8 m_counter = 0;
};

QByteArray with_trailer(const QByteArray &image)
{
    const QByteArray trailer = QByteArray::fromHex("55 AA 55 AA 55 AA 55 AA");
    return image.endsWith(trailer) ? image : image + padded(to_bytes({0, '.', 0, '.'}), 24) + trailer;
}

class nuvo_air_ota_updater_c final : public updater
{
public:
    nuvo_air_ota_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_image(with_trailer(read_image(m_files.main_image(), "[nuvo]file open failed")))
    {
        qDebug("[nuvo]getFWContent length: %d, checksum: %x", m_image.size(), sum_of(m_image));
    }

    void firmware_update(const update_target &) override
    {
        ota_link device(m_type, m_progress);
        const std::optional<transfer_plan> plan = device.begin(m_image.size());
        require(plan && is_possible(*plan), "[nuvo]OTAInitial failed");
        pause(1);
        require(device.has_valid_version().value_or(true), "[nuvo] Firmware Version Check failed");
        pause(1);

        const int packets = m_image.size() / plan->packet_size;
        m_progress.start(packets + 40);
        m_sum = 0;
        for (m_offset = int(plan->start); m_offset < m_image.size();) {
            write_block(device, *plan);
            m_progress.set(m_offset / plan->packet_size);
        }
        qDebug("[nuvo] fw content transfer finished");
        pause(1);
        require(device.obeys(install, image_record()), "[nuvo]OTAFWUpgrade failed");
        pause(1);
        m_progress.set(packets + 20);
        device.obeys(reset, to_bytes({0})); // it may be gone before it answers
        m_progress.set(packets + 40);
    }

private:
    bool is_possible(const transfer_plan &plan) const
    {
        return plan.packet_size > 0 && plan.packet_size <= longest_data && plan.block_size > 0
            && plan.start < m_image.size();
    }

    void write_block(ota_link &device, const transfer_plan &plan)
    {
        require(device.obeys(
                    create_block, little_endian(m_offset, 4) + little_endian(quint32(plan.block_size), 4)),
            QString("[nuvo]OTACreateObj failed with index: %1").arg(m_offset));
        const int end = int(qMin<qint64>(m_offset + plan.block_size, m_image.size()));
        const auto failure = [this] {
            return QString("[nuvo]OTAFWWrite failed with index: %1").arg(m_offset);
        };
        for (int sent = 1; m_offset < end; ++sent) {
            const QByteArray data = m_image.mid(m_offset, qMin(plan.packet_size, end - m_offset));
            require(device.send_data(data), failure());
            m_sum += sum_of(data);
            m_offset += data.size();
            if ((m_offset == end || sent % plan.packets_per_check == 0)
                && !device.obeys(check_sum, little_endian(m_sum, 2))) {
                qDebug("[nuvo]OTACheckCrc failed with crc: %x", m_sum);
                throw firmware_failure{failure()};
            }
            if (m_offset < end)
                pause(1);
        }
    }

    QByteArray image_record() const
    {
        const int version = m_files.version();
        return little_endian(m_image.size(), 4) + little_endian(sum_of(m_image), 2)
            + to_bytes({'0' + version / 100, '.', '0' + version / 10 % 10, '.', '0' + version % 10});
    }

    const QByteArray m_image;
    int m_offset = 0;
    quint32 m_sum = 0; // of what this run has sent
};
} // namespace

std::unique_ptr<updater> make_nuvo_air_updater(int type, const update_context &context)
{
    return std::make_unique<nuvo_air_ota_updater_c>(type, context);
}

bool check_ota_ready(int type, const update_context &context)
{
    const update_progress progress(context);
    ota_link mouse(type, progress);
    if (!mouse.begin(0)) {
        qDebug("[nuvo]OTAInitial failed");
        return false;
    }
    progress.pause(1);
    const std::optional<bool> is_valid = mouse.has_valid_version();
    if (is_valid != true)
        qDebug(is_valid ? "[nuvo] Firmware Version Check failed" : "[nuvo]OTAGetFWInfo failed");
    return is_valid == true;
}
