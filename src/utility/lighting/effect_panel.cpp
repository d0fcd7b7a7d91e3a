#include "utility/lighting/effect_panel.h"

#include "contracts/effect_setting.h"
#include "kit/color_swatch.h"
#include "kit/sliders.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/lighting_widgets.h"

#include <QBoxLayout>
#include <QGraphicsOpacityEffect>

static QWidget *with_caption(const QString &name, int text, QWidget *control)
{
    auto *both = new QWidget;
    both->setObjectName("wd_" + name);
    auto *layout = new QVBoxLayout(both);
    layout->setContentsMargins({});
    layout->addWidget(make_caption("lb_" + name, text));
    layout->addWidget(control);
    return both;
}

effect_panel::effect_panel(const effect_page_style &style)
    : speed(make_light_slider("wd_speed_slider", 1, style.highest_speed))
    , brightness(make_light_slider("wd_brightness_slider", 0, 255))
    , m_style(style)
    , m_chooser(QString("CChoose_Color_Theme") + style.suffix)
{
    constexpr int text_speed = 61, text_brightness = 62, text_colors = 59;

    setObjectName(QString("CEffect_Setting") + style.suffix);
    m_color_area = with_caption("color_theme", text_colors, make_color_choice());
    auto *sliders =
        new QBoxLayout(style.orientation == Qt::Vertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    sliders->addWidget(with_caption("speed", text_speed, speed));
    sliders->addWidget(with_caption("brightness", text_brightness, brightness));
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(18);
    layout->addLayout(sliders);
    layout->addWidget(m_color_area);
    connect(&m_chooser, &theme_chooser::chosen, this, &effect_panel::apply_theme, Qt::QueuedConnection);
}

QWidget *effect_panel::make_color_choice()
{
    constexpr int text_custom_color = 43, text_theme = 243, text_choose_theme = 244;

    auto *choice = new QWidget;
    auto *grid = new QGridLayout(choice);
    grid->setContentsMargins({});
    grid->setSpacing(4);
    const auto add_mode = [&](const char *name, int text, bool is_custom) {
        auto *button = make_widget<QPushButton>(name, text);
        button->setCheckable(true);
        button->setFixedHeight(anchored_popup::strip_height);
        button->setFocusPolicy(Qt::TabFocus);
        button->setStyleSheet(m_style.orientation == Qt::Vertical ? "padding: 0 10px;" : "padding: 0 28px;");
        connect(button, &QPushButton::clicked, this, [this, is_custom] { select_color_mode(is_custom); });
        grid->addWidget(button, 0, is_custom ? 0 : 1);
        return button;
    };
    m_custom_button = add_mode("custom_color_button", text_custom_color, true);
    m_theme_button = add_mode("color_theme_button", text_theme, false);

    m_theme_swatch = new color_swatch("btn_color_theme");
    m_theme_swatch->setProperty("tip_id", text_choose_theme);
    m_theme_swatch->setFixedHeight(anchored_popup::strip_height);
    m_theme_swatch->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    m_theme_swatch->set_opens_list();
    auto *unused = new QGraphicsOpacityEffect; // while the device shows the user's own colours
    unused->setOpacity(0.3);
    m_theme_swatch->setGraphicsEffect(unused);
    connect(
        m_theme_swatch, &QAbstractButton::clicked, this, [this] { m_chooser.open_below(m_theme_swatch); });
    if (m_style.orientation == Qt::Vertical)
        grid->addWidget(m_theme_swatch, 1, 0, 1, 2);
    else
        grid->addWidget(m_theme_swatch, 0, 2);
    return choice;
}

void effect_panel::follow(const effect_rule &rule)
{
    m_custom_button->setEnabled(rule.colors == effect_rule::any_colors);
    m_theme_button->setEnabled(rule.colors != effect_rule::no_choice);
    m_theme_swatch->setEnabled(rule.colors != effect_rule::no_choice);
    if (rule.mode != effect_rule::leave_mode)
        select_color_mode(rule.mode == effect_rule::tell_mode_again && is_custom_color());
    speed->set_enabled(rule.has_speed);
    m_color_area->setVisible(rule.has_color_area);
}

bool effect_panel::is_custom_color() const
{
    return m_custom_button->isChecked();
}

void effect_panel::show_color_mode(bool is_custom)
{
    m_custom_button->setChecked(is_custom);
    m_theme_button->setChecked(!is_custom);
    m_theme_swatch->graphicsEffect()->setEnabled(is_custom);
    emit color_mode_changed(is_custom);
}

void effect_panel::select_color_mode(bool is_custom)
{
    show_color_mode(is_custom);
    emit settings_changed();
}

void effect_panel::set_color_selection(quint8 selection)
{
    const int theme = selection & ~theme_mode_bit;
    select_color_mode(!(selection & theme_mode_bit));
    m_chooser.mark(theme);
    if (is_custom_color())
        hold_theme(theme);
    else if (theme < theme_chooser::theme_count)
        emit m_chooser.chosen(theme);
}

void effect_panel::hold_theme(int theme)
{
    m_theme_swatch->set_stops(m_chooser.swatch(theme));
    if (const QVector<QColor> colors = m_chooser.colors(theme); !colors.isEmpty())
        m_theme_colors = colors;
}

void effect_panel::apply_theme(int theme)
{
    if (!m_style.tells_same_theme_again && !is_custom_color() && m_chooser.colors(theme) == m_theme_colors)
        return;
    hold_theme(theme);
    show_color_mode(false);
    emit theme_changed(theme);
    emit settings_changed();
}
