#pragma once

#include <QByteArray>
#include <QVector>

// A record that the device keeps and that travels as one feature report: its id, its length, the record's
// own bytes and as a rule their sum. Models describe their records once, in tables:
//
//     constexpr report_block settings = {.report = 6, .size = 35, .sum_at = 33, .selector = 0x80};
struct report_block {
    quint8 report = 0;
    int size = 0; // also stands behind the id: one byte, from 256 on two, low byte first
    int sum_at = 0; // where the 16-bit sum of all bytes before it stands, low byte first; 0: nowhere
    int selector = 0; // reading begins with {4, profile, selector}; 0: there is only one such record
    int profile_at = 0; // where the record names its profile; 0: nowhere
    bool high_byte_first = false; // of the length
    bool is_profile_carried = false; // the monitor leaves that byte as it came from the device or the page

    QByteArray empty(int profile = 0) const; // id, length, profile, and zeros
    QVector<QByteArray> empty_set(int profiles = 5) const;

    // The record as it is sent: head and sum set right, whatever stood there.
    QByteArray sealed(QByteArray record, int profile = 0) const;
    QByteArray as_sent(const QByteArray &record, int profile) const // by the monitor
    {
        return sealed(
            record, is_profile_carried && profile_at < record.size() ? record[profile_at] : profile);
    }
};

// How a device takes settings.
struct report_rules {
    int select_size = 3;
    int status_size = 3; // of report 4, which tells in byte 1 what became of a setting
    int status_delay = 150; // ms before each look at it
    int status_tries = 30; // while the device is busy
};
