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

int low(quint16 value)
{
    return value & 0xFF;
}

int high(quint16 value)
{
    return value >> 8;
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

hid_device *vhid_client::find_collection(quint16 usage_page, quint16 usage)
{
    m_tell(QString("looking for our Virtual HID device (with UP=%1 and Usage=%2)")
               .arg(usage_page, 0, 16)
               .arg(usage));
    hid_device *found = hid_open(maker_vendor_id, virtual_product_id, nullptr, usage_page, usage, -1);
    m_tell(found ? "Success: Found my device.." : "Failure: Could not find our Virtual HID device");
    return found;
}

bool vhid_client::open()
{
    close();
    m_control = find_collection(vendor_page, 1);
    m_data = m_control ? find_collection(vendor_page, 2) : nullptr;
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

bool vhid_client::send(const QByteArray &inner, bool as_output_report)
{
    const QByteArray report =
        (bytes(control_report, inner.size()) + inner).leftJustified(control_report_size, '\0');
    const auto *data = unsigned_data(report);
    errno = ENODEV;
    if (m_control
        && (as_output_report ? hid_set_output_report : hid_write)(m_control, data, report.size()) >= 0)
        return true;
    m_tell(QString(as_output_report ? "failed HidD_SetOutputReport %1" : "failed WriteFile %1").arg(errno));
    return false;
}

bool vhid_client::send_absolute_mouse(quint8 buttons, quint16 x, quint16 y, qint8 wheel)
{
    return send(bytes(3, buttons, low(x), high(x), low(y), high(y), wheel));
}

bool vhid_client::send_relative_mouse(quint8 buttons, qint8 dx, qint8 dy, qint8 wheel)
{
    return send(bytes(4, buttons, dx, dy, wheel));
}

bool vhid_client::send_keyboard(quint8 modifiers, const std::array<quint8, 6> &keys)
{
    return send(bytes(7, modifiers, 0, keys[0], keys[1], keys[2], keys[3], keys[4], keys[5]));
}

bool vhid_client::send_report5(quint8 a, quint16 b, quint16 c)
{
    return send(bytes(5, a, low(b), high(b), low(c), high(c)));
}

bool vhid_client::send_report6(quint16 a, quint8 b, quint8 c, quint8 d, quint8 e, quint8 f, quint8 g)
{
    return send(bytes(6, g, c, d, b, e, f, low(a), high(a)));
}

// Two items in each report; the first one tells how many there are.
bool vhid_client::send_item_list(const QVector<std::array<quint8, 10>> &items)
{
    const auto item = [&](int at) {
        return at < items.size() ? QByteArray(reinterpret_cast<const char *>(items[at].data()), 10)
                                 : QByteArray(10, '\0');
    };
    for (int i = 0; i < items.size(); i += 2)
        if (!send(bytes(1) + item(i) + item(i + 1) + bytes(i == 0 ? items.size() : 0), true))
            return false;
    return true;
}

bool vhid_client::send_data_block(std::array<quint8, 33> block)
{
    block[0] = 0x10;
    return send(QByteArray(reinterpret_cast<const char *>(block.data()), int(block.size())));
}

bool vhid_client::read_data_block(std::array<quint8, 33> &block)
{
    errno = ENODEV;
    if (m_data && hid_read_timeout(m_data, block.data(), int(block.size()), -1) == int(block.size()))
        return true;
    m_tell(QString("failed ReadFile %1").arg(errno));
    return false;
}
