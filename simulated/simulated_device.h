#pragma once

#include "simulated/desk_item.h"
#include "simulated/model.h"
#include "simulated/node_server.h"
#include "simulated/typed_input.h"

#include <QColor>
#include <QElapsedTimer>
#include <QMap>
#include <QStringList>
#include <QVector>

#include <condition_variable>
#include <mutex>

// How a device takes what it is asked. Busy and failed are said in the words of its protocol; a device that
// refuses fails the transfer itself, and a silent one never answers, so that the transfer runs into its
// limit.
enum class device_mood { well, busy, failed, refusing, silent };

// What went over the cable.
struct exchanged_report {
    enum direction_t { set_feature, get_feature, output, input } direction;
    int interface;
    QByteArray report; // id first, 0 when the interface numbers none
    qint64 microseconds; // since the device was made
};

// A device on the simulated desk, from the product's side of the cable. By itself it is a plain memory of
// feature reports; a family's twin derives from it and plays the protocol.
//
//     class my_mouse : public simulated_device
//     {
//     public:
//         using simulated_device::simulated_device;
//         ~my_mouse() override { unplug(); } // before the members go that the device thread uses
//     protected:
//         bool on_set_feature(int interface, const QByteArray &report) override;
//     };
//
// A test makes one, plugs it, and lets the suite find it:
//
//     my_mouse mouse(*find_simulated_model("vizor"));
//     mouse.plug();
//     ... whatever makes the suite write to it ...
//     QTRY_COMPARE(mouse.feature(6).at(9), char(15));
//
// In tests/CMakeLists.txt the folder's line needs "simulated" behind USES.
class simulated_device : public desk_item
{
public:
    explicit simulated_device(const simulated_model &model);
    ~simulated_device() override;

    const simulated_model &model() const { return m_model; }
    usb_ids ids(bool updating = false) const { return updating ? m_model.updating_ids : m_model.ids; }

    // 105 for 1.05. At first the one that the suite wants; with another it offers an update.
    int firmware_version() const { return m_firmware_version; }
    virtual void set_firmware_version(int version) { m_firmware_version = version; }

    boot_loader *loader() const { return m_loader.get(); } // null: it takes no firmware

    void plug(bool updating = false); // updating: as the boot loader shows itself
    void unplug();
    void wait_until_settled(); // a restart that has begun is over
    bool is_plugged() const { return m_plugged; }
    bool is_updating() const { return m_updating; }

    // Sends an input report, id first. Interface -1 is the first one that declares it.
    void send(const QByteArray &report, int interface = -1);

    // For the next `answers` results or transfers, or until told otherwise.
    void set_mood(device_mood mood, int answers = -1);
    // From the next request that begins so. With -1 it refuses all of those, and nothing else.
    void refuse_from(const QByteArray &request, int transfers);
    void set_transfer_limit(int milliseconds)
    {
        m_transfer_limit = milliseconds;
    } // how long a silent one lasts

    void set_noise(std::function<void(QByteArray &)> noise)
    {
        m_noise = noise;
    } // on its answers; before plugging

    void send_serial(const QByteArray &bytes); // through the serial port

    QByteArray feature(quint8 id, int interface = -1) const; // -1: the first that declares it
    void set_feature(const QByteArray &report, int interface = -1);

    QVector<exchanged_report> log() const;
    void clear_log();
    QVector<QByteArray> written(quint8 report) const; // every such feature report that came

    const typed_input &typed() const { return m_typed; }

protected:
    // The hardware. One call at a time, with the device locked. False or an empty answer fails the transfer.
    virtual bool on_set_feature(int interface, const QByteArray &report);
    virtual QByteArray on_get_feature(int interface, quint8 id, int size);
    virtual bool on_output(int interface, const QByteArray &report);
    virtual QByteArray on_get_input(int interface, quint8 id, int size);
    virtual void on_serial(const QByteArray &bytes); // as they come

    std::unique_lock<std::recursive_mutex> lock() const { return std::unique_lock(m_mutex); }
    device_mood next_mood(); // takes one of the answers that were set
    void restart(bool updating); // leaves and comes back, as after a command that says so

    typed_input m_typed;

private:
    friend class boot_loader;

    virtual void on_plugged(bool) { } // by a hand, not by a restart
    enum class step { leave, pause, come, come_updating };
    void take_steps(const std::vector<step> &steps, bool wait);
    void move_by_hand();
    void leave();
    void come(bool updating);
    void add_interface(const QString &usb, int number);
    void add_serial_port(const QString &interface);
    int bus() const;
    QByteArray serial_number() const;
    const std::vector<simulated_interface> &interfaces() const;
    int interface_of(report_kind kind, quint8 id) const;
    bool is_numbered(int interface) const;
    node_reply answer(int interface, const node_request &request, const QByteArray &data);
    node_reply answer_control(const node_request &request, const QByteArray &data);
    node_reply transfer(int interface, unsigned long command, QByteArray report);
    void write_down(exchanged_report::direction_t direction, int interface, const QByteArray &report);

    const simulated_model m_model;
    std::atomic<int> m_firmware_version;
    std::unique_ptr<boot_loader> m_loader;
    const int m_port;
    std::function<void(QByteArray &)> m_noise = [](QByteArray &) {};
    bool m_derived = false;
    std::thread m_hand; // that plugs and unplugs, also while the device itself is busy
    std::mutex m_hand_mutex; // for the next three
    std::condition_variable m_hand_moves;
    std::vector<step> m_steps;
    bool m_ending = false;

    std::atomic<bool> m_plugged = false;
    std::atomic<bool> m_updating = false;
    std::atomic<int> m_transfer_limit = 5000; // as the USB controller's
    node_server m_server;
    QMap<int, int> m_nodes; // interface to node of the server
    int m_serial_port = -1;
    QStringList m_places; // in the simulated system, in the order of adding

    mutable std::recursive_mutex m_mutex; // for what follows
    std::condition_variable_any m_changed;
    device_mood m_mood = device_mood::well;
    int m_answers = -1;
    QByteArray m_first_refused;
    int m_refused = 0; // from that on
    QMap<QPair<int, quint8>, QByteArray> m_features;
    QVector<exchanged_report> m_log;
    QElapsedTimer m_clock;
};
