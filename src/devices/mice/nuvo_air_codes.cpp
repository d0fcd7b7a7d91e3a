#include "devices/mice/nuvo_air_codes.h"

#include "products/mice/nuvo_mice.h"

using namespace nuvo_air_setting;

namespace
{
constexpr char battery_on_mouse = 7, battery_on_page = 19;

// The mouse numbers its effects without the gap from 5 to 8.
char to_mouse(quint8 number)
{
    return char(number >= 9 ? number - 4 : number);
}

char from_mouse(quint8 number)
{
    return char(number > 4 ? number + 4 : number);
}

// The mouse leaves three of the DPI functions out.
QByteArray renumber(QByteArray buttons, int from, int difference)
{
    constexpr char dpi_type = 2;
    for (int at = 2; at + 1 < buttons.size(); at += 4)
        if (buttons.at(at + 1) == dpi_type && quint8(buttons.at(at)) >= from)
            buttons[at] = char(buttons.at(at) + difference);
    return buttons;
}
} // namespace

QByteArray nuvo_air::sensor_block(const QByteArray &settings, const std::array<QRgb, 5> &stage_colors)
{
    QByteArray colors;
    for (const QRgb color : stage_colors)
        for (const int part : {1, qRed(color), qGreen(color), qBlue(color), 0})
            colors.append(char(part));
    return settings.left(polling_rate) + colors + settings.mid(polling_rate, 2) + '\0';
}

void nuvo_air::take_sensor(const QByteArray &block, QByteArray &settings)
{
    settings.replace(0, effect, block.left(polling_rate) + block.mid(37, 2));
}

QByteArray nuvo_air::lighting_block(const QByteArray &settings)
{
    QByteArray block = (settings[effect] == battery_on_page ? battery_on_mouse : to_mouse(settings[effect]))
        + settings.mid(speed, 2) + settings.mid(red, 3);
    if (settings[sleep_effect] != no_sleep_effect)
        block.append(settings[sleep_time]).append(to_mouse(settings[sleep_effect]));
    return block.leftJustified(12, 0);
}

void nuvo_air::take_lighting(const QByteArray &block, QByteArray &settings)
{
    settings[effect] = block[0] == battery_on_mouse ? battery_on_page : from_mouse(block[0]);
    settings.replace(speed, 2, block.mid(1, 2)).replace(intensity, 4, block.mid(2, 4));
    settings[sleep_time] = block[6];
    settings[sleep_effect] = block[6] ? from_mouse(block[7]) : no_sleep_effect;
}

QByteArray nuvo_air::button_block(const QByteArray &buttons)
{
    return renumber(buttons, 7, -3);
}

QByteArray nuvo_air::buttons_of(const QByteArray &block)
{
    return renumber(block, 4, 3);
}
