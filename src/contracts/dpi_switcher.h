#pragma once

#include "foundation/interface.h"

#include <QVector>

// The five DPI levels of a mouse, one of them in use. Each can be left out when the user steps through them,
// and each can be left to the automatic calibration. As a rule both directions share a value.
class dpi_switcher_ex_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{29379050-FC76-454A-BEF6-EA5C4AD86492}"};

    virtual int get_active_slot() = 0;
    virtual void set_active_slot(int slot) = 0;
    virtual void set_calibration_slot(int slot, int x, int y) = 0; // gets what a calibration finds
    virtual void set_xy_option_visible(bool visible) = 0;
    virtual bool is_slot_enabled(int slot) = 0;
    virtual bool is_slot_auto(int slot) = 0;
    virtual bool is_xy_mode() = 0; // both directions apart
    virtual int get_slot_x(int slot) = 0;
    virtual int get_slot_y(int slot) = 0;
    virtual void set_range(int maximum, int minimum, int step) = 0; // from the next create_panel on
    virtual void set_slot_enabled(int slot, bool on) = 0;
    virtual void set_slot_auto(int slot, bool on) = 0;
    virtual void set_xy_mode(bool on) = 0;
    virtual void set_slot_x(int slot, int dpi) = 0;
    virtual void set_slot_y(int slot, int dpi) = 0;
    virtual void set_scale(const QVector<int> &values, const QVector<QString> &labels,
        const QVector<double> &percents) = 0; // from the next create_panel on
};

class dpi_switcher_ex_ctrl_funcs_attribute_i : public interface_i
{
public:
    static constexpr guid iid{"{9E41109A-C3AE-4F48-AF7A-CB8D830F8540}"};

    virtual void set_critical_dpi(int from, int step) = 0; // from there on the sensor knows larger steps only
};

// Which switches stand beside each level, from the next create_panel on.
class dpi_switcher_options_i : public interface_i
{
public:
    static constexpr guid iid{"{5B0C7E52-3D1F-4C43-9A86-0F6E2B7D41C8}"};

    virtual void set_auto_option_visible(bool visible) = 0;
    virtual void set_switches_visible(bool visible) = 0; // those that leave a level out
};

class dpi_switcher_ex_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{0471DF45-2B4D-4772-943C-1F50B3004F21}"};

    virtual void on_slot_enabled_changed(int slot, bool on) = 0;
    virtual void on_slot_auto_changed(int slot, bool on) = 0;
    virtual void on_xy_mode_changed(bool on) = 0;
    virtual void on_slot_x_changed(int slot, int dpi) = 0;
    virtual void on_slot_y_changed(int slot, int dpi) = 0;
    virtual void on_active_slot_changed(int slot) = 0;
};
