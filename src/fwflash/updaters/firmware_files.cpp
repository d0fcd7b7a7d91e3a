#include "fwflash/updaters/firmware_files.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "fwflash/updaters/firmware_failure.h"
#include "fwflash/updaters/routes.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QSettings>

firmware_files::firmware_files(int type)
    : m_type(type)
    , m_is_described(type && QFileInfo(global_func_c::get_firmware_ini_path(type)).isFile())
{
    if (!m_is_described)
        return;
    const QSettings description(global_func_c::get_firmware_ini_path(type), QSettings::IniFormat);
    for (const QString &key : description.allKeys())
        m_values[key] = description.value(key);
}

bool firmware_files::is_complete() const
{
    const QStringList &keys = find_route(m_type).image_keys;
    const auto is_there = [this](const QString &key) { return QFileInfo(image(key)).isFile(); };
    if (keys.isEmpty() ? QFileInfo(main_image()).isFile() : std::all_of(keys.begin(), keys.end(), is_there))
        return true;
    write_log(QString("%1 FW file missing, check %2")
                  .arg(global_func_c::get_alias_name(m_type), global_func_c::get_firmware_ini_path(m_type)));
    write_log("Checking firmware information, " + main_image() + " not exist");
    return false;
}

QString firmware_files::version_text() const
{
    QString text = value("version").toString();
    return text.isEmpty() ? text : text.insert(1, '.');
}

QString firmware_files::folder() const
{
    return global_func_c::get_firmware_path(m_type);
}

QString firmware_files::main_image() const
{
    return folder() + value("name").toString() + "_V" + version_text() + ".bin";
}

QString firmware_files::image(const QString &key) const
{
    return folder() + value(key).toString() + (key == "zip_name" ? ".zip" : "");
}

// Most images are bare bytes: only a sum that came with them shows that one was cut.
static bool has_its_sum(const QFileInfo &image, const QByteArray &content)
{
    QFile sums(image.path() + "/SHA256SUMS");
    if (!sums.open(QFile::ReadOnly))
        return true;
    constexpr int name_at = 66;
    for (const QByteArray &line : sums.readAll().split('\n'))
        if (line.mid(name_at).trimmed() == image.fileName().toUtf8())
            return line.startsWith(QCryptographicHash::hash(content, QCryptographicHash::Sha256).toHex());
    return true;
}

QByteArray read_image(const QString &path, const QString &if_missing, int longest)
{
    QFile file(path);
    require(QFileInfo(path).isFile() && file.open(QFile::ReadOnly),
        if_missing.isEmpty() ? QString("can not open %1").arg(path) : if_missing);
    require(file.size() > 0, path + " is empty");
    require(file.size() <= longest, QString("%1 is longer than %2 bytes").arg(path).arg(longest));
    const QByteArray content = file.readAll();
    require(content.size() == file.size() && has_its_sum(QFileInfo(path), content), path + " is damaged");
    return content;
}
