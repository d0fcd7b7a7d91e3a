#pragma once

#include "contracts/preset_effects.h"
#include "foundation/form_base.h"

#include <QButtonGroup>

class QAbstractButton;
class QHBoxLayout;
class QLabel;
class QSpinBox;
class color_swatch;
class list_button;
class slider_c;
class slider_spin;

// The settings of a preset effect as columns, each with its heading. An effect shows those that it needs.
class preset_settings_panel final : public QWidget, public form_base_c
{
public:
    preset_settings_panel();

    void show_effect(int effect);
    void show_colors(QVector<preset_color_stop_t> stops);
    void hide_color();

    slider_c *const speed;
    slider_c *const brightness;
    slider_spin *const strokes;
    QSpinBox *const delay; // no effect shows this one or the next
    list_button *const game;
    QAbstractButton *const led_switch; // checked while the LEDs are on
    color_swatch *const color; // checked while its palette is open
    QButtonGroup equalizer_modes;
    QButtonGroup key_modes; // numbered as listeners hear them

    bool has_only_brightness_when_steady = false;
    bool offers_key_modes = false;

private:
    enum column {
        preset,
        led,
        speed_column,
        strokes_column,
        brightness_column,
        color_column,
        equalizer,
        key_mode,
        delay_column,
        game_column
    };

    void add_column(column which, const char *name, int heading, const QList<QWidget *> &widgets,
        Qt::Orientation orientation = Qt::Horizontal);
    QList<column> columns_of(int effect) const;

    QHBoxLayout *const m_layout;
    QMap<column, QWidget *> m_columns;
    QLabel *const m_picture;
    QLabel *const m_name;
    int m_effect = preset_effect::plain;
    bool m_has_color = true;
};
