#include "modules/product_pages/mouse_controls.h"

#include "contracts/ipc.h"

mouse_controls::mouse_controls(const mouse_model &model)
    : m_model(model)
    , m_state(model)
    , m_known(model)
{
}

void mouse_controls::add_controls()
{
    add(component::dpi_switcher_control_ex);
    set_dpi_scale();
    if (m_model.sensitivity.x)
        add(m_model.sensitivity.y ? component::advanced_sensitivity_control : component::sensitivity_control);
    if (auto *control = face<adv_sen_ctrl_funcs_i>())
        control->set_adv_enabled(false); // until the mouse says otherwise
    if (m_model.polling_rate_at)
        add(component::polling_rate_control);
    for (const component::id id : {component::sound_feedback_control, component::pointer_speed_control,
             component::double_click_control, component::vertical_scroll_control,
             component::horizontal_tilt_control, component::device_reset_control})
        add(id);
}

void *mouse_controls::query_interface(const guid &id)
{
    void *own =
        find_interface<dpi_switcher_ex_ctrl_funcs_listener_i, adv_sen_ctrl_funcs_listener_i>(this, id);
    return own ? own : product_controls::query_interface(id);
}

// Low values matter most: half of the scale belongs to the lower quarter.
void mouse_controls::set_dpi_scale()
{
    auto *control = face<dpi_switcher_ex_ctrl_funcs_i>();
    if (!control)
        return;
    const auto &dpi = m_model.dpi;
    const int lowest = std::max(100, m_model.dpi.least());
    const int bend = dpi.highest / 4 / 100 * 100;
    control->set_range(dpi.highest, lowest, m_model.dpi.spacing());
    control->set_xy_option_visible(dpi.y_at);
    if (auto *option = query<dpi_switcher_auto_option_i>(control))
        option->set_auto_option_visible(m_model.dpi.automatic_at);
    control->set_scale({lowest, bend, dpi.highest},
        {QString::number(lowest), QString::number(bend), QString::number(dpi.highest)}, {0, 50, 100});
}

// --- from the state to the controls ---

void mouse_controls::refresh()
{
    product_controls::refresh();
    show(component::polling_rate_control, get(m_model.polling_rate_at));
    if (auto *control = face<dpi_switcher_ex_ctrl_funcs_i>()) {
        const int stages = m_model.dpi.enabled_at ? get(m_model.dpi.enabled_at) : 0x1F;
        const int automatic_stages = m_model.dpi.automatic_at ? get(m_model.dpi.automatic_at) : 0;
        const QByteArray settings = m_state.m_settings[profile()];
        for (int stage = 0; stage < 5; ++stage) // first, or else the control evens them out
            if (m_model.dpi.get(settings, stage) != m_model.dpi.get_y(settings, stage))
                control->set_xy_mode(true);
        for (int stage = 0; stage < 5; ++stage) {
            control->set_slot_enabled(stage, stages >> stage & 1);
            control->set_slot_auto(stage, automatic_stages >> stage & 1);
            control->set_slot_x(stage, m_model.dpi.get(settings, stage));
            control->set_slot_y(stage, m_model.dpi.get_y(settings, stage));
        }
        control->set_active_slot(get(m_model.dpi.current_at));
        aim_calibration();
    }
    show(component::sensitivity_control, qint8(get(m_model.sensitivity.x)) - m_model.sensitivity.even);
    if (auto *control = face<adv_sen_ctrl_funcs_i>()) {
        const int x = qint8(get(m_model.sensitivity.x)) - m_model.sensitivity.even;
        const int y = qint8(get(m_model.sensitivity.y)) - m_model.sensitivity.even;
        control->set_x_value(x);
        control->set_y_value(y);
        control->set_adv_enabled(control->is_adv_enabled() || x != y);
    }
    if (auto *control = face<sound_feedback_ctrl_funcs_i>()) {
        const quint8 switches = m_state.m_sound_datas[profile()].switches;
        control->set_dpi_feedback(switches & dpi_sound);
        control->set_profile_feedback(switches & profile_sound);
        control->set_sensitivity_feedback(switches & sensitivity_sound);
        control->set_volume_feedback(switches & volume_sound);
    }
}

