#include "kit/slider_spin.h"

#include <QHBoxLayout>
#include <QSignalBlocker>

slider_spin::slider_spin(groove_slider *slider, QWidget *parent)
    : QWidget(parent)
    , m_slider(slider)
    , m_spin_box(new QSpinBox)
{
    m_spin_box->setObjectName("sb_value");
    m_spin_box->setButtonSymbols(QAbstractSpinBox::NoButtons);
    m_spin_box->setAlignment(Qt::AlignCenter);
    m_spin_box->setContextMenuPolicy(Qt::NoContextMenu);
    m_spin_box->setProperty("font_role", "EurostileHea 12");
    adopt_range();

    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(12);
    row->addWidget(m_slider, 1);
    row->addWidget(m_spin_box, 0, Qt::AlignTop);

    connect(m_slider, &groove_slider::edited, [this](int value) {
        const QSignalBlocker silence(m_spin_box);
        m_spin_box->setValue(value);
        emit edited(value);
    });
    connect(m_spin_box, qOverload<int>(&QSpinBox::valueChanged), [this](int value) {
        m_slider->show_value(value);
        emit edited(value);
    });
}

void slider_spin::adopt_range()
{
    const QSignalBlocker silence(m_spin_box);
    m_spin_box->setRange(m_slider->scale().minimum(), m_slider->scale().maximum());
    m_spin_box->setSingleStep(m_slider->scale().step());
}

void slider_spin::show_value(int value)
{
    const int before = m_spin_box->value();
    const QSignalBlocker silence(m_spin_box);
    m_slider->show_value(value);
    m_spin_box->setValue(value);
    if (isVisible() && m_spin_box->value() != value && m_spin_box->value() != before)
        emit edited(m_spin_box->value());
}
