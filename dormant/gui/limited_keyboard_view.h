#pragma once

#include "key_view/keyboard_view.h"

// A device seen from above on which the user selects several keys, but not just any.
class limited_keyboard_view final : public kb_layout_c
{
public:
    using kb_layout_c::kb_layout_c;

    void set_max_selected(int count) { m_max_selected = count; } // by clicks; -1: any number
    void set_rubber_band_enabled(bool enabled) { m_has_band = enabled; }

protected:
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    bool m_has_band = true;
    int m_max_selected = -1;
};
