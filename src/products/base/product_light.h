#pragma once

#include "contracts/effect_setting.h"
#include "contracts/key_gradient.h"
#include "keys/key_layout.h"
#include "products/base/product_state.h"

// Keys that run an effect of their own while the keyboard is in the custom mode.
struct key_group {
    enum effect { fully_lit = 13, breathing = 14, heartbeat = 15 }; // in the gradient

    QVector<int> keys;
    key_gradient_t gradient;
};

// How a profile is lit. LEDs have the ids of their layout.
struct light_setting {
    int effect = page_effect::fully_lit;
    int speed = 0;
    int brightness = 0;
    quint8 color_selection = 0;
    QMap<int, QColor> colors; // by LED; the alpha is the intensity. A theme stands here as well
    QMap<int, key_group> groups; // by zone

    key_group *group_of(int key); // null for none
    key_group &make_group(const QVector<int> &keys); // of just these, which leave their old groups
};

// The colours of the LEDs when a gradient lies across them, along their longer way.
QMap<int, QColor> spread_over(
    const key_layout &layout, const QVector<int> &leds, const QGradientStops &stops);

// The gradient that lies across LEDs with these colours; those without a colour have no part in it.
QGradientStops read_across(
    const key_layout &layout, const QVector<int> &leds, const QMap<int, QColor> &colors);

QGradientStops rainbow(); // stands for an effect that has colours of its own

// What the user can choose from.
struct light_traits {
    struct range {
        int lowest;
        int highest;
    };

    QVector<int> effects; // see page_effect
    range speed = {1, 11};
    range brightness = {0, 255};
    bool is_keyboard = false;
    bool is_plain = false; // nothing to set but the colours
    bool is_white = false; // of a colour it shows only how bright it is
    bool has_intensity = false; // for each LED
};

// Where a light stands in records of which there is one for each profile. A place 0: not in these. What
// stands in several kinds of records is read from the last.
struct light_places {
    struct color {
        int red_at;
        int step = 1; // to green, and on to blue
        int alpha_at = -1; // none
    };

    QVector<QByteArray> *records = nullptr;
    int effect_at = 0;
    int speed_at = 0;
    int brightness_at = 0;
    int selection_at = 0;
    QMap<int, color> colors = {}; // by LED
    int old_orva_effect = -1; // another number that stands for it
};

// A product that has it gets a lighting page. As a rule its traits and places say all; a light that is kept
// in another form overrides get and set.
class product_light : public product_ability
{
public:
    product_light(light_traits traits, std::function<key_layout()> layout, QVector<light_places> places);

    const light_traits traits;
    const std::function<key_layout()> layout; // where the LEDs are; a keyboard tells its region late

    virtual light_setting get(int profile) const;
    virtual void set(int profile, const light_setting &setting);

private:
    const QVector<light_places> m_places;
};

// The colour in which a device announces a profile: whether there is one, then red, green and blue.
class profile_color final : public product_ability
{
public:
    profile_color(QVector<QByteArray> &records, int at, int to_red = 1)
        : m_records(records)
        , m_at(at)
        , m_to_red(to_red)
    {
    }

    void set(int profile, const QColor &color); // transparent for none

private:
    QVector<QByteArray> &m_records;
    const int m_at;
    const int m_to_red;
};
