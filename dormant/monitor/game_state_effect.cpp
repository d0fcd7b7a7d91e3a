#include "dormant/monitor/game_state_effect.h"

namespace
{
constexpr QSize canvas(24, 6);

// What is translucent is painted as the darker colour that it gives over black.
constexpr QRgb dark = qRgb(0, 0, 0);
constexpr QRgb flash = qRgb(128, 0, 0);

void put(zone_grid &frame, QPoint place, QRgb color)
{
    if (lighting_effect_t *cell = QRect({}, canvas).contains(place) ? cell_at(frame, place) : nullptr)
        set_color(*cell, color, 255);
}

void paint_bar(zone_grid &frame, int row, int percent, QRgb lit, QRgb end)
{
    constexpr int length = 16, percent_per_key = 6;
    for (int key = 0; key < length; ++key) {
        const bool is_lit = key * percent_per_key < percent;
        put(frame, {1 + key, row}, is_lit ? lit : end);
        if (!is_lit)
            break;
    }
}

QRgb readiness(const game_state::entry &entry)
{
    return entry.passive ? qRgb(50, 50, 50) : entry.cooldown > 0 ? qRgb(255, 0, 0) : qRgb(255, 0, 255);
}

void skip_gaps(zone_grid &frame, QPoint &place)
{
    while (cell_at(frame, place) && !cell_at(frame, place)->enabled)
        ++place.rx();
}

void paint_abilities(zone_grid &frame, const QVector<game_state::entry> &abilities)
{
    constexpr QPoint ultimate_key(5, 2);
    QPoint next(2, 2);
    for (const game_state::entry &ability : abilities) {
        skip_gaps(frame, next);
        const QPoint place = ability.ultimate ? ultimate_key : next;
        if (!ability.ability_active) {
            put(frame, place, dark);
        } else if (!ability.name.contains("seasonal")) {
            put(frame, place, readiness(ability));
            ++next.rx();
        }
    }
}

void paint_items(zone_grid &frame, const QVector<game_state::entry> &items)
{
    constexpr int most = 7;
    QPoint next(3, 4);
    for (const game_state::entry &item : items.mid(0, most)) {
        skip_gaps(frame, next);
        put(frame, next, item.name == "empty" ? dark : readiness(item));
        ++next.rx();
    }
}
} // namespace

dota_2_effect_c::dota_2_effect_c(quint16 port)
    : m_endpoint(port)
{
    qDebug("dota_2_effect_c::init()");
    QObject::connect(&m_endpoint, &gsi_dota2_c::received, [this](const game_state &state) {
        if (state.hero.health < m_state.hero.health)
            m_flash_frames = 3;
        m_state = state;
    });
}

void dota_2_effect_c::paint(zone_grid &frame)
{
    const QRgb ground = m_flash_frames ? flash : dark;
    m_flash_frames = std::max(0, m_flash_frames - 1);
    for_each_cell(frame, [&](lighting_effect_t &cell, int x, int y) {
        set_color(cell, ground, QRect({}, canvas).contains(x, y) ? 255 : 0);
    });
    paint_bar(frame, 0, m_state.hero.health_percent, qRgb(0, 255, 0), qRgb(0, 50, 0));
    paint_bar(frame, 1, m_state.hero.mana_percent, qRgb(0, 0, 255), qRgb(0, 0, 50));
    paint_abilities(frame, m_state.abilities);
    paint_items(frame, m_state.items);
}

interface_i *create_dota_2_effect()
{
    return new dota_2_effect_c;
}
