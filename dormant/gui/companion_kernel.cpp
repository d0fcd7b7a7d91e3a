#include "dormant/gui/companion_kernel.h"

#include "contracts/ctrl_center_kernel.h"
#include "contracts/ipc.h"
#include "dormant/gui/companion_page.h"
#include "dormant/gui/pairing_dialog.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/stream.h"

#include <QBuffer>

static std::optional<phone> find_waiting_phone(const QString &id)
{
    for (const phone &one : read_phones())
        if (one.id == id && one.standing == phone::asks_to_pair && one.is_connected != false)
            return one;
    return {};
}

mobile_app_kernel_c::mobile_app_kernel_c()
    : local_kernel(product::mobile_app)
{
    constexpr int title = 3660;
    add_page(0, title, [this] {
        m_page = new mobile_app_fm_c;
        QObject::connect(m_page, &mobile_app_fm_c::replied,
            [this](app_client_action action, const QString &text) { send_reply(action, text); });
        return m_page.data();
    });
}

mobile_app_kernel_c::~mobile_app_kernel_c()
{
    hide_page(); // its name field may still have something to say
}

void mobile_app_kernel_c::ask_pairing_requests()
{
    m_has_new_request = bool(m_dialog);
    QVector<phone> asking = read_phones();
    asking.erase(std::remove_if(asking.begin(), asking.end(),
                     [](const phone &one) { return one.standing != phone::asks_to_pair; }),
        asking.end());
    if (m_dialog || !get_ctrl_center() || asking.isEmpty())
        return;
    get_ctrl_center()->select_product(this);
    show_page(0);
    m_dialog = std::make_unique<app_pairing_fm_c>();
    for (const phone &one : asking)
        if (!ask(one.id))
            return;
    m_dialog.reset();
    if (m_has_new_request)
        ask_pairing_requests();
}

// False when the kernel has gone while the question was open.
bool mobile_app_kernel_c::ask(const QString &id)
{
    const std::optional<phone> waiting = find_waiting_phone(id);
    if (!waiting)
        return true;
    const QPointer<app_pairing_fm_c> dialog = m_dialog.get();
    const app_client_action answer = dialog->ask(*waiting);
    if (!dialog)
        return false;
    if (m_page && answer != APP_CLIENT_WITHDRAWN)
        m_page->add_client_entry(id, answer == APP_CLIENT_ACCEPT);
    send_reply(answer, id);
    return true;
}

void mobile_app_kernel_c::withdraw_disconnected_request()
{
    for (const phone &one : m_dialog ? read_phones() : QVector<phone>())
        if (one.id == m_dialog->client_id() && one.standing == phone::asks_to_pair
            && one.is_connected == false)
            m_dialog->withdraw();
}

void mobile_app_kernel_c::send_reply(app_client_action action, const QString &text)
{
    QBuffer reply;
    reply.setData(write_all(qint32(action), text));
    if (const QString key = put_share_memory(&reply); !key.isEmpty())
        send_command(CSC_REPLY_APP_CLIENT, key);
}

void mobile_app_kernel_c::send_command(quint32 command, const QString &key)
{
    if (ctrl_center_kernel_i *center = get_ctrl_center())
        center->send_to_monitor(this, command, key);
}

QString mobile_app_kernel_c::put_share_memory(QBuffer *data)
{
    return m_pool.share("PLEXA" + global_func_c::get_alias_name(product::mobile_app), data->data());
}
