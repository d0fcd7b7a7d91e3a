#pragma once

#include "foundation/form_base.h"
#include "keydeck/core/smart_function.h"
#include "keydeck/editor/form_table.h"

#include <QWidget>

class level_panel;

// The settings of one function. The form keeps none of them: it edits the function and shows what that has.
class function_form final : public QWidget, public form_base_c
{
public:
    function_form(keydeck_mgr_i &manager, smart_function &function, const form_row &form);
    void retranslate() override;

private:
    void edit_level(int level, level_look look);
    void show_settings();

    smart_function &m_function;
    const form_row m_form;
    QVector<level_panel *> m_levels;
};
