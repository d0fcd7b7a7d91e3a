#pragma once

#include "products/base/product_state.h"
#include "products/keyboards/keyboard_records.h"

// A keyboard as its page knows it.
struct keyboard_state final : product_state, common_keyboard_state, keyboard_records {
    explicit keyboard_state(const keyboard_model &model)
        : keyboard_records(model)
    {
        add_fields(m_fields, *this);
        m_uses_all_profiles = model.is_kept_on_computer;
    }
};
