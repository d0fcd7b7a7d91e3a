#include "modules/product_pages/led_editor.h"

#include "key_view/keyboard_view.h"
#include "kit/sliders.h"
#include "kit/style.h"
#include "modules/product_pages/color_choice.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QLabel>
#include <QRadioButton>

namespace
{
template <class Widget> Widget *with_text(int text, const char *look = "")
{
    auto *widget = new Widget;
    widget->setProperty("font_role", "EurostileHea 12");
    set_ui_text(widget, text);
    set_look(widget, look);
    return widget;
}

slider_c *make_group_slider(const char *name, int lowest, int highest)
{
    slider_c *slider = make_slider(lowest, highest, 1);
    slider->setObjectName(name);
    return slider;
}

bool takes_own_colors(int effect)
{
    using namespace page_effect;
    return !QList<int>{off, orva, color_wave, snake, zelvin, battery}.contains(effect);
}

// Otherwise an effect has a colour for each LED.
bool takes_gradients(int effect)
{
    return effect == page_effect::custom || effect == page_effect::color_cycle;
}

QVector<int> all_leds(const key_layout &layout)
{
    QVector<int> leds;
    for (const layout_key &key : layout.keys)
        leds.append(key.id);
    return leds;
}
} // namespace

led_editor::led_editor(const product_light &light)
    : m_light(light)
    , m_view(new kb_layout_c)
    , m_color(new color_choice(light.traits))
{
    setObjectName("wg_leds");
    setAttribute(Qt::WA_StyledBackground);
    set_look(this, "panel");
    m_view->setObjectName("wg_led_view");
    m_view->set_layout(light.layout());
    m_view->set_all_led_enabled(true);
    m_view->setMinimumHeight(light.traits.is_keyboard ? 300 : 180);
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(16, 16, 16, 16);
    layout->setSpacing(14);
    layout->addWidget(m_view, 1);
    layout->addWidget(m_color_row = make_color_row());
    layout->addWidget(m_group_row = make_group_row());

    connect(m_view, &kb_layout_c::key_selection_changed, this, &led_editor::show_selection);
    connect(m_view, &kb_layout_c::selection_finished, this, &led_editor::show_selection);
    connect(m_view, &kb_layout_c::key_double_clicked, this, &led_editor::select_group_of);
    connect(m_color, &color_choice::chosen, this, &led_editor::color_leds);
}

QWidget *led_editor::make_color_row()
{
    constexpr int text_color = 465;
    m_hint = with_text<QLabel>(text_color, "hint");
    m_hint->setProperty("tip_id", -1); // it is never cut short
    m_hint->setWordWrap(true);
    auto *row = new QWidget;
    auto *layout = new QHBoxLayout(row);
    layout->setContentsMargins({});
    layout->setSpacing(14);
    layout->addWidget(m_color);
    layout->addWidget(m_hint, 1);
    return row;
}

QWidget *led_editor::make_group_row()
{
    constexpr int text_speed = 61, text_brightness = 62;
    const QMap<int, int> effect_texts = {
        {key_group::fully_lit, 63}, {key_group::breathing, 64}, {key_group::heartbeat, 65}};

    auto *effects = new QHBoxLayout;
    m_group_effects = new QButtonGroup(this);
    for (const auto &[effect, text] : effect_texts.toStdMap()) {
        auto *choice = with_text<QRadioButton>(text);
        choice->setObjectName(QString("rb_group_effect_%1").arg(effect));
        m_group_effects->addButton(choice, effect);
        effects->addWidget(choice);
    }
    effects->addStretch();
    effects->setSpacing(24);

    auto *row = new QWidget;
    auto *grid = new QGridLayout(row);
    grid->setContentsMargins({});
    grid->setHorizontalSpacing(24);
    grid->setRowMinimumHeight(1, 4);
    grid->addLayout(effects, 0, 0, 1, 2);
    grid->addWidget(with_text<QLabel>(text_speed, "hint"), 2, 0);
    grid->addWidget(with_text<QLabel>(text_brightness, "hint"), 2, 1);
    grid->addWidget(m_group_speed = make_group_slider("wg_group_speed", 1, 11), 3, 0);
    grid->addWidget(m_group_brightness = make_group_slider("wg_group_brightness", 0, 255), 3, 1);

    connect(m_group_effects, &QButtonGroup::idClicked, this,
        [this](int effect) { edit_group([=](key_gradient_t &group) { group.effect = effect; }); });
    connect(m_group_speed, &groove_slider::edited, this,
        [this](int speed) { edit_group([=](key_gradient_t &group) { group.speed = speed; }); });
    connect(m_group_brightness, &groove_slider::edited, this, [this](int brightness) {
        edit_group([=](key_gradient_t &group) { group.brightness = brightness; });
    });
    return row;
}

// --- showing ---

// A keyboard is as tall as its width asks, so that the picker finds room below it.
void led_editor::resizeEvent(QResizeEvent *)
{
    const QSizeF size = m_view->drawn_layout().size;
    if (m_light.traits.is_keyboard)
        m_view->setFixedHeight(int(m_view->width() * size.height() / size.width()) + 8);
}

