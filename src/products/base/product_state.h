#pragma once

#include "products/base/common_state.h"

// The state of a product at the other end: what the monitor has told of it, and what goes back when the user
// applies changes. Each kind of product adds its own fields.
class product_state : public common_device_state
{
public:
    bool read(const QByteArray &news); // all of it or nothing
    QByteArray write() const { return m_fields.write() + m_stored_profiles; } // the same bytes again
    QByteArray write_answer() const { return m_fields.write_answer() + m_stored_profiles; }

protected:
    product_state();

    field_list m_fields;

private:
    QByteArray m_stored_profiles; // travel along unread
};

// A product has changed a record by itself: what the user has changed in it meanwhile stays.
void take_over_changes(const QByteArray &now, QByteArray &known, QByteArray &shown);
