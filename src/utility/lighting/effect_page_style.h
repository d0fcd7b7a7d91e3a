#pragma once

#include <QRect>
#include <QVector>

// What an effect lets the user set.
struct effect_rule {
    enum colors { any_colors, themes_only, no_choice };
    enum mode { tell_mode_again, force_theme_mode, leave_mode };
    enum content { panel, description, nothing };

    int effect = -1;
    colors colors = any_colors;
    mode mode = tell_mode_again;
    bool has_speed = true;
    bool has_color_area = true;
    content content = panel;
};

// How the effect page of a mouse differs from that of a keyboard.
struct effect_page_style {
    const char *page_name; // object names
    const char *suffix; // behind those of its pieces
    Qt::Orientation orientation; // of the two sliders, and of the buttons for the colours
    QVector<int> order; // of the effects in the list
    QVector<effect_rule> rules; // of those that differ from the default
    int highest_speed;
    bool tells_same_theme_again;
    bool (*lacks_colors)(int product_type) = [](int) { return false; };

    // A mouse has the slider for the light of all devices in its description, which is as wide as the page.
    // A keyboard's description follows the main window.
    bool is_description_beside_keys;

    effect_rule rule_of(int effect) const;
};

extern const effect_page_style mouse_page_style;
extern const effect_page_style keyboard_page_style;

QString get_effect_name(int effect);
QString get_effect_icon(int effect); // a resource path
