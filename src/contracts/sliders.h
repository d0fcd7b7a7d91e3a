#pragma once

#include "foundation/interface.h"

#include <QString>

class QColor;
class QWidget;
class slider_client_i;
class slider_ex_client_i;

// The slider of the control panels: a straight scale with captions. Setters tell nobody.
class slider_i : public interface_i
{
public:
    static constexpr guid iid{"{F7F05D42-60A9-40B1-AFF8-1BA025CEBE7A}"};

    virtual void set_parent_widget(QWidget *parent) = 0; // fills the parent's grid layout
    virtual void set_range(int maximum, int minimum, int step) = 0;
    virtual void clear_captions() = 0;
    virtual void set_caption(int value, const QString &text) = 0; // also gives the value a tick mark
    virtual void create_captions() = 0; // shows what set_caption collected
    virtual int value() = 0;
    virtual void set_value(int value) = 0;
    virtual void set_enabled(bool enabled) = 0;
    virtual void set_ticks_visible(bool visible) = 0;
    virtual void set_groove_geometry(int x, int y, int right_margin, int height) = 0;
    virtual void set_caption_placement(int offset, bool above) = 0;
    virtual void set_handle_image(const QString &path) = 0;
    virtual void set_caption_color(int r, int g, int b) = 0;
    virtual void set_client(slider_client_i *client) = 0;
    virtual void set_upper_bound(int value) = 0; // the user cannot go beyond the bounds, set_value can
    virtual void set_lower_bound(int value) = 0;
};

class slider_client_i : public interface_i
{
public:
    static constexpr guid iid{"{92F8E99D-8BA0-4C96-8587-D8F711999875}"};

    virtual void on_slider_value_changed(slider_i *slider) = 0;
    virtual void on_slider_pressed(slider_i *slider) = 0;
};

// The slider whose scale bends at marks and whose upper end can be critical. Setters tell nobody.
// Also answers listener_mgr_i.
class slider_ex_i : public interface_i
{
public:
    static constexpr guid iid{"{5DE3D5E6-4DB8-441B-92E0-096278BF13C7}"};

    virtual void set_parent_widget(QWidget *parent) = 0; // fills the parent's grid layout
    virtual void set_client(slider_ex_client_i *client) = 0;
    virtual void set_range(int maximum, int minimum, int step) = 0;
    virtual void set_handle_image(const QString &path) = 0;
    virtual void set_value(int value) = 0;
    virtual void set_enabled(bool enabled) = 0;
    virtual void set_critical_enabled(bool enabled) = 0;
    virtual void set_critical_value(int value) = 0;
    virtual void set_ticks_visible(bool visible) = 0;
    virtual void set_visible(bool visible) = 0;
    virtual void set_captions_visible(bool visible) = 0;
    virtual void set_caption_layout(int gap, bool above) = 0;
    virtual void add_scale_mark(int value, const QString &caption, double percent) = 0;
    virtual void clear_scale_marks() = 0;
    virtual void set_caption_color(int r, int g, int b) = 0;
    virtual void set_top_offset(int offset) = 0;
    virtual void set_fill_colors(const QColor &start, const QColor &end) = 0;
    virtual void set_critical_fill_colors(const QColor &start, const QColor &middle, const QColor &end) = 0;
    virtual void set_disabled_color(const QColor &color) = 0;
    virtual int value() = 0;
    virtual bool is_enabled() = 0;
    virtual bool is_critical_enabled() = 0;
    virtual int critical_value() = 0;
    virtual bool ticks_visible() = 0;
    virtual bool is_visible() = 0;
};

class slider_ex_client_i : public interface_i
{
public:
    static constexpr guid iid{"{FAB335F4-27BF-4EB9-9A86-3D4BDE0B052F}"};

    virtual void on_slider_value_changed(slider_ex_i *slider) = 0;
    virtual void on_slider_pressed(slider_ex_i *slider) = 0; // also when it is disabled
};

class slider_ex_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{DB66E6A7-BE96-46C7-8A1B-EF4F90D56FA5}"};

    virtual void on_slider_pressed(slider_ex_i *slider) = 0; // before the client
    virtual void on_slider_released(slider_ex_i *slider) = 0;
};

// The same, standing upright.
class eq_slider_ex_i : public slider_ex_i
{
public:
    static constexpr guid iid{"{CF088318-7B77-4A1F-9623-7B3695AE541E}"};

    virtual void set_left_offset(int offset) = 0;
    virtual void set_tick_layout(int gap, bool right) = 0;
};
