#include "kit/slider_spin.h"

#include <QEvent>
#include <QGridLayout>
#include <QSignalBlocker>

#include <algorithm>

namespace
{
// A typed number beyond the range becomes its end; a usual spin box would refuse the last digit, and make
// 1250 of 12500.
class number_box final : public QSpinBox
{
public:
    QValidator::State validate(QString &text, int &cursor) const override
    {
        bool is_number = false;
        text.toInt(&is_number);
        const QValidator::State state = QSpinBox::validate(text, cursor);
        return is_number && state == QValidator::Invalid ? QValidator::Intermediate : state;
    }

    void fixup(QString &text) const override
    {
        bool is_number = false;
        const int number = text.toInt(&is_number);
        if (is_number)
            text = textFromValue(std::clamp(number, minimum(), maximum()));
    }
};
} // namespace

slider_spin::slider_spin(groove_slider *slider, QWidget *parent)
    : QWidget(parent)
    , m_slider(slider)
    , m_spin_box(new number_box)
    , m_grid(new QGridLayout(this))
{
    m_spin_box->setObjectName("sb_value");
    m_spin_box->setButtonSymbols(QAbstractSpinBox::NoButtons);
    m_spin_box->setAlignment(Qt::AlignCenter);
    m_spin_box->setFixedSize(40, 23);
    m_spin_box->setContextMenuPolicy(Qt::NoContextMenu);
    m_spin_box->setProperty("font_role", "EurostileHea 12");
    m_spin_box->installEventFilter(this);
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
    const int before = m_spin_box->value();
    const QSignalBlocker silence(m_spin_box);
    m_slider->show_value(value);
    m_spin_box->setValue(value);
    if (isVisible() && m_spin_box->value() != value && m_spin_box->value() != before)
        emit edited(m_spin_box->value());
}

// The wheel belongs to the page: scrolling over a value must not change it.
bool slider_spin::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::Wheel)
        return false;
    event->ignore();
    return true;
}
