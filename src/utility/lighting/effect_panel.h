#pragma once

#include "utility/lighting/effect_page_style.h"
#include "utility/lighting/theme_chooser.h"

class QPushButton;
class color_swatch;
class slider_c;

// Speed, brightness, and the choice between the user's own colours and a theme.
class effect_panel final : public QWidget
{
    Q_OBJECT

public:
    explicit effect_panel(const effect_page_style &style);

    slider_c *const speed;
    slider_c *const brightness;

    void follow(const effect_rule &rule);
    bool is_custom_color() const;
    void select_color_mode(bool is_custom);
    void set_color_selection(quint8 selection);
    QVector<QColor> colors() const { return m_theme_colors; }

signals:
    void color_mode_changed(bool is_custom);
    void theme_changed(int theme);
    void settings_changed();

private:
    QWidget *make_color_choice();
    void show_color_mode(bool is_custom);
    void hold_theme(int theme);
    void apply_theme(int theme);

    const effect_page_style &m_style;
    theme_chooser m_chooser;
    QPushButton *m_custom_button;
    QPushButton *m_theme_button;
    color_swatch *m_theme_swatch; // opens the chooser
    QWidget *m_color_area;
    QVector<QColor> m_theme_colors;
};
