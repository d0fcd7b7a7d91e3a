#pragma once

#include "devices/base/keyboard_device.h"
#include "devices/keyboards/keyboard_records.h"

// The older keyboards. Feature report 4 {4, profile, table} selects a record, which is then read under its
// own number and written back the same way; what became of a report stands in report 4, too. Macros are
// report 14.
//
// The user can record a macro on the keyboard itself: the keyboard tells each step, and the macro joins the
// user's list under a new name.
class table_keyboard_c : public keyboard_device_c, protected keyboard_records
{
public:
    explicit table_keyboard_c(const keyboard_model &model);

    void on_recviving_flipshift(char key_state) override;
    void on_recviving_flipshift_lock_unlock(char value) override;

protected:
    void read_device_info() override;
    void after_read_device_info() override;
    device_record_list device_records() override;
    void write_changes() override;
    void after_driver_reset() override;
    void on_hid_report(const QByteArray &report) override;

    const keyboard_model &m_model;

private:
    void sync_macros();
    void on_recording_report(const QByteArray &report);
    void keep_recording(macro_data_t macro);
    void write_flip_shift(quint8 state, quint8 lock);

    quint8 m_region = 0; // of the layout; the configuration program only looks at it
    quint8 m_flip_shift_state = 0; // as last written
    quint8 m_flip_shift_lock = 0;
};

// The keys that a keyboard with the layout of this region has. The file describes all its layouts.
QVector<int> read_region_keys(const QString &layout_file, int region);
