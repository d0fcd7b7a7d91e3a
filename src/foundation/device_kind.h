#pragma once

// What global_func_c::get_device_type() tells apart.
namespace device_kind
{
enum id { unknown = -1, mouse, keyboard, headset, other };
}
