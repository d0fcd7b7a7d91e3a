#pragma once

#include <QMap>
#include <QSize>
#include <QStringList>

// One picture to draw: "look" is the name of a painter followed by what it needs to know.
struct picture {
    QString path; // below the root of the resources
    QSize size;
    int frames = 1; // more than one: an animation
    QStringList look;
    int scale = 1; // pixels for each of the size

    picture twin() const; // with finer pixels, for scaled desktops: kit/sharp_pictures.h
};

// The readable descriptions that all pictures are drawn from.
class descriptions
{
public:
    void read_glyphs(const QString &file);
    void read_devices(const QString &marks, const QString &products);

    // Rows of a picture list (see rows.h):
    //
    //     [graphics/controls  image]                                  these folders get the files below
    //     check_box/Check-Box_{normal,over,down}.png  19x18  check_box $1
    //
    // {products 8-65} are the aliases of these product types.
    //
    // Small pictures get a twin; large ones are mostly soft backgrounds that need none. A size such as
    // 600x186@2 asks for a twin, 239x62@1 goes without.
    QVector<picture> read_pictures(const QString &file) const;

    QMap<QString, QString> glyphs; // name, drawing
    QMap<QString, QString> devices; // alias, kind and marks

private:
    QStringList products_of(const QString &braces) const;

    QMap<int, QString> m_aliases; // by product type
};
