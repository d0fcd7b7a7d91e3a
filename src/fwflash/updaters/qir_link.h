#pragma once

#include "fwflash/updaters/pic32_reports.h"
#include "fwflash/updaters/updater.h"

// A Qir headset, dongle or dock, in its application or in its boot loader.
class qir_link
{
public:
    bool open(usb_address address)
    {
        m_device = open_control_handle(address.vendor, address.product);
        return bool(m_device);
    }
    void close() { m_device = {}; }

    bool write(const QByteArray &report) { return m_device.write(report); }
    QByteArray read_once() { return m_device.read(1000); }

    QByteArray read_report_retry() // empty when the device stays silent
    {
        for (int tries = 0; tries < 100; ++tries)
            if (const QByteArray answer = read_once(); !answer.isEmpty())
                return answer;
        write_log("HID read file command failed.");
        return {};
    }

private:
    hid_port m_device;
};
