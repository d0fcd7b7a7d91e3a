#pragma once

#include "simulated/firmware/boot_loader.h"

// A boot loader whose application takes the sensor's program afterwards: feature report 13 with blocks
// numbered from 1, then one numbered 0xFF. Report 4 tells 1 for a block that was taken, 2 for one that was
// not.
class sensor_rom_loader : public boot_loader
{
public:
    using boot_loader::boot_loader;

protected:
    std::optional<bool> take_rom_block(report_kind kind, const QByteArray &report)
    {
        if (is_active() || kind != report_kind::feature || report.size() != 1026 || report[0] != 0x0D)
            return std::nullopt;
        const int number = wire::byte(report, 1);
        if (number == 1)
            m_chips["srom"].erase();
        const bool is_taken = number == 0xFF
            || ((number - 1) * 1024 == m_chips["srom"].size()
                && write_checked("srom", (number - 1) * 1024, report.mid(2)));
        return answer(wire::hex(is_taken ? "04 01" : "04 02"));
    }
};
