#include "gui/shell/firmware_host.h"

#include "contracts/firmware_upgrade.h"
#include "contracts/ipc.h"
#include "foundation/custom_event.h"
#include "foundation/firmware_package.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "gui/shell/control_center.h"
#include "persistence/stream.h"

#include <QStackedLayout>

firmware_host::firmware_host(control_center &center, QWidget *parent)
    : QWidget(parent)
    , m_center(center)
    , m_stack(new QStackedLayout(this))
{
    setObjectName("wd_fwflash_back");
    setProperty("look", "page");
    setAttribute(Qt::WA_StyledBackground);
    m_stack->setContentsMargins(10, 10, 10, 10);
    hide();
}

bool firmware_host::show_product(int type)
{
    const bool is_wanted = m_updating.contains(type)
        || (!m_center.devices().ready.contains(type) && is_firmware_package_present(type));
    fwflash_i *dialog = is_wanted ? get_dialog(type) : nullptr;
    if (dialog)
        m_stack->setCurrentWidget(dialog->get_widget());
    setVisible(dialog);
    return dialog;
}

fwflash_i *firmware_host::get_dialog(int type)
{
    fwflash_i *dialog = m_dialogs.value(type);
    if (!dialog) {
        dialog = m_center.create_firmware_dialog(this);
        if (!dialog)
            return nullptr;
        m_dialogs[type] = dialog;
        dialog->set_mode(FWFLASH_IN_GUI);
        m_stack->addWidget(dialog->get_widget());
    }
    const device_list &devices = m_center.devices();
    if (!m_updating.contains(type) && devices.ids.contains(type)) { // it may have come back under other ids
        const product_device_ids_t ids = devices.ids.value(type);
        dialog->set_language(m_center.get_language());
        dialog->set_pid(
            quint16(ids.vendor), quint16(ids.product), quint16(type), !devices.paired.contains(type));
    }
    return dialog;
}

void firmware_host::set_language(int language)
{
    for (fwflash_i *dialog : qAsConst(m_dialogs))
        dialog->set_language(language);
}

// What the dialogs tell

void firmware_host::customEvent(QEvent *event)
{
    const int kind = event->type();
    if (kind != CE_FWFLASH_START && kind != CE_FWFLASH_FINISH)
        return;
    record_reader in(static_cast<custom_event_c *>(event)->payload.toByteArray());
    qint16 type = 0;
    bool success = false;
    in >> type;
    if (kind == CE_FWFLASH_START)
        return start_update(type);
    in >> success;
    finish_update(type, success);
}

void firmware_host::start_update(int type)
{
    m_updating += type;
    emit update_started(type);
    m_center.send_command(CSC_START_FIRMWARE_UPDATE, write_all(qint16(type)));
    write_log("firmware upgrade: start");
    write_log("device = " + global_func_c::get_disp_name(type));
}

void firmware_host::finish_update(int type, bool success)
{
    m_updating -= type;
    m_center.send_command(CSC_FINISH_FIRMWARE_UPDATE, write_all(qint16(type)));
    write_log("firmware upgrade: finish");
    write_log("device = " + global_func_c::get_disp_name(type));
    write_log(QString("success = %1").arg(success));
    emit update_finished(type);
}
