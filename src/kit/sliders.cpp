#include "kit/sliders.h"

#include "kit/sharp_pictures.h"

// The lying slider with a straight scale

slider_c::slider_c()
    : groove_slider(Qt::Horizontal)
{
    m_scale.set_range(1, 5, 1);
    show_value(1);
    m_fill[0] = {0, 100, 155};
    m_fill[1] = {138, 207, 250};
    connect(this, &groove_slider::pressed, [this](bool within_reach) {
        if (m_client && within_reach && m_interactive)
            m_client->on_slider_pressed(this);
    });
    connect(this, &groove_slider::edited, [this] {
        if (m_client)
            m_client->on_slider_value_changed(this);
    });
    resize(385, 85);
}

void slider_c::set_range(int maximum, int minimum, int step)
{
    m_scale.set_range(minimum, std::max(minimum, maximum), step);
    m_upper_bound = m_scale.maximum();
    m_lower_bound = m_scale.minimum();
    show_value(shown_value());
}

int slider_c::choose(int value) const
{
    return std::max(m_lower_bound, std::min(m_upper_bound, groove_slider::choose(value)));
}

void slider_c::set_groove_geometry(int x, int y, int right_margin, int height)
{
    m_x = x;
    m_y = y;
    m_right_margin = right_margin;
    m_height = height;
    relayout();
}

void slider_c::set_caption_placement(int offset, bool above)
{
    m_caption_offset = offset;
    m_captions_above = above;
    relayout();
}

void slider_c::place_groove()
{
    m_groove = {m_x, m_y, width() - m_right_margin, m_height};
    m_caption_top = m_captions_above ? m_y - m_caption_offset - fontMetrics().height()
                                     : m_y + m_height + m_caption_offset;
}

// The slider whose scale bends at marks

slider_ex_c::slider_ex_c(Qt::Orientation orientation)
    : groove_slider(orientation)
{
    const bool upright = orientation == Qt::Vertical;
    m_critical = true;
    m_hides_disabled_value = true;
    if (upright) {
        m_tick_gap = 9;
        m_reach = 0;
        std::swap(m_fill[0], m_fill[1]);
    }
    connect(this, &groove_slider::pressed, [this, upright] {
        if (upright && !m_interactive)
            return;
        m_listeners.notify(&slider_ex_listener_i::on_slider_pressed, this);
        if (m_client)
            m_client->on_slider_pressed(this);
    });
    connect(this, &groove_slider::moved, [this] {
        if (m_client)
            m_client->on_slider_value_changed(this);
    });
    connect(this, &groove_slider::released,
        [this] { m_listeners.notify(&slider_ex_listener_i::on_slider_released, this); });
    set_handle_image(
        upright ? "://graphics/controls/slider/Slider_circle.png" : "://graphics/controls/slider/Slider.png");
}

void *slider_ex_c::query_interface(const guid &id)
{
    return is_upright() ? find_interface<eq_slider_ex_i, slider_ex_i>(this, id)
                        : find_interface<slider_ex_i, listener_mgr_i>(this, id);
}

void slider_ex_c::set_range(int maximum, int minimum, int step)
{
    m_scale.set_range(minimum, maximum, step);
    update();
}

void slider_ex_c::set_caption_layout(int gap, bool above)
{
    if (is_upright())
        return set_tick_layout(gap, m_ticks_right);
    m_caption_gap = gap;
    m_captions_above = above;
    relayout();
}

void slider_ex_c::add_scale_mark(int value, const QString &caption, double percent)
{
    m_scale.set_mark(value, percent / 100);
    if (is_upright())
        m_marks[value] = QString();
    else if (!caption.isEmpty())
        m_marks[value] = caption;
    update();
}

void slider_ex_c::clear_scale_marks()
{
    m_scale.clear_marks();
    m_marks.clear();
    update();
}

void slider_ex_c::set_tick_layout(int gap, bool right)
{
    m_tick_gap = gap;
    m_ticks_right = right;
    update();
}

void slider_ex_c::place_groove()
{
    constexpr int thickness = 11;
    if (is_upright()) {
        m_groove = {m_left_offset + (width() - thickness) / 2, m_top_offset + 14, thickness, height() - 28};
        return;
    }
    const QFontMetrics metrics = fontMetrics();
    const int top = m_top_offset + (m_captions_above ? metrics.height() + m_caption_gap : 9);
    m_groove = {6, top, width() - get_shown_size(m_handle).width(), thickness};
    m_caption_top = metrics.descent() + (m_captions_above ? m_top_offset : top + 2 + m_caption_gap);
}

slider_c *make_slider(int minimum, int maximum, int step, const QMap<int, QString> &captions)
{
    auto *slider = new slider_c;
    slider->setObjectName("wg_slider");
    slider->set_handle_image("://graphics/controls/slider/Slider.png");
    slider->set_groove_geometry(8, 7, 16, 11);
    slider->set_caption_placement(7, false);
    slider->set_range(maximum, minimum, step);
    for (auto caption = captions.begin(); caption != captions.end(); ++caption)
        slider->set_caption(caption.key(), *caption);
    const bool has_texts = !QStringList(captions.values()).join("").isEmpty();
    slider->setMinimumHeight(has_texts ? 39 : 25);
    return slider;
}
