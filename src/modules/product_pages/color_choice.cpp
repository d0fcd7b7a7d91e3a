#include "modules/product_pages/color_choice.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/host.h"
#include "persistence/settings.h"

namespace
{
constexpr int stop_count = 4; // of the small picker
constexpr const char *colors_key = "KeptColors";
constexpr const char *presets_key = "KeptGradients";
constexpr const char *key_gradients_key = "KeptKeyGradients";

QString kept_file()
{
    return global_func_c::get_product_setting_name(product::gui_lighting);
}

template <class Value> Value read_kept(const char *key)
{
    Value value;
    read_setting(kept_file(), key, value);
    return value;
}
} // namespace

color_choice::color_choice(const light_traits &traits)
    : color_swatch("btn_led_color")
    , m_traits(traits)
{
    setFixedSize(76, 25);
    set_opens_list();
    connect(this, &QAbstractButton::clicked, this,
        traits.is_keyboard ? &color_choice::open_gradient_picker : &color_choice::open_color_picker);
}

void color_choice::show_gradient(const key_gradient_t &gradient)
{
    m_gradient = gradient;
    set_stops(get_stops(gradient));
}

void color_choice::open_color_picker()
{
    m_color_picker = create_component<btn_color_picker_i>(
        m_traits.has_intensity ? component::color_picker_button : component::color_picker_button_ex2);
    btn_color_picker_i *picker = m_color_picker.get();
    if (!picker)
        return;
    picker->set_client(this, stop_count);
    for (const auto &[key, color] : read_kept<QMap<int, QColor>>(colors_key).toStdMap())
        picker->set_custom_color(key, color);
    for (const QVector<QColor> &preset : read_kept<QVector<QVector<QColor>>>(presets_key))
        picker->add_preset(preset);
    for (int stop = 0; stop < stop_count; ++stop)
        picker->set_stop_color(stop, color_at(stops(), stop / (stop_count - 1.0)));
    picker->set_color(color());
    picker->set_anchor_width(width());
    picker->show_picker(
        mapToGlobal({width() + btn_color_picker_i::anchor_margin - picker->picker_width(), 0}), 0,
        m_traits.is_plain ? btn_color_picker_i::solid_only : btn_color_picker_i::both_modes);
}

void color_choice::open_gradient_picker()
{
    m_gradient_picker = create_component<btn_color_picker_ex_i>(component::color_picker_button_ex);
    if (!m_gradient_picker)
        return;
    m_gradient_picker->set_client(this);
    m_gradient_picker->set_custom_gradients(read_kept<QVector<key_gradient_t>>(key_gradients_key));
    m_gradient_picker->set_gradient(m_gradient);
    m_gradient_picker->show_at(mapToGlobal({}));
}

void color_choice::on_color_changed()
{
    if (m_gradient_picker) {
        const key_gradient_t gradient = m_gradient_picker->gradient();
        return emit chosen(get_stops(gradient), gradient.flow_direction);
    }
    QVector<QColor> colors;
    for (int stop = 0; stop < stop_count; ++stop)
        colors.append(m_color_picker->stop_color(stop));
    emit chosen(
        m_color_picker->is_solid_mode() ? solid_stops(m_color_picker->color()) : spread_evenly(colors), 0);
}

void color_choice::on_picker_closed()
{
    if (m_gradient_picker)
        return write_setting_later(kept_file(), key_gradients_key, m_gradient_picker->custom_gradients());

    QMap<int, QColor> colors;
    for (int i = 0; i < btn_color_picker_i::custom_color_count; ++i) {
        const int key = btn_color_picker_i::first_custom_key + i;
        bool is_used = false;
        if (const QColor color = m_color_picker->custom_color(key, &is_used); is_used)
            colors[key] = color;
    }
    QVector<QVector<QColor>> presets;
    for (int i = 0; i < m_color_picker->preset_count(); ++i)
        presets.append(m_color_picker->preset_colors(i));
    write_setting_later(kept_file(), colors_key, colors);
    write_setting_later(kept_file(), presets_key, presets);
}
