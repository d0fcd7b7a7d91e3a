#pragma once

#include "devices/keyboards/pro_keyboard.h"
#include "devices/keyboards/smart_key_panel.h"
#include "foundation/message_center.h"

// A Kaldor2: a Kaldor Pro with themes of its own, and but for the MK with smart keys. Their LEDs are part of
// the frames; while the keyboard runs an effect itself they get a feature report, with four bytes for each
// slot:
//
//     Max    14 80 00 00   <active> <red> <green> <blue> ...
//     Mini   13 7B 1E      <A0 + slot, when active> <red> <green> <blue> ...
//
// The Max also records macros, and lights its palm rest.
class kaldor2_keyboard_c final : public pro_keyboard_c, device_face<msg_observer_i>
{
public:
    explicit kaldor2_keyboard_c(const pro_keyboard_model &model);

    void on_recviving_flipshift(char key_state) override;

private:
    void load_settings() override;
    void after_read_device_info() override;
    bool read_state(record_reader &in) override;
    void write_changes() override;
    void after_driver_reset() override;
    void on_hid_report(const QByteArray &report) override;
    void on_effect_report(quint8 effect, quint8 theme) override;
    void on_msg_notify(uint id, QByteArray payload) override;
    light_plan plan() override;
    QByteArray compose(const orva_device_base_c::zone_map &zones) override;

    bool is_max() const;
    bool is_mini() const;
    message_center_i *message_center();

    smart_key_panel::rules smart_key_rules();
    void refresh_smart_records();
    void write_smart_record(pro_keyboard_model::record record, int profile);
    void show_smart_keys(bool even_if_shown);

    void name_recordings();
    void read_recording(int wire, int layer);
    void keep_recording(int profile, const key_entry &entry, const kaldor_macro_t &macro);

    frame_writer m_smart_lights;
    smart_key_panel m_smart_keys{*this, m_model, smart_key_rules()};
};
