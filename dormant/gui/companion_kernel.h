#pragma once

#include "dormant/gui/phone_list.h"
#include "foundation/share_memory.h"
#include "kit/local_kernel.h"

class app_pairing_fm_c;
class mobile_app_fm_c;

// The companion application on the user's phones, as a product with one page and no tabs. Nothing makes one
// yet: the monitor has no service that talks to phones.
class mobile_app_kernel_c final : public local_kernel
{
public:
    mobile_app_kernel_c();
    ~mobile_app_kernel_c() override;

    // Asks the user about each phone that waits, and returns when all are answered. A call meanwhile makes it
    // look again afterwards.
    void ask_pairing_requests();
    void withdraw_disconnected_request(); // the list of phones has changed

    int get_page_count() override { return 0; }
    void send_command(quint32 command, const QString &key) override;
    QString put_share_memory(QBuffer *data) override;

private:
    bool ask(const QString &id);
    void send_reply(app_client_action action, const QString &text);

    share_memory_pool_c m_pool;
    QPointer<mobile_app_fm_c> m_page;
    std::unique_ptr<app_pairing_fm_c> m_dialog; // while it asks
    bool m_has_new_request = false;
};
