#include "gui/settings/firmware_wait.h"

#include "foundation/firmware_guard.h"
#include "foundation/ui_text.h"
#include "kit/message_box.h"

void ask_to_wait_for_firmware()
{
    constexpr int notice = 370;
    show_message(get_ui_text(notice),
        get_ui_text_by_key("Please wait until the firmware update has finished."),
        [] { return products_being_written().isEmpty(); });
}

bool must_wait_for_firmware()
{
    const bool is_writing = !products_being_written().isEmpty();
    if (is_writing)
        ask_to_wait_for_firmware();
    return is_writing;
}
