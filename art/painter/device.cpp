#include "device.h"

#include <QCryptographicHash>
#include <QMap>

// The last kind that is named: what devices.txt says comes after the list of products.
static QString kind_of(const QString &description)
{
    static const QStringList kinds = {
        "mouse", "keyboard", "headset", "pad", "dock", "microphone", "dongle", "software"};
    QString kind;
    for (const QString &word : description.split(' '))
        if (kinds.contains(word))
            kind = word;
    return kind;
}

device::device(const QString &alias, const QString &description)
    : kind(kind_of(description))
    , m_words(description.split(' '))
    , m_seed(QCryptographicHash::hash(alias.toUtf8(), QCryptographicHash::Md5)
                 .toHex()
                 .left(7)
                 .toUInt(nullptr, 16))
{
    static const QMap<QString, QColor> shells = {
        {"white", QColor(206, 209, 213)}, {"grey", QColor(92, 96, 102)}};
    static const int hues[] = {199, 199, 186, 214, 262, 322, 168, 28}; // most shine in the suite's own blue
    shell = QColor(54, 57, 62);
    for (auto tone = shells.begin(); tone != shells.end(); ++tone)
        if (has(tone.key()))
            shell = *tone;
    const int hue = hues[int(between(0, 8))];
    light = QColor::fromHsv(hue, 165, 250);
    second_light = has("rainbow") ? QColor::fromHsv((hue + 120) % 360, 170, 250)
                                  : QColor::fromHsv((hue + 34) % 360, 185, 250);
}

qreal device::between(qreal low, qreal high)
{
    m_seed = m_seed * 1664525 + 1013904223;
    return low + (high - low) * (m_seed >> 8) / (1 << 24);
}

QSizeF size_of(const device &product)
{
    static const QMap<QString, QSizeF> sizes = {{"mouse", {110, 190}}, {"keyboard", {440, 160}},
        {"headset", {200, 210}}, {"pad", {330, 250}}, {"dock", {150, 150}}, {"microphone", {120, 220}},
        {"dongle", {60, 150}}};
    if (product.kind == "keyboard")
        return {product.has("mini")  ? 300.0
                : product.has("tkl") ? 356.0
                                     : 440.0,
            product.has("rest") ? 196.0 : 150.0};
    if (product.has("wide"))
        return {460, 200};
    return sizes.value(product.kind, {100, 100});
}

void paint_device(QPainter &p, device product)
{
    static const QMap<QString, void (*)(QPainter &, device &)> painters = {{"mouse", paint_mouse},
        {"keyboard", paint_keyboard}, {"headset", paint_headset}, {"pad", paint_pad}, {"dock", paint_dock},
        {"microphone", paint_microphone}, {"dongle", paint_dongle}};
    if (!painters.contains(product.kind))
        qFatal("no device is called \"%s\"", qPrintable(product.kind));
    painters[product.kind](p, product);
}

// The maker's mark: two strokes that meet like a bird's wings.
void paint_emblem(QPainter &p, const QPointF &centre, qreal size, const device &product)
{
    QPainterPath wing;
    wing.moveTo(-0.5, -0.42);
    wing.lineTo(-0.22, -0.42);
    wing.lineTo(0, 0.12);
    wing.lineTo(0, 0.52);
    wing.closeSubpath();
    QTransform place = QTransform::fromTranslate(centre.x(), centre.y());
    place.scale(size, size);
    QPainterPath mark = place.map(wing);
    mark.addPath(place.map(QTransform::fromScale(-1, 1).map(wing)));
    if (product.lit)
        paint_light(p, mark, product.light, size * 0.5);
    else
        p.fillPath(mark, colour::mix(product.shell, Qt::white, 0.25));
}

// A shell of matt plastic: light from the upper left, a bright rim, a dark foot.
void paint_body(QPainter &p, const QPainterPath &shape, const device &product, qreal brightness)
{
    const QRectF box = shape.boundingRect();
    const QColor shell = colour::mix(Qt::black, product.shell, brightness);
    QRadialGradient body(
        box.x() + box.width() * 0.36, box.y() + box.height() * 0.22, qMax(box.width(), box.height()) * 0.85);
    body.setColorAt(0, colour::mix(shell, Qt::white, 0.30));
    body.setColorAt(0.45, shell);
    body.setColorAt(1, colour::mix(shell, Qt::black, 0.62));
    p.fillPath(shape, body);
    p.save();
    p.setClipPath(shape, Qt::IntersectClip);
    p.strokePath(shape, QPen(down_gradient(box, colour::light(0.42), colour::light(0.05)), 2.4));
    p.restore();
    p.strokePath(shape, QPen(colour::shade(0.75), 0.7));
}

void paint_light_line(QPainter &p, const QPainterPath &line, const device &product, qreal width)
{
    const QRectF box = line.boundingRect();
    if (!product.lit) {
        p.strokePath(line, QPen(colour::shade(0.5), width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        return;
    }
    QLinearGradient colours(box.topLeft(), box.width() > box.height() ? box.topRight() : box.bottomLeft());
    colours.setColorAt(0, product.light);
    colours.setColorAt(1, product.second_light);
    for (const qreal reach : {width * 4, width * 1.5})
        paint_soft(p, box.adjusted(-width, -width, width, width), reach, [&](QPainter &soft) {
            soft.strokePath(line, QPen(colours, width * 1.6, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        });
    p.strokePath(line, QPen(colours, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    p.strokePath(line, QPen(colour::light(0.45), width * 0.4, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}
