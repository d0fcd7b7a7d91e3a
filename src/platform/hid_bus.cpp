#include "platform/hid_bus.h"

#include "platform/report_descriptor.h"
#include "platform/sysfs.h"

#include <QDeadlineTimer>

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
QByteArray collection_path(const QString &node, const hid_collection &collection, int index)
{
    QString path = QString::asprintf(
        "/dev/%s?hid#vid_%04x&pid_%04x", qPrintable(node), collection.vendor_id, collection.product_id);
    if (collection.interface_number >= 0)
        path += QString::asprintf("&mi_%02x", collection.interface_number);
    return (path + QString::asprintf("&col%02d", index + 1)).toLatin1();
}

// The texts of a USB device stand two folders up; others have theirs beside the ids. A device that is made of
// software tells its maker in front of its place: "Maker\place".
hid_collection describe_interface(const QString &hid, const usb_device_ids &ids)
{
    const QString usb = hid + "/../../";
    const bool is_usb = !sysfs_text(usb + "idVendor").isEmpty();
    hid_collection interface;
    interface.vendor_id = ids.vendor_id;
    interface.product_id = ids.product_id;
    interface.interface_number = usb_interface_number(hid + "/..");
    interface.release_number = sysfs_hex(usb + "bcdDevice");
    const QByteArray place = sysfs_property(hid, "HID_PHYS");
    interface.manufacturer =
        text_of(is_usb ? sysfs_text(usb + "manufacturer") : place.left(std::max(0, place.indexOf('\\'))));
    interface.product = text_of(is_usb ? sysfs_text(usb + "product") : sysfs_property(hid, "HID_NAME"));
    interface.serial_number = text_of(is_usb ? sysfs_text(usb + "serial") : sysfs_property(hid, "HID_UNIQ"));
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
    for (const QString &node : sysfs_entries("/sys/class/hidraw")) {
        const QString hid = "/sys/class/hidraw/" + node + "/device";
        const usb_device_ids ids = hid_identity_of(hid).ids;
        if (!ids.match(vendor_id, product_id))
            continue;
        hid_collection entry = describe_interface(hid, ids);
        entry.accessible = access(qPrintable("/dev/" + node), R_OK | W_OK) == 0;
        const auto collections = read_report_descriptor(sysfs_bytes(hid + "/report_descriptor")).collections;
        for (int i = 0; i < collections.size(); ++i) {
            entry.usage_page = collections[i].usage_page;
            entry.usage = collections[i].usage;
            entry.path = collection_path(node, entry, i);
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

    if (handle->m_queued < 0 || handle->m_descriptor < 0)
        return nullptr; // too many open files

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
    make_room();
    return ::write(m_node, report, size);
}

int hid_handle::send_feature(const void *report, int size)
{
    make_room();
    return ioctl(m_node, HIDIOCSFEATURE(size), report) < 0 ? -1 : size;
}

int hid_handle::send_output(const void *report, int size)
{
    make_room();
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

// The kernel would keep the oldest reports and drop the answer to the request that is about to be sent.
void hid_handle::make_room()
{
    if (!m_input_ids.isEmpty())
        take_waiting();
}

// Moves what the kernel holds into the queue.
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
