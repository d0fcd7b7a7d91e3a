// The Ostra and its stand: packets of 64 bytes with a command and a number that rises by 2. The answer holds
// the packet's sum and its number plus 1, and behind them the sum of all that was written.

#include "simulated/firmware/loaders.h"
#include "simulated/firmware/sensor_rom_loader.h"

namespace
{
using namespace wire;

class ostra_loader final : public sensor_rom_loader
{
public:
    using sensor_rom_loader::sensor_rom_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        if (kind != report_kind::output || report.size() != 65 || report[0] != 0)
            return take_rom_block(kind, report);
        return is_active() ? take_packet(report.mid(1)) : take_greeting(report.mid(1));
    }

    std::optional<bool> take_greeting(const QByteArray &packet)
    {
        if (packet.mid(1) != QByteArray(63, char(0xCC)))
            return std::nullopt;
        if (byte(packet, 0) == 0xD4 && m_is_greeted)
            restart(true);
        m_is_greeted = byte(packet, 0) == 0xB0;
        return !m_is_greeted || reply(hex("C2"));
    }

    // A packet out of turn gets no answer.
    bool take_packet(const QByteArray &packet)
    {
        const qint64 command = low_first(packet, 0, 4);
        if (command == 0xA4 && is_just(packet, hex("A4 00 00 00 01 00 00 00 01")))
            m_number = 1;
        const std::optional<QByteArray> data =
            low_first(packet, 4, 4) == m_number ? obey(command, packet) : std::nullopt;
        if (!data)
            return true;
        m_number += 2;
        return reply(number(sum(packet), 4) + number(m_number - 1, 4) + *data);
    }

    std::optional<QByteArray> obey(qint64 command, const QByteArray &packet)
    {
        if (command == 0xA4)
            return QByteArray();
        if (command == 0xA6)
            return hex("20") + char(m_has_application ? m_device.firmware_version() : 0);
        if (command == 0xAB)
            restart(false);
        if (command == 0xA0 && packet.mid(8, 8) == hex("00 00 00 00 00 88 00 00"))
            erase_application();
        else if (command != 0)
            return std::nullopt;
        const int written = m_chips["FW"].size();
        if (written >= 0x8800 || !write("FW", written, packet.mid(command ? 16 : 8)))
            return std::nullopt;
        if (!m_has_application)
            install(); // with the last packet
        return number(sum(m_chips["FW"].content()), 2);
    }

    void on_power() override
    {
        m_number = -1;
        m_is_greeted = false;
    }

    qint64 m_number = -1;
    bool m_is_greeted = false;
};
} // namespace

std::unique_ptr<boot_loader> make_ostra_loader(simulated_device &device)
{
    return std::make_unique<ostra_loader>(device);
}
