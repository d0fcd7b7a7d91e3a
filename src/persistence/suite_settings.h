#pragma once

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "persistence/settings.h"

#include <QtEndian>

// The file of the settings that belong to no product.
inline QString suite_settings_path()
{
    return global_func_c::get_product_setting_name(product::suite);
}

// See read_language_setting().
inline void write_language_setting(int language)
{
    QByteArray record(sizeof(qint32), 0);
    qToLittleEndian<qint32>(language, record.data());
    write_setting(suite_settings_path(), "language", record);
}
