#include "utility/function_controls/value_control.h"

#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"

#include <QHBoxLayout>

value_control::value_control(const control_row &row)
    : control_with(row)
    , m_value(
          1, [this](int value) { tell(&value_ctrl_funcs_listener_i::on_value_changed, get_type(), value); })
{
}

void value_control::set_range(int maximum, int minimum, int step, bool number_labels)
{
    m_maximum = maximum;
    m_minimum = minimum;
    m_step = step;
    if (!number_labels || step <= 0)
        return;
    const bool is_long = (maximum - minimum) / step > 14; // not every number has room
    for (int value = minimum; value <= maximum; value += step)
        m_labels[value] = !is_long || value == minimum || value % 5 == 0 ? QString::number(value) : QString();
}

void value_control::add_scale_label(int value, const QString &text)
{
    if (m_labels.contains(value))
        qDebug("Scale Already Exist.");
    else
        m_labels[value] = text;
}

slider_spin *value_control::make_slider()
{
    auto *value = new slider_spin(::make_slider(m_minimum, m_maximum, m_step, m_labels));
    tie(value, m_value);
    return value;
}

// Sensitivity and tilt speed: nothing but the value.

namespace
{
class slider_control final : public value_control
{
    using value_control::value_control;
    void build(control_panel &panel) override { panel.add_row()->addWidget(make_slider()); }
};
} // namespace

ctrl_funcs_c *make_slider_control(const control_row &row)
{
    return new slider_control(row);
}
