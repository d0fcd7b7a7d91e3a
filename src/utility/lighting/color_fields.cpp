#include "utility/lighting/color_fields.h"

#include "kit/number_box.h"
#include "kit/style.h"

#include <QBoxLayout>
#include <QLabel>

static constexpr size_t intensity = 3;

color_fields::color_fields(Qt::Orientation orientation, int spacing, bool has_intensity, QWidget *parent)
    : QWidget(parent)
{
    auto *all =
        new QBoxLayout(orientation == Qt::Vertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight, this);
    all->setContentsMargins({});
    all->setSpacing(spacing);
    for (size_t i = 0; i < intensity + has_intensity; ++i) {
        auto *label = new QLabel(QChar("RGBI"[i]));
        label->setObjectName(QString("lb_") + "rgba"[i]);
        label->setProperty("font_role", "EurostileHea 14");
        label->setFixedWidth(14);
        set_look(label, "title");

        number_box *field = m_fields[i] = new number_box(QString("sb_") + "rgba"[i]);
        field->setMaximum(i == intensity ? 100 : 255);
        connect(field, &number_box::edited, this, [this, i](int value) { on_edited(i, value); });

        auto *pair = new QHBoxLayout;
        pair->setSpacing(3);
        pair->addWidget(label);
        pair->addWidget(field);
        all->addLayout(pair);
    }
    adjustSize();
}

void color_fields::show_color(const QColor &color)
{
    m_color = color;
    const int values[] = {color.red(), color.green(), color.blue(), qRound(color.alpha() / 2.55)};
    for (size_t i = 0; i < m_fields.size(); ++i)
        if (m_fields[i])
            m_fields[i]->show_number(values[i]);
}

void color_fields::on_edited(size_t field, int value)
{
    static constexpr std::array setters = {
        &QColor::setRed, &QColor::setGreen, &QColor::setBlue, &QColor::setAlpha};
    if (!isVisible())
        return;
    (m_color.*setters[field])(field == intensity ? value * 255 / 100 : value);
    if (field != intensity && !m_color.alpha()) // after "no colour" the user wants light again
        m_color.setAlpha(255);
    emit edited(QColor(m_color));
}
