#include "lighting/painters/painter.h"

#include "contracts/battery_indication.h"

constexpr int top_speed = 11;

zone_settings zone_settings::of(orva_device_i &device, int zone)
{
    zone_settings settings{.keys = device.zone_keys(zone),
        .speed = qBound(0, device.effect_speed(zone), top_speed),
        .brightness = qBound(0, device.effect_brightness(zone), 255),
        .layout_kind = device.aux_value(),
        .colors = device.colors()};
    if (auto *themed = query<orva_color_theme_device_i>(&device))
        settings.theme = themed->get_theme_colors(zone);
    if (auto *paced = query<battery_indication_device_i>(&device))
        settings.color_speeds = paced->get_indication_speeds();
    if (auto *keyboard = query<orva_kb_device_i>(&device))
        settings.gradient = keyboard->key_gradient(zone);
    if (auto *snake = query<orva_snake_device_i>(&device)) {
        for (const auto &[column, row] : snake->snake_path(zone))
            settings.snake_path.append({column, row});
        settings.snake_length = std::max(snake->snake_length(zone), 0);
    }
    return settings;
}

void effect_painter::start(const zone_settings &settings)
{
    m_zone = settings;
    on_start();
}

void effect_painter::refresh(const zone_settings &settings)
{
    m_zone = settings;
    on_refresh();
}

zone_grid effect_painter::next_frame()
{
    zone_grid frame = m_zone.keys;
    paint(frame);
    return frame;
}

int effect_painter::pause_at(int speed, int fastest, int slowest)
{
    return fastest + (top_speed - qBound(0, speed, top_speed)) * (slowest - fastest) / top_speed;
}

lighting_effect_t *cell_at(zone_grid &grid, QPoint place)
{
    const auto [x, y] = std::pair(place.x(), place.y());
    return x >= 0 && x < grid.size() && y >= 0 && y < grid.at(x).size() ? &grid[x][y] : nullptr;
}

int alpha_of(const lighting_effect_t &cell)
{
    return cell.color.alpha >> 8;
}

void set_alpha(lighting_effect_t &cell, int alpha)
{
    cell.color.alpha = quint16(qBound(0, alpha, 255) * 257);
}

void set_color(lighting_effect_t &cell, QRgb color, int alpha)
{
    cell.color = to_image(QColor(color));
    set_alpha(cell, alpha);
}

void darken(zone_grid &grid)
{
    for_each_cell(grid, [](lighting_effect_t &cell, int, int) { set_alpha(cell, 0); });
}
