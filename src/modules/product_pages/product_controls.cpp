#include "modules/product_pages/product_controls.h"

#include "contracts/common_data.h"
#include "contracts/product_kernel.h"
#include "kit/host.h"

product_controls::~product_controls()
{
    for (const entry &one : m_entries)
        detach_listener_from(one.control.get(), static_cast<listener_i *>(this));
}

void product_controls::create(product_kernel_i *product, std::function<void()> reset_product)
{
    m_product = product;
    m_reset_product = std::move(reset_product);
    add_controls();
    refresh();
}

void product_controls::add(component::id id)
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

    auto control = create_component<ctrl_funcs_i>(id);
    if (!control)
        return;
    control->init(m_product, m_product->get_page(0));
    for (const auto &range : ranges)
        if (range.id == id)
            if (auto *value = query<value_ctrl_funcs_i>(control.get()))
                value->set_range(range.highest, range.lowest, 1, true);
    attach_listener_to(control.get(), static_cast<listener_i *>(this));
    attach_listener_to(control.get(), get_common_data_mgr()); // it keeps what all products share
    m_entries.push_back({id, std::move(control)});
}

void *product_controls::query_interface(const guid &id)
{
    return find_interface<listener_i, value_ctrl_funcs_listener_i, sound_feedback_ctrl_funcs_listener_i,
        reset_ctrl_funcs_listener_i>(this, id);
}

QList<ctrl_funcs_i *> product_controls::list() const
{
    QList<ctrl_funcs_i *> controls;
    for (const entry &one : m_entries)
        controls.append(one.control.get());
    return controls;
}

component::id product_controls::id_of(ctrl_funcs_i *control) const
{
    const auto found = std::find_if(m_entries.begin(), m_entries.end(),
        [control](const entry &one) { return one.control.get() == control; });
    return found == m_entries.end() ? component::id{} : found->id;
}

void product_controls::show(component::id id, int value)
{
    for (const entry &one : m_entries)
        if (one.id == id)
            query<value_ctrl_funcs_i>(one.control.get())->set_value(value);
}

void product_controls::refresh()
{
    if (auto *control = face<sound_feedback_ctrl_funcs_i>())
        control->set_feedback_volume(state().m_profile_datas[profile()].volume);

    common_data_mgr_i *shared = get_common_data_mgr();
    if (!shared)
        return;
    const mouse_common_data_t &mouse = *shared->mouse_common_data();
    show(component::pointer_speed_control, qint8(mouse.pointer_speed));
    show(component::double_click_control, mouse.double_click);
    show(component::vertical_scroll_control, mouse.vertical_scroll);
    show(component::horizontal_tilt_control, mouse.horizontal_tilt);
    if (auto *control = face<pointer_speed_ctrl_funcs_i>()) {
        control->set_acceleration(mouse.pointer_acceleration);
        control->set_display(mouse.pointer_trails);
    }
    if (auto *control = face<v_scroll_ctrl_funcs_i>())
        control->set_scroll_page(mouse.scroll_by_page);

    const kernel_kb_common_data_t &keyboard = *shared->kb_common_data();
    if (auto *control = face<character_repeat_ctrl_funcs_i>()) {
        control->set_repeat_delay(keyboard.repeat_delay);
        control->set_repeat_rate(keyboard.repeat_rate);
        control->set_blink_rate(keyboard.caret_blink);
    }
}

void product_controls::on_feedback_volume_changed(int volume)
{
    state().m_profile_datas[profile()].volume = quint8(volume);
}

void product_controls::reset(ctrl_funcs_i *control)
{
    if (control->get_type() == control_type::sound_feedback)
        on_feedback_volume_changed(profile_data_t().volume);
    if (common_data_mgr_i *shared = get_common_data_mgr())
        shared->reset_to_default(control->get_type());
    refresh();
}
