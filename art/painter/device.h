#pragma once

#include "brush.h"

#include <QStringList>

// A product as its drawing needs it: a kind and the words of devices.txt that tell it from others.
// What the words leave open comes from the product's name, so it is the same every time.
class device
{
public:
    device(const QString &alias, const QString &description);

    const QString kind; // mouse, keyboard, headset, pad, dock, microphone, dongle
    bool has(const QString &word) const { return m_words.contains(word); }
    qreal between(qreal low, qreal high); // the next choice of the product's own
    QColor shell, light, second_light;
    bool lit = true;

private:
    QStringList m_words;
    quint32 m_seed;
};

// Each kind is drawn flat, seen from above or in front, in an area of this size.
QSizeF size_of(const device &product);
void paint_device(QPainter &p, device product);

void paint_mouse(QPainter &p, device &product);
void paint_keyboard(QPainter &p, device &product);
void paint_headset(QPainter &p, device &product);
void paint_pad(QPainter &p, device &product);
void paint_dock(QPainter &p, device &product);
void paint_microphone(QPainter &p, device &product);
void paint_dongle(QPainter &p, device &product);

// Parts that several kinds share.
void paint_emblem(QPainter &p, const QPointF &centre, qreal size, const device &product);
void paint_body(QPainter &p, const QPainterPath &shape, const device &product, qreal brightness = 1);
void paint_light_line(QPainter &p, const QPainterPath &line, const device &product, qreal width);
