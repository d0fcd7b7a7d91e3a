#include "dormant/devices/key_places.h"

#include "foundation/product_registry.h"
#include "persistence/settings.h"

#include <QRandomGenerator>

void generate_key_pos_mapping(const QByteArray &key_order)
{
    constexpr int key_count = 111;
    const QString folder = global_func_c::get_user_data_path();
    const settings_file codes(folder + "default_hid_code.txt");
    settings_file places(folder + "key_pos_mapping.txt");
    for (int number = 1; number <= key_count; ++number) {
        const QString key = QString("KEYS/%1").arg(number);
        places.set_plain_value(key, key_order.indexOf(char(codes.plain_value(key, 0).toInt())));
    }
}

int free_zone_id(const orva_device_base_c::zone_map &zones, int lowest)
{
    constexpr int highest = 10000;
    if (!zones.contains(-1))
        return -1;
    int id = 0;
    do
        id = QRandomGenerator::global()->bounded(lowest, highest + 1);
    while (zones.contains(id));
    return id;
}
