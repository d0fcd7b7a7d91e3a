#pragma once

#include <QColor>
#include <QStringList>
#include <QVector>

// A switch, or with a higher maximum a slider.
struct desk_control {
    QString name;
    int value = 0;
    int maximum = 1;
};

// What a person at the desk sees of a simulated device or program, and what he can do with it.
class desk_item
{
public:
    virtual ~desk_item() = default;

    // A key or button of the device's look, by its id. It does what the device's record says.
    virtual void press_key(int, bool) { }
    // Whatever else a hand can do, by name.
    virtual QStringList buttons() const { return {}; }
    virtual void press(const QString &, bool) { }
    virtual QVector<desk_control> controls() const { return {}; }
    virtual void set_control(const QString &, int) { }

    virtual QVector<QColor> lights() const { return {}; } // at this moment, one for each LED of the look
    virtual QString note() const { return {}; } // a line or two on what it was told
};
