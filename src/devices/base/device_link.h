#pragma once

#include "foundation/firmware_guard.h"
#include "hid/hid.h"
#include "products/base/report_block.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <stop_token>
#include <vector>

// The open device, as the jobs of its worker see it. Everything here may take its time, but only while
// the device stays: once it leaves, waits end and reports fail at once, so that a job comes to its end.
//
// Reports carry their id in the first byte.
class device_link
{
public:
    virtual ~device_link() = default;

    // The interface for settings, and the one for events where the product has it. False when one stays
    // closed.
    bool open(quint16 vendor_id, quint16 product_id, bool with_input = true);
    bool is_open() const { return m_is_open; }
    hid_device *control() const { return m_control.get(); }
    hid_device *input() const { return m_input.get(); }
    hid_device *open_more(quint16 vendor_id, quint16 product_id, quint16 usage, quint16 usage_page,
        int interface_number, int tries = 20);

    virtual bool pause(int ms) = 0; // false when the device leaves
    bool is_leaving() const { return m_leaving.stop_requested(); }
    virtual void tell(std::function<void()> news) = 0; // runs it on the main thread, if the object is there

    // The handler gets every further input report of the interface on the main thread; with an id only those.
    using report_handler = std::function<void(const QByteArray &report)>;
    virtual void listen(hid_device *source, report_handler handler, int only_id = -1) = 0;

    // A setting and what the device says to it: a report_result, or another value of its own.
    void set_rules(const report_rules &rules) { m_rules = rules; }
    quint8 set_feature(const QByteArray &report) { return set_feature(report, m_rules); }
    quint8 set_feature(const QByteArray &report, const report_rules &rules);
    bool get_feature(QByteArray &report); // unchanged when it fails
    bool write(const QByteArray &report);

    // The two halves of set_feature. The first one is enough for reports that have no answer.
    bool send_feature(const QByteArray &report);
    quint8 read_status(const QByteArray &report) { return read_status(report, m_rules); }
    quint8 read_status(const QByteArray &report, const report_rules &rules);

    // Sends a request and waits so many ms for the input report that answers it, a few times if need be.
    // Other reports go to their listeners.
    using matcher = std::function<bool(const QByteArray &report)>;
    std::optional<QByteArray> exchange(hid_device *source, const std::function<bool()> &send,
        const matcher &is_answer, int limit = 1000, int tries = 1);
    virtual QByteArray read(hid_device *source, int limit) = 0; // empty when nothing came in time

    // Records. The link remembers what the device holds and writes only what differs. What it could not
    // write counts as unknown, so the next write takes place; what it could not read is not written. When the
    // device changes a record by itself, the link follows.
    bool read_record(const report_block &block, int profile, QByteArray &record); // unchanged when it fails
    bool write_record(const report_block &block, int profile, const QByteArray &record);
    void assume_record(const report_block &block, int profile, const QByteArray &record);
    void follow_record(const report_block &block, int profile, const QByteArray &record);

    // The same for everything else, under any name.
    bool bring(const QByteArray &name, const QByteArray &content, const std::function<bool()> &write);
    bool holds(const QByteArray &name, const QByteArray &content) const;
    void assume(const QByteArray &name, const QByteArray &content) { m_held[name] = content; }
    void follow(const QByteArray &name, const QByteArray &content);
    void forget(); // the device has changed by itself, or is read anew

    // A request of the first read has failed. With the name of what it asked for, nothing is written there:
    // it would replace what nobody knows.
    void note_unread(const QByteArray &name = {}) { m_unread.insert(name); }
    void note_unread(const report_block &block, int profile);
    bool is_unread(const QByteArray &name) const { return m_unread.contains(name); }
    bool has_read_all() const { return m_unread.empty(); }

    void note_miss() { ++m_misses; } // of a write that the family does by itself
    int misses() const { return m_misses; } // so far

protected:
    virtual void pass_on(hid_device *source, const QByteArray &report) = 0; // to its listeners
    void close();

    std::stop_token m_leaving;

private:
    bool select_record(const report_block &block, int profile);

    struct closer {
        void operator()(hid_device *device) const { hid_close(device); }
    };
    using handle = std::unique_ptr<hid_device, closer>;

    firmware_guard m_guard; // its updater waits for us
    handle m_control;
    handle m_input;
    std::vector<handle> m_more;
    report_rules m_rules;
    std::map<QByteArray, QByteArray> m_held;
    std::set<QByteArray> m_unread;
    bool m_is_open = false;
    int m_misses = 0;
};
