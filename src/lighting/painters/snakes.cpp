// A snake of light. Its head fades in while its tail fades out; then every segment moves on by one key.

#include "lighting/painters/painter.h"
#include "lighting/painters/painters.h"
#include "platform/clock.h"

#include <QRandomGenerator>

namespace
{
class snake : public effect_painter
{
    void on_start() override
    {
        for (int i = 0; i < zone().snake_length; ++i)
            m_body.append(first_segment(i));
    }

    void paint(zone_grid &frame) override
    {
        darken(frame);
        if (m_body.isEmpty() || zone().colors.isEmpty())
            return;
        const int head = std::min(int(double(m_frame++) / fade_frames() * brightness()), brightness());
        int alpha = 0;
        for (int i = 0; i < m_body.size(); ++i) {
            alpha = i == 0 ? head : i == m_body.size() - 1 ? brightness() - head : brightness();
            if (lighting_effect_t *cell = cell_at(frame, m_body[i].place))
                set_color(*cell, zone().colors[m_body[i].color % zone().colors.size()].rgb(), alpha);
        }
        if (head == brightness() && alpha == 0) {
            m_frame = 0;
            move();
        }
    }

    int m_frame = 0; // since the last move

protected:
    struct segment {
        QPoint place{-1, -1};
        int color = 0; // among the device's
    };

    virtual segment first_segment(int index) const = 0;
    virtual int fade_frames() const = 0;
    virtual void move() = 0;

    QVector<segment> m_body; // the head first
};

// Follows the device's path, in the next colour with every round.
class path_snake final : public snake
{
    int pause() const override { return 50 / speed() + 10; }
    int fade_frames() const override { return 54 - 4 * speed(); }
    segment first_segment(int index) const override { return index == 0 ? head_after(0) : segment(); }

    void move() override
    {
        m_body.removeLast();
        m_body.prepend(head_after(++m_moves));
    }

    segment head_after(int moves) const
    {
        const QVector<QPoint> &path = zone().snake_path;
        return path.isEmpty() ? segment() : segment{path[moves % path.size()], moves / path.size()};
    }

    int m_moves = 0;
};

// Crawls where it likes, over gaps between the keys, and over itself only when there is no other way.
class free_snake final : public snake
{
    int pause() const override { return int(30 / speed() * 1.5) + 30; }
    int fade_frames() const override { return zone().speed == 0 || speed() > 7 ? 3 : speed() > 3 ? 6 : 20; }

    segment first_segment(int index) const override
    {
        return {{-index, 0}, index * (zone().colors.size() / zone().snake_length)};
    }

    void move() override
    {
        const std::optional<QPoint> head = next_place();
        if (!head)
            return;
        for (int i = m_body.size() - 1; i > 0; --i)
            m_body[i].place = m_body[i - 1].place;
        m_body[0].place = *head;
    }

    // The snake keeps its mind for a second, so that it runs straight for a while.
    std::optional<QPoint> next_place() const
    {
        constexpr QPoint directions[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
        const int liked = QRandomGenerator(m_seed + quint32(now_ms() / 1000)).bounded(4);
        for (const bool may_cross : {false, true})
            for (int turn = 0; turn < 4; ++turn)
                if (const auto key = next_key(directions[(liked + turn) % 4]);
                    key && (may_cross || is_free(*key)))
                    return key;
        return {};
    }

    std::optional<QPoint> next_key(QPoint direction) const
    {
        zone_grid keys = zone().keys;
        QPoint place = m_body[0].place;
        while (const lighting_effect_t *cell = cell_at(keys, place += direction))
            if (cell->enabled)
                return place;
        return {};
    }

    bool is_free(QPoint place) const
    {
        return std::none_of(
            m_body.begin(), m_body.end(), [=](const segment &part) { return part.place == place; });
    }

    const quint32 m_seed = QRandomGenerator::global()->generate();
};
} // namespace

interface_i *create_snake()
{
    return new path_snake;
}
interface_i *create_free_snake()
{
    return new free_snake;
}
