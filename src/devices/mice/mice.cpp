#include "devices/mice/mice.h"

#include "devices/base/product_table.h"

// Each family adds a line: the product types, and how to make their device object.
void add_mice(device_factories &) { }
