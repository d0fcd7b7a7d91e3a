#pragma once

#include "devices/mice/block_mouse.h"

// The Brel has a plate of side buttons that can be changed. Which positions are taken stands in a record of
// its own for each profile, with a name and a number; the settings file keeps a library of all plates that
// were seen or named. Report 15 calibrates the sensor (LMZ) and sets the lift-off distance (HRX).
class brel_mouse_c final : public block_mouse_c
{
public:
    explicit brel_mouse_c(const mouse_model &model);

protected:
    void read_device_info() override;
    void load_settings() override;
    bool read_state(record_reader &in) override;

private:
    void load_library();
    void add_default_plates();
    void join_library(QByteArray &plate, int profile);
    void calibrate(int step);
};
