#pragma once

#include "foundation/listener.h"
#include "lighting/controller/effect_runner.h"
#include "lighting/controller/engine_bridge.h"

// Gives every device the effect that it asks for, and keeps the brightness that all of them share. It lives
// on the main thread, where the frames are wanted; painting one takes microseconds.
class orva_effect_ctrl_c final : public listener_mgr_i, public orva_effect_controller_i
{
public:
    orva_effect_ctrl_c();
    ~orva_effect_ctrl_c() { m_listeners.release(this); }

    void *query_interface(const guid &id) override
    {
        return find_interface<listener_mgr_i, orva_effect_controller_i>(this, id);
    }
    void release() override { delete this; }
    void attach_listener(listener_i *listener) override { m_listeners.attach(listener); }
    void detach_listener(listener_i *listener) override { m_listeners.detach(listener); }

    void register_effect_factory(orva_effect_factory_fn factory, int id) override;
    void unregister_effect_factory(int id) override { m_factories.remove(id); }
    void reserved1(int) override { }
    void reserved2(int) override { }

    void start_effect(orva_device_i *device) override;
    void stop_effect(orva_device_i *device) override;
    void refresh_effect(orva_device_i *device) override;
    void add_multi_effect(orva_device_i *device, int group) override;
    void remove_multi_effect(orva_device_i *device, int group) override;
    void update_multi_effect(orva_device_i *device, int group) override;
    void stop_multi_effects(orva_device_i *device) override;
    void release_engine_devices() override;
    void send_effect_event(
        orva_device_i *device, int kind, const QColor *color, int speed, int value) override;

    bool is_enabled() override { return m_is_enabled; }
    void set_enabled(bool enabled) override { m_is_enabled = enabled; }
    void set_value(int value) override { m_value = value; }
    int value() override { return m_value; }
    QVector<QColor> color_theme(int index) override;
    void load_brightness() override;
    bool save_brightness() override;
    void set_brightness(int brightness) override;
    int brightness() override { return m_brightness; }

private:
    using runners = std::map<orva_device_i *, effect_runner>;

    std::unique_ptr<effect_painter> create_painter(int id) const;

    bool m_is_enabled = true;
    int m_value = 0;
    int m_brightness = 255;
    QMap<int, orva_effect_factory_fn> m_factories;
    runners m_whole_devices;
    runners m_zoned_devices;
    std::optional<engine_bridge> m_engine; // from the first device on that wants it
    QVector<QVector<QColor>> m_themes;
    listener_list m_listeners;
};
