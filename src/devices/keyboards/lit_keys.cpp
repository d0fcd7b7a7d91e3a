#include "devices/keyboards/lit_keys.h"

void offer_key_effects(orva_device_base_c &face, bool has_single_keys)
{
    using namespace page_effect;
    face.offer_effects({fully_lit, color_breathing, orva, color_wave, fade});
    face.set_mode_effect_id(color_heartbeat, orva_effect::heartbeat_from_sides);
    if (!has_single_keys)
        return;
    face.offer_effects({cycle_fully_lit, cycle_breathing, cycle_heartbeat, ripple});
    face.set_mode_effect_id(snake, orva_effect::free_snake);
}

lit_keys::lit_keys(monitor_device_c &device, bool has_snake)
    : device_face<orva_kb_device_i>(&device)
    , device_face<orva_snake_device_i>(&device, has_snake)
    , device_face<orva_color_theme_device_i>(&device)
{
}

void lit_keys::describe(orva_device_base_c &face, description keys)
{
    m_keys = std::move(keys);
    face.zones().clear();
    face.build_key_layout(-1, m_keys.grid.width(), m_keys.grid.height());
    for (auto &column : face.zones()[-1])
        for (lighting_effect_t &cell : column)
            cell.enabled = false;
    for (const auto &[key, place] : m_keys.cells.toStdMap())
        if (lighting_effect_t *cell = face.cell(-1, place.x(), place.y())) {
            cell->enabled = true;
            cell->key_id = quint8(key);
            cell->color = to_image(m_keys.colors.value(key, Qt::white));
        }

    for (const kaldor_led_setting_t key : std::as_const(m_keys.zones)) {
        const int zone = key.zone;
        const QPoint place = m_keys.cells.value(int(key.key), {-1, -1});
        if (zone < 0 || !m_keys.gradients.contains(zone) || !face.cell(-1, place.x(), place.y()))
            continue;
        face.move_key_to_zone(zone, place.x(), place.y());
        face.cell(zone, place.x(), place.y())->key_id = quint8(key.key);
    }
    for (auto group = m_keys.gradients.cbegin(); group != m_keys.gradients.cend(); ++group)
        if (group.key() >= 0)
            face.set_effect({group->effect, group->speed, group->brightness}, group.key());
    face.set_colors(m_keys.colors.values().mid(0, 15).toVector());
}

QMap<int, lighting_effect_t> lit_keys::keys_in(
    const orva_device_base_c::zone_map &frame, int brightness) const
{
    QMap<int, lighting_effect_t> keys;
    for (const zone_grid &grid : frame)
        for (auto key = m_keys.cells.begin(); key != m_keys.cells.end(); ++key) {
            if (key->x() >= grid.size() || key->y() >= grid[key->x()].size())
                continue;
            lighting_effect_t cell = grid[key->x()][key->y()];
            QColor color = to_color(cell.color);
            color.setAlpha(color.alpha() * brightness / 255);
            cell.color = to_image(color);
            if (cell.enabled)
                keys[key.key()] = cell;
        }
    return keys;
}

key_gradient_t lit_keys::key_gradient(int zone)
{
    const key_gradient_t::stop black = {to_image(Qt::black)};
    return m_keys.gradients.value(zone,
        {.preset_index = -1,
            .stop_count = 2,
            .effect = page_effect::cycle_fully_lit,
            .stops = {black, black}});
}
