#pragma once

#include "devices/base/device_worker.h"

class monitor_device_c;

// What the mice and keyboards that speak in numbered feature reports have in common.

// A record that the device keeps, as it should be. The block is one of the model's table.
struct device_record {
    const report_block &block;
    int profile;
    QByteArray bytes;
};
using device_record_list = std::vector<device_record>; // in the order of writing

void write_records(device_worker &worker, const device_record_list &records); // those that differ
void assume_records(device_worker &worker, const device_record_list &records); // the device has them already

// The user has changed the record on the device. One that is still on its way there would undo that.
void follow_record(device_worker &worker, const device_record &record);

// Report 5: the profile in use, and how many there are.
class profile_report
{
public:
    enum form { four_bytes, three_bytes }; // in the short one both share a byte
    explicit profile_report(monitor_device_c &device, form size = four_bytes)
        : m_device(device)
        , m_form(size)
    {
    }

    void read();
    void write(); // when it differs
    void follow_switch(bool from_device);

private:
    QByteArray bytes() const;

    monitor_device_c &m_device;
    const form m_form;
};

// Tells the device whether the suite looks after it, and switches it off and on for the configuration
// program:
//
//     <14 for mice, 21 for keyboards> 03 <1: the suite is there, 0x10: switched off>
class driver_status
{
public:
    driver_status(monitor_device_c &device, quint8 report);

    void activate(bool active);
    void set_second_byte(quint8 value); // some keyboards have a use for it; one that knows the suite is told
    QVector<QByteArray> farewell_reports() const;

private:
    QByteArray report(quint8 status) const;
    void switch_device(bool is_on);

    monitor_device_c &m_device;
    const quint8 m_report;
    quint8 m_second_byte = 3;
    bool m_is_known = false; // the suite, to the device
};
