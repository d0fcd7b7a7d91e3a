#pragma once

#include "gui/lighting/page_parts.h"

class info_fm_c;

// From 0 to 100: each kind of lighting product among them adds its share once.
int get_lighting_level(const QList<int> &product_types);

// The three switches, and how much of the desk is lit.
class global_settings_form final : public card_form
{
public:
    explicit global_settings_form(feature_switches &switches);

    void retranslate() override;

private:
    QWidget *make_level();

    QLabel *const m_link;
    info_fm_c *const m_info;
};
