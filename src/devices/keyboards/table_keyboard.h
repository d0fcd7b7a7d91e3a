#pragma once

#include "contracts/volume.h"
#include "devices/base/device_face.h"
#include "devices/base/held_profile.h"
#include "devices/base/keyboard_device.h"
#include "devices/keyboards/keyboard_flip_shift.h"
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
                         public device_face<system_volume_listener_i>,
                         protected keyboard_records
{
public:
    explicit table_keyboard_c(const keyboard_model &model);

    using monitor_device_c::query_interface;
    using monitor_device_c::release;
    void activate_driver_status(bool active) override { m_driver.activate(active); }
    bool get_dpi_levels(int *) override { return true; } // none, but the partners hear of it
    void on_recviving_flipshift(char key_state) override { m_flip_shift.set_pressed(key_state == 0); }
    void on_recviving_flipshift_lock_unlock(char value) override;
    void on_system_volume_changed(quint8 mute) override { m_driver.set_second_byte(mute != 0); }

protected:
    void start_listening() override { listen(function_report::id); }
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void load_settings() override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void assume_factory_state() override;
    device_worker::job farewell() final { return set_features(farewell_reports()); }

    virtual QVector<QByteArray> farewell_reports() { return m_driver.farewell_reports(); }
    void on_table_changed(size_t table, int profile); // by the user, on the keyboard

    QByteArray &light_record() { return table(keyboard_item::backlight)[current_profile()]; }
    quint8 light_value(int at) { return quint8(light_record().at(at)); }
    void follow_light(int command); // the user has changed that record on the keyboard
    virtual void tell_light_news(int command); // soon after, once for a series of changes

    const keyboard_model &m_model;

private:
    device_record_list held_records(keyboard_item item) const;
    device_record_list held_records() const;
    void forget_settings(); // those that the computer keeps
    void sync_macros();
    void write_macro(const macro_data_t &macro);
    void on_recording_step(int key, int step);
    void keep_recording(macro_data_t macro);
    void on_light_changed(int at, quint8 value, int news);
    void tell_light();

    device_face<parl_device_i> m_sync{this};
    driver_status m_driver{*this, 21};
    profile_report m_profile_report;
    keyboard_flip_shift m_flip_shift{m_worker};
    std::optional<held_profile> m_held;
    bool m_was_read = false;
    QTimer m_light_timer;
    QTimer m_saving_timer;
    std::set<int> m_light_news; // commands that tell what the user has changed on the keyboard
};
