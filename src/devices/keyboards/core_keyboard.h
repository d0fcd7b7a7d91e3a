#pragma once

#include "devices/base/held_profile.h"
#include "devices/keyboards/pro_keyboard.h"

// The Teskor and the Solens. They take the records of a Kaldor Pro, but hold only those of the profile in
// use: nothing is read from them, and each switch of the profile is written. The computer plays the macros of
// the Solen Mini; the other two have none.
//
// A Solen is lit in five stripes, and its frame is one report:
//
//     A1 01 40 <red of each stripe> <green of each> <blue of each>
class core_keyboard_c final : public pro_keyboard_c
{
public:
    explicit core_keyboard_c(const pro_keyboard_model &model);
    ~core_keyboard_c() override;

    bool get_dpi_levels(int *) override { return false; }

private:
    void read_device_info() override;
    void after_read_device_info() override;
    void load_settings() override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void on_hid_report(const QByteArray &report) override;
    void follow_light(int at, quint8 value) override;
    lit_keys::description describe_keys() override;
    QByteArray compose(const orva_device_base_c::zone_map &zones) override;

    device_record_list records_in_use(std::initializer_list<int> records) const;
    void mend_key_maps();
    void play_macro(int wire, int key_state);
    void light_stripe(int wire, bool is_down);

    held_profile m_held;
    bool m_was_read = false;
    QTimer m_saving_timer;
};
