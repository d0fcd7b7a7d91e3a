#pragma once

#include "contracts/lighting.h"
#include "foundation/custom_event.h"
#include "persistence/stream.h"

// Keys that are numbered row by row, from 1 on.
inline zone_grid make_keys(int columns, int rows, const QColor &color = QColor(200, 100, 50))
{
    zone_grid keys(columns, QVector<lighting_effect_t>(rows));
    for (int x = 0; x < columns; ++x)
        for (int y = 0; y < rows; ++y) {
            keys[x][y].color = to_image(color);
            keys[x][y].key_id = quint8(y * columns + x + 1);
        }
    return keys;
}

// A device that asks for effects by their ids, and keeps the frames that it gets.
struct lit_device final : QObject, orva_device_i {
    explicit lit_device(int effect, int columns = 2, int rows = 1)
        : effects{{-1, effect}}
        , keys(make_keys(columns, rows))
    {
    }

    QColor shown(int x = 0, int y = 0, int zone = -1) const
    {
        return frames.isEmpty() ? QColor(Qt::transparent)
                                : to_color(frames.last().value(zone).value(x).value(y).color);
    }

    void customEvent(QEvent *event) override
    {
        frames.resize(frames.size() + 1);
        read_all(static_cast<custom_event_c *>(event)->payload.toByteArray(), frames.last());
    }

    void *query_interface(const guid &id) override { return find_interface<orva_device_i>(this, id); }
    void release() override { }
    int mode_effect_id(int mode) override { return mode; }
    int effect_id() override { return effects[-1]; }
    int effect_mode(int zone) override { return effects[zone]; }
    int effect_brightness(int) override { return brightness; }
    int effect_speed(int) override { return speed; }
    QVector<QColor> colors() override { return {Qt::red, Qt::blue}; }
    int product_type() override { return type; }
    int aux_value() override { return 0; }
    QObject *owner() override { return this; }
    int frame_event_type() override { return 1008; }
    int zone_columns(int) override { return keys.size(); }
    int zone_rows(int) override { return keys.value(0).size(); }
    int led_count() override { return leds < 0 ? zone_columns(-1) * zone_rows(-1) : leds; }
    zone_grid &zone_keys(int) override { return keys; }
    int zone_count() override { return 3; }

    QMap<int, int> effects; // by zone
    zone_grid keys;
    int type = 0;
    int leds = -1; // one for each key
    int brightness = 255;
    int speed = 5;
    QVector<QMap<int, zone_grid>> frames;
};
