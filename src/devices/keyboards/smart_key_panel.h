#pragma once

#include "contracts/smart_keys.h"
#include "devices/base/device_face.h"
#include "products/keyboards/pro_keyboard_model.h"

// The smart keys of a keyboard. It binds those of the profile in use to the smart-key manager, anew after
// every apply, reset and switch of profile, and keeps the colours that their functions show.
class smart_key_panel final : device_face<keydeck_listener_i>
{
public:
    struct rules {
        std::function<QByteArray(int profile)> function_keys; // that record
        std::function<void()> on_change; // of a colour; it comes at every step of an animation
        std::function<void(int profile, const QColor &)> on_profile_color = {}; // the user has chosen another
        QVector<int> always_bound = {}; // functions that the keyboard shows even where no key has them
    };

    struct light {
        bool is_active = false; // otherwise the LED shows what its key shows
        QColor color = Qt::black;
    };

    smart_key_panel(monitor_device_c &device, const pro_keyboard_model &model, rules given);
    ~smart_key_panel() { unbind(); }

    keydeck_mgr_i *manager() const; // null without the module
    void bind();
    void unbind();
    void on_key(int function, int state, bool is_click); // a click opens the window or mutes the microphone

    QVector<light> lights() const; // by slot
    void light_up(QVector<QColor> &leds) const; // all LEDs of the model, as an effect has painted them

    // The record that names function and colour for each slot, brought up to date.
    QByteArray with_functions(QByteArray slot_record, int profile) const;
    QByteArray with_profile_color(QByteArray slot_record, int profile, const QColor &color) const;

private:
    void on_skf_value_changed(int, int) override { } // colour and activity say all that the keys show
    void on_skf_color_changed(int function, QColor color) override;
    void on_skf_color_setting_changed(int function, QColor color) override;

    QVector<int> functions(int profile) const; // by slot; 0 for none

    monitor_device_c &m_device;
    const pro_keyboard_model &m_model;
    const rules m_rules;
    QVector<int> m_bound; // functions, by slot
    QMap<int, QColor> m_colors; // by function
    QObject m_connections;
};

void put_color(QByteArray &record, int at, const QColor &color); // red, green, blue
