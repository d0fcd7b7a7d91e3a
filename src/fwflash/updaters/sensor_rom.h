#pragma once

#include "fwflash/updaters/updater.h"

// The program of a mouse's optical sensor, which the new firmware is given after an update: feature report 13
// with a block number from 1 and 1024 bytes, then one with the number 0xFF.
class sensor_rom
{
public:
    sensor_rom(int type, int size); // reads srom.dat: bytes in hexadecimal, blanks between them

    int report_count() const { return m_bytes.size() / block_size + 2; }
    void write_srom(update_progress &progress) const;

private:
    static constexpr int block_size = 1024;

    int m_type;
    QByteArray m_bytes;
};
