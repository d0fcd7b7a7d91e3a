#include "utility/key_assignment/key_components.h"

#include "utility/key_assignment/hotkey_dialog.h"
#include "utility/key_assignment/key_control.h"
#include "utility/key_assignment/timer_dialogs.h"

namespace
{
// A mouse has to keep a left and a right click.
class mouse_btn_warning_fm_c final : public editor_component<mosue_btn_warning_fm_i>
{
public:
    static constexpr int text_title = 700, text_why = 701, text_warning = 732;

    mouse_btn_warning_fm_c()
        : editor_component("mouse_btn_warning_fm_c", text_title)
    {
        add_note(text_why);
        set_buttons(true, false);
    }

    int show() override { return ask(text_warning, 0, 0); }
};

constexpr component_row rows[] = {
    {component::key_assignment_control, make_byte_key_control},
    {component::key_assignment_control_ex, make_word_key_control},
    {component::assign_hotkey, make_component<assign_hotkey_fm_c>},
    {component::create_timer, make_component<create_timer_fm_c>},
    {component::edit_timer, make_component<edit_timer_fm_c>},
    {component::mouse_button_warning, make_component<mouse_btn_warning_fm_c>},
};
} // namespace

std::span<const component_row> key_assignment_components()
{
    return rows;
}
