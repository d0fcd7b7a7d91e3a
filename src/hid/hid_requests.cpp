#include "hid/hid_requests.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "platform/clock.h"

#include <cerrno>
#include <cstring>

namespace
{
constexpr int open_pause = 200;
enum { failed = 2, busy = 3 }; // what a device says to a setting

QString hex(quint8 byte)
{
    return QString::number(byte, 16);
}

bool fetched(hid_device *device, int (*get)(hid_device *, unsigned char *, int), const char *name,
    void *report, int length)
{
    auto *bytes = static_cast<quint8 *>(report);
    if (!device)
        return false;
    if (get(device, bytes, length))
        return true;
    const int error = errno;
    write_log(QString("%1 fail, buffer[0] = %2").arg(name, hex(bytes[0])));
    qDebug("%s: %s", name, strerror(error));
    return false;
}
} // namespace

hid_device *open_handle(quint16 vendor_id, quint16 product_id, quint16 usage, quint16 usage_page,
    int interface_number, std::stop_token stop, int tries)
{
    for (int failed = 0; failed < tries && !stop.stop_requested(); ++failed) {
        if (failed)
            wait_ms(open_pause);
        if (hid_device *device =
                hid_open(vendor_id, product_id, nullptr, usage_page, usage, interface_number))
            return device;
        write_log(QString("hid_device:open_handle, open hid fail, vid=%1 pid=%2 try_count=%3")
                      .arg(vendor_id, 0, 16)
                      .arg(product_id, 0, 16)
                      .arg(failed));
    }
    int type = global_func_c::get_product_type(product_id);
    if (!type)
        type = global_func_c::get_updating_product_type(product_id);
    write_log(QString("%1 pid = %2 vid = %3 open hid fail")
                  .arg(global_func_c::get_disp_name(type))
                  .arg(product_id, 0, 16)
                  .arg(vendor_id, 0, 16));
    return nullptr;
}

void close_hid_handle(hid_device *device)
{
    if (device)
        hid_close(device);
}

bool get_feature_report_logged(hid_device *device, void *report, int length)
{
    return fetched(device, hid_get_feature_report, "hid_get_feature_report", report, length);
}

bool get_input_report_logged(hid_device *device, void *report, int length)
{
    return fetched(device, hid_get_input_report, "hid_get_input_report", report, length);
}

bool send_feature_report_logged(hid_device *device, const void *report, int length)
{
    const auto *bytes = static_cast<const quint8 *>(report);
    if (!device)
        return false;
    if (hid_send_feature_report(device, bytes, length) >= 0)
        return true;
    QString line = "hid_send_feature_report fail";
    for (int i = 0; i < length; ++i)
        line += " " + hex(bytes[i]);
    write_log(line);
    return false;
}

int poll_result(hid_device *device, quint8 sent_report_id, quint8 result_report_id,
    const result_polling &polling, const std::function<bool()> &wait)
{
    for (int count = 1; count <= polling.polls; ++count) {
        quint8 result[4] = {result_report_id};
        if (!wait())
            return failed;
        const bool is_answered = get_feature_report_logged(device, result, polling.size);
        if (!is_answered && count == 1)
            return failed;
        const int status = is_answered ? result[1] : busy; // too busy to answer
        if (status == failed)
            write_log("setting_result.cSettingResult fail"
                + (polling.size == 3 ? QString(", buffer[0] = %1").arg(sent_report_id) : QString()));
        if (status != busy)
            return status;
        write_log(QString("setting_result.cSettingResult processing count %1").arg(count));
    }
    return busy;
}

int send_setting(hid_device *device, const void *report, int length, quint8 result_report_id,
    const result_polling &polling, const std::function<bool()> &wait)
{
    if (!send_feature_report_logged(device, report, length))
        return failed;
    return poll_result(device, *static_cast<const quint8 *>(report), result_report_id, polling, wait);
}

int send_feature_and_poll_result(
    hid_device *device, const void *report, int length, quint8 result_report_id, int delay_ms)
{
    return send_setting(
        device, report, length, result_report_id, {3, 30}, [delay_ms] { return sleep_ms(delay_ms) == 0; });
}

int byte_sum(const void *data, int length)
{
    const auto *bytes = static_cast<const quint8 *>(data);
    return std::accumulate(bytes, bytes + qMax(length, 0), 0);
}
