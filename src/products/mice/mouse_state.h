#pragma once

#include "products/base/product_state.h"
#include "products/mice/mouse_records.h"

// A mouse as its page knows it.
struct mouse_state final : product_state, mouse_records {
    explicit mouse_state(const mouse_model &model)
        : mouse_records(model)
    {
        m_fields.add(m_common_data_ex);
        add_fields(model, m_fields);
    }

    QVector<mouse_common_data_ex_t> m_common_data_ex = QVector<mouse_common_data_ex_t>(profile_count);
};
