#include "modules/product_pages/mouse_controls.h"

#include "contracts/product_kernel.h"

mouse_controls::mouse_controls(const mouse_model &model, mouse_state &state, host host)
    : m_model(model)
    , m_state(state)
    , m_host(std::move(host))
{
    add(component::dpi_switcher_control_ex);
    set_dpi_scale();
    if (model.sensitivity.x)
        add(model.sensitivity.y ? component::advanced_sensitivity_control : component::sensitivity_control);
    if (model.polling_rate_at)
        add(component::polling_rate_control);
    add(component::sound_feedback_control);
    if (m_host.common_data) {
        add(component::pointer_speed_control);
        add(component::double_click_control);
        add(component::vertical_scroll_control);
        add(component::horizontal_tilt_control);
    }
    add(component::device_reset_control);
    if (auto *control = face<adv_sen_ctrl_funcs_i>(component::advanced_sensitivity_control))
        control->set_adv_enabled(false); // until the mouse says otherwise
    refresh();
}

mouse_controls::~mouse_controls()
{
    for (entry &one : m_entries)
        detach_listener_from(one.control.get(), static_cast<listener_i *>(this));
}

void mouse_controls::add(component::id id)
{
    static const struct {
        component::id id;
        int lowest;
        int highest;
    } ranges[] = {
        {component::sensitivity_control, -5, 5},
        {component::pointer_speed_control, -5, 5},
        {component::double_click_control, 1, 12},
        {component::vertical_scroll_control, 1, 20},
        {component::horizontal_tilt_control, 1, 20},
    };

    auto control = create_component<ctrl_funcs_i>(m_host.registry, id);
    if (!control)
        return;
    control->init(m_host.product, m_host.product->get_page(0));
    for (const auto &range : ranges)
        if (range.id == id)
            if (auto *value = query<value_ctrl_funcs_i>(control.get()))
                value->set_range(range.highest, range.lowest, 1, true);
    attach_listener_to(control.get(), static_cast<listener_i *>(this));
    m_entries.push_back({id, std::move(control)});
}

void *mouse_controls::query_interface(const guid &id)
{
    return find_interface<listener_i, dpi_switcher_ex_ctrl_funcs_listener_i, value_ctrl_funcs_listener_i,
        adv_sen_ctrl_funcs_listener_i, sound_feedback_ctrl_funcs_listener_i,
        pointer_speed_ctrl_funcs_listener_i, v_scroll_ctrl_funcs_listener_i, reset_ctrl_funcs_listener_i>(
        this, id);
}

QList<ctrl_funcs_i *> mouse_controls::list() const
{
    QList<ctrl_funcs_i *> controls;
    for (const entry &one : m_entries)
        controls.append(one.control.get());
    return controls;
}

component::id mouse_controls::id_of(ctrl_funcs_i *control) const
{
    const auto found = std::find_if(m_entries.begin(), m_entries.end(),
        [control](const entry &one) { return one.control.get() == control; });
    return found == m_entries.end() ? component::id{} : found->id;
}

template <class Control> Control *mouse_controls::face(component::id id) const
{
    for (const entry &one : m_entries)
        if (one.id == id)
            return query<Control>(one.control.get());
    return nullptr;
}

// Low values matter most: half of the scale belongs to the lower quarter.
void mouse_controls::set_dpi_scale()
{
    auto *control = face<dpi_switcher_ex_ctrl_funcs_i>(component::dpi_switcher_control_ex);
    if (!control)
        return;
    const auto &dpi = m_model.dpi;
    const int lowest = std::max(100, m_model.lowest_dpi());
    const int bend = dpi.highest / 4 / 100 * 100;
    control->set_range(dpi.highest, lowest, m_model.dpi_step());
    control->set_xy_option_visible(false);
    if (auto *option = query<dpi_switcher_auto_option_i>(control))
        option->set_auto_option_visible(m_model.automatic_stages_at);
    control->set_scale({lowest, bend, dpi.highest},
        {QString::number(lowest), QString::number(bend), QString::number(dpi.highest)}, {0, 50, 100});
}

// --- from the state to the controls ---

