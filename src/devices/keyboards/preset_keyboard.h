#pragma once

#include "devices/base/frame_writer.h"
#include "devices/keyboards/table_keyboard.h"
#include "lighting/key_effects/key_reactions.h"

// The first keyboards with a light. They run the simple effects themselves; those that answer typing or
// sound, and what the user has set key by key, are painted here and go out in feature report 24. A model
// derives from this class, and says what a frame looks like and how it reports keys.
class preset_keyboard_c : public table_keyboard_c
{
public:
    void activate_driver_status(bool active) override;

protected:
    using frame_sender = std::function<bool(device_link &, const QByteArray &)>;
    preset_keyboard_c(const keyboard_model &model, frame_sender send);

    void after_read_device_info() override;
    void on_hid_report(const QByteArray &report) override;
    QVector<QByteArray> farewell_reports() override;

    virtual QByteArray frame() const = 0;
    virtual void on_light_input(const function_report &report) = 0; // only while the suite paints
    virtual void prepare_keys() { } // before any effect starts
    virtual void prepare_effect(key_effect_settings &) { } // one for all keys

    bool is_custom() { return m_presets.custom_at && light_value(m_presets.custom_at); }
    bool is_by_suite();
    void hand_over(bool is_by_suite);
    void start_effects();
    void stop_effects() { m_reactions.stop(); }
    void show_keys(bool even_if_shown = false);

    const preset_layout &m_presets;
    key_lights m_lights;
    key_reactions m_reactions{m_lights};

private:
    void apply_light();
    custom_key_lighting custom_lighting() const;

    frame_writer m_frames;
    bool m_is_painting = false;
};
