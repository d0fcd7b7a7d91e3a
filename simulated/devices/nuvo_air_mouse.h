#pragma once

#include "simulated/behaviour.h"
#include "simulated/devices/mouse_firmware.h"
#include "simulated/wireless_twin.h"

#include <map>

// The Nuvo Air, on its cable or behind its receiver: transfers in numbered packets, in feature report 3.
// A wrong sum or a packet out of order is refused, and so is a command for the mouse that reaches the
// receiver outside of an access.
class nuvo_air_mouse final : public wireless_twin, public behaving_twin, private mouse_firmware
{
public:
    enum block_code { information, profile, sensor, buttons_block, lighting, macro, debounce, lift_off };

    nuvo_air_mouse(const simulated_model &model, way way);
    ~nuvo_air_mouse() override { unplug(); }

    QByteArray block(int code, int profile = 0, int button = 0) const; // buttons count from 1
    behaviour behaviour_in(int profile) const override;
    int pairings() const { return m_pairings; }
    void spoil_packets(int count) { m_spoiled = count; } // of those that are read

    void press_key(int id, bool down) override;
    QStringList buttons() const override { return {"DPI +", "DPI -", "Next profile", "Rest", "Move"}; }
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;

private:
    struct memory;
    using payload = std::optional<QByteArray>; // nothing: refused

    payload answer(const QByteArray &request);
    payload begin_transfer(const QByteArray &header);
    payload move_packet(const QByteArray &packet);
    payload commit();
    QByteArray content() const; // of the transfer that is read
    void tell(const QByteArray &news);
    QVector<own_led> own_light(int profile) const;
    int current_profile() const { return block(profile)[0]; }

    function_word function_at(int entry) const override;
    own_macro macro_at(int entry) const override;
    void step_dpi(int direction) override;
    void step_profile(int direction) override;
    void set_profile(int number) override;
    void ask_suite(quint16 code, int entry, bool down) override;

    memory &m_memory;
    QByteArray m_reply;
    QByteArray m_header; // of the transfer under way
    QByteArray m_received;
    int m_packets = 0;
    bool m_has_access = false;
    bool m_is_for_mouse = true; // otherwise for the receiver itself
    std::atomic<int> m_pairings = 0;
    std::atomic<int> m_spoiled = 0;
};
