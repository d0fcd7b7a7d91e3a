#pragma once

#include <QByteArray>
#include <QRgb>

#include <array>

// Settings and buttons as the Nuvo Air keeps them. The suite's own records are described by nuvo_air_setting.
namespace nuvo_air
{
constexpr char no_sleep_effect = char(255);

QByteArray sensor_block(const QByteArray &settings, const std::array<QRgb, 5> &stage_colors);
void take_sensor(const QByteArray &block, QByteArray &settings);

// Without an effect for it the mouse has no place for the time after which it sleeps, and tells 0.
QByteArray lighting_block(const QByteArray &settings);
void take_lighting(const QByteArray &block, QByteArray &settings);

QByteArray button_block(const QByteArray &buttons);
QByteArray buttons_of(const QByteArray &block);
} // namespace nuvo_air
