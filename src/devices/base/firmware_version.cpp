#include "devices/base/firmware_version.h"

#include "devices/base/product_table.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "persistence/product_notes.h"

#include <QDebug>

bool get_firmware_version(device_link &device, int product_type, fw_info_t &info)
{
    const version_query &query = get_product_traits(product_type).version;
    const auto answer = query.ask && device.control() ? query.ask(device, query) : std::nullopt;
    if (!answer)
        return false;
    info.mcu_ver = query.version ? query.version(*answer) : 0;
    if (query.dfu)
        info.dfu_ver = query.dfu(*answer);
    if (query.region_at)
        info.language_region = quint8(version_queries::byte_at(*answer, query.region_at));
    return true;
}

static void wait_for_region(device_link &device, int product_type, fw_info_t &info)
{
    constexpr int not_known_yet = 255;
    device.pause(100);
    for (int tried = 0; tried < 20; ++tried) {
        write_log(QString("region : %1").arg(info.language_region));
        if (info.language_region != not_known_yet)
            return;
        get_firmware_version(device, product_type, info);
        device.pause(1000);
    }
}

// Some boot loaders have the product's own ids, and tell no version however often they are asked.
static bool is_probably_in_boot_loader(int product_type)
{
    return global_func_c::get_updating_product_type(global_func_c::get_pid(product_type))
        && product_notes(product_type).get(notes::firmware_in_doubt);
}

bool wait_for_firmware_version(device_link &device, int product_type, fw_info_t &info)
{
    const int most_tries = is_probably_in_boot_loader(product_type) ? 3 : 10;
    const version_query &query = get_product_traits(product_type).version;
    for (int tried = 0; tried < most_tries && (!tried || device.pause(1000)); ++tried) {
        const bool has_answered = get_firmware_version(device, product_type, info);
        qDebug().nospace() << "monitor_device_fW_version: type=" << product_type
                           << " get_firmware_version_is_ok= " << has_answered
                           << "\nm_mcu_ver: " << info.mcu_ver << ", m_dfu_ver: " << info.dfu_ver
                           << ", m_language_region: " << info.language_region;
        if (has_answered && query.tells_region_late)
            wait_for_region(device, product_type, info);
        if (has_answered && (info.mcu_ver || !query.version))
            return true;
    }
    return false;
}
