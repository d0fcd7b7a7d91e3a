#include "utility/lighting/theme_chooser.h"

#include "contracts/key_gradient.h"
#include "kit/color_swatch.h"
#include "kit/host.h"
#include "persistence/color_themes.h"
#include "utility/lighting/lighting_widgets.h"

#include <QButtonGroup>
#include <QGridLayout>

theme_chooser::theme_chooser(const QString &name)
    : anchored_popup(name)
    , m_choices(new QButtonGroup(this))
{
    constexpr int text_choose_theme = 244;
    constexpr int rows = theme_count / 2;

    auto *grid = new QGridLayout(body());
    grid->setContentsMargins(18, 12, 18, 16);
    grid->setHorizontalSpacing(6);
    grid->setColumnMinimumWidth(2, 6);
    grid->addWidget(make_caption("lb_caption", text_choose_theme, "hint", 14), 0, 0, 1, 5);
    for (int theme = 0; theme < theme_count; ++theme) {
        auto *choice = new QRadioButton;
        choice->setObjectName(QString("rb_color_%1").arg(theme + 1));
        choice->setFixedWidth(18);
        m_choices->addButton(choice, theme);
        auto *picture = new color_swatch(QString("lb_color_%1").arg(theme + 1));
        m_swatches.append(picture);
        picture->setFocusPolicy(Qt::NoFocus);
        picture->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        connect(picture, &QAbstractButton::clicked, choice, &QAbstractButton::click);
        grid->addWidget(choice, 1 + theme % rows, theme / rows * 3);
        grid->addWidget(picture, 1 + theme % rows, theme / rows * 3 + 1);
    }
    set_themes(read_color_themes());
    mark(0);
    connect(m_choices, &QButtonGroup::idClicked, this, &theme_chooser::chosen);
    attach_to_host(this);
}

void theme_chooser::set_themes(const QVector<QVector<QColor>> &themes)
{
    m_themes = themes;
    for (int theme = 0; theme < theme_count; ++theme)
        m_swatches[theme]->set_stops(swatch(theme));
}

void theme_chooser::open_below(const QWidget *button)
{
    set_body_size(std::max(269, button->width()), 205);
    const int left = width() - button->width();
    open_at(button->mapToGlobal({-left, 0}), left, button->width());
}

void theme_chooser::mark(int theme)
{
    uncheck_all(m_choices);
    if (QAbstractButton *choice = m_choices->button(theme))
        choice->setChecked(true);
}

QGradientStops theme_chooser::swatch(int theme) const
{
    return spread_evenly(colors(theme));
}

// For what the file lacks, the delivered themes stand in.
QVector<QColor> theme_chooser::colors(int theme) const
{
    const QVector<QColor> stored = theme < theme_count ? m_themes.value(theme) : QVector<QColor>();
    return stored.isEmpty() ? delivered_color_themes().value(theme) : stored;
}
