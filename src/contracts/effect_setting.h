#pragma once

#include "foundation/interface.h"

#include <QColor>
#include <QVector>

class QWidget;

// The effects as the lighting pages and the records of most devices number them. The preset controls
// (preset_effects.h) and the effect module count otherwise.
namespace page_effect
{
enum id : int {
    off = 0,
    fully_lit = 1,
    blinking = 2,
    breathing = 3,
    heartbeat = 4,
    zelvin = 5,
    snake = 6,
    color_breathing = 7,
    color_heartbeat = 8,
    orva = 9, // one light across all devices
    color_wave = 10,
    custom = 11, // an effect for each group of keys
    color_cycle = 12,
    cycle_fully_lit = 13, // these three: the gradient of a group wanders over its keys
    cycle_breathing = 14,
    cycle_heartbeat = 15,
    fade = 17,
    ripple = 18,
    battery = 19,
};
}

// A colour selection is one byte: the number of a theme, and this bit while the theme is in use.
constexpr quint8 theme_mode_bit = 0x80;

// What the user changes on an effect page.
class effect_setting_client_i : public interface_i
{
public:
    virtual void on_effect_changed(int effect) = 0;
    virtual void on_speed_changed(quint8 speed) = 0;
    virtual void on_brightness_changed(quint8 brightness) = 0; // with either slider
    virtual void on_effect_shown() = 0;
    virtual void on_effect_shown_done() = 0;
    virtual void on_settings_changed() = 0; // after another effect, colour mode or theme
    virtual void on_byte_setting(quint8 value) = 0; // no page tells these two
    virtual void on_block_setting(int value, int block) = 0;
    virtual void on_theme_changed(quint8 theme) = 0;
    virtual void on_color_mode_changed(bool is_custom) = 0;
};

// The choice of an effect with its speed, brightness and colours: component::mouse_effect_setting and
// component::keyboard_effect_setting. The page keeps nothing. A stored effect is shown with select_effect,
// apply_effect_layout and show_effect.
class effect_setting_i : public interface_i
{
public:
    static constexpr guid iid{"{9840F01A-5F56-49EF-B196-953DF6B81EF2}"};
    static constexpr int description_width_event = 1000; // posted to the host, with an int

    virtual void set_client(effect_setting_client_i *client) = 0;
    virtual void attach(QWidget *host) = 0;
    virtual void set_product_type(int type) = 0;
    virtual void set_effects(const QVector<int> &effects) = 0; // once; the page knows their order
    virtual bool is_custom_color() = 0;
    virtual void set_custom_color(bool is_custom) = 0; // the client hears it
    virtual void set_speed(int speed) = 0;
    virtual void set_brightness(int brightness) = 0;
    virtual void set_orva_brightness(int brightness) = 0;
    virtual void set_color_selection(quint8 selection) = 0; // the client hears the mode, and a theme later
    virtual int current_effect() = 0; // -1 for none
    virtual void select_effect(int effect) = 0;
    virtual void apply_effect_layout(int effect) = 0; // the client may hear the colour mode
    virtual void show_effect(int effect) = 0;
    virtual QVector<QColor> colors() = 0; // of the theme
    virtual QWidget *settings_widget() = 0;
    virtual void set_speed_range(int lowest, int highest) = 0;
    virtual void set_brightness_range(int lowest, int highest) = 0;
    virtual void set_color_area_enabled(bool enabled) = 0; // of keyboards, from the next layout on
    virtual QWidget *orva_brightness_widget() = 0; // a keyboard's is for the caller to place and show
};
