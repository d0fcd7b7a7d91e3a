// Makes what the maker's firmware packages would hold, for simulated devices:
//
//     make_firmware <folder> <folder of the stand-ins> [<size of an image>]
//
// The folder is laid out like the application folder. overlay.cpp lets simulated systems see it there.

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/mice/radio_model.h"
#include "simulated/firmware/loaders.h"
#include "simulated/firmware/made_up_image.h"
#include "simulated/firmware/vendor_wire.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDir>
#include <QProcess>
#include <QSettings>
#include <QTemporaryDir>

namespace
{
void save(const QString &path, const QByteArray &bytes, QIODevice::OpenMode mode = QIODevice::WriteOnly)
{
    QFile file(path);
    if (!file.open(mode) || file.write(bytes) != bytes.size())
        qFatal("%s can not be written", qPrintable(path));
}

// The makers of real images do not use our code either.
QByteArray convert(const QByteArray &input, const QString &command_line)
{
    const QTemporaryDir folder;
    save(folder.filePath("in"), input);
    QStringList words = command_line.split(' ');
    QProcess tool;
    tool.setWorkingDirectory(folder.path());
    tool.start(words.takeFirst(), words);
    QFile output(folder.filePath("out"));
    if (!tool.waitForFinished(-1) || tool.exitCode() || !output.open(QFile::ReadOnly))
        qFatal("%s failed: %s", qPrintable(command_line), tool.readAllStandardError().constData());
    return output.readAll();
}

QByteArray enciphered(const QByteArray &text)
{
    const QSettings key(SUITE_FOLDER "/data/fwflash/image_key.ini", QSettings::IniFormat);
    return convert(text,
        QString("openssl enc -des-ede3-cbc -K %1 -iv %2 -in in -out out")
            .arg(key.value("key").toString(), key.value("initial_value").toString()));
}

QByteArray intel_hex(const QByteArray &bytes, const QString &address)
{
    return convert(bytes, "objcopy -I binary -O ihex --change-section-address .data=" + address + " in out");
}

QByteArray flash_text(const QByteArray &bytes)
{
    QByteArray text;
    for (int at = 0; at < bytes.size(); at += 24)
        text += QString::asprintf(":%02X%08X00", bytes.mid(at, 24).size(), at).toLatin1()
            + bytes.mid(at, 24).toHex() + '\n';
    return text;
}

QByteArray rom_text(const QByteArray &bytes)
{
    QByteArray text;
    for (int at = 0; at < bytes.size(); at += 16)
        text += bytes.mid(at, 16).toHex(' ') + "\r\n";
    return text;
}

QByteArray file_for(const simulated_model &model, int version, const QByteArray &key)
{
    const QByteArray content = made_up_content(model.type, version, key);
    if (key == "EXTFLASH")
        return enciphered(flash_text(content));
    if (key == "ATTINY")
        return enciphered(intel_hex(content, "0"));
    return key == "FW" && model.make_loader == make_pic32_loader
        ? enciphered(intel_hex(content, "0x1D000000"))
        : content;
}

void write_package(const simulated_model &model, const QString &root, const QString &stand_ins)
{
    const QString data = "/data/" + global_func_c::get_alias_name(model.type) + "/";
    const QString folder = root + data + "firmware/";
    if (QDir(folder).exists()) // a second model of the product
        return;
    QDir().mkpath(folder);
    const auto add = [&](const QString &name, const QByteArray &bytes) {
        save(folder + name, bytes);
        save(folder + "SHA256SUMS",
            QCryptographicHash::hash(bytes, QCryptographicHash::Sha256).toHex() + "  " + name.toUtf8() + '\n',
            QIODevice::Append);
    };

    const QSettings description(SUITE_FOLDER + data + "firmware/fwflash.ini", QSettings::IniFormat);
    const int version = description.value("version").toInt();
    add(description.value("name").toString() + "_V" + QString::number(version).insert(1, '.') + ".bin",
        file_for(model, version, "FW"));
    for (const QString &key : description.allKeys())
        if (!QStringList{"name", "version", "FW", "fw"}.contains(key))
            add(description.value(key).toString() + (key == "zip_name" ? ".zip" : ""),
                file_for(model, version, key.toUtf8()));
    if (is_like(model.type, {product::vask_emp, product::ostra})
        && !is_like(model.type, {product::ostra_stand}))
        add("srom.dat", rom_text(made_up_content(model.type, version, "srom")));

    for (const QString name : find_loader_row(model.type)->stand_ins) {
        QFile::link(stand_ins + "/" + QFileInfo(name).fileName(), root + data + name);
        if (name == "libUSBCmdLib.so")
            add("Command_Key.bin", vendor_wire::command_key);
    }
    if (const radio_model *mouse = find_radio_model(model.type)) // only the library looks into it
        save(root + data + mouse->default_profile, "made up");
}
} // namespace

int main(int count, char **arguments)
{
    const QCoreApplication application(count, arguments);
    if (count < 3)
        qFatal("usage: make_firmware <folder> <folder of the stand-ins> [<size of an image>]");
    if (count > 3)
        made_up_size = atoi(arguments[3]);
    QDir(arguments[1]).removeRecursively();
    for (const simulated_model &model : simulated_models())
        if (model.make_loader)
            write_package(model, arguments[1], arguments[2]);
}
