#include "kit/sharp_pictures.h"

#include <QFile>
#include <QGuiApplication>
#include <QImageIOPlugin>
#include <QImageReader>
#include <QProxyStyle>

// Many pictures lie in the resources a second time in double size: name.png and name@2x.png.
static QString find_twin(const QIODevice *device)
{
    const auto *file = qobject_cast<const QFile *>(device);
    if (!file || !file->fileName().startsWith(":/"))
        return {};
    const QString twin = file->fileName().replace(".png", "@2x.png");
    return QFile::exists(twin) ? twin : QString();
}

class sharp_picture final : public QImageIOHandler
{
public:
    explicit sharp_picture(QIODevice *device)
    {
        setDevice(device);
        setFormat("png");
    }

    bool canRead() const override { return true; }

    bool read(QImage *image) override
    {
        const QImage twin = QImageReader(find_twin(device())).read();
        const qreal scale = qApp->devicePixelRatio();
        *image = twin.scaled(
            (QSizeF(twin.size()) / 2 * scale).toSize(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        image->setDevicePixelRatio(scale);
        return !twin.isNull();
    }
};

// Qt asks it before its own reader of PNG files.
class sharp_picture_format final : public QImageIOPlugin
{
    Q_OBJECT
    Q_PLUGIN_METADATA(IID QImageIOHandlerFactoryInterface_iid FILE "sharp_pictures.json")
public:
    Capabilities capabilities(QIODevice *device, const QByteArray &) const override
    {
        return find_twin(device).isEmpty() ? Capabilities() : CanRead;
    }

    QImageIOHandler *create(QIODevice *device, const QByteArray &) const override
    {
        return new sharp_picture(device);
    }
};

#include "sharp_pictures.moc"

const QStaticPlugin qt_static_plugin_sharp_picture_format();

void use_sharp_pictures()
{
    if (qApp->devicePixelRatio() == 1)
        return;
    QCoreApplication::setAttribute(Qt::AA_UseHighDpiPixmaps); // icons too
    qRegisterStaticPluginFunction(qt_static_plugin_sharp_picture_format());
}

// When a picture is cut off, Qt counts its pixels as if they were points, and shows another part of it.
class sharp_style final : public QProxyStyle
{
public:
    sharp_style()
        : QProxyStyle("Fusion")
    {
    }

    void drawItemPixmap(
        QPainter *painter, const QRect &area, int alignment, const QPixmap &picture) const override
    {
        const QSize size = get_shown_size(picture);
        const QRect place =
            alignedRect(QGuiApplication::layoutDirection(), Qt::Alignment(alignment), size, area);
        painter->save();
        if (!area.contains(place)) // else rounding would cut its last pixels
            painter->setClipRect(area, Qt::IntersectClip);
        painter->drawPixmap(place.topLeft(), picture);
        painter->restore();
    }
};

QStyle *make_sharp_style()
{
    return new sharp_style;
}

QPixmap scale_to_width(const QPixmap &picture, int width)
{
    const qreal scale = qApp->devicePixelRatio();
    if (picture.isNull() || picture.width() == width * scale)
        return picture;
    QPixmap scaled = picture.scaledToWidth(qRound(width * scale), Qt::SmoothTransformation);
    scaled.setDevicePixelRatio(scale);
    return scaled;
}

// In pixels of the screen.
void draw_frame(QPainter &painter, const QRect &area, const QColor &color, int inset)
{
    const QTransform to_screen = painter.deviceTransform();
    const int line = qMax(1, qRound(to_screen.m11()));
    const QRectF place = to_screen.mapRect(QRectF(area));
    const QRect whole(place.topLeft().toPoint(), place.bottomRight().toPoint() - QPoint(1, 1));
    const auto shrunk = [&](int by) { return QRegion(whole.adjusted(by, by, -by, -by)); };

    painter.save();
    painter.setTransform(to_screen.inverted(), true);
    for (const QRect &side : shrunk(inset * line) - shrunk((inset + 1) * line))
        painter.fillRect(side, color);
    painter.restore();
}
