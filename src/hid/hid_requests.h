#pragma once

#include "hid/hid.h"

#include <QtGlobal>

#include <functional>
#include <stop_token>

// How the suite opens its products and exchanges reports with them. All of this blocks: it belongs on the
// device's worker, not on the main thread.

// Opens an interface by usage, usage page and interface number (-1: any). Null when it stays closed through
// all tries, which are 200 ms apart, or until asked to stop.
hid_device *open_handle(quint16 vendor_id, quint16 product_id, quint16 usage, quint16 usage_page,
    int interface_number, std::stop_token stop = {}, int tries = 20);

// The collections through which a product takes its settings and tells what happens on it. They may be one.
hid_device *open_control_handle(
    quint16 vendor_id, quint16 product_id, quint8 alternative = 0, std::stop_token stop = {});
hid_device *open_input_handle(quint16 vendor_id, quint16 product_id, std::stop_token stop = {});
void close_hid_handle(hid_device *device);

// For a report whose id stands in the first byte. A failure is logged; a null device is one.
bool send_feature_report_logged(hid_device *device, const void *report, int length);
bool get_feature_report_logged(hid_device *device, void *report, int length);
bool get_input_report_logged(hid_device *device, void *report, int length);

// Sends a setting, then asks for the result report every delay_ms until the device is no longer busy. Gives
// 1 when it is done, 2 when it failed, 3 when the device stayed busy; other values are the device's own.
int send_feature_and_poll_result(
    hid_device *device, const void *report, int length, quint8 result_report_id, int delay_ms);

// The same with limits of one's own. The wait before each question may end the exchange with false: the
// setting counts as failed then.
struct result_polling {
    int size = 3; // of the result report
    int polls = 30;
};
int send_setting(hid_device *device, const void *report, int length, quint8 result_report_id,
    const result_polling &polling, const std::function<bool()> &wait);

// Its second half: what becomes of a setting that was sent.
int poll_result(hid_device *device, quint8 sent_report_id, quint8 result_report_id,
    const result_polling &polling, const std::function<bool()> &wait);

int byte_sum(const void *data, int length);
