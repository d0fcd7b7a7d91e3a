// The Nuvo Air and its receiver fill a second flash while they run: command 0x65 in feature report 3. They
// keep the finished blocks of an image of the same length, and their sum starts anew when they are asked for
// the plan.

#include "simulated/firmware/loaders.h"

namespace
{
using namespace wire;

constexpr int block_size = 1024, packet_size = 50, packets_per_check = 10;

class ota_loader final : public boot_loader
{
public:
    using boot_loader::boot_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        if (kind != report_kind::feature || report.size() != 64 || report[0] != 3 || report[2] != 0x65)
            return std::nullopt;
        const int type = byte(report, 6);
        const QByteArray data = report.mid(9, byte(report, 8));
        if (type == 0x27)
            m_counter = 1;
        if (sum(report.mid(2)) % 256 != byte(report, 1) || report[3] != 58 || byte(report, 7) != m_counter)
            return answer(hex("03 65 01"));
        if (type == 0x40)
            return take_data(data);
        const std::optional<QByteArray> reply = byte(data, 0) == type ? obey(type, data) : std::nullopt;
        m_counter += bool(reply);
        return answer(hex("03 65 00 38") + report[4] + (reply ? '\0' + *reply : hex("02")));
    }

    bool take_data(const QByteArray &data)
    {
        if (data.size() > packet_size || ++m_unchecked > packets_per_check || m_at + data.size() > m_block_end
            || !write("FW", m_at, data))
            return false;
        m_sum += sum(m_chips["FW"].read(m_at, data.size()));
        m_at += data.size();
        return true;
    }

    std::optional<QByteArray> obey(int command, const QByteArray &data)
    {
        const auto done_if = [](bool is_done) {
            return is_done ? std::optional(QByteArray()) : std::nullopt;
        };
        switch (command) {
        case 0x27:
            if (const qint64 length = low_first(data, 1, 4);
                length && std::exchange(m_length, length) != length)
                m_blocks = 0;
            return done_if(true);
        case 0x42:
            m_sum = 0;
            return hex("00 00 00 00 01") + number(m_blocks, 2) + number(0, 2) + number(block_size, 4)
                + number(packet_size, 2) + number(packets_per_check, 2);
        case 0x23:
            return hex("00 00 00 00")
                + (m_is_switched_on ? QByteArray(5, char(0xFF)) : dotted(m_device.firmware_version()));
        case 0x25:
            return done_if(low_first(data, 1, 4) == m_blocks * block_size
                && low_first(data, 5, 4) == block_size && open_block());
        case 0x41:
            return done_if(low_first(data, 1, 2) == m_sum % 0x10000 && confirm());
        case 0x18:
            m_blocks = 0;
            return done_if(low_first(data, 1, 4) == m_chips["FW"].size()
                && low_first(data, 5, 2) == sum(m_chips["FW"].content()) % 0x10000
                && m_chips["FW"].content().endsWith(hex("55AA55AA55AA55AA")) && install()
                && data.mid(7) == dotted(m_device.firmware_version()));
        case 0x22:
            restart_after_answer(false);
            return done_if(true);
        }
        return std::nullopt;
    }

    bool open_block()
    {
        m_at = m_blocks * block_size;
        m_block_end = qMin(m_at + block_size, m_length);
        m_unchecked = 0;
        m_chips["FW"].erase(m_at, m_at + block_size - 1);
        return true;
    }

    bool confirm()
    {
        m_unchecked = 0;
        m_blocks = m_at == m_length ? m_blocks : m_at / block_size;
        return true;
    }

    static QByteArray dotted(int version)
    {
        return QByteArray::number(version).insert(2, '.').insert(1, '.');
    }
    bool keeps_its_ids() const override { return true; }

    quint8 m_counter = 0;
    qint64 m_length = 0, m_blocks = 0, m_at = 0, m_block_end = 0, m_sum = 0;
    int m_unchecked = 0; // packets
};
} // namespace

std::unique_ptr<boot_loader> make_ota_loader(simulated_device &device)
{
    return std::make_unique<ota_loader>(device);
}
