#pragma once

#include "contracts/docking.h"
#include "devices/base/device_face.h"
#include "devices/mice/radio_light.h"

// The light of the Vask XP Air, and its link to the dock. While a profile is synced the suite computes every
// effect, so that mouse and dock show the same. Behind its receiver such a mouse blinks red when it is nearly
// empty; while it charges, the dock shows how full it is.
class docked_light final : public radio_light, public device_face<vask_xp_air_mouse_i>
{
public:
    docked_light(const mouse_parts &mouse, bool &is_docked);

    void set_docking_kernel(vask_xp_air_docking_i *dock) override;
    void on_sync_changed();

    void on_link_changed() override;
    void on_battery(int percent, bool is_charging) override;
    void on_dpi_stage(int) override { }
    void on_flip_shift_report(quint8 value) override { m_light.input().on_flip_shift(value != 0, 0); }

private:
    struct picture {
        QVector<QColor> leds = QVector<QColor>(7, Qt::black); // the mouse takes no alpha
        QVector<QColor> dock = QVector<QColor>(4, Qt::black);
    };

    light_plan illumination_check() override;
    QByteArray compose(const zone_map &zones) override;
    void prepare_lighting_zones();
    picture paint(const zone_grid &grid) const;
    picture paint_wave(const zone_grid &grid) const;
    QColor dimmed(const zone_grid &grid, QPoint cell) const;
    int blink_brightness() const;

    void find_dock();
    void link(vask_xp_air_docking_i *dock);
    void tell_dock(); // whether it is to follow the mouse
    bool is_synced() const { return m_mouse.records.m_sync_lighting[profile()]; }
    bool is_receiver() const { return m_mouse.device.product_type() == m_mouse.model.receiver; }

    void follow_battery();
    void step_blink();
    void step_charge();

    vask_xp_air_docking_i *m_dock = nullptr;
    bool &m_is_docked;
    QVector<QColor> m_dock_colors = picture().dock; // the last that it was given

    int m_percent = 100;
    bool m_is_charging = false;
    bool m_is_low = false;
    QTimer m_blink_timer;
    int m_blink_step = -1; // -1: between two series
    QTimer m_charge_timer; // runs while the dock shows the charge
    int m_charge_step = 0;
};
