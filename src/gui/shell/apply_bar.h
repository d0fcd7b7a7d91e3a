#pragma once

#include "foundation/form_base.h"

class control_center;

// Below the pages: the button that sends to the devices what the user has changed.
class apply_bar final : public QWidget, public form_base_c
{
public:
    explicit apply_bar(control_center &center);
};
