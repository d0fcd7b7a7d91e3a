#pragma once

#include "simulated/devices/pro_keyboard.h"

// A Teskor or a Solen. It has room for one record of each kind, whichever profile that names, and forgets
// them without power. It holds no macros: the Mini asks the computer to play them.
class core_keyboard final : public pro_keyboard
{
public:
    using pro_keyboard::pro_keyboard;
    ~core_keyboard() override { unplug(); }

private:
    void on_plugged(bool is_plugged) override;
    bool on_set_feature(int interface, const QByteArray &report) override;
    bool on_output(int interface, const QByteArray &report) override;
    own_macro macro_at(int) const override { return {}; }
    void carry_out_own(quint16 code, int slot, bool down) override;
};
