#pragma once

#include "hid/cmedia_flash_tool.h"

// The serial flash behind the audio chip of two headsets, reached through the chip's registers.
class chip_flash
{
public:
    explicit chip_flash(cmedia_flash_tool_c &chip)
        : m_chip(chip)
    {
    }

    std::optional<QByteArray> read(quint32 address, int size);

private:
    bool write_byte(quint16 address, quint8 value) { return m_chip.write_register(address, &value, 1); }
    bool wait_ready();
    bool prepare_flash_access();
    bool run_flash_command(std::initializer_list<quint8> command);
    bool collect(QByteArray &bytes, int size);

    cmedia_flash_tool_c &m_chip;
};
