#pragma once

#include "contracts/lighting.h"
#include "foundation/custom_event.h"
#include "persistence/stream.h"

#include <QCoreApplication>
#include <QStringList>

// The lighting effects, as a device sees them: writes down what it is told.
class played_effects final : public orva_effect_controller_i
{
public:
    QStringList events; // kind, colour, speed, value
    QVector<orva_device_i *> running;
    int level = 255;
    int setting = 0;

    void *query_interface(const guid &id) override
    {
        return find_interface<orva_effect_controller_i>(this, id);
    }
    void release() override { }
    void start_effect(orva_device_i *device) override
    {
        stop_effect(device);
        running.append(device);
    }
    void stop_effect(orva_device_i *device) override { running.removeAll(device); }
    void set_value(int value) override { setting = value; }
    int value() override { return setting; }
    void set_brightness(int brightness) override { level = brightness; }
    int brightness() override { return level; }
    void send_effect_event(
        orva_device_i *device, int kind, const QColor *color, int speed, int value) override
    {
        if (device)
            events.append(QString("%1 %2 %3 %4").arg(kind).arg(color->name()).arg(speed).arg(value));
    }

    void register_effect_factory(orva_effect_factory_fn, int) override { }
    void unregister_effect_factory(int) override { }
    void reserved1(int) override { }
    void reserved2(int) override { }
    void refresh_effect(orva_device_i *) override { }
    void add_multi_effect(orva_device_i *, int) override { }
    void remove_multi_effect(orva_device_i *, int) override { }
    void update_multi_effect(orva_device_i *, int) override { }
    void stop_multi_effects(orva_device_i *) override { }
    void release_engine_devices() override { }
    bool is_enabled() override { return true; }
    void set_enabled(bool) override { }
    QVector<QColor> color_theme(int) override { return {}; }
    void load_brightness() override { }
    bool save_brightness() override { return true; }
};

// A frame as an effect posts it.
inline void show_frame(orva_device_i &device, const QMap<int, zone_grid> &frame)
{
    QCoreApplication::postEvent(
        device.owner(), new custom_event_c(device.frame_event_type(), write_all(frame)));
}
