#include "modules/product_pages/setting_panel.h"

namespace
{
// A sensitivity for each direction. Until the user wants them apart, both are alike.
class sensitivity_panel final : public listening_panel<adv_sen_ctrl_funcs_listener_i>
{
public:
    explicit sensitivity_panel(panel_parts parts)
        : listening_panel(std::move(parts))
    {
        m_sliders.set_adv_enabled(false);
    }

    void refresh() override
    {
        const int x = get(value::sensitivity), y = get(value::sensitivity_y);
        m_sliders.set_x_value(x);
        m_sliders.set_y_value(y);
        m_sliders.set_adv_enabled(m_sliders.is_adv_enabled() || x != y);
    }

    void reset() override
    {
        m_sliders.set_adv_enabled(false);
        setting_panel::reset();
    }

private:
    void on_x_value_changed(int number) override { set_direction(value::sensitivity, number); }
    void on_y_value_changed(int number) override { set_direction(value::sensitivity_y, number); }

    void on_adv_enabled_changed(bool are_apart) override
    {
        if (!are_apart)
            set_both(get(value::sensitivity));
    }

    void set_direction(const char *name, int number)
    {
        if (m_sliders.is_adv_enabled())
            set(name, number);
        else
            set_both(number);
    }

    void set_both(int number)
    {
        set(value::sensitivity, number);
        set(value::sensitivity_y, number);
        refresh();
    }

    adv_sen_ctrl_funcs_i &m_sliders = *face<adv_sen_ctrl_funcs_i>();
};
} // namespace

std::unique_ptr<setting_panel> make_sensitivity_panel(panel_parts parts)
{
    return std::make_unique<sensitivity_panel>(std::move(parts));
}
