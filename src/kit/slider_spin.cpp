#include "kit/slider_spin.h"

#include <QGridLayout>
#include <QSignalBlocker>

slider_spin::slider_spin(groove_slider *slider)
    : m_slider(slider)
    , m_spin_box(new number_box("sb_value"))
    , m_grid(new QGridLayout(this))
{
    adopt_range();

    // Captions hang below the line on which everything stands.
    m_grid->setContentsMargins(0, 0, 0, 0);
    m_grid->setHorizontalSpacing(8);
    m_grid->setVerticalSpacing(0);
    m_grid->setRowMinimumHeight(0, 2 * m_slider->groove().center().y() + 1);
    m_grid->setRowStretch(1, 1);
    m_grid->setColumnStretch(1, 1);
    m_grid->addWidget(m_slider, 0, 1, 2, 1);
    m_grid->addWidget(m_spin_box, 0, 2);

    connect(m_slider, &groove_slider::edited, [this](int value) {
        m_spin_box->show_number(value);
        emit edited(value);
    });
    connect(m_spin_box, &number_box::edited, [this](int value) {
        m_slider->show_value(value);
        emit typed();
        emit edited(value);
    });
}

void slider_spin::adopt_range()
{
    const QSignalBlocker silence(m_spin_box);
    m_spin_box->setRange(m_slider->scale().minimum(), m_slider->scale().maximum());
    m_spin_box->setSingleStep(m_slider->scale().step());
}

void slider_spin::put_before(QWidget *label)
{
    m_grid->addWidget(label, 0, 0);
}

void slider_spin::put_after(QWidget *label)
{
    m_grid->addWidget(label, 0, 3);
}

void slider_spin::show_value(int value)
{
    m_slider->show_value(value);
    m_spin_box->show_number(value);
}
