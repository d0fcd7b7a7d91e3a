#pragma once

#include "devices/mice/melo_mouse.h"

// The Vask Nuvo Ultra speaks as the Melo does, but it is not told to keep an adapted DPI when the suite goes.
class nuvo_ultra_mouse_c final : public melo_mouse_c
{
public:
    using melo_mouse_c::melo_mouse_c;

protected:
    QVector<QByteArray> farewell_reports() override { return block_mouse_c::farewell_reports(); }
    int side_of(int) const override { return 0; }
};
