#pragma once

#include "foundation/interface.h"

#include <QString>
#include <QVector>

class QWidget;
class ctrl_funcs_box_fm_client_i;
class product_function_page_i;
class product_kernel_i;

// One setting of a device: keeps the value, shows it on a panel of its own and tells its listeners when
// the user changes it. Also answers listener_mgr_i and the interface of its kind below. What a setter
// sets, no listener hears.
class ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{039C4E0D-459E-462E-8C16-2ED81A3F9B44}"};

    virtual void init(product_kernel_i *product, product_function_page_i *page) = 0;
    virtual void create_panel(QWidget *parent) = 0; // joins the parent's grid layout
    virtual void destroy_panel() = 0;
    virtual int get_type() = 0; // see control_type
    virtual bool is_favorite() = 0;
    virtual void set_favorite(bool favorite) = 0;
    virtual int get_category() = 0; // 1; 2 for a control that fills a whole page
    virtual void on_favorite_changed() = 0;

    virtual ~ctrl_funcs_i() = default;
};

// What get_type answers and value listeners receive. Several controls share a number.
namespace control_type
{
enum code : int {
    sensitivity = 0,
    dpi_switcher = 1,
    pointer_speed = 2,
    vertical_scroll = 3,
    horizontal_tilt = 4,
    double_click = 5,
    advanced_sensitivity = 9,
    polling_rate = 11,
    device_reset = 12,
    sound_feedback = 14,
    preset_buttons = 14,
    character_repeat = 15,
    caps_lock = 16,
    fn_key = 17,
    screen_saver = 18,
    led_feedback = 19,
    key_assignment = 20,
    orientation = 21,
    preset_effect = 25,
    angle_snapping = 33,
    debounce = 35,
    sound_settings = 45,
    plain = 100,
};
}

// The frame around every panel: icon, title and the small buttons for information, reset and favourite.
class ctrl_funcs_box_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{EB56B4CC-5332-48C1-88CC-C0D47819F24B}"};

    virtual void set_control(ctrl_funcs_i *control) = 0;
    virtual void set_reset_client(ctrl_funcs_box_fm_client_i *client) = 0; // resets in place of the control
    virtual void set_icon(const QString &path) = 0;
    virtual void set_title(const QString &text) = 0;
    virtual void set_info(const QString &title, const QString &text) = 0;
    virtual void set_favorite(bool favorite) = 0;
    virtual void set_info_visible(bool visible) = 0;
    virtual void set_reset_visible(bool visible) = 0;
    virtual void set_favorite_visible(bool visible) = 0;
    virtual void set_fixed_height(int height) = 0;
    virtual void place(QWidget *parent, QWidget *panel) = 0; // both join a grid layout
    virtual void close() = 0;
};

class ctrl_funcs_box_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{A7B0519F-CD38-4A6F-8175-25CE3AB84088}"};

    virtual void request_reset() = 0; // the user confirmed it
};

class ctrl_funcs_box_fm_event_client_i : public interface_i
{
public:
    static constexpr guid iid{"{5F45B2DD-2DD9-40D9-9EF3-09BBC1D65CA5}"};

    virtual void on_icon_clicked() = 0;
};

// A number on a scale: sensitivity, speeds, polling rate, orientation.
class value_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{F866A773-C15C-4238-BA76-CACCFE3BBBED}"};

    // A panel shows a new range and new labels from the next create_panel on.
    virtual void set_range(int maximum, int minimum, int step, bool number_labels) = 0;
    virtual void add_scale_label(int value, const QString &text) = 0; // the first label of a value stays
    virtual void set_value(int value) = 0;
    virtual int get_value() = 0;
    virtual int get_max() = 0;
    virtual int get_min() = 0;
};

class value_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{3AA223DA-9CAC-4272-A3AF-2CF868396C6F}"};

    virtual void on_value_changed(int type, int value) = 0;
};

class pointer_speed_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{CFFD55DE-AA87-4DC2-A8A2-E59AEA740B28}"};

    virtual bool get_acceleration() = 0;
    virtual bool get_display() = 0; // pointer trails
    virtual void set_acceleration(bool on) = 0;
    virtual void set_display(bool on) = 0;
};

class pointer_speed_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{E47B07F9-1066-4398-B40C-5C293248E303}"};

    virtual void on_acceleration_changed(bool on) = 0;
    virtual void on_display_changed(bool on) = 0;
};

class v_scroll_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{EE8BC736-1CBF-4D9B-8ED4-408E1276C8A7}"};

    virtual bool get_scroll_page() = 0; // a page at a time in place of lines
    virtual void set_scroll_page(bool on) = 0;
};

