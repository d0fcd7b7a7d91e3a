#include "products/all/product_states.h"

// Each in the file of its state; null for the products of other families.
using state_maker = std::unique_ptr<product_state>(int type);
state_maker make_accessory_state;
state_maker make_qir_state;
state_maker make_sdk_headset_state;

state_maker make_command_mouse_state;
state_maker make_mouse_state;
state_maker make_nuvo_sel_state;
state_maker make_radio_state;

state_maker make_keyboard_state;
state_maker make_mini_air_state;
state_maker make_pelto_state;
state_maker make_pro_keyboard_state;

static constexpr state_maker *families[] = {
    // Headsets and accessories
    make_accessory_state,
    make_qir_state,
    make_sdk_headset_state,

    // Mice
    make_command_mouse_state,
    make_mouse_state,
    make_nuvo_sel_state,
    make_radio_state,

    // Keyboards
    make_keyboard_state,
    make_mini_air_state,
    make_pelto_state,
    make_pro_keyboard_state,
};

std::unique_ptr<product_state> make_product_state(int type)
{
    for (state_maker *make : families)
        if (std::unique_ptr<product_state> state = make(type))
            return state;
    return nullptr;
}
