#include "products/mice/dpi_stages.h"

dpi_stage dpi_stages::stage(int profile, int number) const
{
    const QByteArray &record = m_settings.at(profile);
    return {
        .x = m_layout.get(record, number),
        .y = m_layout.get_y(record, number),
        .is_on = m_layout.is_enabled(record, number),
        .is_automatic = m_layout.is_automatic(m_automatic.at(profile), number),
    };
}

int dpi_stages::current(int profile) const
{
    return std::min<int>(quint8(m_settings.at(profile)[m_layout.current_at]), dpi_stage_count - 1);
}

void dpi_stages::reset(int profile)
{
    for (int number = 0; number < dpi_stage_count; ++number) {
        m_layout.set(m_settings[profile], number, 400 << number);
        set_on(profile, number, true);
        set_automatic(profile, number, false);
    }
    set_current(profile, 1);
}

void dpi_stages::take_news(const QByteArray &data, dpi_stages &known)
{
    QVector<QByteArray> now = known.m_settings;
    if (!read_all(data, now) || now.size() != m_settings.size())
        return;
    for (int profile = 0; profile < now.size(); ++profile) {
        const int stage = current(profile);
        take_over_changes(now[profile], known.m_settings[profile], m_settings[profile]);
        if (current(profile) != stage) // the user may just have switched that one off
            set_on(profile, current(profile), true);
    }
}

void dpi_stages::set_bit(QByteArray &record, int at, int bit, bool on)
{
    if (at != dpi_layout::nowhere)
        value_in(record, {.at = at, .mask = quint8(1 << bit)}).set(0, on);
}
