#include "modules/product_pages/keyboard_controls.h"

#include "contracts/ipc.h"

namespace
{
// Where the functions of the two keys stand in their record, and what they are from the factory.
constexpr int caps_lock_at = 3;
constexpr int fn_at = 4;
constexpr quint8 flip_shift = 255;
constexpr quint8 fn = 241;
} // namespace

keyboard_controls::keyboard_controls(const keyboard_model &model)
    : m_model(model)
    , m_state(model)
    , m_known(model)
{
}

void keyboard_controls::add_controls()
{
    for (const component::id id : {component::caps_lock_control, component::fn_key_control,
             component::keyboard_sound_feedback_control, component::character_repeat_control,
             component::windows_settings_control, component::device_reset_control})
        add(id);
}

void *keyboard_controls::query_interface(const guid &id)
{
    void *own = find_interface<caps_lock_ctrl_funcs_listener_i, fn_ctrl_funcs_listener_i,
        sound_feedback_ex_ctrl_funcs_listener_i>(this, id);
    return own ? own : product_controls::query_interface(id);
}

void keyboard_controls::refresh()
{
    product_controls::refresh();
    if (auto *control = face<caps_lock_ctrl_funcs_i>())
        control->set_key_function(quint8(special_keys()[caps_lock_at]), 0);
    if (auto *control = face<fn_ctrl_funcs_i>())
        control->set_value(quint8(special_keys()[fn_at]));
    if (auto *control = face<sound_feedback_ctrl_funcs_i>()) {
        control->set_macro_feedback(sounds().macros & 1);
        control->set_profile_feedback(sounds().profiles & 1);
    }
    if (auto *control = face<sound_feedback_ex_ctrl_funcs_i>()) {
        control->set_typing_sound(sounds().theme);
        control->set_wake_up_sound(sounds().wake_up);
        control->set_sleep_sound(sounds().sleep);
    }
}

void keyboard_controls::on_caps_lock_function_changed()
{
    special_keys()[caps_lock_at] = char(face<caps_lock_ctrl_funcs_i>()->get_key_function());
}

void keyboard_controls::on_fn_key_changed()
{
    special_keys()[fn_at] = char(face<fn_ctrl_funcs_i>()->get_value());
}

void keyboard_controls::reset(ctrl_funcs_i *control)
{
    switch (control->get_type()) {
    case control_type::caps_lock:
        special_keys()[caps_lock_at] = char(flip_shift);
        break;
    case control_type::fn_key:
        special_keys()[fn_at] = char(fn);
        break;
    case control_type::sound_feedback:
        sounds() = {};
        break;
    }
    product_controls::reset(control);
}

// --- what the user has done on the keyboard ---

void keyboard_controls::on_news(quint32 command, const QByteArray &data)
{
    switch (command) {
    case MSC_GET_BACK_LIGHT:
    case MSC_GET_BACK_EFFECT:
    case MSC_GET_BACK_SPEED:
        on_light_changed(data);
        break;
    case MSC_MACRO_LIVE_RECORD:
        on_macro_recorded(data);
        break;
    }
}

void keyboard_controls::on_light_changed(const QByteArray &data)
{
    const int profile = m_known.m_profile.current;
    QByteArray &known = m_known.table(keyboard_item::backlight)[profile];
    QByteArray now = known;
    if (read_all(data, now))
        take_over_changes(now, known, m_state.table(keyboard_item::backlight)[profile]);
}

void keyboard_controls::on_macro_recorded(const QByteArray &data)
{
    for (keyboard_state *state : {&m_known, &m_state}) {
        field_list fields;
        state->add_macro_fields(fields);
        record_reader in(data);
        fields.read(in);
    }
}
