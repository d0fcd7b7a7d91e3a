#pragma once

#include "devices/mice/block_mouse.h"

// The Halm Orva reports its only Flip-Shift key for the effects.
class halm_orva_mouse_c final : public block_mouse_c
{
public:
    using block_mouse_c::block_mouse_c;

protected:
    void on_hid_report(const QByteArray &bytes) override
    {
        if (const function_report report{bytes}; report.function() == 0xEE)
            m_light->on_flip_shift(report.at(4) != 0, 0);
        block_mouse_c::on_hid_report(bytes);
    }
};
