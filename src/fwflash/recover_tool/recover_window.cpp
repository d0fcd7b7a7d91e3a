#include "fwflash/recover_tool/recover_window.h"

#include "foundation/custom_event.h"
#include "kit/windows.h"
#include "persistence/stream.h"
#include "platform/session.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QScreen>
#include <QVBoxLayout>

recover_window::recover_window(fwflash_i *(*create)(QWidget *))
    : m_module(create(this))
{
    setWindowTitle("VEXLOR FW Update");
    make_frameless(this, Qt::Window, 8);
    new window_mover(this);
    (new QVBoxLayout(this))->setMargin(0);
    layout()->addWidget(m_module->get_widget());
    resize(1000, 540);
    move(screen()->availableGeometry().center() - rect().center());
    m_module->set_mode(FWFLASH_RECOVERY);
    hold_logout_while(this, [this] { return m_updated != 0; });
    connect_monitor();
}

// It may start later than this program, or anew.
void recover_window::connect_monitor()
{
    m_monitor = std::make_unique<record_channel>("vexlor_monitor");
    connect(m_monitor.get(), &record_channel::connected, this, [this] {
        m_monitor->send(IPC_FIRMWARE, FUC_SOCKET_CONNECTED);
        if (m_updated)
            tell_monitor(FUC_START_FIRMWARE_UPDATE);
    });
    connect(
        m_monitor.get(), &record_channel::disconnected, this, [this] { connect_monitor(); },
        Qt::QueuedConnection);
}

void recover_window::tell_monitor(int command)
{
    m_monitor->send(IPC_FIRMWARE, quint32(command), {}, write_all(qint16(m_updated)));
}

void recover_window::customEvent(QEvent *event)
{
    const int kind = event->type();
    if (kind == CE_FWFLASH_HIDE) { // the module is idle then; on the production line it tells no result
        if (m_updated)
            finish_update(true);
        if (!std::exchange(m_has_failed, false) || m_ends) // else the user will try again
            close();
    } else if (kind == CE_FWFLASH_START || kind == CE_FWFLASH_FINISH) {
        record_reader in(static_cast<custom_event_c *>(event)->payload.toByteArray());
        qint16 type = 0;
        bool success = false;
        in >> type;
        if (kind == CE_FWFLASH_START)
            return start_update(type);
        in >> success;
        finish_update(success);
    }
}

void recover_window::start_update(int type)
{
    m_updated = type;
    tell_monitor(FUC_START_FIRMWARE_UPDATE);
}

void recover_window::finish_update(bool success)
{
    tell_monitor(FUC_FINISH_FIRMWARE_UPDATE);
    m_updated = 0;
    m_has_failed = !success;
}

void recover_window::end()
{
    m_ends = true;
    if (!m_updated)
        QCoreApplication::quit();
}

void recover_window::closeEvent(QCloseEvent *event)
{
    event->setAccepted(!m_updated);
}
