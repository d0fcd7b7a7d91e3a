#pragma once

#include "keydeck/editor/function_form.h"

#include <memory>

// Forms with one more choice at their top than those that the editor shows.

// For media keys that follow a music player: the desktop's default player.
std::unique_ptr<function_form> make_play_and_pause_form(keydeck_mgr_i &manager, smart_function &function);
std::unique_ptr<function_form> make_track_form(keydeck_mgr_i &manager, smart_function &function);

// For a load: its percentage, or the temperature.
std::unique_ptr<function_form> make_load_form(keydeck_mgr_i &manager, smart_function &function);
