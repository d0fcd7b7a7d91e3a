#include "dormant/foundation/product_facts.h"

#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"

#include <QFile>
#include <QSettings>
#include <QXmlStreamReader>

static int read_count(const char *entry, int product_type)
{
    QFile file(get_app_dir() + "settings.xml");
    if (!file.open(QFile::ReadOnly))
        return 0;
    QXmlStreamReader xml(qUncompress(file.readAll()));
    quint16 count = 0;
    while (!xml.atEnd())
        if (xml.readNext() == QXmlStreamReader::StartElement && xml.name() == QLatin1String(entry)
            && xml.attributes().value("type") == QString::number(product_type))
            count = xml.attributes().value("count").toInt();
    return count;
}

int get_flip_zone_key_count(int product_type)
{
    return read_count("FLIP_ZONE_KEY_COUNT", product_type);
}

int get_extend_key_count(int product_type)
{
    return read_count("EXTEND_KEY_COUNT", product_type);
}

QString get_alien_fx_path(int product_type)
{
    return global_func_c::get_product_data_path(product_type) + "alien_fx/";
}

QString get_default_dat_path()
{
    return global_func_c::get_user_data_path() + "default.dat";
}

int get_test_value(int index)
{
    const QSettings file(global_func_c::get_user_data_path() + "test_value.ini", QSettings::IniFormat);
    return index >= 0 && index < 10 ? file.value(QString::number(index)).toInt() : 0;
}
