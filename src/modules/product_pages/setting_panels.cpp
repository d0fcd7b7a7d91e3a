#include "modules/product_pages/setting_panels.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/host.h"
#include "persistence/settings.h"
#include "persistence/suite_settings.h"

// Each in the file of its name.
using panel_maker = std::unique_ptr<setting_panel>(panel_parts parts);
panel_maker make_desktop_panel;
panel_maker make_dpi_panel;
panel_maker make_lift_off_panel;
panel_maker make_pairing_panel;
panel_maker make_recorder_panel;
panel_maker make_reset_panel;
panel_maker make_sensitivity_panel;
panel_maker make_sound_panel;
panel_maker make_value_panel;

static panel_maker *find_maker(const panel_row &row)
{
    using namespace component;
    switch (row.control) {
    case pointer_speed_control:
    case double_click_control:
    case vertical_scroll_control:
    case horizontal_tilt_control:
    case character_repeat_control:
        return make_desktop_panel;
    case dpi_switcher_control_ex:
        return make_dpi_panel;
    case microphone_recorder:
        return make_recorder_panel;
    case device_reset_control:
        return make_reset_panel;
    case advanced_sensitivity_control:
        return make_sensitivity_panel;
    case sound_feedback_control:
    case keyboard_sound_feedback_control:
        return make_sound_panel;
    case wireless_pairing:
        return make_pairing_panel;
    default:
        return row.calibration ? make_lift_off_panel : make_value_panel;
    }
}

// Plain controls share their component: the title tells them apart.
static int favorite_number(const panel_row &row)
{
    return row.box.title << 16 | row.control;
}

void setting_panels::create(product_kernel_i &kernel, product_state &state)
{
    m_favorites_key = "favorites_" + global_func_c::get_alias_name(state.type());
    read_setting(suite_settings_path(), m_favorites_key, m_favorites);
    for (const panel_row &row : state.panels()) {
        auto control = create_component<ctrl_funcs_i>(row.box.title ? component::plain_control : row.control);
        if (!control)
            continue;
        control->set_favorite(m_favorites.contains(favorite_number(row)));
        control->init(&kernel, nullptr);
        m_panels.push_back(find_maker(row)({row, kernel, state, std::move(control)}));
        attach_listener_to(&m_panels.back()->control(), m_panels.back().get());
    }
}

setting_panel *setting_panels::find(const ctrl_funcs_i *control) const
{
    for (const auto &panel : m_panels)
        if (&panel->control() == control)
            return panel.get();
    return nullptr;
}

void setting_panels::set_favorite(const ctrl_funcs_i *control, bool is_favorite)
{
    const setting_panel *panel = find(control);
    if (!panel)
        return;
    m_favorites.removeAll(favorite_number(panel->row()));
    if (is_favorite)
        m_favorites.append(favorite_number(panel->row()));
    write_setting_later(suite_settings_path(), m_favorites_key, m_favorites);
}