void mouse_controls::refresh()
{
    const auto show = [this](component::id id, int value) {
        if (auto *control = face<value_ctrl_funcs_i>(id))
            control->set_value(value);
    };
    show(component::polling_rate_control, get(m_model.polling_rate_at));
    if (auto *control = face<dpi_switcher_ex_ctrl_funcs_i>(component::dpi_switcher_control_ex)) {
        const int stages = m_model.stages_at ? get(m_model.stages_at) : 0x1F;
        const int automatic_stages = m_model.automatic_stages_at ? get(m_model.automatic_stages_at) : 0;
        for (int stage = 0; stage < 5; ++stage) {
            const int dpi = m_model.get_dpi(m_state.m_settings[profile()], stage);
            control->set_slot_enabled(stage, stages >> stage & 1);
            control->set_slot_auto(stage, automatic_stages >> stage & 1);
            control->set_slot_x(stage, dpi);
            control->set_slot_y(stage, dpi);
        }
        control->set_active_slot(get(m_model.stage_at));
        aim_calibration();
    }
    show(component::sensitivity_control, qint8(get(m_model.sensitivity.x)) - m_model.sensitivity.even);
    if (auto *control = face<adv_sen_ctrl_funcs_i>(component::advanced_sensitivity_control)) {
        const int x = qint8(get(m_model.sensitivity.x)) - m_model.sensitivity.even;
        const int y = qint8(get(m_model.sensitivity.y)) - m_model.sensitivity.even;
        control->set_x_value(x);
        control->set_y_value(y);
        control->set_adv_enabled(control->is_adv_enabled() || x != y);
    }
    if (auto *control = face<sound_feedback_ctrl_funcs_i>(component::sound_feedback_control)) {
        const quint8 switches = m_state.m_sound_datas[profile()].switches;
        control->set_dpi_feedback(switches & dpi_sound);
        control->set_profile_feedback(switches & profile_sound);
        control->set_sensitivity_feedback(switches & sensitivity_sound);
        control->set_volume_feedback(switches & volume_sound);
        control->set_feedback_volume(m_state.m_profile_datas[profile()].volume);
    }
    const mouse_common_data_t *common = shared();
    if (!common)
        return;
    show(component::pointer_speed_control, qint8(common->pointer_speed));
    show(component::double_click_control, common->double_click);
    show(component::vertical_scroll_control, common->vertical_scroll);
    show(component::horizontal_tilt_control, common->horizontal_tilt);
    if (auto *control = face<pointer_speed_ctrl_funcs_i>(component::pointer_speed_control)) {
        control->set_acceleration(common->pointer_acceleration);
        control->set_display(common->pointer_trails);
    }
    if (auto *control = face<v_scroll_ctrl_funcs_i>(component::vertical_scroll_control))
        control->set_scroll_page(common->scroll_by_page);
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
    m_model.set_dpi(m_state.m_settings[profile()], slot, dpi);
    aim_calibration();
}

void mouse_controls::on_active_slot_changed(int slot)
{
    set(m_model.stage_at, slot);
    aim_calibration();
}

// A calibration starts from the level in use, and sets it.
void mouse_controls::aim_calibration()
{
    const int stage = get(m_model.stage_at);
    const int dpi = m_model.get_dpi(m_state.m_settings[profile()], stage);
    if (auto *control = face<dpi_switcher_ex_ctrl_funcs_i>(component::dpi_switcher_control_ex))
        control->set_calibration_slot(stage, dpi, dpi);
}

void mouse_controls::on_value_changed(int type, int value)
{
    mouse_common_data_t *common = shared();
    switch (type) {
    case control_type::polling_rate:
        set(m_model.polling_rate_at, value);
        break;
    case control_type::sensitivity:
        set(m_model.sensitivity.x, value + m_model.sensitivity.even);
        break;
    case control_type::pointer_speed:
        common->pointer_speed = quint8(value);
        break;
    case control_type::double_click:
        common->double_click = quint8(value);
        break;
    case control_type::vertical_scroll:
        common->vertical_scroll = quint8(value);
        break;
    case control_type::horizontal_tilt:
        common->horizontal_tilt = quint8(value);
        break;
    }
}

// Without the separate setting both directions are alike.
void mouse_controls::set_sensitivity(int axis, int value)
{
    set(axis, value + m_model.sensitivity.even);
    auto *control = face<adv_sen_ctrl_funcs_i>(component::advanced_sensitivity_control);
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

void mouse_controls::on_feedback_volume_changed(int volume)
{
    m_state.m_profile_datas[profile()].volume = quint8(volume);
}

void mouse_controls::on_acceleration_changed(bool on)
{
    shared()->pointer_acceleration = on;
}

void mouse_controls::on_display_changed(bool on)
{
    shared()->pointer_trails = on;
}

void mouse_controls::on_scroll_page_changed(bool on)
{
    shared()->scroll_by_page = on;
}

void mouse_controls::reset(ctrl_funcs_i *control)
{
    switch (const int type = control->get_type()) {
    case control_type::polling_rate:
        set(m_model.polling_rate_at, 3); // a thousand times a second
        break;
    case control_type::dpi_switcher:
        for (int stage = 0; stage < 5; ++stage)
            on_slot_x_changed(stage, 400 << stage);
        set(m_model.stages_at, 0x1F);
        set(m_model.automatic_stages_at, 0);
        set(m_model.stage_at, 1);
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
        m_state.m_profile_datas[profile()].volume = profile_data_t().volume;
        break;
    default:
        if (m_host.common_data)
            m_host.common_data->reset_to_default(type);
    }
    refresh();
}
