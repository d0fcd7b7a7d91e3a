#include "utility/lighting/gradient_presets.h"

#include "contracts/key_gradient.h"
#include "kit/color_swatch.h"
#include "utility/lighting/lighting_widgets.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QTimer>

class gradient_presets::row final : public QWidget
{
public:
    explicit row(const QVector<QColor> &first_colors)
        : colors(first_colors)
    {
        setObjectName("gradient_preset_fm_c");
        choice->setObjectName("rb_select");
        swatch->set_stops(spread_evenly(colors));
        connect(swatch, &QAbstractButton::clicked, choice, &QAbstractButton::click);
        auto *layout = new QHBoxLayout(this);
        layout->setContentsMargins(6, 6, 0, 6);
        layout->setSpacing(2);
        layout->addWidget(choice);
        layout->addWidget(swatch, 1);
        layout->addWidget(remove);
    }

    QVector<QColor> colors;
    QRadioButton *const choice = new QRadioButton;
    color_swatch *const swatch = new color_swatch("wg_gradient");
    QPushButton *const remove = make_icon_button("btn_delete", "Color_Dropdown/trash", this);
};

gradient_presets::gradient_presets()
    : m_choices(new QButtonGroup(this))
{
    setObjectName("scrollArea");
    setWidgetResizable(true);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setWidget(new QWidget);
    widget()->setObjectName("wg_preset_list");
    m_layout = new QVBoxLayout(widget());
    m_layout->setContentsMargins({});
    m_layout->setSpacing(0);
    m_layout->addStretch();
}

QWidget *gradient_presets::add(const QVector<QColor> &colors)
{
    auto *added = new row(colors);
    m_choices->addButton(added->choice);
    m_layout->insertWidget(m_rows.size(), added);
    m_rows.append(added);
    connect(added->choice, &QAbstractButton::clicked, this, [this, added] {
        m_clicked = added;
        emit chosen(QVector(added->colors));
    });
    connect(added->remove, &QAbstractButton::clicked, this, [this, added] {
        m_rows.removeOne(added);
        if (m_clicked == added)
            m_clicked = nullptr;
        added->hide();
        added->deleteLater();
    });
    return added;
}

void gradient_presets::clear()
{
    m_clicked = nullptr;
    qDeleteAll(std::exchange(m_rows, {}));
}

QVector<QColor> gradient_presets::colors(int index) const
{
    return m_rows.value(index) ? m_rows[index]->colors : QVector<QColor>();
}

void gradient_presets::mark_last()
{
    m_clicked = nullptr;
    row *last = m_rows.last();
    last->choice->setChecked(true);
    last->show();
    QTimer::singleShot(0, last, [this, last] { ensureWidgetVisible(last); }); // once it has its place
}

bool gradient_presets::mark_same(const QVector<QColor> &colors)
{
    m_clicked = nullptr;
    uncheck_all(m_choices);
    const auto same = std::ranges::find(m_rows, colors, &row::colors);
    if (same != m_rows.end())
        (*same)->choice->setChecked(true);
    return same != m_rows.end();
}

void gradient_presets::recolor_clicked(int stop, const QColor &color)
{
    if (!m_clicked)
        return uncheck_all(m_choices);
    if (stop >= m_clicked->colors.size())
        return;
    m_clicked->colors[stop] = color;
    m_clicked->swatch->set_stops(spread_evenly(m_clicked->colors));
}
