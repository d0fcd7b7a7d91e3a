#include "products/keyboards/key_layout_files.h"

#include "foundation/product_registry.h"
#include "persistence/settings.h"

#include <QFile>
#include <QXmlStreamReader>

void region_keys::load_region_keys(const QString &layout_file)
{
    QFile file(layout_file);
    if (!file.open(QFile::ReadOnly))
        return;
    m_keys.clear();
    QXmlStreamReader xml(&file);
    int elements_left = 0; // of the own region; those that are no keys count, too
    while (!xml.atEnd()) {
        if (xml.readNext() != QXmlStreamReader::StartElement)
            continue;
        const QXmlStreamAttributes attributes = xml.attributes();
        if (elements_left > 0) {
            --elements_left;
            if (xml.name() == u"KEY")
                m_keys.append(attributes.hasAttribute("index") ? attributes.value("index").toInt() : -1);
        } else if (xml.name() == u"REGION" && attributes.hasAttribute("value")
            && attributes.value("value").toInt() == m_region) {
            elements_left = attributes.value("key_count").toInt();
        }
    }
}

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
