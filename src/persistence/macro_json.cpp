#include "persistence/macro_json.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace
{
struct named_keys {
    int first; // HID usage, or a mouse button
    std::initializer_list<const char *> names;
};

// The names are part of the format and the same for every keyboard layout.
const named_keys key_names[] = {
    {4,
        {"A", "B", "C", "D", "E", "F", "G", "H", "I", "J", "K", "L", "M", "N", "O", "P", "Q", "R", "S", "T",
            "U", "V", "W", "X", "Y", "Z"}},
    {30, {"1", "2", "3", "4", "5", "6", "7", "8", "9", "0"}},
    {40, {"Enter", "ESC", "BackSpace", "Tab", "Space"}},
    {45, {"-", "=", "[", "]", "\\", "#", ";", "'", "`", ",", ".", "/", "CapsLock"}},
    {58, {"F1", "F2", "F3", "F4", "F5", "F6", "F7", "F8", "F9", "F10", "F11", "F12"}},
    {70, {"PrintSCR", "ScrollLock", "Pause", "Insert", "Home", "PageUp", "Delete", "End", "PageDown"}},
    {79, {"RightArrow", "LeftArrow", "DownArrow", "UpArrow"}},
    {83,
        {"NumLock", "/", "*", "-", "+", "Enter", "1", "2", "3", "4", "5", "6", "7", "8", "9", "0", ".",
            "\\"}},
    {224, {"LeftCtrl", "LeftShift", "LeftAlt", "LeftGUI", "RightCtrl", "RightShift", "RightAlt", "RightGUI"}},
    {240, {"MouseLeft", "MouseRight", "MouseMiddle", "MouseButton4", "MouseButton5"}},
};

QString key_name_of_usage(quint8 usage)
{
    for (const auto &[first, names] : key_names)
        if (usage >= first && usage < first + int(names.size()))
            return names.begin()[usage - first];
    return "";
}

QJsonObject to_json(const macro_key_info_t &key)
{
    return {{"ActionType", key.key_action}, {"Delay", QString::number(key.delay)},
        {"Key",
            QJsonObject{{"Code", key.key_map},
                {"Names", QJsonArray{key_name_of_usage(key.key_map), QJsonValue::Null}}}}};
}

QJsonObject to_json(const QString &group, const macro_record_t &macro)
{
    QJsonArray keys;
    for (const macro_key_info_t &key : macro.keys)
        keys.append(to_json(key));
    return {{"ActivationType", macro.type}, {"EndActions", QJsonValue::Null}, {"FunctionName", macro.name()},
        {"GroupName", group}, {"IconCode", 59666}, {"IsFirmwareExecutable", true},
        {"Label", group + '/' + macro.name()}, {"LoopActions", keys}, {"LoopCount", macro.loop_count},
        {"LoopType", 0}, {"StartActions", QJsonValue::Null}, {"SupportedDevices", 0}, {"Type", 5}};
}
} // namespace

QByteArray to_macro_json(const QVector<macro_group_t> &groups)
{
    QByteArray lines;
    for (const macro_group_t &group : groups)
        for (const macro_record_t &macro : group.macros)
            lines += QJsonDocument(to_json(group.name, macro)).toJson(QJsonDocument::Compact) + '\n';
    return lines;
}
