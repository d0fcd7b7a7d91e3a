#pragma once

#include "foundation/interface.h"

#include <QVector>

// The effects of keyboards that are lit by presets, and the two function controls that choose and tune
// them. Both controls also answer ctrl_funcs_i, and do nothing while they have no panel.
namespace preset_effect
{
enum id : int {
    off = 0,
    plain = 1, // has no button
    blinking = 2,
    breathing = 3,
    heartbeat = 4,
    equalizer = 5,
    ripple = 6,
    wave = 7,
    heat_map = 8,
    game = 9,
    fade = 10,
    impulse = 21,
    fully_lit = 23,
};
}

class preset_effect_btn_setting_funcs_i : public interface_i // component::preset_effect_control
{
public:
    static constexpr guid iid{"{92BF7AB1-4FF1-432D-9D72-039047242FDA}"};

    virtual void set_checked_effect(int effect) = 0;
    virtual void hide_effect(int effect) = 0;
    virtual void set_flow_layout(bool flows) = 0; // otherwise one column
};

class preset_effect_btn_setting_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{44A318A3-0DA2-4D58-87B0-B5A13A1630F7}"};

    virtual void on_preset_effect_clicked(int effect) = 0;
};

#pragma pack(push, 4)
struct preset_color_stop_t {
    qint32 red = 0;
    qint32 green = 0;
    qint32 blue = 0;
    double position = 0; // 0 to 1
    quint8 reserved_20[8] = {};
    float edge = 0; // 1 on the first or last stop: a black one is put beside its neighbour
    quint8 reserved_32[8] = {};
};
#pragma pack(pop)
static_assert(sizeof(preset_color_stop_t) == 40);

class preset_effect_setting_ex_funcs_i : public interface_i // component::preset_effect_control_ex
{
public:
    static constexpr guid iid{"{7FBAA277-2A9B-4B27-A68B-7D27C5574F6F}"};

    virtual void show_effect(int effect) = 0;
    virtual void set_game_type(int type) = 0; // no effect shows the choice
    virtual void set_colors(QVector<preset_color_stop_t> stops) = 0;
    virtual void set_delay(int delay) = 0; // likewise
    virtual void set_brightness(int brightness) = 0; // 0 to 5
    virtual void set_equalizer_mode(int mode) = 0; // 0 none, 1 frequency, otherwise volume
    virtual void set_apm(int strokes) = 0; // until the heat map is hot, 20 to 500
    virtual void set_speed(int speed) = 0; // 1 to 3
    virtual void set_key_mode(int mode) = 0; // 1 all keys: the other way round than the listener hears it
    virtual void set_led_on(bool is_on) = 0;
    virtual void reset_palette_look() = 0; // when the palette has closed
    virtual void hide_color() = 0;
    virtual void set_off_brightness_only() = 0; // this and the next count from the next show_effect on
    virtual void set_heatmap_key_choice(bool is_offered) = 0;
};

class preset_palette_listener_i
{
public:
    // x and y: the bottom left corner of the panel on the screen.
    virtual void on_palette_requested(
        int panel_width, int bar_height, int bar_width, int reserved, int x, int y, int is_open) = 0;
};

class preset_effect_setting_ex_funcs_listener_i : public interface_i, public preset_palette_listener_i
{
public:
    static constexpr guid iid{"{B667AAC6-2F77-454E-AC0E-4DD51E74F0E9}"};

    virtual void on_delay_changed(int delay) = 0;
    virtual void on_brightness_changed(int brightness) = 0;
    virtual void on_equalizer_mode_changed(int mode) = 0;
    virtual void on_apm_changed(int strokes) = 0;
    virtual void on_speed_changed(int speed) = 0;
    virtual void on_key_mode_changed(int mode) = 0; // 0 all keys, 1 a single key
    virtual void on_led_changed(bool is_on) = 0;
    virtual void on_game_type_changed(int type) = 0;
};
