#pragma once

#include "contracts/lighting.h"

// Each function creates one lighting effect. They are grouped by the file that holds them.

// own_colors.cpp: the colours that the user gave the keys, with more or less light
interface_i *create_no_effect();
interface_i *create_fully_lit();
interface_i *create_blinking();
interface_i *create_breath();
interface_i *create_spreading_breath();
interface_i *create_heartbeat();

// spreading_heartbeats.cpp: two beats, each in its half of the device
interface_i *create_heartbeat_from_middle();
interface_i *create_heartbeat_from_front();
interface_i *create_heartbeat_from_sides();

// color_cycles.cpp: a zone's gradient wanders over its keys
interface_i *create_cycle_fully_lit();
interface_i *create_cycle_breathing();
interface_i *create_cycle_heartbeat();

// waves.cpp
interface_i *create_wave();
interface_i *create_headset_wave();

// snakes.cpp
interface_i *create_snake();
interface_i *create_free_snake();

// typing.cpp: light that answers key presses
interface_i *create_fade();
interface_i *create_ripple();

// color_sequences.cpp: the device's colours one after the other
interface_i *create_battery_indication();

// zelvin.cpp: the maker's own animation
interface_i *create_vask_xp_zelvin();
interface_i *create_vask_xp_air_zelvin();
