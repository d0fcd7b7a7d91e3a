#pragma once

#include "contracts/audio_driver.h"
#include "products/headsets/qir_records.h"

// Tells the audio driver what a profile of a Qir says.
struct qir_sound {
    waves_driver_i *driver; // null: nothing is told
    QString target;
    const qir_records &records;
    int profile;

    void send_all() const;
    void send_knob(const qir::knob &knob, int delay) const;

private:
    void send(audio_parameter::kind_t kind, int id, double value, int delay = 100, int endpoint = 0) const;
    void send_bands(int first_id, record_number first, int endpoint) const;
};
