#pragma once

#include "utility/function_controls/control.h"

#include <QMap>

class slider_spin;

// A control of one number on a scale.
class value_control : public control_with<value_ctrl_funcs_i>
{
public:
    explicit value_control(const control_row &row);

    void set_range(int maximum, int minimum, int step, bool number_labels) override;
    void add_scale_label(int value, const QString &text) override;
    void set_value(int value) override { m_value.set(value); }
    int get_value() override { return m_value; }
    int get_max() override { return m_maximum; }
    int get_min() override { return m_minimum; }

protected:
    slider_spin *make_slider(); // for the panel: edits the value within its range

    setting<int> m_value;

private:
    int m_maximum = 5;
    int m_minimum = -5;
    int m_step = 1;
    QMap<int, QString> m_labels;
};
