#pragma once

#include "modules/product_pages/setting_panel.h"

// The controls that a product's state lists, on whatever page, and which of them are the user's favourites.
class setting_panels
{
public:
    void create(product_kernel_i &kernel, product_state &state);

    const std::vector<std::unique_ptr<setting_panel>> &all() const { return m_panels; }
    setting_panel *find(const ctrl_funcs_i *control) const; // null for a control of another page
    void set_favorite(const ctrl_funcs_i *control, bool is_favorite);

private:
    std::vector<std::unique_ptr<setting_panel>> m_panels;
    QString m_favorites_key;
    QList<int> m_favorites;
};
