#include "foundation/product_registry.h"

#include "foundation/log.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "foundation/system_helpers.h"

#include <QFile>
#include <QXmlStreamReader>

struct language_t {
    QString name;
    QString file;
};

struct registry {
    // The suite's own folders have their name before anything is read.
    QMap<int, product_t> products = {{product::suite, {.alias_name = "plexa"}}};
    QMap<int, int> siblings;
    QMap<quint16, int> device_types;
    QMap<int, language_t> languages;
};

static registry known;

static int number(const QXmlStreamAttributes &attributes, const char *name, int base, int otherwise)
{
    const QLatin1String attribute(name);
    return attributes.hasAttribute(attribute) ? attributes.value(attribute).toInt(nullptr, base) : otherwise;
}

static void read_language(const QXmlStreamAttributes &attributes)
{
    known.languages[number(attributes, "id", 10, 0)] = {
        attributes.value("name").toString(), attributes.value("file").toString()};
}

static void read_product(const QXmlStreamAttributes &attributes)
{
    const int type = number(attributes, "type", 10, 0);
    if (const int older = number(attributes, "like", 10, 0); older < type)
        known.siblings[type] = older;
    product_t &product = known.products[type];
    product.listed = true;
    product.pid = number(attributes, "pid", 16, 0);
    product.updating_pid = number(attributes, "updating_pid", 16, 0);
    if (product.updating_pid == 0)
        product.updating_pid = product.pid;
    product.dll_name = attributes.value("dll_name").toString();
    product.alias_name = attributes.value("alias_name").toString();
    product.disp_name = attributes.value("disp_name").toString();
    if (product.disp_name.isEmpty())
        product.disp_name = product.dll_name;
    product.macro = number(attributes, "macro", 16, -1);
    product.auto_unplug_plugin = number(attributes, "auto_unplug_plugin", 10, 0) != 0;
    product.plexa2 = number(attributes, "plexa2", 10, 0) != 0;

    const int device_type = number(attributes, "device_type", 16, -1);
    if (device_type >= 0 && device_type <= 3)
        known.device_types[product.pid] = qMin(device_type, known.device_types.value(product.pid, 3));
}

static void read_macro_key_count(const QXmlStreamAttributes &attributes)
{
    known.products[number(attributes, "type", 10, 0)].macro_key_count = number(attributes, "count", 10, 0);
}

template <bool product_t::*flag> static void read_flag(const QXmlStreamAttributes &attributes)
{
    if (const int type = number(attributes, "type", 10, 1); type != product::suite)
        known.products[type].*flag = true;
}

struct section {
    const char *name;
    const char *entry;
    void (*read)(const QXmlStreamAttributes &);
};

static constexpr section sections[] = {
    {"LANGUAGES", "LANGUAGE", read_language},
    {"PRODUCTS", "PRODUCT", read_product},
    {"MACRO_KEY_COUNT", "MACRO_KEY_COUNT", read_macro_key_count},
    {"OVRA_PRODUCT", "PRODUCT", read_flag<&product_t::orva>},
    {"M_KEY_PRODUCT", "PRODUCT", read_flag<&product_t::m_key>},
    {"T_KEY_PRODUCT", "PRODUCT", read_flag<&product_t::t_key>},
};

static void read_section(QXmlStreamReader &xml, const section &section)
{
    while (xml.readNextStartElement()) {
        if (xml.name() == QLatin1String(section.entry))
            section.read(xml.attributes());
        xml.skipCurrentElement();
    }
}

void global_func_c::load_settings_xml(const QString &path)
{
    known = {};
    QFile file(path);
    if (!file.exists())
        write_log(path + " not exist");
    if (!file.open(QFile::ReadOnly))
        return;
    QXmlStreamReader xml(qUncompress(file.readAll()));
    while (!xml.atEnd())
        if (xml.readNext() == QXmlStreamReader::StartElement)
            for (const section &section : sections)
                if (xml.name() == QLatin1String(section.name)) {
                    read_section(xml, section);
                    break;
                }
}

void global_func_c::init()
{
    load_settings_xml(get_app_dir() + "settings.xml");
}

int get_sibling(int product_type)
{
    return known.siblings.value(product_type);
}

static product_t find(int type)
{
    return known.products.value(type);
}

// The first listed product that fits; 0 when none does.
template <class Condition> static int find_type(const Condition &fits)
{
    for (auto product = known.products.cbegin(); product != known.products.cend(); ++product)
        if (product->listed && fits(*product))
            return product.key();
    return 0;
}

int global_func_c::get_product_type(quint16 pid)
{
    return find_type([pid](const product_t &product) { return product.pid == pid; });
}

int global_func_c::get_updating_product_type(quint16 pid)
{
    return find_type([pid](const product_t &product) { return product.updating_pid == pid; });
}

int global_func_c::get_product_type_by_alias(const QString &alias)
{
    return find_type([&alias](const product_t &product) {
        return product.alias_name.compare(alias, Qt::CaseInsensitive) == 0;
    });
}

int global_func_c::get_product_count()
{
    return get_alias_map().size();
}

int global_func_c::get_product_type_at(int index)
{
    return get_alias_map().keys().value(index);
}

QMap<int, QString> global_func_c::get_alias_map()
{
    QMap<int, QString> aliases;
    for (auto product = known.products.cbegin(); product != known.products.cend(); ++product)
        if (product->listed)
            aliases[product.key()] = product->alias_name;
    return aliases;
}

quint16 global_func_c::get_pid(int type)
{
    return find(type).pid;
}

quint16 global_func_c::get_updating_pid(int type)
{
    return find(type).updating_pid;
}

QString global_func_c::get_alias_name(int type)
{
    return find(type).alias_name;
}

QString global_func_c::get_dll_name(int type, bool raw)
{
    const QString name = find(type).dll_name;
    return raw ? name : QString(name).replace('_', ' ');
}

QString global_func_c::get_disp_name(int type, bool raw)
{
    const QString name = find(type).disp_name;
    return raw ? name : QString(name).replace('_', ' ');
}

int global_func_c::get_device_type(quint16 pid)
{
    return known.device_types.value(pid, -1);
}

int global_func_c::get_macro_key_count(int type)
{
    return find(type).macro_key_count;
}

bool global_func_c::is_orva_product(int type)
{
    return find(type).orva;
}

bool global_func_c::is_m_key_product(int type)
{
    return find(type).m_key;
}

bool global_func_c::is_t_key_product(int type)
{
    return find(type).t_key;
}

bool global_func_c::is_macro_product(int list_number, int type)
{
    const int macro = find(type).macro;
    switch (list_number) {
    case 0:
        return macro != -1;
    case 1:
    case 2:
        return macro != -1 && (macro & list_number);
    default:
        return false;
    }
}

bool global_func_c::is_auto_unplug_plugin(int type)
{
    return find(type).auto_unplug_plugin;
}

bool global_func_c::is_plexa2_product(int type)
{
    return find(type).plexa2;
}

QList<int> global_func_c::get_language_ids()
{
    return known.languages.keys();
}

QString global_func_c::get_language_name(int language)
{
    return known.languages.value(language).name;
}

QString global_func_c::get_language_file(int language)
{
    return known.languages.value(language).file;
}

QString global_func_c::get_region_code(int index)
{
    static const QStringList codes = {"US", "EU", "UK", "FR", "RU", "BR", "JP", "KR", "NO", "CH", "IT", "TR",
        "BE", "HU", "LC", "SK", "CZ", "PT", "ES", "TH", "AR", "TC"};
    return codes.value(index);
}
