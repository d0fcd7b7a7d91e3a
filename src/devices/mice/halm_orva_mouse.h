#pragma once

#include "devices/mice/lit_mouse.h"

// The Halm Orva reports its only Flip-Shift key for the effects.
class halm_orva_mouse_c final : public lit_mouse_c
{
public:
    using lit_mouse_c::lit_mouse_c;

protected:
    void on_hid_report(const QByteArray &report) override
    {
        if (report.size() > 4 && quint8(report[2]) == 0xEE)
            m_input.on_flip_shift(report[4] != 0, 0);
        else
            lit_mouse_c::on_hid_report(report);
    }
};
