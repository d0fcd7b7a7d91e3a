#pragma once

#include "foundation/interface.h"
#include "persistence/record.h"

#include <QColor>
#include <QPair>
#include <QVector>

class QObject;

#pragma pack(push, 1)
// One key or LED in the grid of a lighting zone.
struct lighting_effect_t {
    color_image_t color;
    quint8 mark = 0;
    quint8 level = 0;
    quint8 key_id = 0;
    quint8 reserved_19 = 0;
    qint32 param_a = 10;
    qint32 param_b = 14;
    quint8 enabled = 1; // whether the cell belongs to the zone
    quint8 reserved_29[3] = {};
    qint32 reserved_32[4] = {};
    color_image_t color2;
};

// The colouring of one key or zone: a gradient and how it moves.
struct key_gradient_t {
    struct stop {
        color_image_t color;
        double position = 0; // 0 to 1
    };

    qint32 preset_index = 0; // -1 for freely chosen colours
    qint32 stop_count = 0;
    qint32 flow_direction = 0;
    qint32 effect = 0;
    qint32 brightness = 255;
    qint32 speed = 5;
    stop stops[100];
};

// The colour of one key.
struct kaldor_led_setting_t {
    qint32 zone = 0;
    qint32 key = 0; // from 1 on
    quint8 effect = 13;
    quint8 red = 0;
    quint8 green = 0;
    quint8 blue = 0;
    quint8 alpha = 255;
    quint8 speed = 6;
    quint8 brightness = 255;
};

struct custom_color_bar_t {
    qint32 red = 0;
    qint32 green = 0;
    qint32 blue = 0;
    quint8 reserved[28] = {};
};

// What one key shows by itself or in answer to a key press.
struct fenk_custom_key_setting_t {
    qint32 trigger = 0;
    qint32 zone = -1;
    qint32 key = 0;
    quint8 lit = 1;
    quint8 predefined_zone = 1;
    qint32 effect = 0;
    qint32 speed = 2; // 1 slow, 2 medium, 3 fast
    qint32 duration = 0; // seconds
    qint32 red = 0;
    qint32 green = 0;
    qint32 blue = 0;
    qint32 color_start = 0;
    qint32 brightness = 0;
    qint32 color_count = 0;
    custom_color_bar_t colors[12];
    qint32 color_mode = 0;
};
#pragma pack(pop)
static_assert(sizeof(lighting_effect_t) == 64 && sizeof(key_gradient_t) == 2424);
static_assert(sizeof(kaldor_led_setting_t) == 15);
static_assert(sizeof(custom_color_bar_t) == 40 && sizeof(fenk_custom_key_setting_t) == 534);

using zone_grid = QVector<QVector<lighting_effect_t>>; // grid[column][row]

// A lighting device as the effects see it. Zone -1 is the whole device; effects read it when they start or
// are refreshed, and post each computed frame, a map of zones, to the owner as a custom event.
class orva_device_i : public interface_i
{
public:
    static constexpr guid iid{"{CFFFA6C0-C100-4202-820D-FD797470585F}"};

    virtual int mode_effect_id(int mode) = 0; // -1 for none
    virtual int effect_id() = 0; // that of the current mode
    virtual int effect_mode(int zone) = 0;
    virtual int effect_brightness(int zone) = 0; // 0 to 255
    virtual int effect_speed(int zone) = 0;
    virtual QVector<QColor> colors() = 0;
    virtual int product_type() = 0;
    virtual int aux_value() = 0;
    virtual QObject *owner() = 0;
    virtual int frame_event_type() = 0;
    virtual int zone_columns(int zone) = 0;
    virtual int zone_rows(int zone) = 0;
    virtual int led_count() = 0;
    virtual zone_grid &zone_keys(int zone) = 0;
    virtual int zone_count() = 0;

    virtual ~orva_device_i() = default;
};

// Input that a running effect may react to.
class orva_device_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{42EEEDA3-DA3B-4715-A1F0-1EA95E6C52AF}"};

    virtual void send_kind7_event(int value) = 0;
    virtual void send_kind5_event(int value) = 0;
    virtual void send_kind2_event() = 0;
    virtual void on_key_state(int pressed, int key) = 0;
    virtual void on_button_event(int state, int button) = 0;
    virtual void on_step_event(int step) = 0;
    virtual void on_mouse_move(int x, int y) = 0;
    virtual void on_flip_shift(int state, int key) = 0;
    virtual void set_brightness(int brightness) = 0; // another device changed the global brightness
    virtual int current_profile_index() = 0;

    virtual ~orva_device_listener_i() = default;
};

// Further faces of lighting devices, each asked for by the effects that need it.

class orva_snake_device_i : public interface_i
{
public:
    static constexpr guid iid{"{7B4EAE42-3A83-48EB-AF5A-92E1AF5E9CBD}"};

    virtual QVector<QPair<int, int>> snake_path(int zone) = 0; // cells in the order of travel
    virtual int snake_length(int zone) = 0;
};

class orva_color_theme_device_i : public interface_i
{
public:
    static constexpr guid iid{"{D43E0D09-1900-4541-A5F9-8A11BC0FF07B}"};

    virtual QVector<QColor> get_theme_colors(int zone) = 0;
};

class orva_kb_device_i : public interface_i
{
public:
    static constexpr guid iid{"{3790F95F-134E-4F21-B5E5-6D0A94AA25E6}"};

    virtual key_gradient_t key_gradient(int zone) = 0;
};

using orva_effect_factory_fn = interface_i *(*)();

// The lighting-effect module: one running effect for each device. For the main thread. Calls with a null
// device do nothing; no frame of an effect arrives after it was stopped.
class orva_effect_controller_i : public interface_i
{
public:
    static constexpr guid iid{"{E3E7BE1F-D226-4093-9EA8-52EBEDB71C39}"};

    virtual void register_effect_factory(orva_effect_factory_fn factory, int id) = 0;
    virtual void unregister_effect_factory(int id) = 0;
    virtual void reserved1(int) = 0;
    virtual void reserved2(int) = 0;

    virtual void start_effect(orva_device_i *device) = 0; // the one that the device's effect_id names
    virtual void stop_effect(orva_device_i *device) = 0;
    virtual void refresh_effect(orva_device_i *device) = 0; // reads the device's settings again
    virtual void add_multi_effect(orva_device_i *device, int group) = 0;
    virtual void remove_multi_effect(orva_device_i *device, int group) = 0;
    virtual void update_multi_effect(orva_device_i *device, int group) = 0;
    virtual void stop_multi_effects(orva_device_i *device) = 0;
    virtual void release_engine_devices() = 0; // those that follow the spatial engine

    virtual bool is_enabled() = 0;
    virtual void set_enabled(bool enabled) = 0;
    virtual void set_value(int value) = 0;
    virtual int value() = 0;
    virtual QVector<QColor> color_theme(int index) = 0;
    virtual void load_brightness() = 0;
    virtual bool save_brightness() = 0; // true when it differed from the stored one
    virtual void set_brightness(int brightness) = 0;
    virtual int brightness() = 0; // 0 to 255, for all devices
    virtual void send_effect_event(
        orva_device_i *device, int kind, const QColor *color, int speed, int value) = 0;
};
