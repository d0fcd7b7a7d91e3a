#pragma once

// The effects that the module orva computes. Pages and devices number theirs otherwise: a device says with
// set_mode_effect_id what stands for what.
namespace orva_effect
{
enum id : int {
    spatial = 0x0114, // one light across all devices
    breath = 0x0214,
    blinking = 0x0314,
    heartbeat = 0x0414,
    fully_lit = 0x0514,
    wave = 0x0614,
    heartbeat_from_front = 0x0714,
    snake = 0x0814,
    no_effect = 0x0914,
    spreading_breath = 0x0A14,
    heartbeat_from_middle = 0x0B14,
    headset_wave = 0x0C14,
    cycle_fully_lit = 0x0D14,
    cycle_breathing = 0x0E14,
    cycle_heartbeat = 0x0F14,
    free_snake = 0x1014,
    fade = 0x1114,
    ripple = 0x1214,
    heartbeat_from_sides = 0x1314,
    battery_indication = 0x1414,
    vask_xp_zelvin = 0x1614,
    vask_xp_air_zelvin = 0x1714,
};
}
