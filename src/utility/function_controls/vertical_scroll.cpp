#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/value_control.h"

#include <QButtonGroup>
#include <QRadioButton>

namespace
{
// A notch of the wheel scrolls some lines, or a whole page.
class vertical_scroll_control final : public control_with<v_scroll_ctrl_funcs_i, value_control>
{
    using control_with::control_with;

    bool get_scroll_page() override { return m_by_page; }
    void set_scroll_page(bool on) override { m_by_page.set(on); }

    void build(control_panel &panel) override
    {
        auto *by_lines = make_widget<QRadioButton>("rb_scroll_value");
        auto *by_page = make_widget<QRadioButton>("rb_scroll_page", 753);
        auto *mode = new QButtonGroup(&panel);
        mode->addButton(by_lines, false);
        mode->addButton(by_page, true);
        tie(mode, m_by_page);

        // A typed number chooses lines before its value is told, a dragged one after.
        slider_spin *lines = make_slider();
        QObject::connect(lines, &slider_spin::typed, [this] { m_by_page.edit(false); });
        QObject::connect(lines, &slider_spin::edited, [this] { m_by_page.edit(false); });

        lines->put_before(by_lines);
        panel.add(lines);
        panel.add(by_page);
    }

    setting<int> m_by_page{false, telling(&v_scroll_ctrl_funcs_listener_i::on_scroll_page_changed)};
};
} // namespace

ctrl_funcs_c *make_vertical_scroll_control(const control_row &row)
{
    return new vertical_scroll_control(row);
}
