#include "modules/product_pages/preset_form.h"

#include "foundation/ui_text.h"
#include "key_view/keyboard_view.h"
#include "kit/host.h"
#include "kit/list_button.h"
#include "kit/style.h"
#include "modules/product_pages/color_choice.h"
#include "products/base/wireless_rows.h"

#include <QBoxLayout>
#include <QCheckBox>

using namespace key_trigger;

namespace
{
// A key's setting counts the steady light otherwise, and knows the dark one as not lit.
int preset_of(const fenk_custom_key_setting_t &key)
{
    return !key.lit                           ? preset_effect::off
        : key.effect == key_effect_id::steady ? preset_effect::fully_lit
                                              : +key.effect;
}

// The panel and the keyboard count the ways to colour sound differently.
enum equalizer_mode { no_mode, by_frequency, by_volume };
enum sound_colors { by_level = 1, by_loudest_band, own_colors };

int equalizer_mode_of(int colors)
{
    return colors == own_colors ? no_mode : colors == by_level ? by_volume : by_frequency;
}

list_button *make_list(const char *name, int width, const QVector<list_button::entry> &entries)
{
    auto *list = new list_button(name, entries);
    list->setMaximumWidth(width);
    list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    list->setMinimumWidth(80);
    return list;
}

QVector<list_button::entry> describe_zones(const QStringList &zones)
{
    QVector<list_button::entry> entries;
    for (const QString &zone : zones)
        entries.append({entries.size(), 0, get_ui_text_by_key(zone)});
    return entries;
}
} // namespace

preset_form::preset_form(product_state &state, preset_light &light)
    : m_state(state)
    , m_light(light)
    , m_settings(create_component<ctrl_funcs_i>(component::preset_effect_control_ex))
{
    setObjectName("preset_form");
    auto *settings_place = new QWidget;
    auto *right = new QVBoxLayout;
    right->setContentsMargins(0, 12, 0, 12); // as the buttons have
    right->setSpacing(12);
    right->addWidget(settings_place);
    right->addWidget(make_keyboard_panel(), 1);
    m_button_place->setFixedWidth(238); // two of them side by side
    auto *page = new QHBoxLayout(this);
    page->setContentsMargins(12, 4, 24, 0);
    page->setSpacing(0);
    page->addWidget(m_button_place);
    page->addLayout(right, 1);

    if (auto *settings = query<preset_effect_setting_ex_funcs_i>(m_settings.get())) {
        m_settings->create_panel(settings_place);
        settings->hide_color();
        settings->set_off_brightness_only();
        settings->set_heatmap_key_choice(bool(light.heats_all_keys.get));
        attach_listener_to(m_settings.get(), static_cast<listener_i *>(this));
    }
    retranslate();
    attach_to_host(this);
}

preset_form::~preset_form() = default;

QWidget *preset_form::make_keyboard_panel()
{
    auto *panel = new QWidget;
    panel->setAttribute(Qt::WA_StyledBackground);
    set_look(panel, "panel");
    m_view = new kb_layout_c;
    m_view->setObjectName("wg_led_view");
    m_view->set_layout(m_light.layout());
    m_view->set_all_led_enabled(true);
    m_view->setMinimumHeight(220);
    connect(m_view, &kb_layout_c::key_selection_changed, this, &preset_form::refresh);
    connect(m_view, &kb_layout_c::selection_finished, this, &preset_form::refresh);

    auto *layout = new QVBoxLayout(panel);
    layout->setContentsMargins(16, 14, 16, 16);
    layout->addLayout(make_tools());
    layout->addWidget(m_view, 1);
    return panel;
}

