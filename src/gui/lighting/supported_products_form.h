#pragma once

#include "gui/lighting/page_parts.h"

// The lighting products that are on sale, by their names. The kind is that of get_device_type.
QMap<QString, int> list_lighting_products(int kind);

// All lighting products, each with a link to its support page, and a preview of their light.
class supported_products_form final : public card_form
{
public:
    supported_products_form();
};
