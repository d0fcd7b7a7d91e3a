#pragma once

#include "contracts/lighting.h"

#include <QPoint>

class QPixmap;
class QWidget;

// The opener of a picker reads the new values back when it hears of a change.
class btn_color_picker_client_i : public interface_i
{
public:
    static constexpr guid iid{"{DE5A4C99-74B7-41A9-B79E-B53D88535880}"};

    virtual void on_color_changed() = 0;
    virtual void on_picker_closed() = 0; // the stops are still there
};

// A pop-up for one colour, or for a gradient of evenly spread stops: component::color_picker_button, and
// component::color_picker_button_ex2 without the intensity. Unknown stops and keys answer black.
class btn_color_picker_i : public interface_i
{
public:
    static constexpr guid iid{"{449567AE-E5AF-448B-8448-7928BC923BF2}"};
    enum mode { solid_only, gradient_only, both_modes };
    static constexpr int first_custom_key = 15; // of the colours that the user keeps
    static constexpr int custom_color_count = 7;
    static constexpr int anchor_margin = 28; // from the opener to the right edge of the pop-up

    virtual void set_client(btn_color_picker_client_i *client, int stop_count) = 0;
    virtual void show_picker(QPoint position, int context_value, int mode) = 0;
    virtual void close_picker() = 0;
    virtual void clear_presets() = 0;
    virtual int picker_width() = 0;
    virtual void set_anchor_width(int width) = 0; // of the outline around the opener
    virtual int context_value() = 0;
    virtual bool is_solid_mode() = 0;
    virtual void set_stop_color(int index, const QColor &color) = 0;
    virtual void set_custom_color(int key, const QColor &color) = 0;
    virtual void set_color(const QColor &color) = 0; // its alpha is the intensity
    virtual QColor custom_color(int key, bool *is_used) = 0;
    virtual QColor stop_color(int index) = 0;
    virtual QColor color() = 0;
    virtual QWidget *add_preset(const QVector<QColor> &colors) = 0; // its row
    virtual int preset_count() = 0;
    virtual QVector<QColor> preset_colors(int index) = 0;
};

class btn_color_picker_ex_client_i : public interface_i
{
public:
    virtual void on_color_changed() = 0;
    virtual void on_picker_closed() = 0;
};

// A pop-up for a gradient whose stops can be added and moved: component::color_picker_button_ex.
class btn_color_picker_ex_i : public interface_i
{
public:
    static constexpr guid iid{"{A3B1AEA9-9993-4850-880D-CB2ADCB7FF90}"};

    virtual void set_client(btn_color_picker_ex_client_i *client) = 0;
    virtual void show_at(QPoint position) = 0; // of an opener of 76 x 25
    virtual void close_picker() = 0;
    virtual void set_custom_gradients(const QVector<key_gradient_t> &gradients) = 0; // up to twelve
    virtual key_gradient_t gradient() = 0;
    virtual void set_gradient(const key_gradient_t &gradient) = 0;
    virtual QVector<key_gradient_t> custom_gradients() = 0;
};

// The colour in which a device announces a profile: component::profile_color_indicator.
class profile_color_indicator_window_i : public interface_i
{
public:
    static constexpr guid iid{"{825FCE8E-3F75-4E0A-A066-FEFEE2C43F65}"};

    virtual int exec(QWidget *button = nullptr) = 0; // 1 after OK
    virtual void reject() = 0;
    virtual bool is_none_selected() = 0;
    virtual const QPixmap &image() = 0; // 180 x 180, in the colour
    virtual QColor get_color() = 0; // invalid when the user chose nothing, transparent for "no colour"
};
