#pragma once

#include <mutex>

typedef struct _XDisplay Display;

// The connection to the display that all short requests share, from any thread. It is null without a
// display. Include this header last: the system's headers define common words.
class x_display
{
public:
    x_display();
    operator Display *() const { return m_display; }

private:
    std::unique_lock<std::mutex> m_lock;
    Display *m_display;
};

// Compositors, panels and others make themselves known by owning a selection.
bool is_selection_owned(const char *name);

// A connection of one's own, for events.
Display *open_x_display();
