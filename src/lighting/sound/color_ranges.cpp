#include "lighting/sound/color_ranges.h"

#include "foundation/log.h"
#include "persistence/settings.h"

#include <QDir>
#include <QStandardPaths>

namespace
{
constexpr char index_name[] = "ColourRangeConfig.crf";
const QVector<color_ranges::stop> default_stops = {{0xFF0000, 0}, {0x00FF00, 1024}, {0x0000FF, 2048}};

// Each stretch ends with the colour that the next one begins with.
QVector<QRgb> colors_between(const QVector<color_ranges::stop> &stops)
{
    QVector<QRgb> colors;
    for (int i = 0; i + 1 < stops.size(); ++i) {
        const int end = i + 2 == stops.size() ? color_ranges::length
                                              : std::min(stops[i + 1].position, color_ranges::length);
        const int steps = std::max(end - colors.size() - 1, 0);
        for (int step = 0; step <= steps; ++step) {
            const auto mix = [&](int (*part)(QRgb)) {
                const int from = part(stops[i].color);
                return qRound(from + double(part(stops[i + 1].color) - from) * step / std::max(steps, 1));
            };
            colors.append(qRgb(mix(qRed), mix(qGreen), mix(qBlue)));
        }
    }
    return colors;
}

QStringList lines_of(const QString &path)
{
    QByteArray text;
    load_file(path, text);
    return QString::fromUtf8(text).remove('\r').split('\n', Qt::SkipEmptyParts);
}
} // namespace

color_ranges::color_ranges()
    : m_folder(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + "/Vexlor/Plexa/config/")
{
    if (!QFile::exists(m_folder + default_name))
        write(default_name, default_stops);
}

QStringList color_ranges::names() const
{
    return QFile::exists(m_folder + index_name) ? lines_of(m_folder + index_name) : QStringList();
}

QVector<QRgb> color_ranges::read(const QString &name) const
{
    if (!QFile::exists(m_folder + name)) {
        write_log("ERROR 404: file not found");
        return colors_between(default_stops);
    }
    QVector<QRgb> colors;
    const QStringList lines = lines_of(m_folder + name);
    for (const QString &line : lines)
        if (const QStringList parts = line.split('|'); parts.size() > 3)
            colors.append(qRgb(parts[0].toInt(), parts[1].toInt(), parts[2].toInt()));
    if (!colors.isEmpty() && colors.size() == lines.size())
        return colors;
    write_log(m_folder + name + " is damaged");
    return colors_between(default_stops);
}

bool color_ranges::write(const QString &name, const QVector<stop> &stops) const
{
    if (stops.isEmpty() || stops.size() > length)
        return false;
    QStringList lines;
    for (const QRgb color : colors_between(stops))
        lines.append(QString("%1|%2|%3|").arg(qRed(color)).arg(qGreen(color)).arg(qBlue(color)));

    QStringList index = names() << name;
    index.removeDuplicates();
    QDir().mkpath(m_folder);
    return save_file(m_folder + name, lines.join("\r\n").toUtf8())
        && save_file(m_folder + index_name, index.join("\r\n").toUtf8() + "\r\n");
}