QLayout *preset_form::make_tools()
{
    constexpr int text_custom = 240;
    m_custom = new QCheckBox;
    m_custom->setObjectName("cb_custom");
    m_custom->setProperty("font_role", "EurostileHea 12");
    set_ui_text(m_custom, text_custom);

    constexpr int text_first_trigger = 4010;
    QVector<list_button::entry> triggers, durations;
    for (int trigger = always; trigger <= for_a_time_by_any; ++trigger)
        triggers.append({trigger, text_first_trigger + trigger});
    for (const int seconds : {1, 2, 3, 5, 10, 20, 30, 60})
        durations.append({seconds, wireless_text::seconds, QString::number(seconds)});
    auto *light = new QHBoxLayout;
    light->setSpacing(14);
    light->addWidget(m_color = new color_choice(m_picker_traits));
    light->addWidget(m_flow = make_list("btn_flow", 190, {{0, 436}, {1, 435}, {2, 438}, {3, 437}}), 190);
    light->addStretch(1);
    light->addWidget(m_custom);
    auto *reaction = new QHBoxLayout; // of single keys
    reaction->setSpacing(14);
    reaction->addWidget(m_triggers = make_list("btn_trigger", 330, triggers), 330);
    reaction->addWidget(m_zones = make_list("btn_zone", 220, describe_zones(m_light.zones)), 220);
    reaction->addWidget(m_durations = make_list("btn_duration", 90, durations), 90);
    reaction->addStretch(1);
    auto *rows = new QVBoxLayout;
    rows->addLayout(light);
    rows->addLayout(reaction);

    connect(m_custom, &QCheckBox::clicked, this, [this](bool is_on) { set(m_light.is_custom, is_on); });
    connect(m_color, &color_choice::chosen, this, &preset_form::color_keys);
    connect(m_flow, &list_button::chosen, this, [this](int flow) { set(m_light.flow, flow); });
    connect(m_triggers, &list_button::chosen, this, [this](int trigger) {
        m_trigger = trigger;
        refresh();
    });
    connect(m_zones, &list_button::chosen, this,
        [this](int zone) { edit_keys([=](key_setting &key, int) { key.zone = zone; }); });
    connect(m_durations, &list_button::chosen, this,
        [this](int seconds) { edit_keys([=](key_setting &key, int) { key.duration = seconds; }); });
    return rows;
}

void preset_form::retranslate()
{
    m_zones->set_entries(describe_zones(m_light.zones));
    refresh();
}

// --- showing ---

// A button that was hidden never comes back.
void preset_form::make_buttons()
{
    using namespace preset_effect;
    const QVector<int> &wanted = is_custom() ? m_light.key_effects : m_light.effects;
    if (std::exchange(m_offered, wanted) == wanted)
        return;
    m_buttons = create_component<ctrl_funcs_i>(component::preset_effect_control);
    auto *buttons = query<preset_effect_btn_setting_funcs_i>(m_buttons.get());
    if (!buttons)
        return;
    m_buttons->create_panel(m_button_place);
    buttons->set_flow_layout(true);
    for (const int effect :
        {off, blinking, breathing, heartbeat, equalizer, ripple, wave, heat_map, game, fade, impulse})
        if (!wanted.contains(effect))
            buttons->hide_effect(effect);
    attach_listener_to(m_buttons.get(), static_cast<listener_i *>(this));
}

void preset_form::refresh()
{
    const key_setting *own = is_custom() ? setting_of(meant_keys().value(0)) : nullptr;
    const key_setting key = own ? *own : key_setting{.lit = 0};
    const int effect = is_custom() ? preset_of(key) : get(m_light.effect);

    make_buttons();
    if (auto *buttons = query<preset_effect_btn_setting_funcs_i>(m_buttons.get()))
        buttons->set_checked_effect(effect);
    if (auto *settings = query<preset_effect_setting_ex_funcs_i>(m_settings.get())) {
        settings->show_effect(effect);
        settings->set_speed(is_custom() ? +key.speed : get(m_light.speed));
        settings->set_brightness(
            is_custom() && !m_light.colors ? std::min(+key.brightness, 5) : get(m_light.brightness));
        settings->set_apm(get(m_light.heat_rate));
        settings->set_key_mode(get(m_light.heats_all_keys));
        settings->set_equalizer_mode(equalizer_mode_of(get(m_light.sound_colors)));
    }
    show_keys(effect);
    show_tools(effect, key);
}

bool preset_form::takes_colors(int effect) const
{
    using namespace preset_effect;
    const bool has_own_colors =
        effect == off || effect == heat_map || (effect == wave && m_light.has_rainbow_wave);
    return m_light.colors && !has_own_colors;
}

void preset_form::show_keys(int effect)
{
    if (const key_layout layout = m_light.layout(); layout != m_view->drawn_layout()) {
        m_view->set_layout(layout); // a keyboard tells its region late
        m_view->set_all_led_enabled(true);
    }
    const bool is_editable = is_custom() || takes_colors(effect);
    if (const int mode = is_editable ? kb_layout_c::lit_several : kb_layout_c::lit_shown_only;
        mode != m_view->mode())
        m_view->set_mode(mode);
    QMap<int, QColor> colors = m_light.colors ? m_light.colors(m_state.profile()) : QMap<int, QColor>();
    if (effect == preset_effect::wave && m_light.has_rainbow_wave)
        colors = spread_over(m_view->drawn_layout(), colors.keys().toVector(), rainbow());
    for (const layout_key &key : m_view->drawn_layout().keys) {
        QColor color = colors.value(key.id, m_light.colors ? Qt::black : Qt::white);
        if (const key_setting *own = is_custom() ? setting_of(key.id) : nullptr; own && own->lit)
            color = m_light.colors ? QColor(qRgb(own->red, own->green, own->blue)) : Qt::white;
        else if (is_custom() || effect == preset_effect::off)
            color = Qt::black;
        else if (effect == preset_effect::heat_map && m_light.colors)
            color = QColor(0, 75, 131); // a cold key
        m_view->set_led_color(key.id, color);
    }
    m_view->update();
}

