#include "devices/base/firmware_check.h"

#include "contracts/monitor_device.h"
#include "contracts/monitor_kernel.h"
#include "devices/base/life_cycle_log.h"
#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/product_notes.h"

#include <QFileInfo>

namespace
{
bool is_keyboard(int product_type)
{
    return global_func_c::get_device_type(global_func_c::get_pid(product_type)) == 1;
}

// A mouse and its stand are in order only together: false while the other one still waits for its update.
bool note_for_stand(int product_type, int version, bool is_supported)
{
    const product_pair *pair = find_product_pair(product_type);
    if (!pair || pair->kind != product_pair::stand)
        return true;
    stand_versions versions(*pair);
    versions.remove_when_both_are(global_func_c::get_firmware_ini_version(product_type));
    if (!is_supported)
        versions.start(version);
    return !versions.exist();
}
} // namespace

bool firmware_check::judge(const std::optional<fw_info_t> &told)
{
    take(told);
    const int type = m_device.product_type();
    if (!told) {
        if (m_device.is_firmware_version_ok()) // it stays listed, and an update may help
            offer_update(type);
        return false;
    }
    const bool is_pair_in_order = note_for_stand(type, m_info.mcu_ver, is_supported());
    if (is_supported()) {
        if (is_pair_in_order)
            mark_in_order();
        return true;
    }
    log_product(type, m_log.other_firmware);
    if (m_info.mcu_ver < global_func_c::get_firmware_ini_version(type))
        offer_update(type);
    return get_product_traits(type).firmware == firmware_rule::any;
}

void firmware_check::take(const std::optional<fw_info_t> &told)
{
    const int type = m_device.product_type();
    m_is_told = told.has_value();
    m_info = told.value_or(fw_info_t());
    if (m_device.kernel())
        m_device.kernel()->set_value(type, m_info.mcu_ver);
    if (!told)
        return log_product(type, m_log.no_firmware);
    if (product_notes noted(type); noted.get(notes::firmware_in_doubt))
        noted.set_later(notes::firmware_in_doubt, false);
    if (is_supported() && is_preferred_to_rival(type)) // while it is away, its receiver would take it for old
        if (product_notes receiver(get_rival(type)); receiver.get(notes::mouse_check) == 0)
            receiver.set_later(notes::mouse_check, notes::mouse_check.if_missing);

    write_log("fw_info.language_region = " + QString::number(m_info.language_region));
    const QString region = ", region = " + global_func_c::get_region_code(m_info.language_region);
    log_product(type, m_log.firmware + (is_keyboard(type) ? region : QString()),
        {QString::number(global_func_c::get_firmware_ini_version(type)), QString::number(m_info.mcu_ver),
            QString::number(m_info.dfu_ver)});
    find_keyboard_layout();
}

bool firmware_check::is_supported() const
{
    const int type = m_device.product_type();
    const int supported = global_func_c::get_firmware_ini_version(type);
    const bool may_be_newer = get_product_traits(type).firmware == firmware_rule::or_newer;
    return m_is_told && supported
        && (may_be_newer ? m_info.mcu_ver >= supported : m_info.mcu_ver == supported);
}

void firmware_check::mark_in_order()
{
    if (m_device.kernel())
        m_device.kernel()->add_fw_ok_product(m_device.product_type());
}

void firmware_check::offer_update(int product_type)
{
    if (m_device.kernel() && !is_product_under_updating(product_type))
        m_device.kernel()->show_update_notify();
}

// A keyboard names its layout. When there are no pictures of it, the American or the European one serves.
void firmware_check::find_keyboard_layout()
{
    constexpr int not_known = 255;
    constexpr quint8 american = 0;
    constexpr quint8 european = 1;
    constexpr quint8 japanese = 6;
    constexpr quint8 american_shapes[] = {0, 4, 6, 7, 19, 20, 21};

    quint8 &region = m_info.language_region;
    if (region == not_known)
        region = european;
    if (!is_keyboard(m_device.product_type())
        || (region == japanese && get_product_traits(m_device.product_type()).has_japanese_keys))
        return;
    const QString code = global_func_c::get_region_code(region);
    const QString path = global_func_c::get_keyboard_layout_path(m_device.product_type()) + code + '/';
    if (!code.isEmpty() && QFileInfo::exists(path))
        return;
    const quint8 named = region;
    region = std::ranges::count(american_shapes, named) ? american : european;
    write_log("not find region path = " + path);
    write_log(QString("Change language from %1 to %2").arg(named).arg(region));
}