class v_scroll_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{239E11CD-5766-4E2F-9753-B5E6B228C04F}"};

    virtual void on_scroll_page_changed(bool on) = 0;
};

// Separate sensitivities for both directions, -5 to 5.
class adv_sen_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{B76B690C-EB2F-451D-BF36-EC8FBB9E5175}"};

    virtual int get_x_value() = 0;
    virtual int get_y_value() = 0;
    virtual bool is_adv_enabled() = 0;
    virtual void set_x_value(int value) = 0;
    virtual void set_y_value(int value) = 0;
    virtual void set_adv_enabled(bool on) = 0;
};

class adv_sen_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{5E17F33C-10BC-44F4-9D97-A062CEF1E72F}"};

    virtual void on_x_value_changed(int value) = 0;
    virtual void on_y_value_changed(int value) = 0;
    virtual void on_adv_enabled_changed(bool on) = 0;
};

class reset_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{7E4C6F94-5432-4AFA-BFF2-5987E84C774F}"};

    virtual void on_reset() = 0;
};

// The events that a device answers with a sound, and how loud.
class sound_feedback_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{37DF1045-0A48-47E4-9C83-3BF91BEFC810}"};

    virtual bool get_dpi_feedback() = 0;
    virtual bool get_profile_feedback() = 0;
    virtual bool get_sensitivity_feedback() = 0;
    virtual bool get_volume_feedback() = 0;
    virtual bool get_trophy_feedback() = 0;
    virtual bool get_macro_feedback() = 0;
    virtual int get_feedback_volume() = 0; // 1 to 100
    virtual void set_dpi_feedback(bool on) = 0;
    virtual void set_profile_feedback(bool on) = 0;
    virtual void set_sensitivity_feedback(bool on) = 0;
    virtual void set_volume_feedback(bool on) = 0;
    virtual void set_trophy_feedback(bool on) = 0;
    virtual void set_macro_feedback(bool on) = 0;
    virtual void set_feedback_volume(int volume) = 0;
};

// For the sounds of a mouse, which differ.
class mouse_sounds_i : public interface_i
{
public:
    static constexpr guid iid{"{A71E8193-F4F8-4C53-A348-E08D5F48118B}"};

    virtual void set_offered_sounds(quint8 switches) = 0; // of sound_switch; from the next create_panel on
};

class sound_feedback_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{523D060F-B170-430D-9EEB-7E024542A867}"};

    virtual void on_dpi_feedback_changed(bool on) = 0;
    virtual void on_profile_feedback_changed(bool on) = 0;
    virtual void on_sensitivity_feedback_changed(bool on) = 0;
    virtual void on_volume_feedback_changed(bool on) = 0;
    virtual void on_trophy_feedback_changed(bool on) = 0;
    virtual void on_macro_feedback_changed(bool on) = 0;
    virtual void on_feedback_volume_changed(int volume) = 0;
};

class character_repeat_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{B23284ED-F42E-4A2F-B558-3FA7222A2008}"};

    virtual int get_repeat_delay() = 0; // 0 to 3, 3 is the shortest
    virtual int get_repeat_rate() = 0; // 0 to 31
    virtual int get_blink_rate() = 0; // 0 to 11, the index of a blink time
    virtual void set_repeat_delay(int position) = 0;
    virtual void set_repeat_rate(int position) = 0;
    virtual void set_blink_rate(int position) = 0;
};

class character_repeat_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{000515F2-58D3-42C9-A647-2DA34F2329DE}"};

    virtual void on_repeat_delay_changed(int position) = 0;
    virtual void on_repeat_rate_changed(int position) = 0;
    virtual void on_blink_rate_changed(int position) = 0;
};

// What the Caps Lock key does, on the keyboard itself (target 0) or on a partner device.
class caps_lock_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{CBBAB956-D6BF-4BAD-A005-761616E7EA28}"};

    virtual quint16 get_target_pid() = 0;
    virtual int get_key_function() = 0;
    virtual void set_key_function(int function, quint16 target_pid) = 0;
};

class caps_lock_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{A77E71E0-0B9A-4BA8-A82F-270EFF20529E}"};

    virtual void on_caps_lock_function_changed() = 0;
};

class fn_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{603C63CD-6C24-4005-B659-520FA81B971C}"};

    virtual int get_value() = 0;
    virtual void set_value(int function) = 0;
};

class fn_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{2D0885D5-402D-4122-BD54-3D38373B3610}"};

    virtual void on_fn_key_changed() = 0;
};

