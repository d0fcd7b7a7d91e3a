#include "dormant/monitor/zirco_link.h"

#include "foundation/log.h"
#include "foundation/product_types.h"

#include <QCoreApplication>
#include <QDebug>

zirco_msg_controller_c::zirco_msg_controller_c(std::function<QVector<quint16>()> list_devices)
    : m_list_devices(std::move(list_devices))
{
    connect(&m_link, &program_link::received, this, &zirco_msg_controller_c::handle);
}

void zirco_msg_controller_c::handle(const link_message &message)
{
    const int wanted = message.value >> 16 & 0xFF;
    if (message.number == device_control)
        qDebug() << "[Zirco]vexlor_dev_ctrl_msg 1" << wanted << quint16(message.value) << message.code
                 << message.value;
    if (message.number == device_control && message.code == request && wanted <= give_back)
        send_control(reply, action(wanted), quint16(message.value));
    if (message.number != broadcast)
        return;

    write_log("Receive Zirco broadcast.");
    if (message.code == request)
        m_peer = message.value;
    write_log("Response Zirco broadcast.", false);
    if (m_peer && m_link.send({broadcast, reply, quint64(QCoreApplication::applicationPid())}))
        sync_device_list();
}

void zirco_msg_controller_c::sync_device_list()
{
    constexpr int most = 50;
    write_log("Prepare to synchronize device list to Zirco", false);
    if (!m_peer)
        return;
    const QVector<quint16> ids = m_list_devices().mid(0, most);
    m_link.send({device_list, maker_vendor_id, 0,
        QByteArray(reinterpret_cast<const char *>(ids.data()), 2 * ids.size())});
}

void zirco_msg_controller_c::send_control(direction way, action wanted, quint16 product_id)
{
    constexpr quint64 accepted = 1 << 24;
    const QString failure = wanted == take_over ? " take over device failed, " : " give back device failed, ";
    if (!m_peer)
        return write_log((way == reply ? "Zirco" : "Plexa") + failure
                + QString("Zirco hwnd:0, msg:%1").arg(device_control),
            false);
    if (!product_id)
        write_log("Zirco" + failure + "PID is 0");
    if (product_id || way == reply)
        m_link.send({device_control, way,
            quint64(wanted) << 16 | product_id | (product_id && way == reply ? accepted : 0)});
}
