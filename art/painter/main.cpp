#include "gif.h"
#include "look.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QDir>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QSaveFile>
#include <QSet>
#include <QtConcurrent>

// Draws every picture of the suite:
//     painter <folder of the descriptions> <list of the products> <folder for the pictures>
// Each folder below pictures/ is a package: its lists become <package>.qrc. A picture is kept under the
// fingerprint of all that it was drawn from, so that the next run draws only what has changed, and
// pictures that several packages or folders share are drawn and kept once.

static QByteArray contents(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

static void write(const QString &path, const QByteArray &bytes)
{
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        qFatal("%s cannot be written", qPrintable(path));
}

static QString fingerprint(const picture &picture, const descriptions &book)
{
    static const QByteArray painter =
        QCryptographicHash::hash(contents(QCoreApplication::applicationFilePath()), QCryptographicHash::Sha1);
    QCryptographicHash hash(QCryptographicHash::Sha1);
    hash.addData(painter);
    hash.addData(QString("%1 %2 %3 %4 ")
                     .arg(picture.size.width())
                     .arg(picture.size.height())
                     .arg(picture.frames)
                     .arg(picture.scale)
                     .toUtf8());
    for (const QString &word : picture.look)
        hash.addData((word + ' ' + book.glyphs.value(word) + ' ' + book.devices.value(word) + ' ').toUtf8());
    return hash.result().toHex() + '.' + picture.path.section('.', -1);
}

static QImage draw(const picture &picture, const descriptions &book, int frame)
{
    const look paint = looks().value(picture.look.first());
    if (!paint)
        qFatal("%s: nothing looks like \"%s\"", qPrintable(picture.path), qPrintable(picture.look.first()));
    QImage image(picture.size * picture.scale, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter p(&image);
    p.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    p.setPen(Qt::NoPen);
    p.scale(picture.scale, picture.scale);
    QStringList words = picture.look.mid(1);
    if (picture.frames > 1)
        words << QString::number(double(frame) / picture.frames);
    canvas field{p, QRectF({}, picture.size), words, book};
    paint(field);
    return image;
}

static void make(const picture &picture, const descriptions &book, const QString &file)
{
    QVector<QImage> frames;
    for (int i = 0; i < picture.frames; ++i)
        frames << draw(picture, book, i);
    const QByteArray format = file.section('.', -1).toLatin1();
    QBuffer bytes;
    if (format == "gif")
        bytes.setData(encode_gif(frames));
    else if (!bytes.open(QIODevice::WriteOnly) || !frames[0].save(&bytes, format))
        qFatal("%s: no such format", qPrintable(picture.path));
    write(file, bytes.data());
}

int main(int argc, char *argv[])
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    if (argc != 4)
        qFatal("usage: painter <descriptions> <products> <pictures>");
    QElapsedTimer clock;
    clock.start();

    const QDir art(argv[1]), out(argv[3]);
    descriptions book;
    book.read_glyphs(art.filePath("glyphs.txt"));
    book.read_devices(art.filePath("devices.txt"), argv[2]);

    out.mkpath("drawn");
    QMap<QString, QByteArray> lists_of_files;
    QSet<QString> wanted;
    QVector<QPair<picture, QString>> missing;
    const QDir packages(art.filePath("pictures"));
    for (const QString &package : packages.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        const QDir lists(packages.filePath(package));
        QMap<QString, QString> files;
        for (const QString &list : lists.entryList(QDir::Files))
            for (const picture &picture : book.read_pictures(lists.filePath(list))) {
                const QString file = out.filePath("drawn/" + fingerprint(picture, book));
                if (files.contains(picture.path))
                    qFatal("%s: described twice", qPrintable(picture.path));
                files[picture.path] = file;
                if (!wanted.contains(file) && !QFile::exists(file))
                    missing << qMakePair(picture, file);
                wanted << file;
            }
        QString qrc = "<RCC><qresource prefix=\"/\">\n";
        for (auto file = files.cbegin(); file != files.cend(); ++file)
            qrc += QString("<file alias=\"%1\">%2</file>\n").arg(file.key(), file.value());
        lists_of_files[out.filePath(package + ".qrc")] = (qrc + "</qresource></RCC>\n").toUtf8();
    }

    QtConcurrent::blockingMap(
        missing, [&](const QPair<picture, QString> &one) { make(one.first, book, one.second); });
    for (auto list = lists_of_files.cbegin(); list != lists_of_files.cend(); ++list)
        if (contents(list.key()) != list.value())
            write(list.key(), list.value());
    for (const QFileInfo &file : QDir(out.filePath("drawn")).entryInfoList(QDir::Files))
        if (!wanted.contains(file.filePath()))
            QFile::remove(file.filePath());
    qInfo("%d of %d pictures drawn in %.1f s", int(missing.size()), int(wanted.size()),
        clock.elapsed() / 1000.0);
}
