#include "auxiliary/installer/firmware_queue.h"

#include "contracts/firmware_upgrade.h"
#include "foundation/custom_event.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/siblings.h"
#include "persistence/stream.h"
#include "platform/clock.h"

#include <QFile>
#include <QLibrary>

// The updates of pairs need the user's hands, and are offered by the configuration program, as these two are.
static bool is_left_to_the_user(int type)
{
    return get_partner(type) || is_like(type, {product::vask_xp_air_dock, product::wicka_microphone});
}

firmware_queue::firmware_queue(const QString &packages)
    : m_packages(packages)
{
}

firmware_queue::~firmware_queue() = default;

void firmware_queue::start()
{
    QLibrary library(global_func_c::get_dll_path("fwflash", product::suite)); // it stays loaded
    write_log("Loading firmware upgrade dll. Path = " + library.fileName(), false);
    auto *create = reinterpret_cast<fwflash_i *(*)(QWidget *)>(library.resolve("create"));
    write_log(create ? "Load firmware upgrade dll success!" : "Load firmware upgrade dll failed!", false);
    m_module.reset(create ? create(this) : nullptr);
    m_is_done = !m_module;
    if (!m_module)
        return;
    m_module->set_mode(FWFLASH_IN_INSTALLER);

    constexpr int time_to_look_around = 60000;
    call_after(time_to_look_around, this, [this] { queue_devices({}); });
}

void firmware_queue::queue_devices(const QByteArray &ids)
{
    if (std::exchange(m_knows_devices, true))
        return;
    QVector<quint16> vendors, products;
    read_all(ids, vendors, products);
    for (int i = 0; i < qMin(vendors.size(), products.size()); ++i) {
        const int normal = global_func_c::get_product_type(products[i]);
        const int type = normal ? normal : global_func_c::get_updating_product_type(products[i]);
        if (type && !is_left_to_the_user(type)
            && QFile::exists(m_packages + "data/" + global_func_c::get_alias_name(type)))
            m_devices.append({vendors[i], products[i], quint16(type)});
    }
    start_next();
}

void firmware_queue::start_next()
{
    m_is_writing = false;
    m_is_done = m_devices.isEmpty();
    if (!m_is_done)
        m_module->set_pid(m_devices[0].vendor_id, m_devices[0].product_id, m_devices[0].type, true);
}

void firmware_queue::customEvent(QEvent *event)
{
    const QVariant &payload = static_cast<custom_event_c *>(event)->payload;
    const int kind = event->type();
    if (kind == CE_FWFLASH_DEVICES)
        return queue_devices(payload.toByteArray());
    if (m_devices.isEmpty())
        return;
    qint16 type = 0;
    bool success = false;
    switch (kind) {
    case CE_FWFLASH_START:
        m_is_writing = true;
        return emit device_started(m_devices.first().type); // the event names none for a boot loader
    case CE_PROGRESS_MAX:
        return emit total_changed(payload.toInt());
    case CE_PROGRESS_VALUE:
        return emit progressed(payload.toInt());
    case CE_CABLE_NEWS:
        return emit cable_changed(payload.toString());
    case CE_FWFLASH_FINISH:
        read_all(payload.toByteArray(), type, success);
        if (const device ended = m_devices.takeFirst(); m_is_writing && !success)
            m_failures += ended.type;
        return start_next();
    }
}
