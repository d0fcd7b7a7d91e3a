#pragma once

#include <QByteArray>
#include <QSet>
#include <QString>
#include <QVector>

#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>

// One top-level collection of a HID interface: what a handle is opened on.
struct hid_collection {
    QByteArray path; // for hid_handle::open; holds vid_, pid_, mi_ and col as text, too
    quint16 vendor_id = 0;
    quint16 product_id = 0;
    quint16 release_number = 0;
    quint16 usage_page = 0;
    quint16 usage = 0;
    int interface_number = -1; // -1 when the device has one interface only
    bool accessible = false; // the user may open it
    std::optional<QString> manufacturer;
    std::optional<QString> product;
    std::optional<QString> serial_number;
};

// Every collection, in a stable order. Ids 0, 0 ask for all, product 0 for all of the vendor.
QVector<hid_collection> hid_collections(quint16 vendor_id = 0, quint16 product_id = 0);

// An open collection. Each handle receives its own copy of every input report of its collection, and keeps
// the newest 64. A failure sets errno. One thread may read while others write or exchange feature reports.
class hid_handle
{
public:
    static std::unique_ptr<hid_handle> open(const QByteArray &path);
    ~hid_handle();

    // The first byte of a report is its id; 0 when the device numbers none, and then only in what is sent
    // and in feature reports, not in what read() gives.
    int write(const void *report, int size); // the size or -1
    int send_feature(const void *report, int size); // the size or -1
    bool get_feature(void *report, int size); // asks for the report whose id stands in the first byte
    int send_output(const void *report, int size); // as write(), through the control channel
    bool get_input(void *report, int size);

    // The size of the next input report, of which at most `size` bytes are copied; 0 when none came in time;
    // -1 when the device is gone. A negative time waits without limit.
    int read(void *report, int size, int milliseconds);

    // Readable when read() has something to tell, for poll() or a QSocketNotifier. It may be wrong once in a
    // while: read with time 0 until nothing is left, then wait again.
    int descriptor() const { return m_descriptor; }

private:
    hid_handle() = default;
    void make_room();
    void take_waiting();
    std::optional<QByteArray> take_report();
    bool fetch(unsigned long request, void *report, int size);

    int m_node = -1;
    int m_queued = -1; // readable while m_reports holds something
    int m_descriptor = -1; // readable when one of the two is
    bool m_numbered = false;
    bool m_id_kept = true; // an unnumbered report that was asked for begins with 0
    QSet<quint8> m_input_ids; // of this collection
    std::mutex m_mutex; // for what follows
    std::deque<QByteArray> m_reports;
    std::atomic<int> m_error = 0; // set when the device is gone
};
