#include "kit/number_box.h"

#include <QLineEdit>
#include <QSignalBlocker>
#include <QWheelEvent>

#include <algorithm>

number_box::number_box(const QString &name)
{
    setObjectName(name);
    setButtonSymbols(NoButtons);
    setAlignment(Qt::AlignCenter);
    setFixedSize(40, 23);
    setContextMenuPolicy(Qt::NoContextMenu);
    setProperty("font_role", "EurostileHea 12");
    connect(lineEdit(), &QLineEdit::textEdited, this, [this] { m_before = m_before.value_or(value()); });
    connect(this, qOverload<int>(&QSpinBox::valueChanged), this, &number_box::edited);
    connect(this, &QSpinBox::editingFinished, this, [this] {
        if (std::exchange(m_before, {}))
            emit edited(value());
    });
}

void number_box::show_number(int number)
{
    if (m_before)
        return;
    const int before = value();
    {
        const QSignalBlocker silence(this);
        setValue(number);
    }
    if (isVisible() && value() != number && value() != before)
        emit edited(value());
}

void number_box::keep_typed()
{
    if (m_before && hasAcceptableInput())
        m_before = value();
}

void number_box::set_step(int step)
{
    if (step != singleStep())
        setSingleStep(step);
}

// A typed number beyond the range becomes its end; a usual spin box would refuse the last digit, and make
// 1250 of 12500.
QValidator::State number_box::validate(QString &text, int &cursor) const
{
    bool is_number = false;
    text.toInt(&is_number);
    const QValidator::State state = QSpinBox::validate(text, cursor);
    return is_number && state == QValidator::Invalid ? QValidator::Intermediate : state;
}

void number_box::fixup(QString &text) const
{
    bool is_number = false;
    const int number = text.toInt(&is_number);
    if (is_number)
        text = textFromValue(std::clamp(number, minimum(), maximum()));
}

// Another window or profile may take the keyboard away between the digits of a number.
void number_box::focusOutEvent(QFocusEvent *event)
{
    const bool is_taken =
        event->reason() == Qt::ActiveWindowFocusReason || event->reason() == Qt::OtherFocusReason;
    const bool is_half = !hasAcceptableInput() && text().toInt() <= maximum();
    if (m_before && is_taken && is_half)
        setValue(*m_before);
    QSpinBox::focusOutEvent(event);
}

// The wheel belongs to the page: scrolling over a value must not change it.
void number_box::wheelEvent(QWheelEvent *event)
{
    event->ignore();
}
