#pragma once

#include "foundation/bytes.h"
#include "simulated/behaviour.h"
#include "simulated/devices/mouse_firmware.h"
#include "simulated/wireless_twin.h"

// A wireless mouse that keeps each setting as the command that wrote it has left it.
struct command_unit : wireless_unit {
    QMap<QByteArray, QByteArray> memory; // empty until the first twin has filled it
    QByteArray streamed; // the colours of the last frame
    int version = 0; // of its firmware, as its cable last told it
};

// What the twins of such mice share: eight buttons in two layers, and two LEDs.
class command_twin : public wireless_twin, public behaving_twin, protected mouse_firmware
{
public:
    static constexpr int layer_size = 8;

    // The models of the cable and of the receiver, whose interfaces are left to the caller.
    template <class Twin>
    static std::vector<simulated_model> models_of(const char *name, const char *receivers_name, int type)
    {
        const auto make = [](const simulated_model &model) { return std::make_unique<Twin>(model); };
        return {{.name = name,
                    .type = type,
                    .release = 0,
                    .look = [type] { return look_of(type); },
                    .make = make},
            {.name = receivers_name,
                .type = receiver_of(type),
                .release = 0,
                .look = [type] { return look_of(type); },
                .make = make}};
    }

    explicit command_twin(const simulated_model &model);

    QByteArray held(const QByteArray &name) const; // each protocol says what its settings are called
    void hold(const QByteArray &name, const QByteArray &content);
    int refused() const { return m_refused; } // requests that were not well formed

    // What the firmware does for a button, as the pages number functions; keys that it types are a hotkey.
    virtual function_word button_function(int profile, int entry) const = 0;

    void press_key(int id, bool down) override;

protected:
    command_unit &mouse() const { return static_cast<command_unit &>(unit()); }
    int mouse_version() const;
    bool refuse(); // gives false

    static quint16 media_function(int usage); // on the HID consumer page
    static QColor color_at(const QByteArray &colors, int led);
    static int next_of(int current, int direction, int count, const std::function<bool(int)> &is_there);
    QVector<QColor> battery_lights() const;

private:
    static device_look look_of(int type);
    static int mouse_of(int type); // also of a receiver
    static int receiver_of(int type);

    const int m_first_version; // mouse and receiver are delivered with the same
    std::atomic<int> m_refused = 0;
};
