#pragma once

#include "foundation/interface.h"

#include <QMap>
#include <QStringList>
#include <QVector>

enum orva_input_kind_e : quint8 {
    OIK_DPI = 1, // a ring in the given colour: it grows, or shrinks when the value is 0
    OIK_AMBIENT = 5, // the wandering lights; no input
    OIK_CLICK = 6, // a glow at the LED or key of the value
    OIK_FLIP_SHIFT = 8, // a circle round the LED or key of the value, while the parameter is not 0
    OIK_LIGHT_INPUT = 9, // nudges the lights: 1 down, 2 to the right, 3 round; negative the other way
};

// The module OrvaEffect: one picture for the whole desk, of which each device shows its part. Devices are
// known by their USB product ids. From any thread.
class orva_effect_i : public interface_i
{
public:
    static constexpr guid iid{"{D8F216CF-4525-4E3A-B1C4-1441F79FCCAA}"};

    virtual void init(const QString &layout_path, QVector<int> pids) = 0;
    virtual void update_pids(QVector<int> pids) = 0;
    virtual void start() = 0;
    virtual void stop() = 0;
    virtual void input_event(
        quint8 kind, int value, int param, int pid, quint8 red, quint8 green, quint8 blue) = 0;
    virtual void set_speed(quint8 speed) = 0;
    virtual void set_brightness(quint8 brightness) = 0;
    virtual int get_led_data(int pid, quint8 *buffer, int length) = 0; // fills all of it, with zeros at need

    // Where the LEDs lie in the picture, for those who write a layout file.
    virtual QStringList led_map_text() = 0;
    virtual QMap<int, QVector<QByteArray>> led_grids(QVector<int> pids) = 0;
    virtual QList<int> led_enumeration(int pid) = 0;

    virtual ~orva_effect_i() = default;
};
