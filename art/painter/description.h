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
};

// The readable descriptions that all pictures are drawn from. Lines starting with # are comments.
class descriptions
{
public:
    // name  rest of the line
    void read_names(const QString &file, QMap<QString, QString> &names) const;

    // Rows of a picture list:
    //
    //     [graphics/controls  image]                                  these folders get the files below
    //     check_box/Check-Box_{normal,over,down}.png  19x18  check_box $1
    //
    // {a,b,c} and {0..9} stand for several files, $1 is the text that stands for the first of them;
    // {products 8-65} are the aliases of these product types.
    QVector<picture> read_pictures(const QString &file) const;

    QMap<QString, QString> glyphs; // name, drawing
    QMap<QString, QString> devices; // alias, description
    QMap<int, QString> aliases; // by product type

private:
    QStringList alternatives(const QString &braces) const;
    void expand(
        const picture &row, const QString &rest, const QStringList &chosen, QVector<picture> &all) const;
};
