#pragma once

#include "devices/mice/lit_mouse.h"

// Melo 100 and 120: mice that play macros by themselves, light two zones, and adapt their DPI to the user.
// Report 18 changes the DPI at once and until the next profile:
//
//     12 40 00 <code for X, 2 bytes> <code for Y, 2 bytes> <1: stays when the suite has gone>
//
// Their functions that need the computer come in two input reports of their own.
class melo_mouse_c : public lit_mouse_c, public automatic_dpi_listener_i
{
public:
    using lit_mouse_c::lit_mouse_c;

    void *query_interface(const guid &id) override
    {
        return id == automatic_dpi_listener_i::iid ? static_cast<automatic_dpi_listener_i *>(this)
                                                   : lit_mouse_c::query_interface(id);
    }
    void release() override { delete this; }
    void on_dpi_automatic_calibrate_finish(bool add_dpi) override;

protected:
    void introduce() override;
    void on_hid_report(const QByteArray &report) override;
    QVector<QByteArray> farewell_reports() override;

private:
    void on_buttons_report(quint16 mask);
    void on_media_function(const QByteArray &report);
    void on_quick_function(const QByteArray &report);
    bool is_dpi_automatic() const;
    QByteArray dpi_report(bool stays) const;
};
