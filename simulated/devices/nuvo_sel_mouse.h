#pragma once

#include "simulated/behaviour.h"
#include "simulated/devices/mouse_firmware.h"
#include "simulated/simulated_device.h"

#include <array>

// The Nuvo SEL: records of 64 bytes, each answered by one. They go to the profile in use, and what was not
// saved is gone when the cable is pulled. A record with a wrong length, sum or place is not answered.
class nuvo_sel_mouse final : public simulated_device, public behaving_twin, private mouse_firmware
{
public:
    enum record_kind { settings, first_layer, second_layer, debounce };

    explicit nuvo_sel_mouse(const simulated_model &model);
    ~nuvo_sel_mouse() override { unplug(); }

    QByteArray saved(int profile, record_kind kind) const;
    behaviour behaviour_in(int profile) const override; // after the next plugging, too
    int profile() const { return m_profile; }
    void interrupt_replies() { m_is_interrupting = true; } // a notification comes before each

    void press_key(int id, bool down) override;
    QStringList buttons() const override { return {"DPI +", "DPI -", "Next profile"}; }
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_output(int interface, const QByteArray &report) override;

private:
    using profile_records = std::array<QByteArray, 4>;

    void on_plugged(bool is_plugged) override;
    void reset();
    QByteArray read(const QByteArray &request);
    bool write(const QByteArray &record);
    bool take_profile(const QByteArray &record);
    bool take_macro_packet(const QByteArray &packet);
    QByteArray *record_named_by(const QByteArray &record);
    void tell(const QByteArray &news);
    void notify(quint8 kind, int value);

    function_word function_at(int entry) const override;
    own_macro macro_at(int entry) const override;
    void step_dpi(int direction) override;
    void step_profile(int direction) override;
    void set_profile(int profile) override;
    void ask_suite(quint16 code, int entry, bool down) override;

    std::array<profile_records, 3> m_records;
    std::array<profile_records, 3> m_saved;
    std::array<std::array<QByteArray, 6>, 8> m_macros;
    std::atomic<int> m_profile = 0;
    std::atomic<bool> m_is_interrupting = false;
    bool m_takes_colors = false;
    QColor m_color = Qt::black;
    quint8 m_pressed = 0;
};
