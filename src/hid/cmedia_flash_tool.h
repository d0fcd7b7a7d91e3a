#pragma once

#include "hid/hid.h"

#include <optional>

class QString;

// The USB audio chip of two headsets. While their firmware is written they show up under the chip maker's
// ids, and only a register tells which of them it is. Registers are read and written through reports of 16
// bytes:
//
//     write    01 <address, high byte first> <size> <data>
//     read     01 00 FE <size> <address>, and the answer holds the data from byte 6 on
//
// All of this blocks.
class cmedia_flash_tool_c
{
public:
    cmedia_flash_tool_c() = default;
    ~cmedia_flash_tool_c();
    Q_DISABLE_COPY(cmedia_flash_tool_c)

    bool open_device(const QString &path);
    bool write_register(quint16 address, const quint8 *data, int size); // at most 12 bytes
    bool read_register(quint16 address, quint8 *data, int size); // at most 10

    // True: Ixu USB; false: Tobu Orva; nothing: the chip does not answer.
    std::optional<bool> read_model_bit();

private:
    bool write_byte(quint16 address, quint8 value) { return write_register(address, &value, 1); }

    hid_device *m_device = nullptr;
};
