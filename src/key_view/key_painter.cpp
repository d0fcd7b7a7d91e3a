#include "key_view/key_painter.h"

#include <QPainter>

namespace
{
class key_painter
{
public:
    key_painter(
        QPainter &painter, const kb_layout_key_c &key, const board_pictures &pictures, view_rules rules)
        : m_painter(painter)
        , m_key(key)
        , m_pictures(pictures)
        , m_selects_several(rules.selection == view_rules::several)
    {
        m_rectangle.addRect(key.rect);
        m_outline.addPolygon(key.outline);
        m_outline.closeSubpath();
        m_shape = key.is_rectangular ? m_rectangle : m_outline;
        if (!key.caption.isNull())
            m_shape.addRect(key.caption);
    }

    void paint_flat()
    {
        if (m_key.has_key_cap)
            m_painter.setCompositionMode(QPainter::CompositionMode_DestinationOver);
        fill(m_outline, m_pictures.lit);
        m_painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
        paint_state(m_shape);
        const bool shows_hover = m_selects_several && m_key.is_hovered && !m_key.is_selected;
        if (m_key.is_led_enabled && !m_key.is_marked && !shows_hover)
            tint(m_shape, m_pictures.lit, m_key.led_colors.value(0));
        if (m_key.is_marked)
            tint(m_shape, m_pictures.lit, m_key.marked_color);
        fill(m_outline, m_pictures.key_images.value(0));
    }

    void paint_layered()
    {
        const QVector<QColor> &colors = m_key.led_colors;
        fill(m_key.is_rectangular ? m_rectangle : m_outline, m_pictures.lit);
        paint_state(m_shape);
        if (m_key.is_led_enabled) {
            for (int layer = 0; layer < colors.size(); ++layer)
                tint(m_outline, of_layer(m_pictures.color_layers, layer), colors[layer]);
            fill(m_outline, m_pictures.lit);
            paint_state(m_outline);
        }
        if (m_key.is_marked)
            tint(m_outline, m_pictures.lit, m_key.hover_color);
        for (int layer = 0; layer < colors.size(); ++layer)
            for (const QColor &color : {QColor(0, 0, 0, 127), colors[layer]})
                tint(m_shape, of_layer(m_pictures.key_images, layer), color);
    }

    void paint_frame()
    {
        if (!m_key.is_frame_visible || !m_key.is_selected)
            return;
        m_painter.save();
        m_painter.setRenderHint(QPainter::Antialiasing);
        m_painter.setPen(
            {m_key.frame_color, qreal(m_key.frame_width), Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin});
        const qreal inset = m_key.frame_width / 2.0; // the next key would paint over it
        if (m_key.is_rectangular)
            m_painter.drawRoundedRect(QRectF(m_key.rect).adjusted(inset, inset, -inset, -inset), 3, 3);
        else
            m_painter.drawPolygon(m_key.outline);
        m_painter.restore();
    }

private:
    static QImage of_layer(const QVector<QImage> &images, int layer)
    {
        return images.value(layer, images.value(0));
    }

    // Where several keys are selected they keep their colours: the frame tells.
    void paint_state(const QPainterPath &shape)
    {
        if (m_key.is_selected && !m_selects_several)
            tint(shape, m_pictures.lit, m_key.select_color);
        else if (m_key.is_selectable && m_key.is_hovered && !m_key.is_selected)
            tint(shape, m_pictures.lit, m_key.hover_color);
    }

    void fill(const QPainterPath &shape, const QImage &picture, const QPoint &origin = {})
    {
        if (picture.isNull())
            return;
        m_painter.save();
        m_painter.setClipPath(shape);
        m_painter.drawImage(origin, picture);
        m_painter.restore();
    }

    // What the picture covers inside the shape, in one colour.
    void tint(const QPainterPath &shape, const QImage &picture, const QColor &color)
    {
        const qreal ratio = picture.devicePixelRatio();
        const QRect area = shape.boundingRect().toAlignedRect() & QRect({}, picture.size() / ratio);
        if (area.isEmpty() || !color.isValid() || !color.alpha())
            return;
        QImage part = picture.copy({area.topLeft() * ratio, area.size() * ratio});
        QPainter colouring(&part);
        colouring.setCompositionMode(QPainter::CompositionMode_SourceIn);
        colouring.fillRect(part.rect(), color);
        colouring.end();
        fill(shape, part, area.topLeft());
    }

    QPainter &m_painter;
    const kb_layout_key_c &m_key;
    const board_pictures &m_pictures;
    const bool m_selects_several;
    QPainterPath m_rectangle;
    QPainterPath m_outline;
    QPainterPath m_shape;
};
} // namespace

void paint_key(
    QPainter &painter, const kb_layout_key_c &key, const board_pictures &pictures, view_rules rules)
{
    key_painter one(painter, key, pictures, rules);
    if (rules.is_layered)
        one.paint_layered();
    else
        one.paint_flat();
    one.paint_frame();
}
