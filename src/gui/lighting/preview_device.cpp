#include "gui/lighting/preview_device.h"

#include "foundation/custom_event.h"
#include "foundation/product_types.h"
#include "persistence/stream.h"

#include <QBitmap>
#include <QPainter>

const preview_model preview_mouse = {product::vask_orva, {5, 5}, 4,
    {
        {{2, 0}, "Vask-Orva_1"},
        {{1, 1}, "Vask-Orva_2"},
        {{1, 2}, "Vask-Orva_3"},
        {{1, 3}, "Vask-Orva_4"},
        {{1, 4}, "Vask-Orva_5"},
        {{3, 1}},
        {{3, 2}},
        {{3, 3}},
        {{3, 4}, "Vask-Orva_9"},
        {{0, 2}, "Vask-Orva_10"},
        {{4, 2}, "Vask-Orva_11"},
    }};

const preview_model preview_headset = {product::tobu_orva, {1, 1}, 3, {{{0, 0}, "Tobu-Orva_mask"}}};

const preview_model preview_keyboard = {product::vambo_orva, {6, 1}, 3,
    {
        {{0, 0}, "Vambo_Zone1_mask"},
        {{1, 0}, "Vambo_Zone2_mask"},
        {{2, 0}, "Vambo_Zone3_mask"},
        {{3, 0}, "Vambo_Zone4_mask"},
        {{4, 0}, "Vambo_Zone5_mask"},
        {{5, 0}, "Vambo_Zone6_mask"},
    }};

// Only the part that holds light is kept, with its place as the offset.
static QImage load_mask(const char *name)
{
    const QImage whole = QImage(QString(":/graphics/FX/Orva/mask/%1.png").arg(name))
                             .convertToFormat(QImage::Format_ARGB32_Premultiplied);
    const QRect area =
        QRegion(QBitmap::fromImage(whole.createMaskFromColor(0, Qt::MaskInColor))).boundingRect();
    QImage mask = whole.copy(area);
    mask.setOffset(area.topLeft());
    return mask;
}

preview_device::preview_device(const preview_model &model, int frame_event)
    : m_model(model)
    , m_frame_event(frame_event)
    , m_grid(model.grid.width(),
          QVector<lighting_effect_t>(model.grid.height(), {.color = to_image(Qt::black), .enabled = 0}))
    , m_colors(model.zones.size(), Qt::transparent)
{
    for (const auto &[cell, mask] : model.zones) {
        m_grid[cell.x()][cell.y()].enabled = 1;
        m_masks.append(mask ? load_mask(mask) : QImage());
    }
}

void preview_device::customEvent(QEvent *event)
{
    QMap<int, zone_grid> frame;
    if (event->type() != m_frame_event
        || !read_all(static_cast<custom_event_c *>(event)->payload.toByteArray(), frame))
        return;
    for (int zone = 0; zone < m_colors.size(); ++zone) {
        const QPoint cell = m_model.zones[zone].cell;
        if (const auto column = frame[-1].value(cell.x()); cell.y() < column.size())
            m_colors[zone] = to_color(column[cell.y()].color);
    }
    emit changed();
}

void preview_device::paint(QPainter &painter) const
{
    for (int zone = 0; zone < m_colors.size(); ++zone) {
        if (m_masks[zone].isNull())
            continue;
        QImage lit = m_masks[zone];
        QPainter tint(&lit);
        tint.setCompositionMode(QPainter::CompositionMode_SourceIn);
        tint.fillRect(lit.rect(), m_colors[zone]);
        tint.end();
        painter.drawImage(m_masks[zone].offset(), lit);
    }
}
