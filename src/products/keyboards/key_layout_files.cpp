#include "products/keyboards/key_layout_files.h"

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
