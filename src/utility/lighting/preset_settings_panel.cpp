#include "utility/lighting/preset_settings_panel.h"

#include "kit/color_swatch.h"
#include "kit/host.h"
#include "kit/list_button.h"
#include "kit/slider_spin.h"
#include "kit/sliders.h"
#include "kit/style.h"
#include "utility/function_controls/control_panel.h"
#include "utility/lighting/lighting_widgets.h"
#include "utility/lighting/preset_control.h"

#include <QSpinBox>

namespace
{
QLabel *make_icon(const char *name)
{
    auto *icon = new QLabel;
    icon->setPixmap(QString(":/graphics/keyillumination/Preset-graphics/%1.png").arg(name));
    return icon;
}

QWidget *make_choice(QButtonGroup &group, const char *name, int text, int value)
{
    auto *choice = make_widget<QRadioButton>(name, text);
    group.addButton(choice, value);
    return choice;
}
} // namespace

preset_settings_panel::preset_settings_panel()
    : speed(make_light_slider("wg_speed_slider", 1, 3))
    , brightness(make_light_slider("wg_brightness_slider", 0, 5))
    , strokes(new slider_spin(make_light_slider("wg_apm_slider", 20, 500)))
    , delay(make_widget<QSpinBox>("sb_delay"))
    , game(new list_button(
          "btn_game", {{0, 217}, {1, 218}, {2, 219}, {3, 489}, {4, 490}, {5, 491}, {6, 492}, {7, 493}}))
    , led_switch(make_widget<QCheckBox>("btn_ledOnOff", 10))
    , color(new color_swatch("btn_showPattle"))
    , m_layout(new QHBoxLayout(this))
    , m_picture(make_widget<QLabel>("lb_preset"))
    , m_name(make_caption("lb_presetText", 0, "title"))
{
    setObjectName("preset_effect_setting_ex_fm_c");
    setAttribute(Qt::WA_StyledBackground);
    set_look(this, "panel");
    m_layout->setContentsMargins(16, 14, 16, 14);
    m_layout->setSpacing(28);
    strokes->spin_box()->setObjectName("sb_apm");
    delay->setRange(1, 5);
    color->setCheckable(true);
    color->set_opens_list();
    color->setFixedSize(80, 25);

    add_column(preset, "wg_effect", 484, {m_picture, m_name}, Qt::Vertical);
    add_column(led, "wg_ledOnOff", 463, {led_switch});
    add_column(speed_column, "wg_speed", 460, {make_icon("Icon_slow"), speed, make_icon("Icon_fast")});
    add_column(strokes_column, "wg_apm_count", 501, {strokes});
    add_column(brightness_column, "wg_brightness", 62, {new QLabel("0 %"), brightness, new QLabel("100 %")});
    add_column(color_column, "wg_color_bar", 465, {color});
    add_column(equalizer, "wg_equalizer", 488,
        {make_choice(equalizer_modes, "rb_volume", 481, 2),
            make_choice(equalizer_modes, "rb_frequency", 482, 1)},
        Qt::Vertical);
    add_column(key_mode, "wg_apm_mode", 486,
        {make_choice(key_modes, "rb_allkeys", 487, 0), make_choice(key_modes, "rb_single_key", 485, 1)},
        Qt::Vertical);
    add_column(delay_column, "wg_ripple_count", 420, {delay});
    add_column(game_column, "wg_games_mode", 423, {game});
    m_columns[preset]->setFixedWidth(118);
    show_effect(m_effect);
    attach_to_host(this);
}

void preset_settings_panel::add_column(
    column which, const char *name, int heading, const QList<QWidget *> &widgets, Qt::Orientation orientation)
{
    auto *inside =
        new QBoxLayout(orientation == Qt::Vertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
    for (QWidget *widget : widgets)
        inside->addWidget(widget);
    QWidget *column = m_columns[which] = make_widget<QWidget>(name);
    auto *layout = new QVBoxLayout(column);
    layout->setContentsMargins({});
    layout->addWidget(make_caption(QString("lb_head_") + name, heading));
    layout->addStretch();
    layout->addLayout(inside);
    layout->addStretch();
    m_layout->addWidget(column);
}

QList<preset_settings_panel::column> preset_settings_panel::columns_of(int effect) const
{
    const bool is_steady = effect == preset_effect::off || effect == preset_effect::fully_lit;
    QList<column> columns = {preset, brightness_column};
    if (effect == preset_effect::heat_map)
        return offers_key_modes ? columns << strokes_column << key_mode : columns << strokes_column;
    if (effect == preset_effect::equalizer)
        return columns << speed_column << equalizer;
    if (is_steady && has_only_brightness_when_steady)
        return columns;
    columns << (is_steady || effect == preset_effect::plain ? led : speed_column);
    return m_has_color ? columns << color_column : columns;
}

void preset_settings_panel::show_effect(int effect)
{
    m_effect = effect;
    const auto look = std::ranges::find(preset_looks,
        effect == preset_effect::plain ? preset_effect::fully_lit : effect, &preset_look::effect);
    if (look != std::end(preset_looks)) {
        m_picture->setPixmap(QString(":/graphics/key_illumination/effect/%1_active.png").arg(look->icon));
        set_ui_text(m_name, look->text);
    }
    const QList<column> wanted = columns_of(effect);
    for (auto column = m_columns.begin(); column != m_columns.end(); ++column)
        column.value()->setVisible(wanted.contains(column.key()));
}

void preset_settings_panel::hide_color()
{
    m_has_color = false;
    show_effect(m_effect);
}

void preset_settings_panel::show_colors(QVector<preset_color_stop_t> stops)
{
    constexpr double hair = 0.00001;
    if (stops.isEmpty())
        return;
    if (stops.size() > 1 && stops.first().edge == 1)
        stops.insert(1, {.position = stops[1].position - hair});
    if (stops.size() > 1 && stops.last().edge == 1)
        stops.insert(stops.size() - 2, {.position = stops[stops.size() - 2].position + hair});

    QLinearGradient sorted;
    for (const preset_color_stop_t &stop : stops)
        sorted.setColorAt(
            std::clamp(double(stop.position), 0.0, 1.0), QColor(stop.red, stop.green, stop.blue));
    color->set_stops(sorted.stops());
}
