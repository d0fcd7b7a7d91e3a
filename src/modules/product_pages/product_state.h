#pragma once

#include "devices/base/common_state.h"

// The settings of a product as they travel between the monitor and its page. Each kind of product adds its
// own to the fields.
class product_state : public common_device_state
{
public:
    QByteArray write() const;
    bool read(const QByteArray &bytes); // all of it or nothing

protected:
    product_state();

    field_list m_fields;

private:
    QByteArray m_stored_profiles; // travel along unread
};

// A product has changed a record by itself: what the user has changed in it meanwhile stays.
void take_over_changes(const QByteArray &now, QByteArray &known, QByteArray &shown);
