#pragma once

// A click beside an open pop-up closes it and reaches what lies there; on X11 Qt gives it to the pop-up
// alone. Only the widget whose click has opened the pop-up does not get it, or it would open it again.
void pass_on_clicks_beside_popups();
