#include "dormant/keydeck/studio_hotkeys.h"

#include "foundation/log.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

static quint8 usage_of(const QString &name)
{
    static const QHash<QString, quint8> usages = [] {
        QHash<QString, quint8> all = {{"NumpadMultiply", 0x55}, {"NumpadAdd", 0x57}, {"NumpadSubtract", 0x56},
            {"NumpadDivide", 0x54}, {"NumLock", 0x53}, {"Pause", 0x48}, {"ScrollLock", 0x47},
            {"PrintScreen", 0x46}, {"PageUp", 0x4B}, {"PageDown", 0x4E}, {"Home", 0x4A}, {"End", 0x4D},
            {"Insert", 0x49}, {"ArrowUp", 0x52}, {"ArrowDown", 0x51}, {"ArrowLeft", 0x50},
            {"ArrowRight", 0x4F}, {"Tab", 0x2B}, {"Enter", 0x28}, {"Space", 0x2C}, {"Control", 0xE0},
            {"Shift", 0xE1}, {"Alt", 0xE2}, {"Meta", 0xE3}, {"CapsLock", 0x39}, {"ContextMenu", 0x65},
            {"Backquote", 0x35}, {"Minus", 0x2D}, {"Equal", 0x2E}, {"BracketLeft", 0x2F},
            {"BracketRight", 0x30}, {"Backslash", 0x31}, {"Comma", 0x36}, {"Period", 0x37}, {"Slash", 0x38}};
        for (int digit = 1; digit <= 10; ++digit) {
            all["Digit" + QString::number(digit % 10)] = quint8(0x1D + digit);
            all["Numpad" + QString::number(digit % 10)] = quint8(0x58 + digit);
        }
        for (int number = 1; number <= 12; ++number)
            all["F" + QString::number(number)] = quint8(0x39 + number);
        for (char letter = 'A'; letter <= 'Z'; ++letter)
            all[QString("Key") + letter] = quint8(4 + letter - 'A');
        return all;
    }();
    return usages.value(name);
}

std::optional<QVector<quint8>> find_studio_hotkey(const QString &folder, bool starts_stream)
{
    const QString action = starts_stream ? "startStream" : "stopStream";
    QFile file(folder + "/hotkeys.json");
    QJsonArray hotkeys;
    if (folder.isEmpty() || !file.open(QFile::ReadOnly))
        write_log("Can't find Twitch Studio hotkey settings.", false);
    else if ((hotkeys = QJsonDocument::fromJson(file.readAll())["hotkeySettings"].toArray()).isEmpty())
        write_log("Twitch Studio hotkey settings is empty.", false);

    std::optional<QVector<quint8>> keys;
    for (const QJsonValue &hotkey : std::as_const(hotkeys))
        if (hotkey["id"] == action) {
            keys.emplace();
            for (const QJsonValue &name : hotkey["hotkey"].toArray())
                keys->append(usage_of(name.toString()));
        }
    if (!keys)
        write_log(QString("Can't find %1 Stream hotkeys").arg(starts_stream ? "Start" : "Stop"), false);
    else if (keys->contains(0))
        write_log(action + " hotkeys decord failed.", false);
    return keys && !keys->contains(0) ? keys : std::nullopt;
}
