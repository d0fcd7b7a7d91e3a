#include "utility/lighting/theme_chooser.h"

#include "contracts/key_gradient.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/color_swatch.h"
#include "kit/host.h"
#include "persistence/settings.h"
#include "utility/lighting/lighting_widgets.h"

#include <QButtonGroup>
#include <QGridLayout>

static const QVector<QColor> swatches[theme_chooser::theme_count] = {
    {{255, 0, 0}, {255, 80, 0}, {230, 140, 0}},
    {{0, 0, 255}, {75, 75, 255}, {150, 150, 255}},
    {{90, 19, 255}, {157, 20, 255}, {175, 13, 219}},
    {{197, 11, 220}, {241, 127, 255}, {208, 1, 87}},
    {{246, 255, 57}, {249, 194, 0}, {245, 104, 0}},
    {{200, 255, 0}, {100, 255, 5}, {0, 255, 10}},
    {{0, 255, 0}, {0, 255, 50}, {0, 255, 100}},
    {{245, 76, 108}, {246, 126, 71}, {249, 194, 0}},
    {{0, 0, 255}, {0, 127, 152}, {0, 255, 50}},
    {{244, 0, 107}, {244, 0, 0}, {246, 120, 165}},
};

theme_chooser::theme_chooser(const QString &name)
    : anchored_popup(name)
    , m_choices(new QButtonGroup(this))
{
    constexpr int text_choose_theme = 244;
    constexpr int rows = theme_count / 2;

    read_data_file(global_func_c::get_product_data_path(product::suite) + "orva_color_theme.dat", m_themes);
    set_body_size(269, 205);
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
        picture->set_stops(swatch(theme));
        picture->setFocusPolicy(Qt::NoFocus);
        picture->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        connect(picture, &QAbstractButton::clicked, choice, &QAbstractButton::click);
        grid->addWidget(choice, 1 + theme % rows, theme / rows * 3);
        grid->addWidget(picture, 1 + theme % rows, theme / rows * 3 + 1);
    }
    mark(0);
    connect(m_choices, &QButtonGroup::idClicked, this, &theme_chooser::chosen);
    attach_to_host(this);
}

void theme_chooser::open_below(const QWidget *button)
{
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
    return theme < theme_count ? spread_evenly(swatches[theme]) : QGradientStops();
}

// What the file lacks, the swatch stands in for.
QVector<QColor> theme_chooser::colors(int theme) const
{
    const QVector<QColor> stored = m_themes.value(theme);
    return stored.isEmpty() && theme < theme_count ? swatches[theme] : stored;
}
