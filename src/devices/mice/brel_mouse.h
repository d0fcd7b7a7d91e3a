#pragma once

#include "devices/mice/block_mouse.h"
#include "products/mice/button_plate.h"

// The Brel has a plate of side buttons that can be changed. Which positions are taken stands in a record of
// its own for each profile, with a name and a number; the settings file keeps a library of all plates that
// were seen or named. Report 15 calibrates the sensor (LMZ) and sets the lift-off distance (HRX).
class brel_mouse_c final : public block_mouse_c
{
public:
    explicit brel_mouse_c(const mouse_model &model);

    button_plate::kind side_button_kind(int button, int profile) const; // on the profile's plate
    QString button_function_label(int profile, int button); // empty for a function without a name
    int custom_color_index(quint8 red, quint8 green, quint8 blue) const; // -1 when the user has not kept it

protected:
    void read_device_info() override;
    void load_settings() override;
    bool read_state(record_reader &in) override;
    device_record_list extra_records() const override
    {
        return {};
    } // the calibration has commands of its own

private:
    void load_library();
    void add_default_plates();
    void join_library(QByteArray &plate, int profile);
    void calibrate(int step);
    QString timer_label(int profile, int button);
};