void led_editor::show_setting(const light_setting &setting)
{
    constexpr int text_select_leds = 3254, text_select_keys = 3255, text_make_groups = 3256;

    m_setting = setting;
    if (const key_layout layout = m_light.layout(); layout != m_view->drawn_layout()) {
        m_view->set_layout(layout); // a keyboard tells its region late
        m_view->set_all_led_enabled(true);
    }
    const bool is_keyboard = m_light.traits.is_keyboard;
    const bool has_groups = setting.effect == page_effect::custom;
    const bool is_editable = !setting.colors.isEmpty() && takes_own_colors(setting.effect);
    if (!is_editable)
        m_view->set_all_selected(false);
    if (const int mode = is_keyboard ? (is_editable ? kb_layout_c::lit_several : kb_layout_c::lit_shown_only)
                                     : (is_editable ? kb_layout_c::several : kb_layout_c::shown_only);
        mode != m_view->mode())
        m_view->set_mode(mode);
    const QMap<int, QColor> colors = shown_colors();
    for (const layout_key &key : m_view->drawn_layout().keys)
        if (!key.is_fixed) // it has a light
            m_view->set_led_color(key.id, colors.value(key.id));
    m_view->update();

    set_ui_text(m_hint, !is_keyboard ? text_select_leds : has_groups ? text_make_groups : text_select_keys);
    m_hint->setVisible(m_view->drawn_layout().keys.size() > 1);
    m_color_row->setVisible(is_editable);
    m_color->set_takes_flow(is_keyboard && takes_gradients(setting.effect));
    m_group_row->setVisible(has_groups);
    show_selection();
}

// A still picture of the effect.
QMap<int, QColor> led_editor::shown_colors() const
{
    const key_layout &layout = m_view->drawn_layout();
    const auto all_in = [&layout](const QGradientStops &stops) {
        return spread_over(layout, all_leds(layout), stops);
    };
    if (m_setting.effect == page_effect::off)
        return all_in(solid_stops(Qt::black));
    if (m_setting.colors.isEmpty())
        return all_in(solid_stops(Qt::white));
    if (takes_gradients(m_setting.effect)) {
        key_layout one_row = layout; // a group's gradient lies from left to right, however tall the group is
        for (layout_key &key : one_row.keys)
            key.place.moveCenter({key.place.center().x(), 0});
        QMap<int, QColor> colors;
        for (const key_group &group : m_setting.groups)
            colors.insert(spread_over(one_row, group.keys, get_stops(group.gradient)));
        return colors;
    }
    return takes_own_colors(m_setting.effect) || m_setting.effect == page_effect::snake ? m_setting.colors
                                                                                        : all_in(rainbow());
}

QVector<int> led_editor::meant_leds() const
{
    return m_view->selected_keys().isEmpty() ? all_leds(m_view->drawn_layout()) : m_view->selected_keys();
}

key_gradient_t led_editor::meant_gradient()
{
    const QVector<int> leds = meant_leds();
    if (const key_group *group =
            takes_gradients(m_setting.effect) ? m_setting.group_of(leds.value(0)) : nullptr)
        return group->gradient;

    key_gradient_t gradient; // the LEDs keep nothing but their colours
    set_stops(gradient, read_across(m_view->drawn_layout(), leds, m_setting.colors));
    return gradient;
}

void led_editor::show_selection()
{
    for (const kb_layout_key_c &key : m_view->keys()) // the usual frame is as blue as the keys come
        m_view->key(key.index)->frame_color = Qt::white;
    const key_gradient_t gradient = meant_gradient();
    m_color->show_gradient(gradient);
    m_group_speed->set_value(gradient.speed);
    m_group_speed->set_enabled(gradient.effect != key_group::fully_lit || gradient.flow_direction);
    m_group_brightness->set_value(gradient.brightness);
    if (QAbstractButton *choice = m_group_effects->button(gradient.effect))
        choice->setChecked(true);
}

// --- editing ---

void led_editor::select_group_of(int key)
{
    if (const key_group *group =
            m_setting.effect == page_effect::custom ? m_setting.group_of(key) : nullptr) {
        m_view->set_all_selected(false);
        m_view->set_keys_selected(group->keys, true);
        show_selection();
    }
}

void led_editor::color_leds(const QGradientStops &stops, int flow_direction)
{
    if (takes_gradients(m_setting.effect))
        return edit_group([&](key_gradient_t &gradient) {
            set_stops(gradient, stops);
            gradient.flow_direction = flow_direction;
        });
    light_setting setting = m_setting;
    setting.colors.insert(spread_over(m_view->drawn_layout(), meant_leds(), stops));
    setting.color_selection &= ~theme_mode_bit;
    emit edited(setting);
}

void led_editor::edit_group(const std::function<void(key_gradient_t &)> &change)
{
    light_setting setting = m_setting;
    change(setting.make_group(meant_leds()).gradient);
    emit edited(setting);
}
