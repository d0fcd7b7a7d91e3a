#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

using text_map = QMap<QByteArray, QByteArray>;

// A made-up /sys and /dev. From the first use on, this process and every program that it starts see these in
// place of the real ones, and hear of devices that come and go, provided that the simulated libraries are
// preloaded. A process that was started inside a simulated system shares that system.
class simulated_system
{
public:
    static simulated_system &instance();

    // Adds a device and announces it. `parent` is the place of another device or empty. Gives its place.
    QString add(const QString &parent, const QString &name, const QByteArray &subsystem,
        const text_map &properties, const text_map &attributes);
    void remove(const QString &place);

    QString node_file(const QString &node) const; // "hidraw3": where a program that opens /dev/hidraw3 ends
    QString control_path() const { return m_root + "/control"; } // the socket of a bench
    int free_number(const QByteArray &what); // a new one each time, in the whole system

private:
    simulated_system();
    ~simulated_system();
    QByteArray announcement(const QString &place, const QByteArray &action) const;
    void announce(const QByteArray &announcement);
    void send_announcements();

    QString m_root;
    bool m_owned = false;
    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<QByteArray> m_announcements;
    bool m_ending = false;
    std::thread m_sender;
};