void preset_form::show_tools(int effect, const key_setting &key)
{
    const bool is_set = is_custom() && key.lit;
    m_custom->setVisible(bool(m_light.is_custom.get));
    m_custom->setChecked(is_custom());
    m_color->setVisible(takes_colors(effect));
    if (m_light.colors) {
        key_gradient_t gradient;
        set_stops(gradient,
            is_custom()
                ? solid_stops(QColor(qRgb(key.red, key.green, key.blue)))
                : read_across(m_view->drawn_layout(), meant_keys(), m_light.colors(m_state.profile())));
        m_color->show_gradient(gradient);
    }
    m_flow->setVisible(m_light.flow.get && effect == preset_effect::wave);
    m_flow->show_entry(get(m_light.flow));
    m_triggers->setVisible(is_custom());
    m_triggers->show_entry(m_trigger);
    m_zones->setVisible(is_set && (m_trigger == while_zone_pressed || m_trigger == after_zone_released));
    m_zones->show_entry(key.zone);
    m_durations->setVisible(is_set && m_trigger >= for_a_time);
    m_durations->show_entry(key.duration);
}

// --- the user's changes ---

void preset_form::set(const product_value &value, int number)
{
    if (value.set && number != get(value)) {
        value.set(m_state.profile(), number);
        refresh();
    }
}

QVector<int> preset_form::meant_keys() const
{
    QVector<int> keys = m_view->selected_keys();
    if (keys.isEmpty())
        for (const layout_key &key : m_view->drawn_layout().keys)
            keys.append(key.id);
    return keys;
}

preset_form::key_setting *preset_form::setting_of(int key) const
{
    if (key_chain *chain = m_light.chain(m_state.profile(), key))
        for (key_setting &setting : *chain)
            if (setting.trigger == m_trigger)
                return &setting;
    return nullptr;
}

// A new reaction begins like the key's own light; one that is switched off goes.
void preset_form::edit_keys(const std::function<void(key_setting &, int)> &change)
{
    for (const int key : meant_keys()) {
        key_chain *chain = m_light.chain(m_state.profile(), key);
        if (!chain || chain->isEmpty())
            continue;
        if (!setting_of(key)) {
            key_setting reaction = chain->first();
            reaction.trigger = m_trigger;
            reaction.lit = 1;
            reaction.zone = 0;
            reaction.duration = 2;
            chain->append(reaction);
        }
        change(*setting_of(key), key);
        chain->erase(
            std::remove_if(chain->begin() + 1, chain->end(), [](const key_setting &one) { return !one.lit; }),
            chain->end());
    }
    refresh();
}

void preset_form::on_preset_effect_clicked(int effect)
{
    if (!is_custom())
        return set(m_light.effect, effect);
    edit_keys([effect](key_setting &key, int) {
        key.lit = effect != preset_effect::off;
        key.effect = effect == preset_effect::off || effect == preset_effect::fully_lit
            ? key_effect_id::steady
            : effect;
    });
}

void preset_form::on_led_changed(bool is_on)
{
    on_preset_effect_clicked(is_on ? preset_effect::fully_lit : preset_effect::off);
}

void preset_form::on_equalizer_mode_changed(int mode)
{
    set(m_light.sound_colors, mode == by_volume ? by_level : by_loudest_band);
}

void preset_form::on_speed_changed(int speed)
{
    if (is_custom())
        edit_keys([speed](key_setting &key, int) { key.speed = speed; });
    else
        set(m_light.speed, speed);
}

// Only white keys have a brightness of their own.
void preset_form::on_brightness_changed(int brightness)
{
    if (is_custom() && !m_light.colors)
        edit_keys([brightness](key_setting &key, int) { key.brightness = brightness; });
    else
        set(m_light.brightness, brightness);
}

void preset_form::color_keys(const QGradientStops &stops)
{
    const QMap<int, QColor> colors = spread_over(m_view->drawn_layout(), meant_keys(), stops);
    if (is_custom())
        return edit_keys([&colors](key_setting &setting, int key) {
            setting.red = colors[key].red();
            setting.green = colors[key].green();
            setting.blue = colors[key].blue();
            setting.colors[0] = {setting.red, setting.green, setting.blue};
            setting.color_count = 1;
            setting.color_start = 0;
        });
    m_light.set_colors(m_state.profile(), colors);
    if (get(m_light.effect) == preset_effect::equalizer) // else the sound would go on colouring the keys
        set(m_light.sound_colors, own_colors);
    refresh();
}
