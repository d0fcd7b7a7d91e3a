#include "updates/manifest.h"

#include "foundation/bytes.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QSettings>

#include <memory>

#include <openssl/evp.h>

static bool is_signed(const QByteArray &text, const QByteArray &signature, const QByteArray &public_key)
{
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, unsigned_data(public_key), public_key.size()),
        EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    return key && check && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1
        && EVP_DigestVerify(
               check.get(), unsigned_data(signature), signature.size(), unsigned_data(text), text.size())
        == 1;
}

bool is_inner_path(const QString &path)
{
    const QStringList names = path.split('/');
    return !path.contains(QChar(0)) && !names.contains("") && !names.contains(".") && !names.contains("..");
}

// A link may climb first and then descend. One that climbs again later could do so from behind another link.
static bool is_inner_link(const QString &path, QString target)
{
    for (int depth = path.count('/'); depth > 0 && target.startsWith("../"); --depth)
        target.remove(0, 3);
    return is_inner_path(target);
}

update_failure manifest::read(const QByteArray &signed_text, const QByteArray &public_key)
{
    if (public_key.isEmpty())
        return update_failure::no_key;
    const int line_end = signed_text.indexOf('\n');
    const QByteArray text = signed_text.mid(line_end + 1);
    if (line_end < 0 || !is_signed(text, QByteArray::fromHex(signed_text.left(line_end)), public_key))
        return update_failure::forged;

    const QJsonObject root = QJsonDocument::fromJson(text).object(), listed = root["files"].toObject();
    manifest read{.product = root["product"].toString(), .version = root["version"].toInt()};
    for (auto entry = listed.begin(); entry != listed.end(); ++entry) {
        const QJsonObject about = entry->toObject();
        const package_file file = {
            .size = qint64(about["size"].toDouble()),
            .sha256 = QByteArray::fromHex(about["sha256"].toString().toLatin1()),
            .is_executable = about["executable"].toBool(),
            .link = about["link"].toString(),
        };
        if (!is_inner_path(entry.key()) || !(file.link.isEmpty() || is_inner_link(entry.key(), file.link)))
            return update_failure::forged;
        read.files[entry.key()] = file;
    }
    if (!is_inner_path(read.product))
        return update_failure::damaged;
    *this = read;
    return update_failure::none;
}

bool manifest::is_older_than_installed(const QString &folder) const
{
    const QSettings installed(folder + "data/" + product + "/version.ini", QSettings::IniFormat);
    return version < installed.value("version").toInt();
}
