#include "modules/product_pages/color_choice.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "kit/host.h"
#include "persistence/settings.h"

namespace
{
constexpr int stop_count = 4; // of the small picker
constexpr int gradient_count = 12; // that the large one keeps
constexpr const char *kept_key = "KeptKeyGradients"; // of both

QString kept_file()
{
    return global_func_c::get_product_setting_name(product::gui_lighting);
}

QVector<key_gradient_t> read_kept()
{
    QVector<key_gradient_t> gradients;
    read_setting(kept_file(), kept_key, gradients);
    return gradients;
}

// As the small picker shows it.
QVector<QColor> few_colors(const QGradientStops &stops)
{
    QVector<QColor> colors;
    for (int stop = 0; stop < stop_count; ++stop)
        colors.append(color_at(stops, stop / (stop_count - 1.0)));
    return colors;
}

bool is_one_color(const QVector<QColor> &colors)
{
    return colors.count(colors.value(0)) == colors.size();
}

// What the small picker still shows stays as the large one made it.
QVector<key_gradient_t> kept_in(btn_color_picker_i &picker, const QVector<key_gradient_t> &before)
{
    QVector<QVector<QColor>> shown;
    for (int i = 0; i < btn_color_picker_i::custom_color_count; ++i) {
        bool is_used = false;
        const QColor color = picker.custom_color(btn_color_picker_i::first_custom_key + i, &is_used);
        if (is_used)
            shown.append(QVector<QColor>(stop_count, color));
    }
    for (int i = 0; i < picker.preset_count(); ++i)
        shown.append(picker.preset_colors(i));

    QVector<key_gradient_t> kept;
    for (const key_gradient_t &gradient : before)
        if (shown.removeOne(few_colors(get_stops(gradient))))
            kept.append(gradient);
    for (const QVector<QColor> &colors : shown) {
        key_gradient_t gradient;
        set_stops(gradient, is_one_color(colors) ? solid_stops(colors[0]) : spread_evenly(colors));
        kept.append(gradient);
    }
    return kept;
}
} // namespace

color_choice::color_choice(const light_traits &traits)
    : color_swatch("btn_led_color")
    , m_traits(traits)
{
    setFixedSize(76, 25);
    set_opens_list();
    connect(this, &QAbstractButton::clicked, this,
        [this] { m_takes_flow ? open_gradient_picker() : open_color_picker(); });
}

void color_choice::show_gradient(const key_gradient_t &gradient)
{
    m_gradient = gradient;
    set_stops(get_stops(gradient));
}

void color_choice::open_color_picker()
{
    m_gradient_picker.reset();
    m_color_picker = create_component<btn_color_picker_i>(
        m_traits.has_intensity ? component::color_picker_button : component::color_picker_button_ex2);
    btn_color_picker_i *picker = m_color_picker.get();
    if (!picker)
        return;
    picker->set_client(this, stop_count);
    int free_place = 0;
    for (const key_gradient_t &gradient : read_kept()) {
        const QVector<QColor> colors = few_colors(get_stops(gradient));
        if (is_one_color(colors) && free_place < btn_color_picker_i::custom_color_count)
            picker->set_custom_color(btn_color_picker_i::first_custom_key + free_place++, colors[0]);
        else
            picker->add_preset(colors);
    }
    for (int stop = 0; const QColor &color : few_colors(stops()))
        picker->set_stop_color(stop++, color);
    picker->set_color(color());
    picker->set_anchor_width(width());
    picker->show_picker(
        mapToGlobal({width() + btn_color_picker_i::anchor_margin - picker->picker_width(), 0}), 0,
        m_traits.is_plain ? btn_color_picker_i::solid_only : btn_color_picker_i::both_modes);
}

void color_choice::open_gradient_picker()
{
    m_color_picker.reset();
    m_gradient_picker = create_component<btn_color_picker_ex_i>(component::color_picker_button_ex);
    if (!m_gradient_picker)
        return;
    m_gradient_picker->set_client(this);
    m_gradient_picker->set_custom_gradients(read_kept().mid(0, gradient_count));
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
    const QVector<key_gradient_t> before = read_kept();
    write_setting_later(kept_file(), kept_key,
        m_gradient_picker ? m_gradient_picker->custom_gradients() + before.mid(gradient_count)
                          : kept_in(*m_color_picker, before));
}
