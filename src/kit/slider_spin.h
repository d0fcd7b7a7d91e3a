#pragma once

#include "kit/groove_slider.h"
#include "kit/number_box.h"

class QGridLayout;

// A value that can be dragged and typed: a slider and a spin box that always agree.
class slider_spin : public QWidget
{
    Q_OBJECT

public:
    explicit slider_spin(groove_slider *slider);

    groove_slider *slider() const { return m_slider; }
    number_box *spin_box() const { return m_spin_box; }
    void adopt_range(); // after the slider got another one
    void put_before(QWidget *label); // on the line of slider and box
    void put_after(QWidget *label);

    void show_value(int value); // see number_box::show_number

signals:
    void typed(); // into the box; edited() follows
    void edited(int value); // by the user

private:
    groove_slider *const m_slider;
    number_box *const m_spin_box;
    QGridLayout *const m_grid;
};
