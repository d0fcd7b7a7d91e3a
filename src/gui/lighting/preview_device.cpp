#include "gui/lighting/preview_device.h"

#include "foundation/custom_event.h"
#include "foundation/product_types.h"
#include "persistence/stream.h"

#include <QPainter>

static constexpr QRect corners(int left, int top, int right, int bottom)
{
    return {QPoint(left, top), QPoint(right, bottom)};
}

const preview_model preview_mouse = {product::vask_orva, {5, 5}, 4,
    {
        {{2, 0}, "Vask-Orva_1", corners(887, 380, 897, 387)},
        {{1, 1}, "Vask-Orva_2", corners(871, 393, 933, 440)},
        {{1, 2}, "Vask-Orva_3", corners(872, 391, 951, 467)},
        {{1, 3}, "Vask-Orva_4", corners(900, 404, 958, 484)},
        {{1, 4}, "Vask-Orva_5", corners(914, 424, 964, 490)},
        {{3, 1}},
        {{3, 2}},
        {{3, 3}},
        {{3, 4}, "Vask-Orva_9", corners(1005, 467, 1019, 478)},
        {{0, 2}, "Vask-Orva_10", corners(872, 396, 925, 435)},
        {{4, 2}, "Vask-Orva_11", corners(969, 401, 988, 421)},
    }};

const preview_model preview_headset = {
    product::tobu_orva, {1, 1}, 3, {{{0, 0}, "Tobu-Orva_mask", corners(738, 224, 990, 303)}}};

const preview_model preview_keyboard = {product::vambo_orva, {6, 1}, 3,
    {
        {{0, 0}, "Vambo_Zone1_mask", corners(136, 289, 263, 371)},
        {{1, 0}, "Vambo_Zone2_mask", corners(197, 291, 341, 368)},
        {{2, 0}, "Vambo_Zone3_mask", corners(275, 299, 420, 380)},
        {{3, 0}, "Vambo_Zone4_mask", corners(332, 312, 511, 405)},
        {{4, 0}, "Vambo_Zone5_mask", corners(440, 317, 582, 423)},
        {{5, 0}, "Vambo_Zone6_mask", corners(522, 347, 673, 434)},
    }};

preview_device::preview_device(const preview_model &model, int frame_event)
    : m_model(model)
    , m_frame_event(frame_event)
    , m_grid(model.grid.width(),
          QVector<lighting_effect_t>(model.grid.height(), {.color = to_image(Qt::black), .enabled = 0}))
    , m_colors(model.zones.size(), Qt::transparent)
{
    for (const auto &[cell, mask, area] : model.zones) {
        m_grid[cell.x()][cell.y()].enabled = 1;
        m_masks.append(mask ? QImage(QString(":/graphics/FX/Orva/mask/%1.png").arg(mask))
                                  .copy(area)
                                  .convertToFormat(QImage::Format_ARGB32_Premultiplied)
                            : QImage());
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
        painter.drawImage(m_model.zones[zone].area.topLeft(), lit);
    }
}