class screen_saver_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{F98175ED-7B07-405A-9B25-7FCF73EF9098}"};

    virtual int get_function() = 0;
    virtual int get_time() = 0;
    virtual void set_function(int function) = 0;
    virtual void set_time(int time) = 0;
};

class screen_saver_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{847998C6-C83F-4355-B14F-8034B0DF698C}"};

    virtual void on_function_changed(int function) = 0;
    virtual void on_time_changed(int time) = 0;
};

class angle_snapping_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{EFDE10BD-A658-414E-883C-003333BCB727}"};

    virtual bool is_snapping_on() = 0;
    virtual bool is_angle_shown() = 0; // not every mouse lets the user choose the angle
    virtual int angle() = 0; // degrees
    virtual void set_snapping_on(bool on) = 0;
    virtual void set_angle_shown(bool shown) = 0;
    virtual void set_angle(int degrees) = 0;
    virtual void set_angle_range(int maximum, int minimum) = 0;
};

class angle_snapping_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{D506E0C2-BF00-4C87-B215-4173E3F43399}"};

    virtual void on_snapping_changed(bool on) = 0;
    virtual void on_angle_changed(int degrees) = 0;
};

// How long a button ignores further signals after a click, in milliseconds; for the controls of zero
// debounce whether it ignores none, 0 or 1.
class debounce_time_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{5732A174-C058-43C6-A0EF-42B17AD0EEA3}"};

    virtual void set_value(quint8 value) = 0;
};

class debounce_time_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{86CF9F20-C368-46F3-907C-C101018808ED}"};

    virtual void on_value_changed(quint8 value) = 0;
};

// The sounds of a keyboard, beside those of sound_feedback_ctrl_funcs_i.
class sound_feedback_ex_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{CBED8A8A-29A2-4A09-924F-5F86ECF1CBF8}"};

    virtual bool get_wake_up_sound() = 0;
    virtual bool get_sleep_sound() = 0;
    virtual int get_typing_sound() = 0; // 0 none, 1 click, 2 typewriter, 3 beam, 4 sci-fi
    virtual void set_wake_up_sound(bool on) = 0;
    virtual void set_sleep_sound(bool on) = 0;
    virtual void set_typing_sound(int sound) = 0;
    // What the keyboard lacks: 0 to 4 typing sounds, 5 macro record, 6 profile switch, 7 wake up, 8 sleep.
    virtual void set_hidden_items(const QVector<int> &items) = 0;
};

class sound_feedback_ex_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{40089439-9690-40DA-830E-3BEAEA39E938}"};

    virtual void on_wake_up_sound(bool on) = 0;
    virtual void on_sleep_sound(bool on) = 0;
    virtual void on_typing_sound(int sound) = 0;
};

class led_fb_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{8FA714E8-304A-4109-B171-8C5EC1B846E9}"};

    virtual bool get_macro_feedback() = 0;
    virtual bool get_volume_indicator() = 0;
    virtual void set_macro_feedback(bool on) = 0;
    virtual void set_volume_indicator(bool on) = 0;
};

class led_fb_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{C897B159-23F0-4629-A201-A02626751375}"};

    virtual void on_macro_feedback(bool on) = 0;
    virtual void on_volume_indicator(bool on) = 0;
};

struct sleep_effect_entry_t {
    quint8 id; // 255: the lights never go to sleep
    QString text;
};

// The effects that the lights of a device show on certain occasions. The LED time-out control knows the
// sleep effect and its time alone, and offers the effects of the time-out list.
class led_fb_ex_ctrl_funcs_i : public interface_i
{
public:
    static constexpr guid iid{"{30C01BF7-3A68-4FA4-AD49-48E45967CABF}"};

    virtual void set_timeout_list(const QVector<sleep_effect_entry_t> &effects) = 0;
    virtual void set_start_effect(quint8 effect) = 0;
    virtual void set_sleep_effect(quint8 effect) = 0;
    virtual void set_wake_up_effect(quint8 effect) = 0;
    virtual void set_profile_change_effect(quint8 effect) = 0;
    virtual void set_sleep_time(quint8 time) = 0; // 1 to 30
};

class led_fb_ex_ctrl_funcs_listener_i : public interface_i
{
public:
    static constexpr guid iid{"{6F4DA84A-693E-41AF-88FC-950F097F786D}"};

    virtual void on_start_effect(quint8 effect) = 0;
    virtual void on_sleep_effect(quint8 effect) = 0;
    virtual void on_wake_up_effect(quint8 effect) = 0;
    virtual void on_profile_change_effect(quint8 effect) = 0;
    virtual void on_sleep_time(quint8 time) = 0;
};
