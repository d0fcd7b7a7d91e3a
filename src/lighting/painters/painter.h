#pragma once

#include "contracts/lighting.h"

#include <QPoint>

#include <optional>

// All that a device says about one zone. In a grid x is the column and y the row.
struct zone_settings {
    zone_grid keys; // with the colours that the user gave them
    int speed = 5; // 1, the slowest, to 11; some devices say 0
    int brightness = 255;
    int layout_kind = 0; // which way the device is long: see the wave and the spreading breath
    QVector<QColor> colors;
    QVector<int> color_speeds; // of the battery indication
    QVector<QColor> theme;
    std::optional<key_gradient_t> gradient;
    QVector<QPoint> snake_path;
    int snake_length = 0;
    bool is_one_of_several = false; // other zones of the device run other effects
    bool is_preview = false; // nobody types: effects that wait for keys make some up

    static zone_settings of(orva_device_i &device, int zone);
};

// One effect: it computes frame after frame and knows nothing of time, threads or devices. Brightness is the
// alpha of a cell's colour.
class effect_painter : public interface_i
{
public:
    static constexpr guid iid{"{443BFE9A-B392-4B1A-A7F1-F6A2370E8142}"};
    static constexpr int steady = -1; // the pause of a picture that stays

    virtual ~effect_painter() = default;
    void *query_interface(const guid &id) override { return find_interface<effect_painter>(this, id); }
    void release() override { delete this; }

    void start(const zone_settings &settings);
    void refresh(const zone_settings &settings); // most effects go on where they were
    zone_grid next_frame();

    virtual int pause() const = 0; // after the last frame, in ms
    virtual void on_key(int /*key*/, bool /*is_down*/) { }

protected:
    virtual void on_start() { }
    virtual void on_refresh() { }
    virtual void paint(zone_grid &frame) = 0; // which comes with the device's own colours

    const zone_settings &zone() const { return m_zone; }
    int brightness() const { return m_zone.brightness; }
    float brightness_share() const { return float(m_zone.brightness / 255.0); }
    int speed() const { return std::max(m_zone.speed, 1); }
    int pause_between(int fastest, int slowest) const { return pause_at(m_zone.speed, fastest, slowest); }
    static int pause_at(int speed, int fastest, int slowest); // at speed 11 and at speed 0
    int columns() const { return m_zone.keys.size(); }
    int rows() const { return m_zone.keys.value(0).size(); }

private:
    zone_settings m_zone;
};

// Columns may differ in length.
template <class Grid, class Action> void for_each_cell(Grid &grid, const Action &action)
{
    for (int x = 0; x < grid.size(); ++x) {
        auto &column = grid[x];
        for (int y = 0; y < column.size(); ++y)
            action(column[y], x, y);
    }
}

lighting_effect_t *cell_at(zone_grid &grid, QPoint place); // null outside the grid

int alpha_of(const lighting_effect_t &cell);
void set_alpha(lighting_effect_t &cell, int alpha);
void set_color(lighting_effect_t &cell, QRgb color, int alpha);
void darken(zone_grid &grid);
