#pragma once

#include <QString>
#include <QVector>

#include <optional>

// The keys that the user has chosen for an action in the live-streaming studio, as usages in the order of
// pressing. Nothing, and a line in the log, when its file in this folder does not tell them.
std::optional<QVector<quint8>> find_studio_hotkey(const QString &folder, bool starts_stream);
