#include "platform/desktop.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_panel.h"

#include <QPushButton>

namespace
{
constexpr int no_program = 5500;

// The way to the sound settings of the desktop.
class sound_settings_control final : public ctrl_funcs_c
{
    using ctrl_funcs_c::ctrl_funcs_c;

    void build(control_panel &panel) override
    {
        panel.box()->set_reset_visible(false); // there is no value to reset

        auto *label = make_widget<QLabel>("lb_open", 928);
        label->setWordWrap(true);
        auto *button = make_widget<QPushButton>("btn_open", 951);
        button->setProperty("look", "action");
        button->setMinimumWidth(120);
        QObject::connect(button, &QPushButton::clicked, label, [label, &panel] {
            if (open_sound_settings())
                return;
            set_ui_text(label, no_program);
            panel.fit_box();
        });

        QHBoxLayout *row = panel.add_row();
        row->addWidget(label, 1);
        row->addWidget(button);
    }
};
} // namespace

ctrl_funcs_c *make_sound_settings_control(const control_row &row)
{
    return new sound_settings_control(row);
}
