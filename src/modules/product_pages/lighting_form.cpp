#include "modules/product_pages/lighting_form.h"

#include "foundation/custom_event.h"
#include "kit/host.h"
#include "modules/product_pages/led_editor.h"
#include "modules/product_pages/own_effect.h"

#include <QBoxLayout>

namespace
{
bool uses_colors(int effect)
{
    return effect != page_effect::orva && effect != page_effect::color_wave;
}

// In a wider window the page asks for more room: the description of a keyboard's effect is a picture.
class effect_place final : public QWidget
{
public:
    explicit effect_place(int least_width)
        : m_least_width(least_width)
    {
        setFixedWidth(least_width);
    }

protected:
    void customEvent(QEvent *event) override
    {
        if (event->type() == effect_setting_i::description_width_event)
            setFixedWidth(std::max(m_least_width, static_cast<custom_event_c *>(event)->payload.toInt()));
    }

private:
    const int m_least_width;
};
} // namespace

lighting_form::lighting_form(product_state &state, product_light &light)
    : m_state(state)
    , m_light(light)
    , m_effects(create_component<effect_setting_i>(
          light.traits.is_keyboard ? component::keyboard_effect_setting : component::mouse_effect_setting))
    , m_leds(new led_editor(light))
{
    setObjectName("lighting_form");
    auto *columns = new QHBoxLayout;
    columns->setSpacing(16);
    if (m_effects)
        columns->addWidget(make_effect_column(), 0, Qt::AlignTop);
    columns->addWidget(m_leds, 1, light.traits.is_keyboard ? Qt::AlignTop : Qt::Alignment());
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 20, 24, 24);
    page->addLayout(columns);

    connect(m_leds, &led_editor::edited, this, [this](const light_setting &setting) {
        m_setting = setting;
        m_own_colors.remove(m_state.profile());
        show_color_selection();
        store();
    });
    attach_listener_to(get_effect_controller(), static_cast<listener_i *>(this));
    attach_to_host(this);
}

lighting_form::~lighting_form()
{
    detach_listener_from(get_effect_controller(), static_cast<listener_i *>(this));
}

QWidget *lighting_form::make_effect_column()
{
    const light_traits &traits = m_light.traits;
    auto *place = new effect_place(traits.is_keyboard ? 270 : 590);
    m_effects->attach(place);
    m_effects->set_product_type(m_state.type());
    m_effects->set_effects(traits.effects);
    m_effects->set_speed_range(traits.speed.lowest, traits.speed.highest);
    m_effects->set_brightness_range(traits.brightness.lowest, traits.brightness.highest);
    m_effects->set_color_area_enabled(!traits.is_white && !m_light.get(m_state.profile()).colors.isEmpty());

    auto *column = new QWidget;
    auto *layout = new QVBoxLayout(column);
    layout->setContentsMargins({});
    layout->setSpacing(12);
    layout->addWidget(place);
    if (traits.is_keyboard)
        layout->addWidget(m_effects->orva_brightness_widget());
    return column;
}

// --- showing ---

void lighting_form::refresh()
{
    m_setting = m_light.get(m_state.profile());
    m_leds->show_setting(m_setting);
    if (!m_effects)
        return;
    show_color_selection();
    if (m_setting.color_selection & theme_mode_bit && !has_colors_of_theme()) {
        m_setting.color_selection &= ~theme_mode_bit;
        show_color_selection();
    }
    m_effects->set_client(nullptr);
    m_effects->set_speed(m_setting.speed);
    m_effects->set_brightness(m_setting.brightness);
    m_effects->set_orva_brightness(get_effect_controller() ? get_effect_controller()->brightness() : 255);
    m_effects->select_effect(m_setting.effect);
    m_effects->apply_effect_layout(m_setting.effect);
    m_effects->show_effect(m_setting.effect);
    m_effects->set_client(this);
    show_pieces();
}

// In two steps: a selection with its theme in use would come back later as if the user had chosen it.
void lighting_form::show_color_selection()
{
    if (!m_effects)
        return;
    m_effects->set_client(nullptr);
    m_effects->set_color_selection(m_setting.color_selection & ~theme_mode_bit);
    m_effects->set_custom_color(!(m_setting.color_selection & theme_mode_bit));
    m_effects->set_client(this);
}

// A factory setting may name a theme without having its colours.
bool lighting_form::has_colors_of_theme() const
{
    if (m_light.traits.is_keyboard || !uses_colors(m_setting.effect))
        return true;
    const QMap<int, QColor> theme = theme_colors();
    return std::ranges::equal(m_setting.colors, theme, {}, &QColor::rgb, &QColor::rgb);
}

void lighting_form::show_pieces()
{
    if (m_light.traits.is_keyboard)
        m_effects->orva_brightness_widget()->setVisible(m_setting.effect == page_effect::orva);
    if (m_light.traits.is_plain)
        m_effects->settings_widget()->hide();
}

void lighting_form::on_brightness_changed(int brightness)
{
    if (m_effects)
        m_effects->set_orva_brightness(brightness);
}

// --- the user's changes ---

void lighting_form::store()
{
    m_light.set(m_state.profile(), m_setting);
    m_leds->show_setting(m_setting);
}

void lighting_form::on_effect_changed(int effect)
{
    keep_own_effect(m_state, effect == page_effect::orva ? m_setting.effect : effect);
    m_setting.effect = effect;
    m_setting.speed = std::clamp(m_setting.speed, m_light.traits.speed.lowest, m_light.traits.speed.highest);
    show_color_selection(); // the last effect may have forced a theme on the panel
    if (m_setting.color_selection & theme_mode_bit && uses_colors(effect))
        m_setting.colors.insert(theme_colors()); // it had none while the last effect was on
    store();
}

void lighting_form::on_speed_changed(quint8 speed)
{
    m_setting.speed = speed;
    store();
}

void lighting_form::on_brightness_changed(quint8 brightness)
{
    if (m_setting.effect != page_effect::orva) {
        m_setting.brightness = brightness;
        store();
    } else if (get_effect_controller()) {
        get_effect_controller()->set_brightness(brightness);
    }
}

void lighting_form::on_color_mode_changed(bool is_custom)
{
    if (!uses_colors(m_setting.effect) || is_custom == !(m_setting.color_selection & theme_mode_bit))
        return;
    m_setting.color_selection ^= theme_mode_bit;
    if (is_custom) {
        m_setting.colors = m_own_colors.value(m_state.profile(), m_setting.colors);
    } else {
        m_own_colors[m_state.profile()] = m_setting.colors;
        m_setting.colors.insert(theme_colors());
    }
    store();
}

void lighting_form::on_theme_changed(quint8 theme)
{
    m_setting.color_selection = theme | theme_mode_bit;
    m_setting.colors.insert(theme_colors());
    store();
}

QMap<int, QColor> lighting_form::theme_colors() const
{
    return spread_over(
        m_light.layout(), m_setting.colors.keys().toVector(), spread_evenly(m_effects->colors()));
}
