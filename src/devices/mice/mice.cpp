#include "devices/mice/mice.h"

#include "devices/mice/block_mouse.h"

// Each family adds a line.
void add_mice(device_factories &factories)
{
    add_block_mice(factories);
}
