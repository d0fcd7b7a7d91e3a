#include "simulated/devices/factory_buttons.h"

#include "foundation/product_types.h"
#include "keys/mouse_layout.h"

namespace
{
using enum mouse_button;

struct button {
    mouse_button place;
    quint8 function; // as the older mice number them
};

std::vector<button> side_buttons(int type)
{
    switch (type) {
    case product::vask_nuvo_vizor:
        return {{thumb_front, 7}, {thumb_rear, 8}, {top_front, 21}, {top_rear, 22}};
    case product::vask_emp:
        return {{tilt_left, 9}, {tilt_right, 10}, {thumb_front, 7}, {thumb_rear, 8}, {top_front, 21},
            {top_rear, 22}};
    case product::vask_orva:
    case product::vask_orva_16k:
        return {{tilt_left, 9}, {tilt_right, 10}, {thumb_front, 7}, {thumb_rear, 8}, {thumb_low, 65},
            {top_front, 21}, {top_rear, 22}};
    case product::halm_gray:
    case product::halm_white:
    case product::halm_black:
    case product::halm_orva_gray:
    case product::halm_orva_white:
    case product::halm_orva_black:
        return {{thumb_front, 7}, {thumb_rear, 8}, {right_front, 7}, {right_rear, 65}, {beside_left, 17},
            {beside_right, 18}, {top_front, 20}};
    case product::ostra:
    case product::ostra_stand:
        return {{top_front, 21}, {top_rear, 22}, {paddle_up, 17}, {paddle_down, 18}, {tilt_left, 9},
            {tilt_right, 10}, {thumb_front, 7}, {thumb_rear, 8}, {thumb_low, 65}, {fin_left, 13},
            {fin_right, 14}};
    case product::brel_black:
    case product::brel_white: {
        std::vector<button> buttons = {{top_front, 21}, {top_rear, 22}, {thumb_low, 65}};
        for (int i = 0; i < 12; ++i)
            buttons.push_back({mouse_button(int(plate) + i), 5});
        return buttons;
    }
    default:
        return {{thumb_front, 7}, {thumb_rear, 8}, {top_front, 20}};
    }
}

std::vector<button> buttons_of(int type)
{
    std::vector<button> buttons = {{left, 1}, {right, 2}, {middle, 3}, {wheel_up, 13}, {wheel_down, 14}};
    std::ranges::copy(side_buttons(type), std::back_inserter(buttons));
    return buttons;
}
} // namespace

key_layout factory_layout(int product_type)
{
    std::vector<mouse_button> places;
    for (const button &one : buttons_of(product_type))
        places.push_back(one.place);
    return mouse_layout(places);
}

QVector<function_word> factory_functions(int product_type)
{
    constexpr quint8 number_row[] = {30, 31, 32, 33, 34, 35, 36, 37, 38, 39, 45, 46}; // 1 to 0, - and =
    QVector<function_word> functions;
    for (const auto &[place, function] : buttons_of(product_type))
        functions.append(
            {from_mouse_byte(function), 0, place >= plate ? number_row[int(place) - int(plate)] : quint8(0)});
    if (product_type == product::ostra || product_type == product::ostra_stand)
        for (const quint8 function : {0, 0, 35, 38, 39, 98, 99, 37, 0, 33, 34})
            functions.append({from_mouse_byte(function)});
    return functions;
}
