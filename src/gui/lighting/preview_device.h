#pragma once

#include "contracts/lighting.h"
#include "contracts/orva_effects.h"

#include <QImage>
#include <QObject>

class QPainter;

// A product in the picture of all lighting products: its LEDs, and which parts of the picture they light.
struct preview_model {
    struct zone {
        QPoint cell;
        const char *mask = nullptr; // none: the LED is on the far side
    };

    int type;
    QSize grid;
    int zone_count;
    QList<zone> zones;
};

extern const preview_model preview_mouse;
extern const preview_model preview_headset;
extern const preview_model preview_keyboard;

// The effects take it for a device in the mode of the spatial light.
class preview_device final : public QObject, public orva_device_i
{
    Q_OBJECT

public:
    preview_device(const preview_model &model, int frame_event);

    void paint(QPainter &painter) const; // over the picture, in its coordinates

    void *query_interface(const guid &id) override { return find_interface<orva_device_i>(this, id); }
    void release() override { }
    int mode_effect_id(int mode) override { return mode == effect_mode(-1) ? effect_id() : -1; }
    int effect_id() override { return orva_effect::spatial; }
    int effect_mode(int) override { return 9; }
    int effect_brightness(int) override { return 255; }
    int effect_speed(int) override { return 5; }
    QVector<QColor> colors() override { return {}; }
    int product_type() override { return m_model.type; }
    int aux_value() override { return 0; }
    QObject *owner() override { return this; }
    int frame_event_type() override { return m_frame_event; }
    int zone_columns(int) override { return m_model.grid.width(); }
    int zone_rows(int) override { return m_model.grid.height(); }
    int led_count() override { return m_model.zones.size(); }
    zone_grid &zone_keys(int) override { return m_grid; }
    int zone_count() override { return m_model.zone_count; }

signals:
    void changed();

protected:
    void customEvent(QEvent *event) override;

private:
    const preview_model &m_model;
    const int m_frame_event;
    zone_grid m_grid; // as the effects are told it
    QVector<QImage> m_masks; // by zone
    QVector<QColor> m_colors;
};
