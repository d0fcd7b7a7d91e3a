#include "products/mice/dpi_stages.h"

dpi_stage dpi_stages::stage(int profile, int number) const
{
    const QByteArray &record = m_settings.at(profile);
    return {
        .x = m_layout.get(record, number),
        .y = m_layout.get_y(record, number),
        .is_on = !m_layout.enabled_at || record[m_layout.enabled_at] >> number & 1,
        .is_automatic = m_layout.automatic_at && record[m_layout.automatic_at] >> number & 1,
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

void dpi_stages::set_bit(int profile, int at, int bit, bool on)
{
    if (at)
        value_in(m_settings, {.at = at, .mask = quint8(1 << bit)}).set(profile, on);
}
