#pragma once

#include "devices/base/frame_writer.h"
#include "devices/mice/block_mouse.h"

#include <QColor>

class orva_effect_controller_i;
class orva_device_i;

// A block mouse with lights. In some modes it lights itself. In the others report 14 hands its lights over
// to the suite, which sends their colours as frames:
//
//     0E 06 <the suite is there> <the suite lights> 00 FF
class lit_mouse_c : public block_mouse_c
{
public:
    explicit lit_mouse_c(const mouse_model &model);

    void stop_filter_thread() override;

    // The colours of the zones, as an effect has computed them. They reach the mouse while its mode asks for
    // them.
    void show_colors(const QVector<QColor> &zones);

protected:
    void after_read_device_info() override;
    void on_profile_id_changed(int profile, bool from_device) override;
    void before_device_apply() override { m_frames.pause(); }
    void after_device_apply() override { apply_lighting(); }
    void before_driver_reset() override { m_frames.pause(); }
    void after_driver_reset() override;
    QVector<QByteArray> farewell_reports() override;
    bool set_dpi_stage(int stage) override;

private:
    void apply_lighting(); // brings mouse and effects in line with the profile
    void on_frame_failed();
    bool is_lit_by_suite() const;
    bool wants_frames() const;
    QByteArray control_report(bool by_suite) const;
    orva_effect_controller_i *effects();
    orva_device_i *lighting_device();

    frame_writer m_frames;
};
