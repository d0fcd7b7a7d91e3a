#include "utility/key_assignment/key_rules.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "keys/keyboard_layout.h"

namespace
{
enum text : int {
    drop_here = 293,
    drop_for_game_mode,
    drop_second,
    no_second,
    knob_function = 301,
    primary_function,
    game_mode_function,
    knob_second_function,
    flip_shift_function,
    fn_function,
    tip_game_mode = 803,
    tip_fn,
    tip_alone,
    tip_flip_shift,
};

// In what the pages of the keyboards differ.
struct page_traits {
    QVector<int> products;
    bool has_game_mode = false; // the primary functions are those of that mode
    bool is_game_mode_second = false; // the first line only names the key
    QVector<int> knobs;
    bool needs_record = false; // keys with functions show a second line only then
    bool alt_is_flip_shift = false;
    QVector<int> one_line_in_popup;
    QVector<int> without_second;
    QVector<int> second_disabled;
    QMargins margins;
};

const page_traits *find_traits(int product_type)
{
    using namespace product;
    static const QVector<int> above_arrows = {37, 38, 39, 59, 60, 61};
    static const QVector<int> two_knobs = {key_id::light_knob, key_id::volume_knob};
    static const page_traits rows[] = {
        {.products = {fenk_mk_fx, marqen, tavo_plus, tavo_plus_force}},
        {.products = {lidu_membrane}, .margins = {0, 70, 0, 0}},
        {.products = {pelto, pelto_fx}, .is_game_mode_second = true, .margins = {0, 0, 0, 70}},
        {.products = {vambo, vambo_orva}, .knobs = {key_id::dial}},
        {.products = {kaldor},
            .has_game_mode = true,
            .needs_record = true,
            .one_line_in_popup = QVector<int>{17, 18, 19, 20} + above_arrows},
        {.products = {kaldor_100_orva, kaldor_pro},
            .has_game_mode = true,
            .knobs = two_knobs,
            .needs_record = true,
            .one_line_in_popup = above_arrows},
        {.products = {kaldor_tkl_pro}, .has_game_mode = true, .one_line_in_popup = above_arrows},
        {.products = {teskor, kaldor2_mini, kaldor2_mini_air}, .has_game_mode = true},
        {.products = {kaldor2_max},
            .has_game_mode = true,
            .alt_is_flip_shift = true,
            .second_disabled = {2, 3, 4, 5, 10}},
        {.products = {kaldor2_mk}, .has_game_mode = true, .alt_is_flip_shift = true},
        {.products = {solen_mini}, .has_game_mode = true, .without_second = {1, 45, 72, 97, 114, 117, 118}},
    };
    return find_row(rows, &page_traits::products, product_type);
}

const page_traits &traits_of(int product_type)
{
    static const page_traits of_mice;
    const page_traits *found = find_traits(product_type);
    return found ? *found : of_mice;
}

bool shows_second(const page_traits &traits, quint16 key, const key_facts &facts)
{
    if (facts.is_caps_lock || facts.is_fn || facts.lacks_second || traits.without_second.contains(key))
        return false;
    if (traits.knobs.contains(key))
        return true;
    if (facts.is_remappable)
        return facts.takes_second;
    return !traits.needs_record || facts.is_flip_shift || facts.has_alt_second;
}

QString tile_name(int product_type, quint16 key, const key_facts &facts)
{
    if (is_knob(product_type, key))
        return key == key_id::dial      ? "VAMBO/dial_wheel"
            : key == key_id::light_knob ? "KALDOR_ORVA/FX"
                                        : "KALDOR_ORVA/VOLUME";
    if (!facts.is_thumb)
        return "normal";
    return global_func_c::get_disp_name(product_type, true)
        + (facts.thumb == -1 ? QString() : QString("/thumb_t%1").arg(facts.thumb + 1));
}
} // namespace

key_look look_of_key(int product_type, quint16 key, const key_facts &facts)
{
    const page_traits &traits = traits_of(product_type);
    const bool is_knob = traits.knobs.contains(key);
    const bool is_flip_shift = facts.is_flip_shift || (traits.alt_is_flip_shift && facts.has_alt_second);
    const bool is_remap = facts.is_remappable && !facts.is_caps_lock && !facts.is_fn;

    key_line first{.layer = is_remap ? key_layer::remap : key_layer::primary,
        .can_delete = facts.can_delete,
        .caption = is_knob         ? knob_function
            : traits.has_game_mode ? game_mode_function
                                   : primary_function,
        .marker = traits.has_game_mode ? "[G]" : "[1]",
        .marker_tip = traits.has_game_mode ? tip_game_mode : tip_alone,
        .placeholder = traits.has_game_mode ? drop_for_game_mode : drop_here};
    key_line second{.layer = key_layer::second,
        .is_shown = shows_second(traits, key, facts),
        .is_enabled = !traits.second_disabled.contains(key),
        .caption = is_knob  ? knob_second_function
            : is_flip_shift ? flip_shift_function
                            : fn_function,
        .marker = "[+]",
        .marker_tip = is_flip_shift ? tip_flip_shift : tip_fn,
        .placeholder = is_flip_shift || facts.has_alt_second ? drop_second : no_second};
    second.is_in_popup = second.is_shown && facts.takes_second && !traits.one_line_in_popup.contains(key);

    if (facts.lacks_primary && !is_remap)
        first.layer.reset();

    if (traits.is_game_mode_second) {
        const std::optional<quint8> only_layer = std::exchange(first.layer, {});
        first.is_in_popup = false;
        second = {.layer = facts.lacks_second ? only_layer
                : facts.takes_second          ? key_layer::second
                                              : key_layer::remap,
            .can_delete = facts.takes_second || facts.lacks_second,
            .caption = game_mode_function,
            .marker = "[G]",
            .marker_tip = tip_game_mode,
            .placeholder = drop_for_game_mode};
    }
    return {{first, second}, second.is_shown && second.marker_tip == tip_flip_shift,
        ":/graphics/key_assignment/key_back/" + tile_name(product_type, key, facts) + ".png", is_knob};
}

bool is_knob(int product_type, quint16 key)
{
    return traits_of(product_type).knobs.contains(key);
}

bool has_key_rules(int product_type)
{
    return find_traits(product_type);
}

QMargins view_margins(int product_type)
{
    return traits_of(product_type).margins;
}
