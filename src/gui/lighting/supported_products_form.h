#pragma once

#include "foundation/device_kind.h"
#include "gui/lighting/page_parts.h"

// The lighting products that are on sale, by their names.
QMap<QString, int> list_lighting_products(device_kind::id kind);

QString find_support_page(int type); // its address; the start page for products that have none

// All lighting products, each with a link to its support page, and a preview of their light.
class supported_products_form final : public card_form
{
public:
    supported_products_form();
};
