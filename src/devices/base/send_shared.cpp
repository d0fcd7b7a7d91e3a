#include "devices/base/send_shared.h"

#include "contracts/ipc.h"
#include "contracts/monitor_kernel.h"
#include "foundation/product_registry.h"

void send_shared(
    monitor_kernel_i *kernel, share_memory_pool_c &pool, int channel, int command, const QByteArray &bytes)
{
    if (!kernel)
        return;
    const QString prefix = channel == IPC_GUI ? QString() : '_' + global_func_c::get_alias_name(channel);
    kernel->send_data(channel, command, pool.share("MONITOR" + prefix, bytes));
}
