// The wireless headsets. The boot loader takes HEX records after an erase, and starts only a signed
// application. The Qir applications write their other chips themselves: external flash, second controller,
// and a Bluetooth chip behind a buffer that empties only while it is asked.

#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "simulated/firmware/loaders.h"

namespace
{
using namespace product;
using namespace wire;

const QByteArray unlock = hex("03 00 56 58 2D 42 4F 4F 54 2D 9C 63 A5 5A 0F F0 81");
constexpr qint64 application_address = 0x1D000000;

class pic32_loader final : public boot_loader
{
public:
    using boot_loader::boot_loader;

private:
    std::optional<bool> take(report_kind kind, const QByteArray &report) override
    {
        if (kind != report_kind::output || report.size() != 65 || report[0] != 0)
            return std::nullopt;
        const QByteArray command = report.mid(1);
        if (is_active())
            return take_in_loader(command);
        if (is_just(command, unlock)) {
            restart(true);
            return true;
        }
        const int type = m_device.model().type;
        return is_like(type, {ixu_air_headset, ixu_air_dongle}) ? std::nullopt : take_in_qir(command);
    }

    bool take_in_loader(const QByteArray &command)
    {
        if (command[1] == 3)
            return tell(command,
                byte(command, 0) == byte(command, 2) + 7
                    && write_record("FW", command.mid(2), application_address));
        if (!is_just(command, hex("02") + command[1]))
            return false;
        if (command[1] == 2)
            erase_application();
        if (command[1] == 5) {
            restart(false);
            return true;
        }
        return tell(command, command[1] != 6 || (m_has_ended && install()));
    }

    // Count, address, type, data, checksum.
    bool write_record(const QByteArray &chip, const QByteArray &bytes, qint64 origin)
    {
        const QByteArray record = bytes.left(byte(bytes, 0) + 5);
        const int type = byte(record, 3);
        m_has_ended = type == 1;
        if (type == 4)
            m_upper_address = high_first(record, 4, 2) << 16;
        return sum(record) % 256 == 0
            && (type != 0
                || write_checked(chip, m_upper_address + high_first(record, 1, 2) - origin,
                    record.mid(4, byte(record, 0))));
    }

    std::optional<bool> take_in_qir(const QByteArray &command)
    {
        if (is_just(command, hex("0B 11")))
            return reply(hex("0B 11") + QByteArray::number(m_device.firmware_version()));
        if (is_just(command, hex("26"))) {
            restart(false);
            return true;
        }
        if (command.mid(1, 2)
            != hex(m_is_max && is_like(m_device.model().type, {qir_max_air_dock}) ? "04 06" : "03 01"))
            return std::nullopt;
        switch (byte(command, 0)) {
        case 0x92: // power up
            return true;
        case 0x94:
            m_chips["EXTFLASH"].erase();
            return tell(command, true);
        case 0x95:
            return reply(
                hex(write_checked("EXTFLASH", high_first(command, 4, 4), command.mid(9, byte(command, 8)))
                        ? "95"
                        : "FF"));
        case 0xE8:
            m_chips["ATTINY"].erase();
            return tell(command, true);
        case 0xDF:
            return write_record("ATTINY", command.mid(3), 0) && tell(command, true);
        case 0xEA:
            return m_is_max && !is_like(m_device.model().type, {qir_max_air_dock}) && take_bluetooth(command);
        }
        return std::nullopt;
    }

    bool take_bluetooth(const QByteArray &command)
    {
        const int code = byte(command, 3);
        const QByteArray chip = QByteArrayList{"BT_VPR", "BT_MD", "BT_APP"}.value(code - 2);
        if (!chip.isEmpty()) {
            if (std::exchange(m_bluetooth_chip, chip) != chip) {
                if (m_fill)
                    return false; // the image before is not through yet
                m_chips[chip].erase();
            }
            const int size = byte(command, 4);
            m_fill += size;
            if (size > 59 || m_fill > (code == 2 ? 128 : 250)
                || !write_checked(chip, m_chips[chip].size(), command.mid(5, size)))
                return false;
        }
        if (code == 5)
            m_fill = qMax(0, m_fill - 45);
        if (code == 9)
            m_is_selected = command[4] == 1 && (command[5] == 1 || command[5] == 2);
        return reply(command.left(4) + char(code == 10 ? m_is_selected : m_fill));
    }

    bool tell(const QByteArray &command, bool is_done)
    {
        return reply(command.left(2) + hex(is_done ? "00 00 00" : "00 00 01"));
    }

    void on_power() override
    {
        m_upper_address = m_fill = 0;
        m_has_ended = m_is_selected = false;
        m_bluetooth_chip.clear();
    }

    const bool m_is_max = !is_like(m_device.model().type, {qir_pro_air, qir_pro_air_dongle});
    qint64 m_upper_address = 0;
    bool m_has_ended = false; // the last record was the end of a file
    QByteArray m_bluetooth_chip;
    int m_fill = 0;
    bool m_is_selected = false;
};
} // namespace

std::unique_ptr<boot_loader> make_pic32_loader(simulated_device &device)
{
    return std::make_unique<pic32_loader>(device);
}
