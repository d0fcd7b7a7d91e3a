#include "keydeck/editor/function_form.h"

#include "keydeck/editor/app_selection.h"
#include "keydeck/editor/level_panel.h"
#include "kit/host.h"
#include "kit/style.h"

#include <QBoxLayout>
#include <QPushButton>

function_form::function_form(keydeck_mgr_i &manager, smart_function &function, const form_row &form)
    : m_function(function)
    , m_form(form)
{
    setObjectName(form.name);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(20, 18, 20, 16);
    column->setSpacing(14);
    const auto add = [column](QWidget *widget) {
        if (column->count()) {
            auto *line = new QWidget;
            set_look(line, "divider");
            line->setFixedHeight(1);
            column->addWidget(line);
        }
        column->addWidget(widget);
    };
    if (form.has_app)
        add(new app_selection_fm_c(manager, function));
    for (int level = 0; level < int(form.levels.size()); ++level) {
        m_levels.append(new level_panel(m_form, level));
        connect(m_levels.last(), &level_panel::edited, this,
            [this, level](const level_look &look) { edit_level(level, look); });
        add(m_levels.last());
    }

    auto *reset = new QPushButton(QIcon(":/graphics/reset/Reset_Icon_normal.png"), {});
    reset->setObjectName("btn_reset");
    reset->setProperty("text_id", 307);
    reset->setProperty("font_role", "EurostileBla 12");
    reset->setIconSize({24, 24});
    set_look(reset, "flat");
    connect(reset, &QPushButton::clicked, &function, &smart_function::reset_to_default);
    column->addWidget(reset, 0, Qt::AlignLeft);
    column->addStretch();

    connect(&function, &smart_function::settings_changed, this, &function_form::show_settings);
    attach_to_host(this);
    show_settings();
}

void function_form::retranslate()
{
    for (level_panel *level : std::as_const(m_levels))
        level->retranslate();
}

void function_form::edit_level(int level, level_look look)
{
    function_settings settings = m_function.settings();
    if (look.threshold != settings.levels[level].threshold)
        look.threshold = clamp_threshold(settings, level, look.threshold, m_form.thresholds.highest);
    settings.levels[level] = look;
    m_function.edit(settings);
    show_settings(); // a threshold that hit its neighbour changed nothing
}

void function_form::show_settings()
{
    for (int level = 0; level < m_levels.size(); ++level)
        m_levels[level]->show_look(m_function.settings().levels[level]);
}
