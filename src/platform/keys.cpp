#include "platform/keys.h"
#include "platform/x_display.h"

#include <X11/XKBlib.h>
#include <X11/extensions/XInput2.h>
#include <linux/input-event-codes.h>
#include <xkbcommon/xkbcommon.h>

struct system_key {
    quint8 usage;
    int code;
    const char *name; // a single sign: the user's layout may have another one there
};

// clang-format off
// The keys of the HID keyboard page with the system's input codes.
static const system_key system_keys[] = {
    {0x04, KEY_A, "A"}, {0x05, KEY_B, "B"}, {0x06, KEY_C, "C"}, {0x07, KEY_D, "D"},
    {0x08, KEY_E, "E"}, {0x09, KEY_F, "F"}, {0x0A, KEY_G, "G"}, {0x0B, KEY_H, "H"},
    {0x0C, KEY_I, "I"}, {0x0D, KEY_J, "J"}, {0x0E, KEY_K, "K"}, {0x0F, KEY_L, "L"},
    {0x10, KEY_M, "M"}, {0x11, KEY_N, "N"}, {0x12, KEY_O, "O"}, {0x13, KEY_P, "P"},
    {0x14, KEY_Q, "Q"}, {0x15, KEY_R, "R"}, {0x16, KEY_S, "S"}, {0x17, KEY_T, "T"},
    {0x18, KEY_U, "U"}, {0x19, KEY_V, "V"}, {0x1A, KEY_W, "W"}, {0x1B, KEY_X, "X"},
    {0x1C, KEY_Y, "Y"}, {0x1D, KEY_Z, "Z"},
    {0x1E, KEY_1, "1"}, {0x1F, KEY_2, "2"}, {0x20, KEY_3, "3"}, {0x21, KEY_4, "4"},
    {0x22, KEY_5, "5"}, {0x23, KEY_6, "6"}, {0x24, KEY_7, "7"}, {0x25, KEY_8, "8"},
    {0x26, KEY_9, "9"}, {0x27, KEY_0, "0"},
    {0x28, KEY_ENTER, "Enter"}, {0x29, KEY_ESC, "Esc"}, {0x2A, KEY_BACKSPACE, "Backspace"},
    {0x2B, KEY_TAB, "Tab"}, {0x2C, KEY_SPACE, "Space"},
    {0x2D, KEY_MINUS, "-"}, {0x2E, KEY_EQUAL, "="}, {0x2F, KEY_LEFTBRACE, "["},
    {0x30, KEY_RIGHTBRACE, "]"}, {0x31, KEY_BACKSLASH, "\\"}, {0x32, KEY_BACKSLASH, "\\"},
    {0x33, KEY_SEMICOLON, ";"}, {0x34, KEY_APOSTROPHE, "'"}, {0x35, KEY_GRAVE, "`"},
    {0x36, KEY_COMMA, ","}, {0x37, KEY_DOT, "."}, {0x38, KEY_SLASH, "/"},
    {0x39, KEY_CAPSLOCK, "Caps Lock"},
    {0x3A, KEY_F1, "F1"}, {0x3B, KEY_F2, "F2"}, {0x3C, KEY_F3, "F3"}, {0x3D, KEY_F4, "F4"},
    {0x3E, KEY_F5, "F5"}, {0x3F, KEY_F6, "F6"}, {0x40, KEY_F7, "F7"}, {0x41, KEY_F8, "F8"},
    {0x42, KEY_F9, "F9"}, {0x43, KEY_F10, "F10"}, {0x44, KEY_F11, "F11"}, {0x45, KEY_F12, "F12"},
    {0x46, KEY_SYSRQ, "Print Screen"}, {0x47, KEY_SCROLLLOCK, "Scroll Lock"}, {0x48, KEY_PAUSE, "Pause"},
    {0x49, KEY_INSERT, "Insert"}, {0x4A, KEY_HOME, "Home"}, {0x4B, KEY_PAGEUP, "Page Up"},
    {0x4C, KEY_DELETE, "Delete"}, {0x4D, KEY_END, "End"}, {0x4E, KEY_PAGEDOWN, "Page Down"},
    {0x4F, KEY_RIGHT, "Right"}, {0x50, KEY_LEFT, "Left"}, {0x51, KEY_DOWN, "Down"}, {0x52, KEY_UP, "Up"},
    {0x53, KEY_NUMLOCK, "Num Lock"},
    {0x54, KEY_KPSLASH, "Num /"}, {0x55, KEY_KPASTERISK, "Num *"}, {0x56, KEY_KPMINUS, "Num -"},
    {0x57, KEY_KPPLUS, "Num +"}, {0x58, KEY_KPENTER, "Num Enter"},
    {0x59, KEY_KP1, "Num 1"}, {0x5A, KEY_KP2, "Num 2"}, {0x5B, KEY_KP3, "Num 3"}, {0x5C, KEY_KP4, "Num 4"},
    {0x5D, KEY_KP5, "Num 5"}, {0x5E, KEY_KP6, "Num 6"}, {0x5F, KEY_KP7, "Num 7"}, {0x60, KEY_KP8, "Num 8"},
    {0x61, KEY_KP9, "Num 9"}, {0x62, KEY_KP0, "Num 0"}, {0x63, KEY_KPDOT, "Num Del"},
    {0x64, KEY_102ND, "\\"}, {0x65, KEY_COMPOSE, "Application"}, {0x66, KEY_POWER, "Power"},
    {0x67, KEY_KPEQUAL, "Num ="},
    {0x68, KEY_F13, "F13"}, {0x69, KEY_F14, "F14"}, {0x6A, KEY_F15, "F15"}, {0x6B, KEY_F16, "F16"},
    {0x6C, KEY_F17, "F17"}, {0x6D, KEY_F18, "F18"}, {0x6E, KEY_F19, "F19"}, {0x6F, KEY_F20, "F20"},
    {0x70, KEY_F21, "F21"}, {0x71, KEY_F22, "F22"}, {0x72, KEY_F23, "F23"}, {0x73, KEY_F24, "F24"},
    {0x7F, KEY_MUTE, "Volume Mute"}, {0x80, KEY_VOLUMEUP, "Volume Up"}, {0x81, KEY_VOLUMEDOWN, "Volume Down"},
    {0x85, KEY_KPCOMMA, "Num ,"}, {0x87, KEY_RO, "\\"}, {0x88, KEY_KATAKANAHIRAGANA, "Kana"},
    {0x89, KEY_YEN, "¥"}, {0x8A, KEY_HENKAN, "Convert"}, {0x8B, KEY_MUHENKAN, "Non Convert"},
    {0x90, KEY_HANGEUL, "Hangul"}, {0x91, KEY_HANJA, "Hanja"}, {0x92, KEY_KATAKANA, "Katakana"},
    {0x93, KEY_HIRAGANA, "Hiragana"}, {0x94, KEY_ZENKAKUHANKAKU, "Zenkaku"},
    {0xE0, KEY_LEFTCTRL, "Ctrl"}, {0xE1, KEY_LEFTSHIFT, "Shift"}, {0xE2, KEY_LEFTALT, "Alt"},
    {0xE3, KEY_LEFTMETA, "Left Windows"}, {0xE4, KEY_RIGHTCTRL, "Right Ctrl"},
    {0xE5, KEY_RIGHTSHIFT, "Right Shift"}, {0xE6, KEY_RIGHTALT, "Right Alt"},
    {0xE7, KEY_RIGHTMETA, "Right Windows"},
};
// clang-format on

