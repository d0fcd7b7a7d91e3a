#include "dormant/devices/chip_flash.h"

#include "platform/clock.h"

#include <algorithm>

namespace
{
enum flash_register : quint16 { buffer = 0x38, status = 0x3C, control = 0x3D, setup = 0x3E, count = 0x3F };
constexpr int most_polls = 10;
constexpr int access_gap = 10; // ms
} // namespace

// A chip that stays busy is tried all the same.
bool chip_flash::wait_ready()
{
    for (int polls = 0; polls < most_polls; ++polls) {
        quint8 state = 0;
        if (!m_chip.read_register(control, &state, 1))
            return false;
        if (!(state & 0x80))
            break;
        sleep_ms(access_gap);
    }
    return true;
}

bool chip_flash::prepare_flash_access()
{
    quint8 mode = 0;
    return wait_ready() && write_byte(0xB5, 0x1C) && write_byte(0xB7, 0) && write_byte(status, 0x40)
        && wait_ready() && m_chip.read_register(setup, &mode, 1) && wait_ready()
        && write_byte(setup, (mode & 0xCF) | 0x20);
}

bool chip_flash::run_flash_command(std::initializer_list<quint8> command)
{
    return wait_ready() && m_chip.write_register(buffer, command.begin(), int(command.size()))
        && write_byte(count, quint8(command.size())) && write_byte(control, 0xA0);
}

std::optional<QByteArray> chip_flash::read(quint32 address, int size)
{
    enum : quint8 { write_status = 1, read_bytes = 3, write_disable = 4, write_enable = 6 };
    if (!prepare_flash_access() || !run_flash_command({write_enable})
        || !run_flash_command({write_status, 0}))
        return {};
    sleep_ms(15);
    if (!run_flash_command({write_disable}) || !wait_ready())
        return {};

    QByteArray bytes;
    while (bytes.size() < size) {
        const quint32 at = address + quint32(bytes.size());
        const quint8 command[] = {read_bytes, quint8(at >> 16), quint8(at >> 8), quint8(at)};
        const int block = std::min(size - bytes.size(), 255);
        if (!m_chip.write_register(buffer, command, 4) || !write_byte(count, quint8(block))
            || !write_byte(control, 0x80))
            return {};
        sleep_ms(1);
        if (!collect(bytes, block))
            return {};
    }
    return bytes;
}

// The buffer holds four bytes at a time.
bool chip_flash::collect(QByteArray &bytes, int size)
{
    for (int misses = 0; size > 0;) {
        quint8 state = 0, piece[4];
        if (!m_chip.read_register(status, &state, 1) || !(state & 2)) {
            sleep_ms(access_gap);
            if (++misses == most_polls)
                return false;
            continue;
        }
        const int taken = std::min(size, int(sizeof piece));
        if (!m_chip.read_register(buffer, piece, taken))
            return false;
        bytes.append(reinterpret_cast<const char *>(piece), taken);
        size -= taken;
    }
    return true;
}
