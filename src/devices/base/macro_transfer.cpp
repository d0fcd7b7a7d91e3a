#include "devices/base/macro_transfer.h"

#include "contracts/monitor_device.h"
#include "foundation/bytes.h"
#include "persistence/record.h"

namespace
{
constexpr int half = 1026; // a report of macro_data_t: id, 1 or 2, and 1024 bytes from the profile on
constexpr int carried = half - 2;

QByteArray place(quint8 report, int profile, int key)
{
    const char name[] = {'m', char(report), char(profile), char(key)};
    return QByteArray(name, sizeof name);
}

// What tells one macro from another. Some devices want a sum behind it.
QByteArray content_of(const macro_data_t &macro)
{
    return raw_bytes(macro).left(offsetof(macro_data_t, reserved));
}

QByteArray read_half(device_link &device, quint8 report, int part, int profile, int key)
{
    const char select[] = {4, char(profile | part << 4), char(key)};
    device.set_feature(QByteArray(select, sizeof select));
    QByteArray read(half, 0);
    read[0] = char(report);
    read[1] = char(part);
    return device.get_feature(read) ? read.mid(2) : QByteArray();
}
} // namespace

bool read_device_macro(device_link &device, quint8 report, int profile, int key, macro_data_t &macro)
{
    const QByteArray first = read_half(device, report, 1, profile, key);
    const QByteArray second = read_half(device, report, 2, profile, key);
    if (first.isEmpty() || second.isEmpty())
        return false;
    constexpr int head = offsetof(macro_data_t, profile);
    memcpy(reinterpret_cast<char *>(&macro) + head, (first + second).constData(), sizeof macro - head);
    device.assume(place(report, profile, key), content_of(macro));
    return true;
}

bool write_device_macro(device_link &device, quint8 report, const macro_data_t &macro)
{
    return device.bring(place(report, macro.profile, macro.key_index), content_of(macro), [&] {
        const QByteArray body =
            raw_bytes(macro).mid(offsetof(macro_data_t, profile)).leftJustified(2 * carried, 0);
        const QByteArray first = QByteArray(1, char(report)) + char(1) + body.left(carried);
        const QByteArray second = QByteArray(1, char(report)) + char(2) + body.mid(carried);
        return device.set_feature(first) == report_done && device.set_feature(second) == report_done;
    });
}

void assume_device_macro(device_link &device, quint8 report, const macro_data_t &macro)
{
    device.assume(place(report, macro.profile, macro.key_index), content_of(macro));
}

bool read_device_macro(device_link &device, quint8 report, int profile, int key, mouse_macro_info_t &macro)
{
    const char select[] = {4, char(profile), char(key), 0};
    device.set_feature(QByteArray(select, sizeof select));
    device.pause(10);
    mouse_macro_info_t request;
    request.report_id = report;
    request.profile = quint8(profile);
    request.button = quint8(key);
    store_block_sum(&request, offsetof(mouse_macro_info_t, sum));
    QByteArray read = raw_bytes(request);
    if (!device.get_feature(read))
        return false;
    device.pause(10);
    memcpy(&macro, read.constData(), sizeof macro);
    assume_device_macro(device, report, macro); // the mouse has its own number for the button
    return true;
}

namespace
{
QByteArray sealed(mouse_macro_info_t macro, quint8 report)
{
    macro.report_id = report;
    store_block_sum(&macro, offsetof(mouse_macro_info_t, sum));
    return raw_bytes(macro);
}
} // namespace

bool write_device_macro(
    device_link &device, quint8 report, const mouse_macro_info_t &macro, int time_to_store)
{
    const QByteArray content = sealed(macro, report);
    return device.bring(place(report, macro.profile, macro.button), content, [&] {
        const bool is_done = device.set_feature(content) == report_done;
        device.pause(time_to_store);
        return is_done;
    });
}

void assume_device_macro(device_link &device, quint8 report, const mouse_macro_info_t &macro)
{
    device.assume(place(report, macro.profile, macro.button), sealed(macro, report));
}
