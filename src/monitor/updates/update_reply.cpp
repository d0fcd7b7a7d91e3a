#include "monitor/updates/update_reply.h"

#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "persistence/settings.h"
#include "updates/update_list.h"

#include <QDir>
#include <QJsonArray>
#include <QRegularExpression>
#include <QVersionNumber>

using registry = global_func_c;

namespace
{
constexpr int optional_features[] = {product::alien_fx, product::parl, product::audio_driver};

CLog update_log;

QString get_service_key(int type)
{
    return QString::number(registry::get_pid(type), 16).toUpper();
}

// The Qir headsets are updated with their stations.
int get_reported_type(int type)
{
    const bool is_headset =
        is_like(type, {product::qir_max_air}) && !is_like(type, {product::qir_max_air_dock});
    return is_headset ? get_partner(type) : type;
}

bool is_installed_hardware(int type)
{
    return registry::get_pid(type) && type != product::suite && !std::ranges::count(optional_features, type)
        && (QFile::exists(registry::get_product_data_path(type) + "version.ini")
            || QFile::exists(registry::get_firmware_ini_path(type)));
}

QVector<int> collect_query_types(const QVector<int> &connected)
{
    QVector<int> types;
    const auto add = [&types](int type) {
        if (!types.contains(get_reported_type(type)))
            types += get_reported_type(type);
    };
    std::ranges::for_each(connected, add);
    for (const int type : registry::get_alias_map().keys())
        if (is_installed_hardware(type))
            add(type);
    return types;
}

// The ten newest versions, the newest first.
void write_change_log(const QJsonObject &changes, const QString &path)
{
    QStringList versions = changes.keys();
    std::stable_sort(versions.begin(), versions.end(), [](const QString &one, const QString &other) {
        return QVersionNumber::fromString(one) > QVersionNumber::fromString(other);
    });
    QString text;
    for (const QString &version : versions.mid(0, 10)) {
        text += '[' + version + "]\n";
        for (const QJsonValue &change : changes[version].toArray())
            text += change.toVariant().toString() + '\n';
    }
    if (!text.isEmpty() && QDir().mkpath(QFileInfo(path).path()))
        save_file(path, text.toUtf8());
}

update_item_t take_offer(int type, const QJsonObject &offer, int current_version, int language)
{
    update_item_t item = {
        .type = type,
        .file_url = offer["file"].toString(),
        .current_version = current_version,
        .latest_version = offer["version"].toVariant().toString().remove('.').toInt(),
        .size = offer["size"].toVariant().toLongLong(),
    };
    if (item.latest_version == 0 && (type != product::suite || offer.isEmpty()))
        item.latest_version = current_version;
    write_change_log(offer["changelog"].toObject(), get_change_log_file(type, language));
    record_latest_version(type, item.latest_version);
    write_update_log(type == product::suite && offer.isEmpty()
            ? "Auto update : Server response NULL, means current PLEXA version is latest."
            : QString("Auto update : Server response %1 latest version = %2")
                  .arg(type == product::suite ? "PLEXA" : registry::get_alias_name(type))
                  .arg(item.latest_version));
    return item;
}

int get_installed_version(int type)
{
    return registry::get_product_version(type).toInt();
}
} // namespace

bool update_interest::covers(int type) const
{
    switch (type) {
    case product::alien_fx:
        return registry::is_alien_fx_used();
    case product::parl:
        return registry::is_parl_used();
    case product::audio_driver:
        return needs_audio_driver;
    default:
        return type != product::mobile_app;
    }
}

QString make_update_query(const update_interest &interest)
{
    constexpr int other_system = 22; // the service has numbers for the versions of Windows only
    QStringList hardware, software;
    for (const int type : collect_query_types(interest.connected)) {
        const int firmware = registry::get_firmware_ini_version(type);
        hardware +=
            QString(R"("%1":{"driver":%2,"firmware":%3})")
                .arg(get_service_key(type), firmware ? registry::get_product_version_text(type) : "0.0")
                .arg(firmware);
    }
    for (const int type : optional_features)
        if (interest.covers(type))
            software +=
                QString(R"("%1":%2)").arg(get_service_key(type), registry::get_product_version_text(type));
    return QString(R"(data={"system":%1,"version":%2,"protocol":2,"hardware":{%3},"software":{%4}})")
        .arg(QString::number(other_system), registry::get_product_version_text(product::suite),
            hardware.join(','), software.join(','));
}

QVector<update_item_t> take_update_offers(
    const QJsonObject &offers, const update_interest &interest, int language)
{
    QVector<update_item_t> items;
    if (offers.contains("plexa"))
        items += take_offer(
            product::suite, offers["plexa"].toObject(), get_installed_version(product::suite), language);
    for (const bool is_hardware : {true, false}) {
        const QJsonObject products = offers[is_hardware ? "hardware" : "software"].toObject();
        for (const QString &key : products.keys()) {
            const quint16 pid = key.toUShort(nullptr, 16);
            const int type = pid ? registry::get_product_type(pid) : product::none;
            if (type == product::none || (!is_hardware && !interest.covers(type)))
                continue;
            const bool lacks_firmware = is_hardware && !QFile::exists(registry::get_firmware_ini_path(type));
            items += take_offer(
                type, products[key].toObject(), lacks_firmware ? 0 : get_installed_version(type), language);
        }
    }
    return items;
}

QString describe_reply(const QJsonDocument &reply, bool with_addresses)
{
    static const QRegularExpression address(R"(("file": ")http[^\n]*")");
    QString text = reply.toJson();
    return with_addresses ? text : text.replace(address, R"(\1hided")");
}

void open_update_log()
{
    update_log.init_log(registry::get_user_data_path(), "Auto_Update");
}

void write_update_log(const QString &text)
{
    update_log.write_log(text, false);
}
