#pragma once

#include "contracts/components.h"
#include "contracts/function_controls.h"
#include "contracts/plain_control.h"

// The tabs of a product. The window remembers the last one by its number.
namespace page_id
{
enum : int {
    keys = 1,
    lighting = 2,
    settings = 4, // a product opens with it
    favorites = 5,
    sound = 6,
    microphone = 7,
    away = 8, // no tab: it stands in for them all while a wireless device is out of reach
};
}

// One box on a page of settings. Its control shows those values of the product that it knows by name.
struct panel_row {
    component::id control = component::plain_control;
    int page = page_id::settings;
    plain_box box = {}; // of a plain control
    std::function<QVector<sleep_effect_entry_t>()> sleep_effects = {}; // that the LED time-out offers
    bool works_when_away = false; // pairing, as a rule
};
