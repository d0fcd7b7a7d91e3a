#include "fwflash/updaters/hid_port.h"

#include "foundation/bytes.h"
#include "platform/clock.h"

static unsigned char *room_in(QByteArray &report)
{
    return reinterpret_cast<unsigned char *>(report.data());
}

bool hid_port::write(const QByteArray &report)
{
    return m_device && hid_write(handle(), unsigned_data(report), report.size()) > 0;
}

QByteArray hid_port::read(int limit_ms)
{
    QByteArray report(65, 0);
    const int size =
        m_device ? hid_read_timeout(handle(), room_in(report), report.size(), real_ms(limit_ms)) : 0;
    return report.left(qMax(size, 0));
}

bool hid_port::send_feature(const QByteArray &report)
{
    return m_device && hid_send_feature_report(handle(), unsigned_data(report), report.size()) > 0;
}

QByteArray hid_port::get_feature(quint8 id, int size)
{
    QByteArray report = QByteArray(1, char(id)).leftJustified(size, 0);
    return m_device && hid_get_feature_report(handle(), room_in(report), size) ? report : QByteArray();
}
