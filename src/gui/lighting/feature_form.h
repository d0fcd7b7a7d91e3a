#pragma once

#include "gui/lighting/page_parts.h"

// A feature that takes the place of the lighting system.
struct feature_row {
    int type;
    const char *form; // object name
    int title; // text numbers
    int headline;
    int paragraph;
    int switch_text;
    QString (*article)();
    const char *logo; // below :/graphics/
    QList<picture_ground::picture> ground;
    QList<int> keyboards;
    QList<int> mice;
};

extern const feature_row sync_feature;
extern const feature_row alien_fx_feature;

// What the feature is, its switch, and the products that it works with.
class feature_form final : public card_form
{
public:
    feature_form(const feature_row &row, feature_switches &switches);

    void retranslate() override;

private:
    const feature_row &m_row;
    QLabel *const m_paragraph;
};
