#include "devices/mice/macro_modes.h"

#include "foundation/log.h"

namespace
{
enum page_mode : quint8 { page_times = 0, once = 1, page_until_released = 2 };
constexpr quint8 mouse_repeats = 2;

struct assignment { // in the record of the buttons
    quint8 reserved;
    quint8 repeats;
    quint8 mode;
    quint8 function;
};

void to_mouse(assignment &button, mouse_macro_info_t &macro)
{
    if (button.mode == once || button.mode == page_until_released)
        macro.loop_count = 0;
    if (button.mode == page_times || button.mode == page_until_released) {
        button.mode = mouse_repeats;
        button.repeats = 1;
    }
}

void to_page(assignment &button, mouse_macro_info_t &macro)
{
    write_log(QString("convert_FW_macro_to_UI_macro before %1").arg(button.mode));
    if (button.mode == mouse_repeats && macro.loop_count)
        button.mode = page_times;
    else if (button.mode == mouse_repeats || button.mode == once)
        macro.loop_count = 1;
    write_log(QString("convert_FW_macro_to_UI_macro after %1").arg(button.mode));
}

template <class Convert>
void convert_macros(const mouse_model &model, mouse_records &records, int profile, Convert convert)
{
    if (model.button.macros != macro_kind::mcu_units)
        return;
    QByteArray &buttons = records.m_buttons[profile];
    for (int button = 0; button < model.button.count; ++button)
        if (model.button.plays_macro(buttons, button))
            convert(*reinterpret_cast<assignment *>(buttons.data() + model.button.place_of(button)),
                records.m_unit_macros[profile][button]);
}
} // namespace

void convert_macro_modes_for_mouse(const mouse_model &model, mouse_records &records, int profile)
{
    convert_macros(model, records, profile, to_mouse);
}

void convert_macro_modes_for_page(const mouse_model &model, mouse_records &records, int profile)
{
    convert_macros(model, records, profile, to_page);
}
