#pragma once

#include "contracts/volume.h"
#include "devices/base/frame_writer.h"
#include "devices/base/keyboard_device.h"
#include "products/keyboards/keyboard_records.h"

#include <set>

// The older keyboards. Feature report 4 {4, profile, table} selects a record, which is then read under its
// own number and written back the same way; what became of a report stands in report 4, too. Macros are
// report 14. Some keyboards hold a single profile: they get the records of another one when it is selected.
//
// The user can record a macro on the keyboard itself: the keyboard tells each step, and the macro joins the
// user's list under a new name. The light can be changed there, too.
//
// A model is a row of keyboard_model.cpp. Keyboards that do more derive from this class.
class table_keyboard_c : public keyboard_device_c,
                         public parl_device_i,
                         public system_volume_listener_i,
                         protected keyboard_records
{
public:
    explicit table_keyboard_c(const keyboard_model &model);
    ~table_keyboard_c() override;

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    bool get_dpi_levels(int *) override { return m_model.is_synced; } // none, but the partners hear of it
    void on_recviving_flipshift(char key_state) override;
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_system_volume_changed(quint8 mute) override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    void load_settings() override;
    device_record_list device_records() override;
    void write_changes() override;
    void after_driver_reset() override;
    void on_profile_id_changed(int profile, bool from_device) override;
    void on_hid_report(const QByteArray &report) override;
    QByteArray driver_status_report(quint8 status) override;

    void on_table_changed(size_t table, int profile); // by the user, on the keyboard

    const keyboard_model &m_model;

private:
    void take_first_settings();
    void sync_macros();
    void write_macro(const macro_data_t &macro);
    void on_recording_report(const QByteArray &report);
    void keep_recording(macro_data_t macro);
    void name_recording(macro_data_t &macro);
    void write_flip_shift(quint8 state, quint8 lock);

    void on_typing_report(const QByteArray &report);
    void on_dpi_report(const QByteArray &report);
    void on_microphone_report(const QByteArray &report);
    void on_light_report(const QByteArray &report);
    void tell_light();

    bool m_is_served = false;
    frame_writer m_flip_shift; // of a quick series only the last state matters
    quint8 m_flip_shift_state = 0; // as last written
    quint8 m_flip_shift_lock = 0;
    bool m_is_muted = false;
    QTimer m_light_timer;
    QTimer m_saving_timer;
    std::set<int> m_light_news; // commands that tell what the user has changed on the keyboard
};
