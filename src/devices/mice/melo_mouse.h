#pragma once

#include "devices/base/held_profile.h"
#include "devices/mice/block_mouse.h"

// The block mice with the newer controller, such as Melo and RT: they play macros by themselves and adapt
// their DPI to the user. Report 18 changes the DPI at once and until the next profile:
//
//     12 40 00 <code for X, 2 bytes> <code for Y, 2 bytes> <1: stays when the suite has gone>
//
// Their functions that need the computer come in two input reports of their own. The RT mice have room for
// one profile only; another one is brought to them when it is chosen, there or here.
class melo_mouse_c : public block_mouse_c, public device_face<automatic_dpi_listener_i>
{
public:
    explicit melo_mouse_c(const mouse_model &model);

    void on_dpi_automatic_calibrate_finish(bool add_dpi) override;

protected:
    void load_settings() override;
    void read_device_info() override;
    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    mouse_records as_held() const override;
    void introduce() override;
    QVector<QByteArray> farewell_reports() override;
    virtual int side_of(int button) const; // as the effects tell one Flip-Shift key from another

private:
    void on_buttons_report(quint16 released);
    bool is_flip_shift(int button) const;
    void upload_profile();
    bool is_dpi_automatic() const;
    QByteArray dpi_report(bool stays) const;

    std::optional<held_profile> m_held;
};
