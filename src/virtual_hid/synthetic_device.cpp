#include "virtual_hid/synthetic_device.h"

#include "foundation/product_types.h"

namespace
{
enum report_id : char { capacity_report = 1, configuration_report = 2, control_report = 0x40 };
constexpr char capacity = 20;
} // namespace

virtual_hid_identity synthetic_device::identity()
{
    return {"Virtual HID Device", "QV1000001", maker_vendor_id, 6, 1, "Brisvane\\synthhid"};
}

QByteArray synthetic_device::report_descriptor()
{
    return QByteArray::fromHex(
        // Configuration: feature 2 [mode, identifier]
        "09 0E A1 01 85 02 09 23 A1 02 09 52 09 53 15 00 25 0A 75 08 95 02 B1 02 C0 C0 "
        // Absolute mouse: input 3 [buttons, x, x, y, y, wheel]
        "05 01 09 02 A1 01 85 03 09 01 A1 00 05 09 19 01 29 05 15 00 25 01 75 01 95 05 81 02 95 03 81 03 "
        "05 01 26 FF 7F 75 10 95 01 55 0F 65 11 35 00 45 00 09 30 81 02 09 31 81 02 05 01 09 38 15 81 25 "
        "7F 75 08 95 01 81 06 C0 C0 "
        // Relative mouse: input 4 [buttons, x, y, wheel]
        "05 01 09 02 A1 01 85 04 09 01 A1 00 05 09 19 01 29 05 15 00 25 01 75 01 95 05 81 02 95 03 81 03 "
        "05 01 09 30 09 31 15 81 25 7F 75 08 95 02 81 06 05 01 09 38 15 81 25 7F 75 08 95 01 81 06 C0 C0 "
        // Keyboard: input 7 [modifiers, 0, six keys], output 7 [lights]
        "05 01 09 06 A1 01 85 07 05 07 19 E0 29 E7 15 00 25 01 75 01 95 08 81 02 95 01 75 08 81 03 95 05 "
        "75 01 05 08 19 01 29 05 91 02 95 01 75 03 91 03 95 06 75 08 15 00 25 65 05 07 19 00 29 65 81 00 "
        "C0 "
        // Control: input and output 0x40, 64 bytes each
        "06 00 FF 09 01 A1 01 85 40 15 00 26 FF 00 75 08 95 40 09 02 81 02 95 40 09 02 91 02 C0 "
        // Message: input 0x10 of 32 bytes, output 0x10 of 64
        "06 00 FF 09 02 A1 01 85 10 15 00 26 FF 00 75 08 95 20 09 02 81 02 95 40 09 02 91 02 C0 ");
}

std::optional<QByteArray> synthetic_device::unwrap(const QByteArray &output)
{
    if (output.size() < 2 || output[0] != control_report || quint8(output[1]) > output.size() - 2)
        return std::nullopt;
    return output.mid(2, quint8(output[1]));
}

bool synthetic_device::set_feature(const QByteArray &report)
{
    if (report.size() != 3 || report[0] != configuration_report)
        return false;
    m_mode = report[1];
    return true;
}

QByteArray synthetic_device::get_feature(quint8 id) const
{
    if (id == capacity_report)
        return QByteArray().append(capacity_report).append(capacity);
    if (id == configuration_report)
        return QByteArray().append(configuration_report).append(m_mode).append('\0');
    return {};
}
