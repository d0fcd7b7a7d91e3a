#include "dormant/devices/virtual_input.h"

#include "foundation/bytes.h"

#include <cerrno>

namespace
{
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

bool virtual_input::send_absolute_mouse(quint8 buttons, quint16 x, quint16 y, qint8 wheel)
{
    return send(bytes(3, buttons, low(x), high(x), low(y), high(y), wheel));
}

bool virtual_input::send_report5(quint8 a, quint16 b, quint16 c)
{
    return send(bytes(5, a, low(b), high(b), low(c), high(c)));
}

bool virtual_input::send_report6(quint16 a, quint8 b, quint8 c, quint8 d, quint8 e, quint8 f, quint8 g)
{
    return send(bytes(6, g, c, d, b, e, f, low(a), high(a)));
}

// Two items in each report; the first one tells how many there are.
bool virtual_input::send_item_list(const QVector<std::array<quint8, 10>> &items)
{
    const auto item = [&](int at) {
        return at < items.size() ? QByteArray(reinterpret_cast<const char *>(items[at].data()), 10)
                                 : QByteArray(10, '\0');
    };
    for (int i = 0; i < items.size(); i += 2)
        if (!send_output_report(bytes(1) + item(i) + item(i + 1) + bytes(i == 0 ? items.size() : 0)))
            return false;
    return true;
}

bool virtual_input::send_output_report(const QByteArray &inner)
{
    const QByteArray report = wrap(inner);
    errno = ENODEV;
    if (m_control && hid_set_output_report(m_control, unsigned_data(report), report.size()) >= 0)
        return true;
    m_tell(QString("failed HidD_SetOutputReport %1").arg(errno));
    return false;
}

bool virtual_input::send_data_block(std::array<quint8, 33> block)
{
    block[0] = 0x10;
    return send(QByteArray(reinterpret_cast<const char *>(block.data()), int(block.size())));
}

bool virtual_input::read_data_block(std::array<quint8, 33> &block)
{
    errno = ENODEV;
    if (m_data && hid_read_timeout(m_data, block.data(), int(block.size()), -1) == int(block.size()))
        return true;
    m_tell(QString("failed ReadFile %1").arg(errno));
    return false;
}
