#include "kit/eliding.h"

#include <QPainter>
#include <QStyleOptionButton>

bool text_elider::set_mode(Qt::TextElideMode mode)
{
    if (m_mode == mode)
        return false;
    m_mode = mode;
    m_area = {};
    return true;
}

const QString &text_elider::elide(const QWidget *widget, const QString &text, const QRect &area, int flags)
{
    if (m_area != area || m_text != text || m_font != widget->font()) {
        m_area = area;
        m_text = text;
        m_font = widget->font();
        m_elided = widget->fontMetrics().elidedText(text, m_mode, area.width(), flags);
    }
    return m_elided;
}

QSize text_elider::minimum_size(const QWidget *widget) const
{
    return {widget->fontMetrics().horizontalAdvance("..."), widget->fontMetrics().height()};
}

void elide_label_c::write_elide_mode(Qt::TextElideMode mode)
{
    if (m_elider.set_mode(mode))
        update();
}

QSize elide_label_c::minimumSizeHint() const
{
    return elide_mode() == Qt::ElideNone ? QLabel::minimumSizeHint() : m_elider.minimum_size(this);
}

void elide_label_c::paintEvent(QPaintEvent *event)
{
    const QRect area = contentsRect();
    if (text().isEmpty() || m_elider.elide(this, text(), area) == text())
        return QLabel::paintEvent(event);
    QPainter painter(this);
    style()->drawItemText(&painter, area, int(alignment()), palette(), isEnabled(),
        m_elider.elide(this, text(), area), foregroundRole());
}

template <class Button, QStyle::SubElement text_area, QStyle::ControlElement element>
void eliding_button<Button, text_area, element>::paintEvent(QPaintEvent *event)
{
    if (elide_mode() == Qt::ElideNone)
        return Button::paintEvent(event);
    QStyleOptionButton option;
    this->initStyleOption(&option);
    QRect area = this->style()->subElementRect(text_area, &option, this);
    area.setRight(area.right() - this->style()->pixelMetric(QStyle::PM_MenuButtonIndicator, &option, this));
    option.text = m_elider.elide(this, this->text(), area, Qt::TextShowMnemonic);
    QPainter painter(this);
    this->style()->drawControl(element, &option, &painter, this);
}

template class eliding_button<QCheckBox, QStyle::SE_CheckBoxContents, QStyle::CE_CheckBox>;
template class eliding_button<QPushButton, QStyle::SE_PushButtonContents, QStyle::CE_PushButton>;
template class eliding_button<QRadioButton, QStyle::SE_RadioButtonContents, QStyle::CE_RadioButton>;