// The mouse has changed its settings by itself.
void mouse_controls::on_news(quint32 command, const QByteArray &data)
{
    QVector<QByteArray> settings = m_known.m_settings;
    if (command != MSC_GET_MAIN_SETTING || !read_all(data, settings)
        || settings.size() != m_known.m_settings.size())
        return;
    for (int profile = 0; profile < settings.size(); ++profile) {
        QByteArray &wanted = m_state.m_settings[profile];
        take_over_changes(settings[profile], m_known.m_settings[profile], wanted);
        // It may have moved to a DPI level that the user has just switched off.
        if (const int stage = wanted[m_model.dpi.current_at];
            m_model.dpi.enabled_at && stage >= 0 && stage < 5)
            wanted[m_model.dpi.enabled_at] = char(wanted[m_model.dpi.enabled_at] | 1 << stage);
    }
    refresh();
}

// --- from the controls to the state ---

void mouse_controls::set(int at, int value)
{
    if (at)
        m_state.m_settings[profile()][at] = char(value);
}

void mouse_controls::switch_stage(int at, int slot, bool on)
{
    const int stages = get(at);
    set(at, on ? stages | 1 << slot : stages & ~(1 << slot));
}

void mouse_controls::on_slot_x_changed(int slot, int dpi)
{
    m_model.dpi.set_x(m_state.m_settings[profile()], slot, dpi);
    aim_calibration();
}

void mouse_controls::on_slot_y_changed(int slot, int dpi)
{
    m_model.dpi.set_y(m_state.m_settings[profile()], slot, dpi);
}

void mouse_controls::on_active_slot_changed(int slot)
{
    set(m_model.dpi.current_at, slot);
    aim_calibration();
}

// A calibration starts from the level in use, and sets it.
void mouse_controls::aim_calibration()
{
    const int stage = get(m_model.dpi.current_at);
    const int dpi = m_model.dpi.get(m_state.m_settings[profile()], stage);
    if (auto *control = face<dpi_switcher_ex_ctrl_funcs_i>())
        control->set_calibration_slot(stage, dpi, dpi);
}

void mouse_controls::on_value_changed(int type, int value)
{
    if (type == control_type::polling_rate)
        set(m_model.polling_rate_at, value);
    if (type == control_type::sensitivity)
        set(m_model.sensitivity.x, value + m_model.sensitivity.even);
}

// Without the separate setting both directions are alike.
void mouse_controls::set_sensitivity(int axis, int value)
{
    set(axis, value + m_model.sensitivity.even);
    auto *control = face<adv_sen_ctrl_funcs_i>();
    if (!control || control->is_adv_enabled())
        return;
    control->set_x_value(value);
    control->set_y_value(value);
    set(m_model.sensitivity.x, value + m_model.sensitivity.even);
    set(m_model.sensitivity.y, value + m_model.sensitivity.even);
}

void mouse_controls::on_adv_enabled_changed(bool on)
{
    if (on)
        return;
    set(m_model.sensitivity.y, get(m_model.sensitivity.x));
    refresh();
}

void mouse_controls::switch_sound(sound_switch which, bool on)
{
    quint8 &switches = m_state.m_sound_datas[profile()].switches;
    switches = quint8(on ? switches | which : switches & ~which);
}

void mouse_controls::reset(ctrl_funcs_i *control)
{
    switch (control->get_type()) {
    case control_type::polling_rate:
        set(m_model.polling_rate_at, 3); // a thousand times a second
        break;
    case control_type::dpi_switcher:
        query<dpi_switcher_ex_ctrl_funcs_i>(control)->set_xy_mode(false);
        for (int stage = 0; stage < 5; ++stage)
            m_model.dpi.set(m_state.m_settings[profile()], stage, 400 << stage);
        set(m_model.dpi.enabled_at, 0x1F);
        set(m_model.dpi.automatic_at, 0);
        set(m_model.dpi.current_at, 1);
        break;
    case control_type::sensitivity:
    case control_type::advanced_sensitivity:
        set(m_model.sensitivity.x, m_model.sensitivity.even);
        set(m_model.sensitivity.y, m_model.sensitivity.even);
        if (auto *advanced = query<adv_sen_ctrl_funcs_i>(control))
            advanced->set_adv_enabled(false);
        break;
    case control_type::sound_feedback:
        m_state.m_sound_datas[profile()].switches = 0;
        break;
    }
    product_controls::reset(control);
}
