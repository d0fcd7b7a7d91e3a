#include "devices/base/updating_device.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/owed_apply.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/share_memory.h"

updating_device_c::updating_device_c(int product_type, quint16 vendor_id, quint16 product_id)
    : m_product_type(product_type)
    , m_vendor_id(vendor_id)
    , m_product_id(product_id ? product_id : global_func_c::get_updating_pid(product_type))
{
}

updating_device_c::~updating_device_c()
{
    detach_listener_from(m_kernel, static_cast<monitor_device_i *>(this));
}

void updating_device_c::init(monitor_kernel_i *kernel)
{
    if (m_product_type == product::kaldor2_max || m_product_type == product::kaldor2_mk)
        write_log(QString("[max]updating_kaldor2_%1_device_c::init")
                      .arg(m_product_type == product::kaldor2_mk ? "mk" : "max"),
            false);
    m_kernel = kernel;
    attach_listener_to(m_kernel, static_cast<monitor_device_i *>(this));
    m_kernel->remove_fw_ok_product(m_product_type);
    m_kernel->sync_device_list();
}

// Settings wait until the device is itself again, but the configuration program waits for an answer.
void updating_device_c::on_receiving_cmd(const ipc_data_s &record)
{
    if (record.command == CSC_APPLY_SETTINGS)
        owed_apply::keep(m_product_type, read_share_memory(record.text()));
    if (m_kernel && (record.command == CSC_APPLY_SETTINGS || record.command == CSC_DRIVERRESET))
        m_kernel->send_data(IPC_GUI, MSC_PLEXA_UNLOCK, {});
}
