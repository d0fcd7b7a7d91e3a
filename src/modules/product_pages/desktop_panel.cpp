#include "contracts/common_data.h"
#include "kit/host.h"
#include "modules/product_pages/setting_panel.h"

namespace
{
// Pointer speed, double click, scrolling and key repeat belong to the desktop, not to a product: the
// common data listen to these controls.
class desktop_panel final : public setting_panel
{
public:
    explicit desktop_panel(panel_parts parts)
        : setting_panel(std::move(parts))
    {
        attach_listener_to(&control(), get_common_data_mgr());
        auto *number = face<value_ctrl_funcs_i>();
        if (row().control == component::pointer_speed_control)
            number->set_range(5, -5, 1, true);
        else if (number)
            number->set_range(row().control == component::double_click_control ? 12 : 20, 1, 1, true);
    }

    void refresh() override
    {
        common_data_mgr_i *shared = get_common_data_mgr();
        if (!shared)
            return;
        const mouse_common_data_t &mouse = *shared->mouse_common_data();
        if (auto *number = face<value_ctrl_funcs_i>())
            number->set_value(get_number(mouse));
        if (auto *speed = face<pointer_speed_ctrl_funcs_i>()) {
            speed->set_acceleration(mouse.pointer_acceleration);
            speed->set_display(mouse.pointer_trails);
        }
        if (auto *scroll = face<v_scroll_ctrl_funcs_i>())
            scroll->set_scroll_page(mouse.scroll_by_page);
        if (auto *repeat = face<character_repeat_ctrl_funcs_i>()) {
            const kernel_kb_common_data_t &keyboard = *shared->kb_common_data();
            repeat->set_repeat_delay(keyboard.repeat_delay);
            repeat->set_repeat_rate(keyboard.repeat_rate);
            repeat->set_blink_rate(keyboard.caret_blink);
        }
    }

    void reset() override
    {
        if (common_data_mgr_i *shared = get_common_data_mgr())
            shared->reset_to_default(control().get_type());
        refresh();
    }

private:
    int get_number(const mouse_common_data_t &mouse) const
    {
        switch (row().control) {
        case component::pointer_speed_control:
            return qint8(mouse.pointer_speed);
        case component::double_click_control:
            return mouse.double_click;
        case component::vertical_scroll_control:
            return mouse.vertical_scroll;
        default:
            return mouse.horizontal_tilt;
        }
    }
};
} // namespace

std::unique_ptr<setting_panel> make_desktop_panel(panel_parts parts)
{
    return std::make_unique<desktop_panel>(std::move(parts));
}