static const system_key *find_key(quint8 usage)
{
    for (const system_key &key : system_keys)
        if (key.usage == usage)
            return &key;
    return nullptr;
}

quint8 input_code_to_usage(int code)
{
    for (const system_key &key : system_keys)
        if (key.code == code)
            return key.usage;
    return 0;
}

int usage_to_input_code(quint8 usage)
{
    const system_key *key = find_key(usage);
    return key ? key->code : 0;
}

// The keyboard that the user typed on last, or else the first. The core keyboard would not do: it has the
// layout of whatever typed last, be it a program, and before the first key the display server's own.
static unsigned find_keyboard(Display *display)
{
    unsigned found = XkbUseCoreKbd;
    int count = 0, last_used = 0;
    XIDeviceInfo *devices = XIQueryDevice(display, XIAllDevices, &count);
    for (int i = 0; i < count; ++i) {
        const XIDeviceInfo &device = devices[i];
        if (device.use == XIMasterKeyboard && device.num_classes > 0)
            last_used = device.classes[0]->sourceid;
        const bool is_real = device.use == XISlaveKeyboard && !strstr(device.name, "XTEST");
        if (is_real && (found == XkbUseCoreKbd || device.deviceid == last_used))
            found = unsigned(device.deviceid);
    }
    if (devices)
        XIFreeDeviceInfo(devices);
    return found;
}

// What the keys type in the layout in use.
static QMap<quint8, KeySym> read_symbols()
{
    x_display display;
    XkbDescPtr layout = display ? XkbGetMap(display, XkbAllClientInfoMask, find_keyboard(display)) : nullptr;
    if (!layout)
        return {};
    XkbStateRec state = {};
    XkbGetState(display, XkbUseCoreKbd, &state);
    QMap<quint8, KeySym> symbols;
    unsigned used = 0;
    for (const system_key &key : system_keys)
        XkbTranslateKeyCode(
            layout, KeyCode(key.code + 8), XkbBuildCoreState(0, state.group), &used, &symbols[key.usage]);
    XkbFreeKeyboard(layout, 0, True);
    return symbols;
}

static QString sign_of_key(quint8 usage)
{
    const KeySym sign = read_symbols().value(usage);
    constexpr char16_t accents[] = u"`´^~¯˘˙¨˚˝ˇ¸˛"; // whose keys wait for a letter
    if (sign >= XKB_KEY_dead_grave && sign <= XKB_KEY_dead_ogonek)
        return QChar(accents[sign - XKB_KEY_dead_grave]);
    const char32_t letter = QChar::toUpper(xkb_keysym_to_utf32(xkb_keysym_t(sign))); // ß stays one letter
    return letter > ' ' && letter != 0x7F ? QString::fromUcs4(&letter, 1) : QString();
}

QString get_usage_key_name(quint8 usage)
{
    const system_key *key = find_key(usage);
    if (!key)
        return {};
    const QString name = QString::fromUtf8(key->name);
    const QString sign = name.size() == 1 ? sign_of_key(usage) : QString();
    return sign.isEmpty() ? name : sign;
}

QMap<quint8, quint8> find_letter_keys()
{
    constexpr quint8 usage_of_a = 0x04;
    QMap<quint8, quint8> keys;
    const QMap<quint8, KeySym> symbols = read_symbols();
    for (auto key = symbols.begin(); key != symbols.end(); ++key)
        if (*key >= XKB_KEY_a && *key <= XKB_KEY_z)
            keys.insert(quint8(usage_of_a + *key - XKB_KEY_a), key.key());
    return keys;
}
