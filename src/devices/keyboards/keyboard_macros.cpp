#include "devices/keyboards/keyboard_macros.h"

#include "contracts/monitor_device.h"
#include "devices/base/macro_transfer.h"
#include "foundation/bytes.h"
#include "persistence/record.h"

namespace
{
constexpr quint8 macro_report = 14;

QByteArray whole_report(macro_data_t macro)
{
    store_block_sum(&macro, offsetof(macro_data_t, reserved));
    return raw_bytes(macro);
}

QByteArray place_of(const macro_data_t &macro)
{
    const char place[] = {'M', char(macro.profile), char(macro.key_index)};
    return QByteArray(place, sizeof place);
}
} // namespace

bool read_keyboard_macro(device_link &device, bool halved, macro_data_t &macro)
{
    const quint8 profile = macro.profile;
    const quint8 key = macro.key_index;
    if (halved) {
        if (!read_device_macro(device, macro_report, profile, key, macro))
            return false;
    } else {
        const char select[] = {4, char(profile), char(key)};
        QByteArray report = QByteArray(1, char(macro_report)).leftJustified(sizeof macro, 0);
        if (!select_device_macro(device, QByteArray(select, sizeof select)) || !device.get_feature(report))
            return false;
        memcpy(&macro, report.constData(), sizeof macro);
    }
    macro.profile = profile;
    macro.key_index = key;
    assume_keyboard_macro(device, halved, macro);
    return true;
}

void write_keyboard_macro(device_link &device, bool halved, const macro_data_t &macro)
{
    if (halved) {
        write_device_macro(device, macro_report, macro);
        return;
    }
    const QByteArray report = whole_report(macro);
    device.bring(place_of(macro), report, [&] { return device.set_feature(report) == report_done; });
}

void assume_keyboard_macro(device_link &device, bool halved, const macro_data_t &macro)
{
    if (halved)
        assume_device_macro(device, macro_report, macro);
    else
        device.assume(place_of(macro), whole_report(macro));
}
