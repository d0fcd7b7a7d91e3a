#pragma once

#include "keydeck/core/smart_function.h"

// The kinds of functions, by where their state comes from. Each file makes those of its sources.
using function_maker = std::unique_ptr<smart_function>(const smart_key_row &, keydeck_mgr_c &);

function_maker make_profile_function; // one profile, and the cycle
function_maker make_sound_function; // volume and mute
function_maker make_measuring_function; // batteries and loads
function_maker make_update_function;
function_maker make_app_function; // media, stream, message, call
