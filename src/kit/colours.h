#pragma once

#include <QColor>

// The colours of the suite. Widgets that paint themselves take them from here, the style sheet by the
// same names: @accent.
namespace colour
{
inline const QColor accent(0x65, 0xc3, 0xf7);
inline const QColor accent_dark(0x1f, 0x84, 0xba);
inline const QColor title(0xff, 0xff, 0xff);
inline const QColor text(0xbc, 0xbc, 0xbc);
inline const QColor hint(0x8c, 0x8c, 0x8c);
inline const QColor disabled(0x55, 0x55, 0x55);

inline const QColor window(0x16, 0x16, 0x16);
inline const QColor well(0x0d, 0x0d, 0x0d); // what holds content: lists, text fields
inline const QColor raised(0x24, 0x24, 0x24);
inline const QColor raised_hover(0x2e, 0x2e, 0x2e);
inline const QColor raised_pressed(0x14, 0x14, 0x14);
inline const QColor line(0x35, 0x35, 0x35);
inline const QColor line_hover(0x4c, 0x4c, 0x4c);

// Windows above others shade from one to the other.
inline const QColor popup_top(0x2a, 0x2a, 0x2a);
inline const QColor popup_bottom(0x12, 0x12, 0x12);
} // namespace colour
