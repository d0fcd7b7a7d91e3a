#include "hid/vhid_client.h"

#include "foundation/bytes.h"
#include "foundation/product_types.h"

#include <cerrno>
#include <cstdio>

namespace
{
constexpr quint16 virtual_product_id = 0x0006;
constexpr quint16 vendor_page = 0xFF00;
constexpr char control_report = 0x40;
constexpr int control_report_size = 65;

template <class... Byte> QByteArray bytes(Byte... values)
{
    const char list[] = {char(values)...};
    return QByteArray(list, sizeof...(values));
}
} // namespace

vhid_client::vhid_client(const teller &tell)
    : m_tell(tell)
{
}

void vhid_client::print(const QString &text)
{
    printf("%s\n", qPrintable(text));
}

hid_device *vhid_client::find_collection(quint16 usage)
{
    m_tell(QString("looking for our Virtual HID device (with UP=%1 and Usage=%2)")
               .arg(vendor_page, 0, 16)
               .arg(usage));
    hid_device *found = hid_open(maker_vendor_id, virtual_product_id, nullptr, vendor_page, usage, -1);
    m_tell(found ? "Success: Found my device.." : "Failure: Could not find our Virtual HID device");
    return found;
}

bool vhid_client::open()
{
    close();
    m_control = find_collection(1);
    m_data = m_control ? find_collection(2) : nullptr;
    if (!m_data)
        close();
    return m_data;
}

void vhid_client::close()
{
    for (hid_device **device : {&m_control, &m_data})
        if (*device)
            hid_close(std::exchange(*device, nullptr));
}

QByteArray vhid_client::wrap(const QByteArray &inner)
{
    return (bytes(control_report, inner.size()) + inner).leftJustified(control_report_size, '\0');
}

bool vhid_client::send(const QByteArray &inner)
{
    const QByteArray report = wrap(inner);
    errno = ENODEV;
    if (m_control && hid_write(m_control, unsigned_data(report), report.size()) >= 0)
        return true;
    m_tell(QString("failed WriteFile %1").arg(errno));
    return false;
}

bool vhid_client::send_relative_mouse(quint8 buttons, qint8 dx, qint8 dy, qint8 wheel)
{
    return send(bytes(4, buttons, dx, dy, wheel));
}

bool vhid_client::send_keyboard(quint8 modifiers, const std::array<quint8, 6> &keys)
{
    return send(bytes(7, modifiers, 0, keys[0], keys[1], keys[2], keys[3], keys[4], keys[5]));
}
