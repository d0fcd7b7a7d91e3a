#include "brush.h"

#include <QtMath>

QColor colour::with_alpha(QColor colour, qreal alpha)
{
    colour.setAlphaF(qBound(0.0, alpha, 1.0));
    return colour;
}

QColor colour::mix(const QColor &a, const QColor &b, qreal b_share)
{
    const auto part = [b_share](qreal x, qreal y) { return x + (y - x) * b_share; };
    return QColor::fromRgbF(part(a.redF(), b.redF()), part(a.greenF(), b.greenF()),
        part(a.blueF(), b.blueF()), part(a.alphaF(), b.alphaF()));
}

QLinearGradient down_gradient(const QRectF &area, const QColor &top, const QColor &bottom)
{
    QLinearGradient gradient(area.topLeft(), area.bottomLeft());
    gradient.setColorAt(0, top);
    gradient.setColorAt(1, bottom);
    return gradient;
}

QPainterPath rounded(const QRectF &area, qreal radius)
{
    QPainterPath path;
    path.addRoundedRect(area, radius, radius);
    return path;
}

void paint_edge(
    QPainter &p, const QRectF &area, qreal radius, const QColor &top, const QColor &bottom, qreal width)
{
    const qreal half = width / 2;
    p.setBrush(Qt::NoBrush);
    p.setPen(QPen(down_gradient(area, top, bottom), width));
    p.drawRoundedRect(area.adjusted(half, half, -half, -half), radius - half, radius - half);
    p.setPen(Qt::NoPen);
}

// One pass of a running mean over a line of pixels; three passes look like a Gaussian blur.
static void mean(const uchar *from, uchar *to, int count, int step, int reach)
{
    int sum = 0;
    for (int i = -reach; i <= reach; ++i)
        sum += from[qBound(0, i, count - 1) * step];
    for (int i = 0; i < count; ++i) {
        to[i * step] = sum / (2 * reach + 1);
        sum += from[qMin(i + reach + 1, count - 1) * step] - from[qMax(i - reach, 0) * step];
    }
}

static void blur(QImage &image, int reach)
{
    QImage other(image.size(), image.format());
    const int width = image.width(), height = image.height(), line = image.bytesPerLine();
    for (int pass = 0; pass < 3; ++pass) {
        for (int y = 0; y < height; ++y)
            for (int channel = 0; channel < 4; ++channel)
                mean(image.constBits() + y * line + channel, other.bits() + y * line + channel, width, 4,
                    reach);
        for (int x = 0; x < width * 4; ++x)
            mean(other.constBits() + x, image.bits() + x, height, line, reach);
    }
}

void paint_soft(QPainter &p, const QRectF &area, qreal radius, const std::function<void(QPainter &)> &paint)
{
    const qreal reach = radius * qSqrt(qAbs(p.transform().determinant()));
    const int coarse = qBound(1, int(reach / 5), 8); // what is blurred anyway needs no fine pixels
    const int rim = qCeil(reach * 2 / coarse) * coarse + coarse;
    const QRect pixels = p.transform().mapRect(area).toAlignedRect().adjusted(-rim, -rim, rim, rim)
        & QRect(QPoint(-rim, -rim), QSize(p.device()->width() + 2 * rim, p.device()->height() + 2 * rim));
    if (pixels.isEmpty())
        return;
    QImage layer(pixels.size() / coarse + QSize(1, 1), QImage::Format_ARGB32_Premultiplied);
    layer.fill(Qt::transparent);
    QPainter painter(&layer);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setTransform(p.transform() * QTransform::fromTranslate(-pixels.x(), -pixels.y())
        * QTransform::fromScale(1.0 / coarse, 1.0 / coarse));
    painter.setPen(Qt::NoPen);
    paint(painter);
    painter.end();
    if (const int steps = qRound(reach / 2 / coarse); steps > 0)
        blur(layer, steps);
    p.save();
    p.resetTransform();
    p.drawImage(QRect(pixels.topLeft(), layer.size() * coarse), layer);
    p.restore();
}

void paint_light(QPainter &p, const QPainterPath &shape, const QColor &colour, qreal radius, qreal strength)
{
    const QPainter::CompositionMode mode = p.compositionMode();
    for (const qreal reach : {radius, radius / 3})
        paint_soft(p, shape.boundingRect(), reach, [&](QPainter &soft) {
            soft.fillPath(shape, colour::with_alpha(colour, strength * (reach == radius ? 0.75 : 0.9)));
        });
    p.setCompositionMode(mode);
    p.fillPath(shape, colour::mix(colour, Qt::white, 0.35 * strength));
}

QPainterPath lettering(
    const QString &text, const QPointF &at, int pixel_size, int weight, qreal spacing, bool italic)
{
    QFont font("Inter Display");
    font.setPixelSize(pixel_size);
    font.setWeight(weight);
    font.setItalic(italic);
    font.setLetterSpacing(QFont::AbsoluteSpacing, spacing);
    QPainterPath path;
    path.addText(at, font, text);
    return path;
}
