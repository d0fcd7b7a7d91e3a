#pragma once

#include <QColor>
#include <QStringList>
#include <QVector>

// The colours that sound shows in: text files among the user's documents, with a line such as "255|0|0|" for
// each colour, and an index of them. The default range is created where it is missing.
class color_ranges
{
public:
    static constexpr int length = 2048;
    static constexpr char default_name[] = "default.crf";

    struct stop {
        QRgb color;
        int position; // the first stop lies at 0 and the last at the end, whatever they say
    };

    color_ranges();

    QStringList names() const;
    QVector<QRgb> read(const QString &name) const; // the default colours for a missing or damaged file
    bool write(const QString &name, const QVector<stop> &stops) const;

private:
    QString m_folder;
};
