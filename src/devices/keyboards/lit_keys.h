#pragma once

#include "devices/base/device_face.h"
#include "devices/base/lighting_device.h"
#include "keys/key_grid.h"

// The effects that keyboards with many colours offer; some of them need a light in each key.
void offer_key_effects(orva_device_base_c &face, bool has_single_keys = true);

// A keyboard with a light in each key, as the effects see it: the keys in a grid, their colours, and the
// groups that the user has made of them, each a zone with a gradient.
class lit_keys final : device_face<orva_kb_device_i>,
                       device_face<orva_snake_device_i>,
                       device_face<orva_color_theme_device_i>
{
public:
    struct description {
        QSize grid = key_grid_size;
        key_cells cells; // of the keys that take part
        QMap<int, QColor> colors; // by key
        QVector<QColor> theme;
        QVector<kaldor_led_setting_t> zones; // of the keys
        QMap<int, key_gradient_t> gradients; // by zone
    };

    explicit lit_keys(monitor_device_c &device, bool has_snake = true);

    void describe(orva_device_base_c &face, description keys);
    QVector<int> zones() const { return m_keys.gradients.keys().toVector(); }

    // What a frame asks of each key, dimmed to a brightness of up to 255; the alpha tells how much light.
    QMap<int, lighting_effect_t> keys_in(const orva_device_base_c::zone_map &frame, int brightness) const;

private:
    key_gradient_t key_gradient(int zone) override;
    QVector<QPair<int, int>> snake_path(int) override { return {}; }
    int snake_length(int) override { return 6; }
    QVector<QColor> get_theme_colors(int) override { return m_keys.theme; }

    description m_keys;
};
