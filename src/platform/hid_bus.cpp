#include "platform/hid_bus.h"

#include "platform/report_descriptor.h"
#include "platform/udev.h"

#include <QDeadlineTimer>
#include <QFile>

#include <linux/hidraw.h>
#include <linux/input.h>

#include <fcntl.h>
#include <poll.h>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace
{
constexpr size_t kept_reports = 64;

std::optional<QString> text_of(const QByteArray &bytes)
{
    const QString text = QString::fromUtf8(bytes).trimmed();
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

// The path names the node and the collection; the ids are there for those who read them out of it.
QByteArray collection_path(udev_device *node, const hid_collection &collection, int index)
{
    QString path = QString("%1?hid#vid_%2&pid_%3")
                       .arg(udev_device_get_devnode(node))
                       .arg(collection.vendor_id, 4, 16, QChar('0'))
                       .arg(collection.product_id, 4, 16, QChar('0'));
    if (collection.interface_number >= 0)
        path += QString("&mi_%1").arg(collection.interface_number, 2, 16, QChar('0'));
    return (path + QString("&col%1").arg(index + 1, 2, 10, QChar('0'))).toLatin1();
}

hid_collection describe_interface(udev_device *node, udev_device *hid, const hid_identity &identity)
{
    udev_device *usb = usb_device_of(node);

    hid_collection interface;
    interface.vendor_id = identity.vendor_id;
    interface.product_id = identity.product_id;
    interface.interface_number = usb_interface_number(node);
    interface.release_number = udev_hex_attribute(usb, "bcdDevice");
    interface.manufacturer = text_of(udev_attribute(usb, "manufacturer"));
    interface.product = text_of(usb ? udev_attribute(usb, "product") : udev_property(hid, "HID_NAME"));
    interface.serial_number = text_of(usb ? udev_attribute(usb, "serial") : udev_property(hid, "HID_UNIQ"));
    return interface;
}

int collection_index(const QByteArray &path) // the first one for a bare node
{
    const int at = path.lastIndexOf("&col");
    return at < 0 ? 0 : path.mid(at + 4).toInt() - 1;
}

report_descriptor descriptor_of(int node)
{
    hidraw_report_descriptor bytes = {};
    if (ioctl(node, HIDIOCGRDESCSIZE, &bytes.size) < 0 || ioctl(node, HIDIOCGRDESC, &bytes) < 0)
        return {};
    return read_report_descriptor(QByteArray(reinterpret_cast<char *>(bytes.value), int(bytes.size)));
}
} // namespace

QVector<hid_collection> hid_collections(quint16 vendor_id, quint16 product_id)
{
    QVector<hid_collection> found;
    for (const auto &node : udev_devices("hidraw")) {
        udev_device *hid = udev_device_get_parent_with_subsystem_devtype(node.get(), "hid", nullptr);
        const hid_identity identity = hid_identity_of(hid);
        if (!ids_match(identity.vendor_id, identity.product_id, vendor_id, product_id))
            continue; // before its many attributes are read
        hid_collection entry = describe_interface(node.get(), hid, identity);
        entry.accessible = access(udev_device_get_devnode(node.get()), R_OK | W_OK) == 0;
        QFile descriptor(QString(udev_device_get_syspath(node.get())) + "/device/report_descriptor");
        descriptor.open(QIODevice::ReadOnly);
        const auto collections = read_report_descriptor(descriptor.readAll()).collections;
        for (int i = 0; i < collections.size(); ++i) {
            entry.usage_page = collections[i].usage_page;
            entry.usage = collections[i].usage;
            entry.path = collection_path(node.get(), entry, i);
            found.append(entry);
        }
    }
    return found;
}

std::unique_ptr<hid_handle> hid_handle::open(const QByteArray &path)
{
    const int node = ::open(path.left(path.indexOf('?')).constData(), O_RDWR | O_CLOEXEC | O_NONBLOCK);
    if (node < 0)
        return nullptr;

    std::unique_ptr<hid_handle> handle(new hid_handle);
    handle->m_node = node;
    handle->m_queued = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
    handle->m_descriptor = epoll_create1(EPOLL_CLOEXEC);
    for (int source : {handle->m_node, handle->m_queued}) {
        epoll_event event = {.events = EPOLLIN, .data = {.fd = source}};
        epoll_ctl(handle->m_descriptor, EPOLL_CTL_ADD, source, &event);
    }

    hidraw_devinfo info = {};
    ioctl(node, HIDIOCGRAWINFO, &info);
    const report_descriptor descriptor = descriptor_of(node);
    handle->m_id_kept = info.bustype == BUS_USB;
    handle->m_numbered = descriptor.numbered;
    handle->m_input_ids = descriptor.collections.value(collection_index(path)).input_ids;
    return handle;
}

hid_handle::~hid_handle()
{
    for (int descriptor : {m_descriptor, m_queued, m_node})
        close(descriptor);
}

int hid_handle::write(const void *report, int size)
{
    take_waiting();
    return ::write(m_node, report, size);
}

int hid_handle::send_feature(const void *report, int size)
{
    take_waiting();
    return ioctl(m_node, HIDIOCSFEATURE(size), report) < 0 ? -1 : size;
}

int hid_handle::send_output(const void *report, int size)
{
    take_waiting();
    return ioctl(m_node, HIDIOCSOUTPUT(size), report) < 0 ? -1 : size;
}

bool hid_handle::get_feature(void *report, int size)
{
    return fetch(HIDIOCGFEATURE(size), report, size);
}

bool hid_handle::get_input(void *report, int size)
{
    return fetch(HIDIOCGINPUT(size), report, size);
}

// Callers read straight into their records: a failure must leave these alone.
bool hid_handle::fetch(unsigned long request, void *report, int size)
{
    QByteArray answer(static_cast<const char *>(report), size);
    if (ioctl(m_node, request, answer.data()) < 0)
        return false;
    if (!m_numbered && !m_id_kept)
        answer.prepend('\0');
    memcpy(report, answer.constData(), size);
    return true;
}

int hid_handle::read(void *report, int size, int milliseconds)
{
    const QDeadlineTimer deadline(qMax(milliseconds, -1));
    for (;;) {
        take_waiting();
        if (const std::optional<QByteArray> next = take_report()) {
            memcpy(report, next->constData(), qMin(size, next->size()));
            return next->size();
        }
        if (m_error) {
            errno = m_error;
            return -1;
        }
        pollfd waiting = {m_descriptor, POLLIN, 0};
        if (poll(&waiting, 1, int(deadline.remainingTime())) == 0)
            return 0;
    }
}

std::optional<QByteArray> hid_handle::take_report()
{
    const std::lock_guard lock(m_mutex);
    if (m_reports.empty())
        return std::nullopt;
    const QByteArray report = m_reports.front();
    m_reports.pop_front();
    eventfd_t signal;
    if (m_reports.empty())
        eventfd_read(m_queued, &signal);
    return report;
}

// Moves what the kernel holds into the queue. It would keep the oldest reports and drop the answer to the
// request that is about to be sent.
void hid_handle::take_waiting()
{
    const std::lock_guard lock(m_mutex);
    char report[4096];
    ssize_t size;
    while ((size = ::read(m_node, report, sizeof report)) > 0) {
        if (!m_input_ids.contains(m_numbered ? report[0] : 0))
            continue;
        m_reports.emplace_back(report, int(size));
        if (m_reports.size() > kept_reports)
            m_reports.pop_front();
        eventfd_write(m_queued, 1);
    }
    if (size == 0 || (errno != EAGAIN && errno != EINTR))
        m_error = size == 0 ? ENODEV : errno;
}
