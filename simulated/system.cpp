#include "simulated/system.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <arpa/inet.h>
#include <glob.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <atomic>

namespace
{
void write_file(const QString &path, const QByteArray &content)
{
    QFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size())
        qFatal("simulated system: cannot write %s", qPrintable(path));
}

QByteArray lines_of(const text_map &properties)
{
    QByteArray lines;
    for (auto property = properties.begin(); property != properties.end(); ++property)
        lines += property.key() + '=' + property.value() + '\n';
    return lines;
}

// Programs let the kernel compare this hash of a subsystem's or type's name before they are woken.
quint32 name_hash(const QByteArray &name)
{
    constexpr quint32 factor = 0x5bd1e995;
    quint32 hash = name.size();
    int at = 0;
    for (; name.size() - at >= 4; at += 4) {
        quint32 part;
        memcpy(&part, name.constData() + at, 4);
        part *= factor;
        part ^= part >> 24;
        hash = hash * factor ^ part * factor;
    }
    if (at < name.size()) {
        for (int i = name.size() - 1; i >= at; --i)
            hash ^= quint32(quint8(name[i])) << 8 * (i - at);
        hash *= factor;
    }
    hash ^= hash >> 13;
    hash *= factor;
    return hash ^ hash >> 15;
}

// The head of an announcement, as the system's device manager sends it to programs.
struct announcement_head {
    char prefix[8] = "libudev";
    quint32 magic = htonl(0xfeedcafe);
    quint32 size = sizeof(announcement_head);
    quint32 properties_at = sizeof(announcement_head);
    quint32 properties_size = 0;
    quint32 subsystem_hash = 0;
    quint32 type_hash = 0;
    quint32 tags[2] = {};
};

void send_to(const QByteArray &socket_path, const QByteArray &message)
{
    sockaddr_un address = {};
    address.sun_family = AF_UNIX;
    qstrncpy(address.sun_path, socket_path, sizeof address.sun_path);
    const int sender = socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const timeval patience = {5, 0}; // with a program that does not listen
    setsockopt(sender, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    if (connect(sender, reinterpret_cast<sockaddr *>(&address), sizeof address) < 0)
        unlink(address.sun_path); // that program has ended
    else
        send(sender, message.constData(), message.size(), MSG_NOSIGNAL);
    close(sender);
}
} // namespace

simulated_system &simulated_system::instance()
{
    static simulated_system system;
    return system;
}

simulated_system::simulated_system()
    : m_root(qEnvironmentVariable("UMOCKDEV_DIR"))
{
    if (m_root.isEmpty()) {
        QTemporaryDir folder(QDir::tempPath() + "/simulated.XXXXXX");
        folder.setAutoRemove(false);
        m_root = folder.path();
        m_owned = true;
        for (const char *place :
            {"/dev", "/sys/bus", "/sys/class", "/sys/devices", "/sys/dev/char", "/numbers"})
            QDir().mkpath(m_root + place);
        qputenv("UMOCKDEV_DIR", m_root.toUtf8());
    }
    m_sender = std::thread(&simulated_system::send_announcements, this);
}

simulated_system::~simulated_system()
{
    {
        const std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_changed.notify_one();
    m_sender.join();
    if (m_owned) {
        qunsetenv("UMOCKDEV_DIR");
        QDir(m_root).removeRecursively();
    }
}

QString simulated_system::node_file(const QString &node) const
{
    return m_root + "/dev/" + node;
}

int simulated_system::free_number(const QByteArray &what)
{
    int number = 0;
    while (!QDir().mkdir(QString("%1/numbers/%2%3").arg(m_root, what).arg(number)))
        ++number;
    return number;
}

QString simulated_system::add(const QString &parent, const QString &name, const QByteArray &subsystem,
    const text_map &properties, const text_map &attributes)
{
    const QString place = (parent.isEmpty() ? "/sys/devices" : parent) + "/" + name;
    const QString folder = m_root + place;
    QDir().mkpath(folder);
    write_file(folder + "/uevent", lines_of(properties));
    for (auto attribute = attributes.begin(); attribute != attributes.end(); ++attribute)
        write_file(folder + "/" + attribute.key(), attribute.value());

    const bool on_bus = subsystem == "usb" || subsystem == "hid";
    const QString collection =
        m_root + (on_bus ? "/sys/bus/" + subsystem + "/devices" : "/sys/class/" + subsystem);
    QDir().mkpath(collection);
    const auto link = [](const QString &from, const QString &to) {
        QFile::link(QDir(QFileInfo(from).path()).relativeFilePath(to), from);
    };
    link(collection + "/" + QFileInfo(name).fileName(), folder);
    link(folder + "/subsystem", m_root + (on_bus ? "/sys/bus/" : "/sys/class/") + subsystem);
    if (!parent.isEmpty() && !on_bus)
        link(folder + "/device", m_root + parent);
    if (properties.contains("MAJOR"))
        link(m_root + "/sys/dev/char/" + properties["MAJOR"] + ":" + properties["MINOR"], folder);

    announce(announcement(place, "add"));
    return place;
}

QByteArray simulated_system::announcement(const QString &place, const QByteArray &action) const
{
    static std::atomic<int> number = 0;
    QFile file(m_root + place + "/uevent");
    file.open(QIODevice::ReadOnly);
    const QByteArray properties = file.readAll();
    const QByteArray subsystem =
        QFileInfo(QFile::symLinkTarget(m_root + place + "/subsystem")).fileName().toUtf8();
    const int type_at = properties.indexOf("DEVTYPE=");
    const QByteArray type = type_at < 0 ? QByteArray() : properties.mid(type_at + 8).split('\n').first();

    const text_map event = {{"ACTION", action}, {"DEVPATH", place.mid(4).toUtf8()}, {"SUBSYSTEM", subsystem},
        {"SEQNUM", QByteArray::number(++number)}};
    const QByteArray text = QByteArray(lines_of(event) + properties).replace('\n', '\0');
    announcement_head head;
    head.properties_size = text.size();
    head.subsystem_hash = htonl(name_hash(subsystem));
    head.type_hash = type.isEmpty() ? 0 : htonl(name_hash(type));
    return QByteArray(reinterpret_cast<char *>(&head), sizeof head) + text;
}

void simulated_system::remove(const QString &place)
{
    const QByteArray last_words = announcement(place, "remove");
    const QString folder = m_root + place;
    const QString name = QFileInfo(place).fileName();
    const QString subsystem = QFile::symLinkTarget(folder + "/subsystem");
    QFile::remove(subsystem + "/" + name);
    QFile::remove(subsystem + "/devices/" + name);
    QDir(folder).removeRecursively();
    announce(last_words);
}

void simulated_system::announce(const QByteArray &announcement)
{
    const std::lock_guard lock(m_mutex);
    m_announcements.push_back(announcement);
    m_changed.notify_one();
}

// On a thread of its own: a program takes only a few announcements before it reads them, and it may well be
// the one that plugs the device.
void simulated_system::send_announcements()
{
    std::unique_lock lock(m_mutex);
    for (;;) {
        m_changed.wait(lock, [this] { return m_ending || !m_announcements.empty(); });
        if (m_ending)
            return;
        const QByteArray message = m_announcements.front();
        m_announcements.pop_front();
        lock.unlock();
        glob_t listeners = {}; // not through Qt, which may be on its way out
        glob((m_root + "/event*").toUtf8(), 0, nullptr, &listeners);
        for (size_t i = 0; i < listeners.gl_pathc; ++i)
            send_to(listeners.gl_pathv[i], message);
        globfree(&listeners);
        lock.lock();
    }
}
