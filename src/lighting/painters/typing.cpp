// Effects that answer key presses, in the colours of the device's theme.

#include "lighting/painters/gradient.h"
#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"

#include <QRandomGenerator>
#include <QSet>

#include <cmath>

namespace
{
int random_below(int count)
{
    return QRandomGenerator::global()->bounded(std::max(count, 1));
}

QVector<QColor> theme_or_white(const zone_settings &zone)
{
    return zone.theme.isEmpty() ? QVector<QColor>{Qt::white} : zone.theme;
}

// A key shines while it is down, and fades afterwards.
class fade final : public effect_painter
{
    static constexpr int frames_between_previews = 7;

    struct key_light {
        bool is_down = false;
        int level = 0;
        QRgb color = 0;
    };

    int pause() const override { return 60; }
    void on_key(int key, bool is_down) override { m_news[key] = is_down; }

    void on_refresh() override
    {
        for (key_light &light : m_lights)
            light.level = std::min(light.level, brightness());
    }

    void paint(zone_grid &frame) override
    {
        if (zone().is_preview && m_frame++ % frames_between_previews == 0)
            m_lights[random_below(key_count())] = {false, brightness(), any_color()};
        take_news();

        const float step = float((zone().speed * 4 + 4) * (brightness() / 255.0));
        for_each_cell(frame, [&](lighting_effect_t &cell, int, int) {
            if (!cell.enabled)
                return;
            key_light &light = m_lights[cell.key_id];
            if (light.level > 0)
                set_color(cell, light.color, light.level);
            else
                set_alpha(cell, 0);
            if (!light.is_down)
                light.level = std::max(int(light.level - step), 0);
        });
    }

    void take_news()
    {
        for (const auto &[key, is_down] : std::exchange(m_news, {}))
            if (key_light &light = m_lights[key]; light.is_down != is_down)
                light = {is_down, brightness(), is_down ? any_color() : light.color};
    }

    QRgb any_color() const
    {
        const QVector<QColor> colors = theme_or_white(zone());
        return colors[random_below(colors.size())].rgb();
    }

    int key_count() const
    {
        int count = 0;
        for_each_cell(
            zone().keys, [&count](const lighting_effect_t &cell, int, int) { count += !!cell.enabled; });
        return count;
    }

    std::map<int, bool> m_news; // the last word on each key since the last frame
    QMap<int, key_light> m_lights;
    unsigned m_frame = 0;
};

// A ring spreads from each key that goes down, and passes through the theme on its way.
class ripple final : public effect_painter
{
    static constexpr int frames_between_previews = 14;
    static constexpr int preview_keys = 110;
    static constexpr int radii = 25; // that have a colour of their own

    struct ring {
        QPoint centre;
        int radius = 1;
    };

    int pause() const override { return pause_between(50, 100); }
    void on_refresh() override { on_start(); }

    void on_start() override
    {
        const QVector<QColor> colors = theme_or_white(zone());
        m_colors = sample_gradient(spread_colors(colors, 1.0 / colors.size()), radii);
    }

    void on_key(int key, bool is_down) override
    {
        if (is_down && !m_down.contains(key))
            m_rings.push_back({place_of(key)});
        if (is_down)
            m_down.insert(key);
        else
            m_down.remove(key);
    }

    void paint(zone_grid &frame) override
    {
        if (zone().is_preview && m_frame++ % frames_between_previews == 0)
            m_rings.push_back({place_of(random_below(preview_keys))});
        std::erase_if(m_rings, [this](const ring &old) { return old.radius > std::max(columns(), rows()); });
        darken(frame);
        for (ring &each : m_rings) {
            draw(frame, each);
            ++each.radius;
        }
    }

    // A key to which the user gave no light stays dark.
    void draw(zone_grid &frame, const ring &shown) const
    {
        constexpr double degree = 0.017453292f;
        const QRgb color = m_colors[std::min(shown.radius, radii - 1)];
        for (int angle = 0; angle <= 360; ++angle) {
            const int x = int(shown.centre.x() + shown.radius * std::cos(angle * degree));
            const int y = int(shown.centre.y() + shown.radius * std::sin(angle * degree));
            if (lighting_effect_t *cell = cell_at(frame, {x, y}))
                set_color(*cell, color, int(alpha_of(zone().keys[x][y]) / 255.0 * brightness()));
        }
    }

    QPoint place_of(int key) const
    {
        std::optional<QPoint> found;
        for_each_cell(zone().keys, [&](const lighting_effect_t &cell, int x, int y) {
            if (!found && cell.key_id == key)
                found = QPoint(x, y);
        });
        return found.value_or(QPoint(-1, -1));
    }

    QVector<QRgb> m_colors; // by radius
    std::vector<ring> m_rings; // the oldest first
    QSet<int> m_down; // a key that is held is told again and again
    unsigned m_frame = 0;
};
} // namespace

interface_i *create_fade()
{
    return new fade;
}
interface_i *create_ripple()
{
    return new ripple;
}
