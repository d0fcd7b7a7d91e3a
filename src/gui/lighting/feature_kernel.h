#pragma once

#include "gui/lighting/feature_form.h"
#include "kit/local_kernel.h"

using shared_switches = std::shared_ptr<feature_switches>;

// A feature that stands among the products, such as AlienFX. Its one page holds a switch.
class feature_kernel : public local_kernel
{
public:
    feature_kernel(const feature_row &row, const shared_switches &switches)
        : local_kernel(row.type)
    {
        add_page(0, row.title, [&row, switches] { return new feature_form(row, *switches); });
    }
};
