// Makes what the programs read from the list of products:
//     pack_products <products.xml> <application folder>
// writes settings.xml, and for each product data/<alias>/version.ini, firmware/fwflash.ini, and its module.

#include <QDir>
#include <QDomDocument>
#include <QMap>
#include <QSaveFile>
#include <QSet>
#include <QXmlStreamWriter>

using products = QList<QDomElement>;

static const QStringList kinds = {"mouse", "keyboard", "headset", "pad"}; // numbered as "device_type"

static QDomElement read(const QString &path)
{
    QFile file(path);
    QDomDocument document;
    QString error;
    int line = 0;
    if (!file.open(QFile::ReadOnly) || !document.setContent(&file, &error, &line))
        qFatal("%s:%d: %s", qPrintable(path), line, qPrintable(error));
    return document.documentElement();
}

static void write(const QString &path, const QByteArray &bytes)
{
    QDir().mkpath(QFileInfo(path).path());
    QSaveFile file(path);
    if (!file.open(QFile::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        qFatal("%s can not be written", qPrintable(path));
}

// What a row leaves out may be as with the product that it is like.
static void take_from_sibling(QDomElement &product, const products &above)
{
    const QString like = product.attribute("like");
    if (like.isEmpty())
        return;
    const int type = product.attribute("type").toInt();
    const auto sibling = std::find_if(above.begin(), above.end(), [&](const QDomElement &row) {
        return row.attribute("alias_name") == like && row.attribute("type").toInt() < type;
    });
    if (sibling == above.end())
        qFatal("type %d is like \"%s\", which is no older product above it", type, qPrintable(like));
    product.setAttribute("like", sibling->attribute("type"));
    for (const char *name : {"dll_name", "macro", "macro_keys", "flip_zone_keys", "extend_keys", "lists",
             "plexa2", "auto_unplug_plugin", "images"})
        if (sibling->hasAttribute(name) && !product.hasAttribute(name))
            product.setAttribute(name, sibling->attribute(name));
}

// The rest follows from what the row has.
static void complete(QDomElement &product)
{
    const int kind = kinds.indexOf(product.tagName());
    const QString alias = product.attribute("alias_name");
    const auto fill = [&product](const char *name, const QString &value) {
        if (!product.hasAttribute(name))
            product.setAttribute(name, value);
    };
    fill("disp_name", alias);
    if (kind < 0)
        return;
    fill("dll_name", alias.toLower());
    fill("device_type", QString::number(kind));
    fill("release", "1");
    fill("firmware", "105");
}

static void check_unique(const products &list, const char *name)
{
    QSet<QString> seen;
    for (const QDomElement &product : list) {
        const QString value = product.attribute(name).toUpper();
        if (!value.isEmpty() && seen.contains(value))
            qFatal("two products have the %s \"%s\"", name, qPrintable(value));
        seen += value;
    }
}

static void write_entry(QXmlStreamWriter &xml, const char *name, const QDomElement &source)
{
    QMap<QString, QString> attributes; // the same order in every build
    for (int i = 0; i < source.attributes().size(); ++i)
        attributes[source.attributes().item(i).nodeName()] = source.attributes().item(i).nodeValue();

    xml.writeEmptyElement(name);
    for (auto attribute = attributes.begin(); attribute != attributes.end(); ++attribute)
        xml.writeAttribute(attribute.key(), *attribute);
}

static void write_counts(QXmlStreamWriter &xml, const char *section, const products &list, const char *column)
{
    xml.writeStartElement(section);
    for (const QDomElement &product : list)
        if (product.hasAttribute(column)) {
            xml.writeEmptyElement(section);
            xml.writeAttribute("type", product.attribute("type"));
            xml.writeAttribute("count", product.attribute(column));
        }
    xml.writeEndElement();
}

static void write_list(QXmlStreamWriter &xml, const char *section, const products &list, const char *word)
{
    xml.writeStartElement(section);
    for (const QDomElement &product : list)
        if (product.attribute("lists").split(' ').contains(word)) {
            xml.writeEmptyElement("PRODUCT");
            xml.writeAttribute("type", product.attribute("type"));
        }
    xml.writeEndElement();
}

static QByteArray make_settings(const products &languages, const products &list)
{
    QByteArray bytes;
    QXmlStreamWriter xml(&bytes);
    xml.writeStartDocument();
    xml.writeStartElement("SETTINGS");
    xml.writeStartElement("LANGUAGES");
    for (const QDomElement &language : languages)
        write_entry(xml, "LANGUAGE", language);
    xml.writeEndElement();
    xml.writeStartElement("PRODUCTS");
    for (const QDomElement &product : list)
        write_entry(xml, "PRODUCT", product);
    xml.writeEndElement();
    write_counts(xml, "MACRO_KEY_COUNT", list, "macro_keys");
    write_counts(xml, "FLIP_ZONE_KEY_COUNT", list, "flip_zone_keys");
    write_counts(xml, "EXTEND_KEY_COUNT", list, "extend_keys");
    write_list(xml, "OVRA_PRODUCT", list, "lighting");
    write_list(xml, "M_KEY_PRODUCT", list, "m_key");
    write_list(xml, "T_KEY_PRODUCT", list, "t_key");
    xml.writeEndDocument();
    return bytes;
}

// Every product has a module in its folder. One module serves them all.
static void link_module(const QString &folder, const QDomElement &product)
{
    const QString path = folder + "lib" + product.attribute("dll_name").toLower() + ".so";
    QFile::remove(path);
    if (!QFile::link("../../libproduct_pages.so", path))
        qFatal("%s can not be made", qPrintable(path));
}

// A product fits to the suite when both name the same "compatibility" for it.
static QByteArray make_version(const QDomElement &root, const products &list)
{
    QString text = QString("[General]\nversion=%1\n").arg(root.attribute("version"));
    for (const QDomElement &product : list)
        text += QString("\n[%1]\ncompatibility=%2\n")
                    .arg(product.attribute("type"), root.attribute("compatibility"));
    return text.toUtf8();
}

// The updater, the configuration program and one vendor's updater each read a description of their own.
static void describe_firmware(const QString &folder, const QDomElement &product)
{
    const QString name = product.attribute("alias_name");
    const QString version = "_V" + product.attribute("firmware").insert(1, '.');
    const QStringList keys = product.attribute("images").split(' ', Qt::SkipEmptyParts);
    const auto file_of = [&](const QString &key) {
        const bool is_main = key.toUpper() == "FW";
        return key == "zip_name" ? name + version : name + (is_main ? "" : "_" + key) + version + ".bin";
    };
    QString files;
    for (const QString &key : keys)
        files += key + "=" + file_of(key) + "\n";
    write(folder + "fwflash.ini",
        QString("[General]\nname=%1\nversion=%2\n%3")
            .arg(name, product.attribute("firmware"), files)
            .toUtf8());
    if (!keys.isEmpty())
        write(folder + "version.ini", ("[Version]\n" + files).toUtf8());
    if (keys.contains("bset"))
        write(folder + "info.ini",
            QString("[General]\nfile=%1\nbset=%2\n").arg(file_of("FW"), file_of("bset")).toUtf8());
}

int main(int count, char **arguments)
{
    if (count != 3)
        qFatal("usage: pack_products <products.xml> <application folder>");
    const QDomElement root = read(arguments[1]);
    const QString folder = QString(arguments[2]) + "/";

    products languages, list;
    for (QDomElement row = root.firstChildElement(); !row.isNull(); row = row.nextSiblingElement())
        (row.tagName() == "language" ? languages : list) += row;
    for (int row = 0; row < list.size(); ++row) {
        take_from_sibling(list[row], list.mid(0, row));
        complete(list[row]);
    }
    for (const char *name : {"type", "alias_name", "pid"})
        check_unique(list, name);

    write(folder + "settings.xml", qCompress(make_settings(languages, list), 9));
    for (const QDomElement &product : list) {
        const QString alias = product.attribute("alias_name");
        const bool is_suite = product.attribute("type") == "1";
        write(folder + "data/" + alias + "/version.ini",
            make_version(root, is_suite ? list : products{product}));
        if (product.hasAttribute("dll_name"))
            link_module(folder + "data/" + alias + "/", product);
        if (product.hasAttribute("firmware"))
            describe_firmware(folder + "data/" + alias + "/firmware/", product);
    }
}
