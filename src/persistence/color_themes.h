#pragma once

#include <QColor>
#include <QVector>

// The rows of colours among which the user chooses for a device's lights.
using color_theme_list = QVector<QVector<QColor>>;

QString color_theme_path();

// None when the file is missing, the delivered ones when it is damaged; both are logged.
color_theme_list read_color_themes(const QString &path = color_theme_path());

color_theme_list delivered_color_themes(); // what the build writes into that file
