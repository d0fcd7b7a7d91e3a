#include "lighting/spatial/layout_file.h"

#include "foundation/log.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace
{
QList<int> numbers_of(const QJsonValue &array)
{
    constexpr int limit = 1 << 20; // sums and products of them stay in range
    QList<int> numbers;
    for (const QJsonValue number : array.toArray())
        numbers.append(qBound(-limit, number.toInt(), limit));
    return numbers;
}

device_layout device_of(const QJsonObject &entry)
{
    const auto choice = [&entry](const char *key, const QStringList &names) {
        return std::max(names.indexOf(entry[key].toString()), 0);
    };
    const QList<int> position = numbers_of(entry["position"]); // width, height, left, top
    device_layout device{.name = entry["name"].toString(),
        .kind = device_layout::kind_type(choice("type", {"", "mouse", "headset", "keyboard"})),
        .format = device_layout::format_type(choice("rgb", {"rgb", "bgr", "rgby", "bri"})),
        .position = {position.value(2), position.value(3), std::max(position.value(0), 0), position.value(1)},
        .led_numbers = numbers_of(entry["ledenumeration"]),
        .key_codes = numbers_of(entry["SendKeyMapping"])};

    for (const QJsonValue pair : entry["ledpositions"].toArray()) {
        const QList<int> point = numbers_of(pair);
        device.leds.append({point.value(0), point.value(1)});
    }
    if (!device.leds.isEmpty())
        device.drawing_width = device.leds.takeFirst().x(); // the first pair is the drawing's size
    if (device.drawing_width <= 0)
        device.leds.clear();
    return device;
}
} // namespace

QMap<int, device_layout> read_layout_file(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    const QJsonDocument document = QJsonDocument::fromJson(file.readAll());
    const QJsonObject entries = document["Devices"].toObject();
    if (entries.isEmpty()) {
        write_log(document.isNull() ? QString("Load %1 failed!").arg(path)
                                    : "Can't find Devices node in JSON file.");
        return {};
    }

    QMap<int, device_layout> devices;
    for (const QString &key : entries.keys())
        if (const int pid = key.toInt(nullptr, 16); !devices.contains(pid))
            devices[pid] = device_of(entries[key].toObject());
    return devices;
}
