#pragma once

#include "devices/keyboards/keyboard_records.h"

// The settings of a keyboard as they travel between the monitor and its page.
class keyboard_state : public common_device_state, public common_keyboard_state, public keyboard_records
{
public:
    explicit keyboard_state(const keyboard_model &model);

    QByteArray write() const;
    bool read(const QByteArray &bytes); // all of it or nothing

private:
    field_list m_from_monitor;
    field_list m_to_monitor;
    QByteArray m_stored_profiles; // travel along unread
};
