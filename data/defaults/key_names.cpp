#include "defaults.h"

#include <QMap>

quint8 usage_of(const QString &name)
{
    static const QMap<QString, int> named{{"Enter", 40}, {"Esc", 41}, {"Backspace", 42}, {"Tab", 43},
        {"Space", 44}, {"-", 45}, {"=", 46}, {"[", 47}, {"]", 48}, {"\\", 49}, {"#", 50}, {";", 51},
        {"'", 52}, {"`", 53}, {",", 54}, {".", 55}, {"/", 56}, {"CapsLock", 57}, {"Print", 70},
        {"ScrollLock", 71}, {"Pause", 72}, {"Insert", 73}, {"Home", 74}, {"PageUp", 75}, {"Delete", 76},
        {"End", 77}, {"PageDown", 78}, {"Right", 79}, {"Left", 80}, {"Down", 81}, {"Up", 82}, {"NumLock", 83},
        {"Num/", 84}, {"Num*", 85}, {"Num-", 86}, {"Num+", 87}, {"NumEnter", 88}, {"Num1", 89}, {"Num2", 90},
        {"Num3", 91}, {"Num4", 92}, {"Num5", 93}, {"Num6", 94}, {"Num7", 95}, {"Num8", 96}, {"Num9", 97},
        {"Num0", 98}, {"Num.", 99}, {"Iso\\", 100}, {"Menu", 101}, {"Ro", 135}, {"Kana", 136}, {"Yen", 137},
        {"Henkan", 138}, {"Muhenkan", 139}, {"Hangul", 144}, {"Hanja", 145}, {"Ctrl", 224}, {"Shift", 225},
        {"Alt", 226}, {"Super", 227}, {"RightCtrl", 228}, {"RightShift", 229}, {"RightAlt", 230},
        {"RightSuper", 231}};
    const QChar first = name[0];
    if (name.size() == 1 && first >= 'A' && first <= 'Z')
        return quint8(4 + first.unicode() - 'A');
    if (name.size() == 1 && first.isDigit())
        return quint8(30 + (first.digitValue() + 9) % 10);
    if (first == 'F' && name.mid(1).toInt())
        return quint8(57 + name.mid(1).toInt());
    if (!named.contains(name))
        qFatal("unknown key %s", qPrintable(name));
    return quint8(named[name]);
}
