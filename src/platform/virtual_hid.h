#pragma once

#include <QByteArray>
#include <QString>

#include <functional>
#include <memory>

class QSocketNotifier;

struct virtual_hid_identity {
    QString name;
    QString serial_number;
    quint16 vendor_id = 0;
    quint16 product_id = 0;
    quint16 version = 0;
    QString hardware_id = {}; // the system shows it as the place of the device
};

// What other programs ask of the device. Reports begin with their id. A missing answer refuses the request.
struct virtual_hid_requests {
    std::function<void(const QByteArray &report)> output = {};
    std::function<bool(const QByteArray &report)> set_feature = {};
    std::function<QByteArray(quint8 id)> get_feature = {}; // empty: refused
};

// A HID device made of software. The system and every program take it for a real one as long as it lives.
class virtual_hid
{
public:
    // Null, with errno set, when the user may not create devices. Requests are answered on the calling
    // thread.
    static std::unique_ptr<virtual_hid> create(const virtual_hid_identity &identity,
        const QByteArray &report_descriptor, const virtual_hid_requests &requests);
    ~virtual_hid();

    bool send(const QByteArray &report); // an input report

private:
    virtual_hid(int file, const virtual_hid_requests &requests);
    void serve();

    const int m_file;
    const virtual_hid_requests m_requests;
    std::unique_ptr<QSocketNotifier> m_notifier;
};
