#include "kit/slider_spin.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"
#include "utility/function_controls/control_table.h"

#include <QRadioButton>

namespace
{
// Whether a mouse makes nearly straight movements straight and, where it can, up to which angle.
class angle_snapping_control final : public control_with<angle_snapping_ctrl_funcs_i>
{
public:
    explicit angle_snapping_control(const control_row &row)
        : control_with(m_frame)
        , m_frame(row)
        , m_info_with_angle(row.info)
    {
        m_frame.info = info_without_angle;
    }

private:
    using listener = angle_snapping_ctrl_funcs_listener_i;
    static constexpr int info_without_angle = 5460;

    bool is_snapping_on() override { return m_on; }
    bool is_angle_shown() override { return m_has_angle; }
    int angle() override { return m_angle; }
    void set_snapping_on(bool on) override { m_on.set(on); }
    void set_angle(int degrees) override { m_angle.set(degrees); }
    void set_angle_shown(bool shown) override
    {
        m_has_angle = shown;
        m_frame.info = shown ? m_info_with_angle : info_without_angle;
        rebuild();
    }
    void set_angle_range(int maximum, int minimum) override
    {
        m_maximum = std::max(maximum, minimum);
        m_minimum = minimum;
        rebuild();
    }

    void build(control_panel &panel) override
    {
        QHBoxLayout *row = panel.add_choices(m_on, {{"rb_off", 327, 0}, {"rb_on", 10, 1}});
        if (m_has_angle)
            add_angle(row, panel.findChild<QRadioButton *>("rb_on"));
    }

    void add_angle(QHBoxLayout *row, QRadioButton *on)
    {
        auto *angle = new number_box("sb_angle");
        angle->setEnabled(m_on);
        QObject::connect(on, &QRadioButton::toggled, angle, &QWidget::setEnabled);
        tie(angle, m_angle);
        angle->setRange(m_minimum, m_maximum); // may change the angle

        auto *range = make_widget<QLabel>("lb_range");
        range->setText(QString("%1° - %2°").arg(m_minimum).arg(m_maximum));
        row->setSpacing(6); // all of it must fit
        row->addWidget(make_widget<QLabel>("lb_angle", 827));
        row->addWidget(angle);
        row->addWidget(range);
    }

    control_row m_frame;
    const int m_info_with_angle;
    setting<int> m_on{0, telling(&listener::on_snapping_changed)};
    setting<int> m_angle{0, telling(&listener::on_angle_changed)};
    bool m_has_angle = false;
    int m_maximum = 45;
    int m_minimum = 0;
};
} // namespace

ctrl_funcs_c *make_angle_snapping_control(const control_row &row)
{
    return new angle_snapping_control(row);
}
