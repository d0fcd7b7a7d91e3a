#pragma once

#include "contracts/effect_setting.h"
#include "contracts/lighting.h"
#include "contracts/orva_effects.h"

#include <QMap>
#include <QObject>

#include <functional>

// What an effect wants to know about a device, or about a zone of it.
struct effect_settings {
    int mode = 0;
    int speed = 0;
    int brightness = 255;
};

// The lighting face of a device. The device owns one, describes its LEDs there once, answers for it in
// query_interface, and tells it the effect of the profile in use. Computed frames come back on the main
// thread:
//
//     orva_device_base_c m_light{*this, product::vask_orva, [this](const zone_map &frame) { ... }};
//     m_light.build_key_layout(-1, 5, 5);
//     m_light.offer_effects({page_effect::fully_lit, page_effect::snake});
//     m_light.set_effect({.mode = page_effect::snake, .speed = 2});
//
// Effects read the device when they are started or refreshed, on the main thread, and keep copies.
class orva_device_base_c : public orva_device_i
{
public:
    using zone_map = QMap<int, zone_grid>;
    using frame_handler = std::function<void(const zone_map &frame)>;

    // Whoever asks this face for another one is answered by the device.
    orva_device_base_c(interface_i &device, int product_type, frame_handler on_frame);
    ~orva_device_base_c() override;
    Q_DISABLE_COPY(orva_device_base_c)

    // Zones. -1 is the whole device; others are groups of its keys.
    void build_key_layout(int zone, int columns, int rows);
    lighting_effect_t *cell(int zone, int column, int row); // null where the zone has none
    void move_key_to_zone(int zone, int column, int row); // out of any other but -1
    zone_map &zones() { return m_zones; }

    // The effects that it offers. Most devices mean the same by a mode, and say so with offer_effects.
    void offer_effects(std::initializer_list<page_effect::id> modes);
    void set_mode_effect_id(int mode, int effect_id) { m_effect_ids[mode] = effect_id; }
    void set_effect(const effect_settings &effect, int zone = -1) { m_effects[zone] = effect; }
    void set_colors(const QVector<QColor> &colors) { m_colors = colors; }
    void set_counts(int leds, int zones);
    void set_product_type(int type) { m_product_type = type; } // where it depends on what the device tells
    void run_waves_over_columns() { m_aux_value = 2; } // instead of rows

    void *query_interface(const guid &id) override { return m_device.query_interface(id); }
    void release() override { m_device.release(); }
    int mode_effect_id(int mode) override { return m_effect_ids.value(mode, -1); }
    int effect_id() override { return mode_effect_id(effect_mode(-1)); }
    int effect_mode(int zone) override { return effect_of(zone).mode; }
    int effect_brightness(int zone) override { return effect_of(zone).brightness; }
    int effect_speed(int zone) override { return effect_of(zone).speed; }
    QVector<QColor> colors() override { return m_colors; }
    int product_type() override { return m_product_type; }
    int aux_value() override { return m_aux_value; }
    QObject *owner() override { return m_receiver.get(); }
    int frame_event_type() override;
    int zone_columns(int zone) override { return m_zones.value(zone).size(); }
    int zone_rows(int zone) override { return m_zones.value(zone).value(0).size(); }
    int led_count() override { return m_led_count; }
    zone_grid &zone_keys(int zone) override { return m_zones[zone]; }
    int zone_count() override { return m_zone_count; }

private:
    effect_settings effect_of(int zone) const { return m_effects.value(zone, m_effects.value(-1)); }

    interface_i &m_device;
    int m_product_type;
    std::unique_ptr<QObject> m_receiver; // of the frames
    zone_map m_zones;
    QMap<int, int> m_effect_ids; // by mode
    QMap<int, effect_settings> m_effects; // by zone
    QVector<QColor> m_colors;
    int m_led_count = 1;
    int m_zone_count = 3;
    int m_aux_value = 0;
};

// The colour that a cell of a frame asks for: what is transparent gives less light.
QColor get_light(const lighting_effect_t &cell);
