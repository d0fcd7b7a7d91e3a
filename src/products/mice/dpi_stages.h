#pragma once

#include "products/base/product_state.h"
#include "products/mice/dpi_layout.h"

struct dpi_stage {
    int x = 0;
    int y = 0;
    bool is_on = true; // otherwise the DPI buttons pass over it
    bool is_automatic = false;
};

// The DPI stages of a mouse, in its settings record for each profile.
class dpi_stages final : public product_ability
{
public:
    // Which stages adapt to the user may stand in records of their own.
    dpi_stages(
        const dpi_layout &layout, QVector<QByteArray> &settings, QVector<QByteArray> *automatic = nullptr)
        : m_layout(layout)
        , m_settings(settings)
        , m_automatic(automatic ? *automatic : settings)
    {
    }

    const dpi_layout &layout() const { return m_layout; }
    dpi_stage stage(int profile, int number) const;
    int current(int profile) const;

    void set_x(int profile, int number, int dpi) { m_layout.set_x(m_settings[profile], number, dpi); }
    void set_y(int profile, int number, int dpi) { m_layout.set_y(m_settings[profile], number, dpi); }
    void set_on(int profile, int number, bool on)
    {
        set_bit(m_settings[profile], m_layout.enabled_at, number, on);
    }
    void set_automatic(int profile, int number, bool on)
    {
        set_bit(m_automatic[profile], m_layout.automatic_at, number, on);
    }
    void set_current(int profile, int number) { m_settings[profile][m_layout.current_at] = char(number); }
    void reset(int profile);

    // MSC_GET_MAIN_SETTING: the mouse has changed its settings by itself. Known are those without the user's.
    void take_news(const QByteArray &data, dpi_stages &known);

private:
    static void set_bit(QByteArray &record, int at, int bit, bool on);

    const dpi_layout &m_layout;
    QVector<QByteArray> &m_settings;
    QVector<QByteArray> &m_automatic;
};
