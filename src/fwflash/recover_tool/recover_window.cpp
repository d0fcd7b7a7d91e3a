#include "fwflash/recover_tool/recover_window.h"

#include "foundation/custom_event.h"
#include "kit/windows.h"
#include "persistence/stream.h"

#include <QCloseEvent>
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
}

void recover_window::customEvent(QEvent *event)
{
    const int kind = event->type();
    if (kind == CE_FWFLASH_START) {
        m_is_updating = true;
    } else if (kind == CE_FWFLASH_FINISH) {
        qint16 type = 0;
        bool success = false;
        read_all(static_cast<custom_event_c *>(event)->payload.toByteArray(), type, success);
        m_is_updating = false;
        m_has_failed = !success;
    } else if (kind == CE_FWFLASH_HIDE
        && !std::exchange(m_has_failed, false)) { // else the user will try again
        m_is_updating = false; // the module asks for this only when it is idle
        close();
    }
}

void recover_window::closeEvent(QCloseEvent *event)
{
    event->setAccepted(!m_is_updating);
}
