#include "monitor/successor.h"

#include "contracts/partner_devices.h"
#include "foundation/bytes.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "monitor/kernel.h"
#include "persistence/settings.h"
#include "platform/clock.h"

namespace
{
// Both sides number the commands for themselves.
enum from_successor : quint32 {
    managed_products = 0,
    flip_shift = 2,
    flip_shift_lock = 4,
    take_products = 7,
    return_products = 8,
};
enum to_successor : quint32 {
    nothing = 0,
    key_record = 1,
    flip_shift_key = 2,
    flip_shift_lock_key = 4,
    products_moved = 7,
};

QString list_path()
{
    return global_func_c::get_setting_path() + "Plexa_II.ini";
}

QSet<quint16> read_list()
{
    const auto file = open_ini(list_path());
    file->beginGroup("General");
    QSet<quint16> taken;
    for (const QString &product : file->childKeys())
        if (file->value(product, "0").toInt() != 0)
            taken.insert(quint16(product.toUInt(nullptr, 16)));
    return taken;
}

// A wireless mouse and its receiver go together.
QVector<quint16> with_partner(quint16 product)
{
    using namespace product;
    const int type = global_func_c::get_product_type(product);
    for (const auto &[mouse, receiver] :
        {std::pair(vask_xp_air, vask_xp_air_dongle), std::pair(nuvo_air, nuvo_air_dongle)})
        if (type == mouse || type == receiver)
            return {global_func_c::get_pid(mouse), global_func_c::get_pid(receiver)};
    return {product};
}
} // namespace

successor_bridge::successor_bridge(monitor_kernel_c &kernel)
    : m_kernel(kernel)
    , m_server("PlexaMonitor")
{
    m_kernel.arrival().set_others_products(read_list());
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, &successor_bridge::take_over);
    connect(&m_server, &record_server::joined, this, [this](record_channel *client) {
        m_client = client;
        connect(client, &record_channel::received, this, &successor_bridge::on_message);
    });
}

void successor_bridge::on_message(const ipc_message &message)
{
    const ipc_data_s record = message.record();
    const QByteArray bytes = read_share_memory(record.text());
    if (bytes.isEmpty()) {
        write_log("Read data from Plexa2, but data size is 0!!");
        return;
    }
    write_log(QString("Read data from Plexa2, CMD : %1").arg(record.command));

    qint8 status = 0;
    QVector<qint16> products;
    switch (record.command) {
    case flip_shift:
        if (read_all(bytes, status)) {
            m_kernel.post_parl_message(sync_all_flip_shift, write_all(status));
            write_log(QString("Plexa 2 flip-shift all trigger, status : %1").arg(quint8(status)));
        }
        break;
    case flip_shift_lock:
        if (read_all(bytes, status)) {
            m_kernel.post_parl_message(sync_all_flip_shift_lock, write_all(status));
            write_log(QString("Plexa 2 flip-shift lock/unlock all trigger, status : %1").arg(quint8(status)));
        }
        break;
    case managed_products:
        if (read_all(bytes, products))
            m_kernel.arrival().set_others_products(QSet<quint16>(products.begin(), products.end()));
        break;
    case take_products:
        if (read_all(bytes, products) && !products.isEmpty()) {
            m_wanted = m_pending = products;
            m_timer.start(real_ms(10));
        }
        break;
    case return_products:
        if (read_all(bytes, products))
            give_back(products);
        break;
    }
}

// A device that is still being read is handed over when that is done.
void successor_bridge::take_over()
{
    write_log("Plexa 2 take over device begin.");
    for (const qint16 product : QVector<qint16>(m_pending)) {
        monitor_device_i *device = m_kernel.find_device(maker_vendor_id, quint16(product));
        if (device && device->is_reading_device_info()) {
            write_log(QString("Before migration, wait %1 initial process.")
                          .arg(global_func_c::get_disp_name(device->product_type())));
            continue;
        }
        if (m_kernel.arrival().cancel(global_func_c::get_product_type(quint16(product))))
            set_taken(quint16(product), true);
        m_pending.removeOne(product);
    }
    if (!m_pending.isEmpty()) {
        m_timer.start(real_ms(500));
        return;
    }
    write_log("Plexa 2 take over device finish.");
    send(products_moved, write_all(qint16(take_products), m_wanted));
}

void successor_bridge::give_back(const QVector<qint16> &products)
{
    write_log("Plexa 2 give back device begin.");
    for (const qint16 id : products) {
        const auto product = quint16(id);
        const int type = global_func_c::get_product_type(product);
        write_log(QString("Plexa 2 give back %1.").arg(global_func_c::get_disp_name(type)));
        set_taken(product, false);
        m_kernel.arrival().look_again([product](const device_identity &device) {
            return device == device_identity{maker_vendor_id, product};
        });
    }
    write_log("Plexa 2 give back device finish.");
    send(products_moved, write_all(qint16(return_products), products));
}

void successor_bridge::set_taken(quint16 product, bool is_taken)
{
    write_log(is_taken ? "Monitor kernel : star deactivate device for Plexa2."
                       : "Monitor kernel : star activate device for plexa.");
    QSet<quint16> taken = m_kernel.arrival().others_products();
    settings_file file(list_path());
    for (const quint16 member : with_partner(product)) {
        if (taken.contains(member) == is_taken)
            continue;
        if (is_taken)
            taken.insert(member);
        else
            taken.remove(member);
        file.set_plain_value("General/" + QString::number(member, 16), int(is_taken));
    }
    m_kernel.arrival().set_others_products(taken);
}

void successor_bridge::forward_sync_record(const parl_key_record_s &record)
{
    const auto state = qint8(record.key_state);
    switch (record.function) {
    case partner_function::flip_shift:
    case partner_function::flip_shift_lock:
        send(key_record, write_all(raw_bytes(record)));
        break;
    case partner_function::all_flip_shift:
        send(flip_shift_key, write_all(state));
        break;
    case partner_function::all_flip_shift_lock:
        send(flip_shift_lock_key, write_all(state));
        break;
    default:
        send(nothing, {});
    }
}

void successor_bridge::send(quint32 command, const QByteArray &bytes)
{
    if (m_client)
        m_client->send(0, command, m_pool.share("PLEXA_MONITOR_TO_PLEXA2", bytes));
}
