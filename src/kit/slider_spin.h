#pragma once

#include "kit/groove_slider.h"

#include <QSpinBox>

class QGridLayout;

// A field for a number, without buttons.
QSpinBox *make_number_box(const QString &name);

// A value that can be dragged and typed: a slider and a spin box that always agree.
class slider_spin : public QWidget
{
    Q_OBJECT

public:
    explicit slider_spin(groove_slider *slider, QWidget *parent = nullptr);

    groove_slider *slider() const { return m_slider; }
    QSpinBox *spin_box() const { return m_spin_box; }
    void adopt_range(); // after the slider got another one
    void put_before(QWidget *label); // on the line of slider and box
    void put_after(QWidget *label);

    // No signal, unless a visible box had to clamp the value: its keeper shall know what is shown.
    void show_value(int value);

signals:
    void typed(); // into the box; edited() follows
    void edited(int value); // by the user

private:
    groove_slider *const m_slider;
    QSpinBox *const m_spin_box;
    QGridLayout *const m_grid;
};
