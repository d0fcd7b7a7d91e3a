#pragma once

#include <QColor>
#include <QImage>
#include <QPainterPath>
#include <QVector>

// One key of the keyboard view. Places are those of the board's pictures.
struct kb_layout_key_c {
    int index = -1; // its id
    int lit_index = -1;
    int z_order = 0;
    QRect rect;
    QPolygonF outline; // its light may reach beyond the rectangle
    bool is_rectangular = true;
    bool has_key_cap = false; // the light lies behind what the base picture shows
    QRect legend; // in the sheet of legends
    QRect caption; // a second place that belongs to it

    QColor hover_color{0, 161, 255, 102};
    QColor select_color{0, 180, 255, 178};
    QColor marked_color{0, 161, 255, 102};
    QColor frame_color{101, 195, 247};
    int frame_width = 2;
    QVector<QColor> led_colors{QColor(0, 0, 0, 0)}; // one for each layer

    bool is_selectable = false;
    bool is_frame_visible = true;
    bool is_led_enabled = false;
    bool accepts_drops = true;
    bool is_marked = false;
    bool is_selected = false;
    bool is_hovered = false;

    bool contains(const QPoint &point) const
    {
        return caption.contains(point)
            || (rect.contains(point) && outline.containsPoint(point, Qt::OddEvenFill));
    }
};

// What the view paints with. All but the legends have the same size.
struct board_pictures {
    QImage base;
    QImage lit; // the keys; hovering and selecting tint it
    QVector<QImage> key_images; // over the keys, for each layer
    QVector<QImage> color_layers; // take the colours of the LEDs
    QImage legends;

    QSize size() const { return base.size() / base.devicePixelRatio(); }
};

struct key_board {
    board_pictures pictures;
    QVector<kb_layout_key_c> keys;
};
