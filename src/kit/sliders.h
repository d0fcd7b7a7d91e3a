#pragma once

#include "contracts/sliders.h"
#include "foundation/listener.h"
#include "kit/groove_slider.h"
#include "kit/place.h"

// component::slider
class slider_c final : public groove_slider, public slider_i
{
public:
    slider_c();

    void *query_interface(const guid &id) override { return find_interface<slider_i>(this, id); }
    void release() override { delete this; }
    void set_parent_widget(QWidget *parent) override { fill_place(parent, this); }
    void set_range(int maximum, int minimum, int step) override;
    void clear_captions() override { m_marks.clear(); }
    void set_caption(int value, const QString &text) override { m_marks[value] = text; }
    void create_captions() override { update(); }
    int value() override { return shown_value(); }
    void set_value(int value) override { show_value(value); }
    void set_enabled(bool enabled) override { set_interactive(enabled); }
    void set_ticks_visible(bool visible) override { change(m_ticks_visible, visible); }
    void set_groove_geometry(int x, int y, int right_margin, int height) override;
    void set_caption_placement(int offset, bool above) override;
    void set_handle_image(const QString &path) override { change(m_handle, QPixmap(path)); }
    void set_caption_color(int r, int g, int b) override { change(m_caption_color, {r, g, b}); }
    void set_client(slider_client_i *client) override { m_client = client; }
    void set_upper_bound(int value) override { m_upper_bound = value; }
    void set_lower_bound(int value) override { m_lower_bound = value; }

protected:
    int choose(int value) const override;
    void place_groove() override;

private:
    slider_client_i *m_client = nullptr;
    int m_upper_bound = 5;
    int m_lower_bound = 1;
    int m_x = 5;
    int m_y = 30;
    int m_right_margin = 119;
    int m_height = 16;
    int m_caption_offset = 5;
    bool m_captions_above = false;
};

// component::slider_ex, and upright component::equaliser_slider
class slider_ex_c final : public groove_slider, public eq_slider_ex_i, public listener_mgr_i
{
public:
    explicit slider_ex_c(Qt::Orientation orientation);
    ~slider_ex_c() override { m_listeners.release(this); }

    void *query_interface(const guid &id) override;
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    void set_parent_widget(QWidget *parent) override { fill_place(parent, this); }
    void set_client(slider_ex_client_i *client) override { m_client = client; }
    void set_range(int maximum, int minimum, int step) override;
    void set_handle_image(const QString &path) override { change(m_handle, QPixmap(path)); }
    void set_value(int value) override { show_value(value); }
    void set_enabled(bool enabled) override { set_interactive(enabled); }
    void set_critical_enabled(bool enabled) override { change(m_critical, enabled); }
    void set_critical_value(int value) override { change(m_critical_value, value); }
    void set_ticks_visible(bool visible) override { change(m_ticks_visible, visible); }
    void set_visible(bool visible) override { setVisible(visible); }
    void set_captions_visible(bool visible) override { change(m_captions_visible, visible); }
    void set_caption_layout(int gap, bool above) override;
    void add_scale_mark(int value, const QString &caption, double percent) override;
    void clear_scale_marks() override;
    void set_caption_color(int r, int g, int b) override { change(m_caption_color, {r, g, b}); }
    void set_top_offset(int offset) override { change(m_top_offset, offset); }
    void set_fill_colors(const QColor &start, const QColor &end) override
    {
        // Upright, the first colour is at the top.
        change(m_fill, is_upright() ? std::array{end, start} : std::array{start, end});
    }
    void set_critical_fill_colors(const QColor &start, const QColor &middle, const QColor &end) override
    {
        change(m_critical_fill, {start, middle, end});
    }
    void set_disabled_color(const QColor &color) override { change(m_disabled_fill, color); }
    int value() override { return shown_value(); }
    bool is_enabled() override { return m_interactive; }
    bool is_critical_enabled() override { return m_critical; }
    int critical_value() override { return m_critical_value; }
    bool ticks_visible() override { return m_ticks_visible; }
    bool is_visible() override { return isVisible(); }

    void set_left_offset(int offset) override { change(m_left_offset, offset); }
    void set_tick_layout(int gap, bool right) override;

protected:
    void place_groove() override;

private:
    slider_ex_client_i *m_client = nullptr;
    listener_list m_listeners;
    int m_top_offset = 0;
    int m_left_offset = 0;
    int m_caption_gap = 10;
    bool m_captions_above = false;
};

// A slider in the look of the panels; the captions also give it tick marks.
slider_c *make_slider(int minimum, int maximum, int step, const QMap<int, QString> &captions = {});
