#pragma once

#include "simulated/hid_node.h"
#include "simulated/report_typist.h"

#include <QVector>

#include <condition_variable>
#include <linux/uhid.h>

// The kernel's /dev/uhid: a program that makes a HID device there gets one in the simulated system, with a
// node that other programs open. Input that the device sends is typed on the display, and kept here.
class simulated_uhid
{
public:
    simulated_uhid();
    ~simulated_uhid();

    QVector<QByteArray> reports() const; // of all devices, in the order of sending

private:
    struct device {
        node_server server;
        usb_ids ids;
        QByteArray descriptor;
        QStringList places;
        report_typist typist;
        std::optional<uhid_event> reply; // to the request that waits
    };

    node_reply serve(const node_request &request, const QByteArray &data);
    void create(int reader, const uhid_create2_req &wanted);
    void destroy(int reader);
    node_reply transfer(int reader, const node_request &request, const QByteArray &data);
    std::optional<uhid_event> ask(int reader, uhid_event event);

    node_server m_server;
    mutable std::mutex m_mutex; // for what follows
    std::condition_variable m_replied;
    std::map<int, std::shared_ptr<device>> m_devices; // by the open file that made them
    QVector<QByteArray> m_reports;
};

// The kernel's /dev/uinput. It takes every device and keeps what it does.
class simulated_uinput
{
public:
    struct event {
        int type;
        int code;
        int value;
        bool operator==(const event &) const = default;
    };

    simulated_uinput();

    QVector<event> events() const; // without the marks between groups
    int device_count() const;
    void vibrate(quint16 strong, quint16 weak); // as a game does

private:
    node_reply serve(const node_request &request, const QByteArray &data);

    node_server m_server;
    mutable std::mutex m_mutex; // for what follows
    QVector<event> m_events;
    int m_devices = 0;
    quint16 m_strong = 0;
    quint16 m_weak = 0;
};
