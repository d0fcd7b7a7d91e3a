#pragma once

#include "devices/base/common_state.h"
#include "devices/mice/mouse_records.h"

// The settings of a mouse as they travel between the monitor and its page.
class mouse_state : public common_device_state, public mouse_records
{
public:
    explicit mouse_state(const mouse_model &model);

    QByteArray write() const;
    bool read(const QByteArray &bytes); // all of it or nothing

private:
    field_list m_fields;
    QVector<mouse_common_data_ex_t> m_common_data_ex;
    QByteArray m_stored_profiles; // travel along unread
};
