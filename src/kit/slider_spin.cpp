#include "kit/slider_spin.h"

#include <QGridLayout>
#include <QSignalBlocker>
#include <QWheelEvent>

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

protected:
    // The wheel belongs to the page: scrolling over a value must not change it.
    void wheelEvent(QWheelEvent *event) override { event->ignore(); }
};
} // namespace

QSpinBox *make_number_box(const QString &name)
{
    auto *box = new number_box;
    box->setObjectName(name);
    box->setButtonSymbols(QAbstractSpinBox::NoButtons);
    box->setAlignment(Qt::AlignCenter);
    box->setFixedSize(40, 23);
    box->setContextMenuPolicy(Qt::NoContextMenu);
    box->setProperty("font_role", "EurostileHea 12");
    return box;
}

slider_spin::slider_spin(groove_slider *slider, QWidget *parent)
    : QWidget(parent)
    , m_slider(slider)
    , m_spin_box(make_number_box("sb_value"))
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
        const QSignalBlocker silence(m_spin_box);
        m_spin_box->setValue(value);
        emit edited(value);
    });
    connect(m_spin_box, qOverload<int>(&QSpinBox::valueChanged), [this](int value) {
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
    const int before = m_spin_box->value();
    const QSignalBlocker silence(m_spin_box);
    m_slider->show_value(value);
    if (value != before) // else the user may just be typing another one
        m_spin_box->setValue(value);
    if (isVisible() && m_spin_box->value() != value && m_spin_box->value() != before)
        emit edited(m_spin_box->value());
}
