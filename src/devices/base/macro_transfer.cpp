#include "devices/base/macro_transfer.h"

#include "contracts/monitor_device.h"
#include "foundation/bytes.h"
#include "persistence/record.h"

#include <algorithm>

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
    const char request[] = {4, char(profile | part << 4), char(key)};
    QByteArray read(half, 0);
    read[0] = char(report);
    read[1] = char(part);
    const bool is_read =
        select_device_macro(device, QByteArray(request, sizeof request)) && device.get_feature(read);
    return is_read ? read.mid(2) : QByteArray();
}
} // namespace

bool select_device_macro(device_link &device, const QByteArray &request)
{
    const quint8 result = device.set_feature(request);
    return result != report_failed && result != report_busy;
}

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
    if (!select_device_macro(device, QByteArray(select, sizeof select)))
        return false;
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
    macro.button = quint8(key + 1); // the mouse may have another number for it
    assume_device_macro(device, report, macro);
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

// A macro is asked for by its button, counted from 0. In the macro itself some mice count from 1 and others
// from 0. Which it is shows when the first one is read back.
bool write_device_macro(
    device_link &device, quint8 report, const mouse_macro_info_t &macro, int time_to_store)
{
    const QByteArray numbering = "number of the first button";
    const int button = macro.button - 1;
    const auto write = [&](int first_button) {
        mouse_macro_info_t numbered = macro;
        numbered.button = quint8(button + first_button);
        const bool is_done = device.set_feature(sealed(numbered, report)) == report_done;
        return device.pause(time_to_store) && is_done;
    };
    return device.bring(place(report, macro.profile, macro.button), sealed(macro, report), [&] {
        for (const int first : {0, 1})
            if (device.holds(numbering, QByteArray::number(first)))
                return write(first);
        for (const int first : {1, 0}) {
            // What fails once was lost on the way. What fails twice may be a number that the mouse does not
            // have: if it counts from 0, that behind its last button.
            const bool is_done = write(first) || write(first);
            mouse_macro_info_t read;
            if (!read_device_macro(device, report, macro.profile, button, read)
                && !read_device_macro(device, report, macro.profile, button, read))
                return is_done; // it answers nothing at all, or has left
            if (!is_done)
                continue;
            const bool is_here = memcmp(read.units, macro.units, sizeof macro.units) == 0;
            if (!is_here || std::ranges::any_of(macro.units, std::identity())) // an empty one may be older
                device.assume(numbering, QByteArray::number(is_here ? first : 1 - first));
            if (is_here)
                return true;
            const int neighbour = first ? macro.button + 1 : macro.button - 1;
            device.assume(place(report, macro.profile, neighbour), {}); // it has got the macro
        }
        return false;
    });
}

void assume_device_macro(device_link &device, quint8 report, const mouse_macro_info_t &macro)
{
    device.assume(place(report, macro.profile, macro.button), sealed(macro, report));
}
