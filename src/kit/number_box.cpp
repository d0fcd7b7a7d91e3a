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
    connect(lineEdit(), &QLineEdit::textEdited, this, [this] { m_is_typing = true; });
    connect(this, qOverload<int>(&QSpinBox::valueChanged), this, &number_box::edited);
    connect(this, &QSpinBox::editingFinished, this, [this] {
        if (std::exchange(m_is_typing, false))
            emit edited(value());
    });
}

void number_box::show_number(int number)
{
    if (m_is_typing)
        return;
    const int before = value();
    {
        const QSignalBlocker silence(this);
        setValue(number);
    }
    if (isVisible() && value() != number && value() != before)
        emit edited(value());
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

// The wheel belongs to the page: scrolling over a value must not change it.
void number_box::wheelEvent(QWheelEvent *event)
{
    event->ignore();
}
