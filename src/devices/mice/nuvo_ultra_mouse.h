#pragma once

#include "devices/mice/melo_mouse.h"

// The Vask Nuvo Ultra speaks as the Melo does. But the bit of a button is on while it is pressed, and the
// mouse is not told to keep an adapted DPI when the suite goes.
class nuvo_ultra_mouse_c final : public melo_mouse_c
{
public:
    using melo_mouse_c::melo_mouse_c;

protected:
    QVector<QByteArray> farewell_reports() override { return block_mouse_c::farewell_reports(); }
    void on_buttons_report(quint16 mask) override
    {
        m_light->on_buttons_changed(
            mask, {[this](int button) { return is_flip_shift(button); }, [](int) { return 0; }});
    }
};
