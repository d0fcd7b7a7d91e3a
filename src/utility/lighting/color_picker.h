#pragma once

#include "contracts/color_pickers.h"
#include "kit/anchored_popup.h"

class QButtonGroup;
class QStackedWidget;
class color_fields;
class color_swatch;
class color_wheel;
class gradient_presets;
class intensity_bar;
class stop_bar;

// On the left the tools that edit one colour. On the right either the colours to choose from, or the kept
// gradients; then the tools edit the chosen stop.
class color_picker final : public anchored_popup, public btn_color_picker_i
{
public:
    explicit color_picker(bool has_intensity);

    void *query_interface(const guid &id) override
    {
        return find_interface<btn_color_picker_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }

    void set_client(btn_color_picker_client_i *client, int stop_count) override;
    void show_picker(QPoint position, int context_value, int mode) override;
    void close_picker() override { close(); }
    void clear_presets() override;
    int picker_width() override { return width(); }
    void set_anchor_width(int width) override { m_anchor_width = width; }
    int context_value() override { return m_context_value; }
    bool is_solid_mode() override;
    void set_stop_color(int index, const QColor &color) override;
    void set_custom_color(int key, const QColor &color) override;
    void set_color(const QColor &color) override;
    QColor custom_color(int key, bool *is_used) override;
    QColor stop_color(int index) override { return m_stops.value(index, Qt::black); }
    QColor color() override { return m_color; }
    QWidget *add_preset(const QVector<QColor> &colors) override;
    int preset_count() override;
    QVector<QColor> preset_colors(int index) override;

protected:
    void closeEvent(QCloseEvent *event) override;

private:
    enum page { solid_page, gradient_page };

    void add_tools(bool has_intensity);
    void add_mode_buttons();
    QWidget *make_solid_page();
    QWidget *make_gradient_page();

    void show_page(page wanted);
    void turn_to(page wanted); // by the user
    bool has_gradient() const;
    void check_swatch_of_color();
    void select_stop(int stop);
    void take_preset(const QVector<QColor> &colors);
    void keep_color();
    void edit(const QColor &color);
    void tell_change();
    color_swatch *custom_swatch(int key) const; // null for an unknown one

    btn_color_picker_client_i *m_client = nullptr;
    QColor m_color;
    QColor m_solid_color; // while the tools edit a gradient
    QVector<QColor> m_stops;
    int m_selected_stop = -1;
    int m_context_value = -1;
    int m_anchor_width = 24;

    color_wheel *m_wheel;
    color_fields *m_fields;
    intensity_bar *m_intensity_bar;
    stop_bar *m_stop_bar;
    QButtonGroup *m_modes; // by page
    QStackedWidget *m_pages;
    QButtonGroup *m_swatches; // the fixed ones, then the user's
    color_swatch *m_tuned = nullptr; // the user's one that he has clicked: it follows what he edits
    gradient_presets *m_presets;
};
