#pragma once

#include "foundation/share_memory.h"

class monitor_kernel_i;

// Sends a command to the configuration program with bytes of any size: they go into a shared block, the
// record carries its key. The channel is a product, or IPC_GUI.
//
//     send_shared(m_kernel, m_pool, product_type(), MSC_GET_MAIN_SETTING, write_all(m_settings));
void send_shared(
    monitor_kernel_i *kernel, share_memory_pool_c &pool, int channel, int command, const QByteArray &bytes);
