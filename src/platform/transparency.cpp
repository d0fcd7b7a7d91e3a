#include "platform/desktop.h"

#include "platform/x_display.h"

bool is_transparency_shown()
{
    return is_selection_owned("_NET_WM_CM_S0");
}
