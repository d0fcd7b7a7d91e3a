#include "simulated/hid_node.h"

#include "foundation/bytes.h"
#include "simulated/system.h"

#include <linux/hidraw.h>

#include <sys/ioctl.h>

static QByteArray hex(int number, int digits)
{
    return QByteArray::number(number, 16).rightJustified(digits, '0').toUpper();
}

hid_node add_hid_node(node_server &server, const QString &parent, int bus, const usb_ids &ids,
    const QByteArray &name, const QByteArray &place, const QByteArray &report_descriptor,
    const node_server::handler &handler)
{
    simulated_system &system = simulated_system::instance();
    const int number = system.free_number("hidraw");
    const QString node = QString("hidraw%1").arg(number);
    const int served = server.add_node(system.node_file(node), handler);

    const QByteArray folder =
        hex(bus, 4) + ":" + hex(ids.vendor, 4) + ":" + hex(ids.product, 4) + "." + hex(number + 1, 4);
    const QString hid = system.add(parent, folder, "hid",
        {{"HID_ID", hex(bus, 4) + ":" + hex(ids.vendor, 8) + ":" + hex(ids.product, 8)}, {"HID_NAME", name},
            {"HID_PHYS", place}},
        {{"report_descriptor", report_descriptor}});
    const QString hidraw = system.add(hid, "hidraw/" + node, "hidraw",
        {{"DEVNAME", node.toUtf8()}, {"MAJOR", "240"}, {"MINOR", QByteArray::number(number)}}, {});
    return {served, {hid, hidraw}};
}

std::optional<node_reply> describe_hid_node(
    const node_request &request, int bus, const usb_ids &ids, const QByteArray &report_descriptor)
{
    if (request.kind == node_opened || request.kind == node_closed)
        return node_reply{};
    if (request.kind != node_asked)
        return std::nullopt;
    const int size = report_descriptor.size();
    const hidraw_devinfo info = {unsigned(bus), short(ids.vendor), short(ids.product)};
    switch (_IOC_NR(request.command)) {
    case _IOC_NR(HIDIOCGRDESCSIZE):
        return node_reply{0, 0, raw_bytes(size)};
    case _IOC_NR(HIDIOCGRDESC):
        return node_reply{0, 0, raw_bytes(size) + report_descriptor};
    case _IOC_NR(HIDIOCGRAWINFO):
        return node_reply{0, 0, raw_bytes(info)};
    }
    return std::nullopt;
}
