#pragma once

#include "simulated/behaviour.h"
#include "simulated/devices/mouse_firmware.h"
#include "simulated/firmware/radio_wire.h"
#include "simulated/wireless_twin.h"

// A mouse that is reached through the radio library, whether by its cable or by its receiver.
struct radio_unit : wireless_unit {
    static std::shared_ptr<radio_unit> of(int mouse_type);

    QMap<QByteArray, QVector<int>> values; // by name and place: "DpiLevel 0", "XAxisDpiForLevel 0 2"
    QVector<int> frame;
    const simulated_device *cable = nullptr; // which knows the version of the firmware
    std::atomic<bool> is_on_dock = false;
};

// The Zinth Ror Avo, the Vask XP Air and their receivers. They hear the stand-in of the radio library
// (radio_wire.h), and refuse a function that they do not know and any number that is out of its range.
class radio_mouse : public wireless_twin, public behaving_twin, private mouse_firmware
{
public:
    explicit radio_mouse(const simulated_model &model);
    ~radio_mouse() override;

    QVector<int> held(const QByteArray &name_and_place) const;
    void hold(const QByteArray &name_and_place, const QVector<int> &value);
    behaviour behaviour_in(int profile) const override;
    QByteArrayList calls() const; // all in the log, as lines of text
    int refusals() const { return m_refusals; }
    void lose_link_at(const QByteArray &call); // when the next one comes that begins so
    void report(const QByteArray &function_report);

    void press_key(int id, bool down) override;
    QVector<QColor> lights() const override;
    QString note() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;

private:
    QByteArray answer_command(const QByteArray &command) const;
    std::optional<QVector<int>> obey(const radio_wire::line &call);
    std::optional<QVector<int>> act(const radio_wire::line &call);
    std::optional<QVector<int>> store(const radio_wire::line &call);
    void reset();
    void send_event(radio_wire::event kind, const QByteArray &bytes = {});

    int number(const char *name, const QVector<int> &place = {}) const;
    void set_number(const char *name, const QVector<int> &place, int value);
    int profile() const { return number("CurrentProfile"); }
    QVector<own_led> own_light(int profile) const;
    int leds() const { return m_is_vask ? 7 : 4; }
    int button_count() const { return m_is_vask ? 15 : 8; }

    function_word function_at(int entry) const override;
    own_macro macro_at(int entry) const override;
    void step_dpi(int direction) override;
    void step_profile(int direction) override;
    void set_profile(int profile) override;
    void ask_suite(quint16 code, int entry, bool down) override;

    const int m_mouse_type;
    const bool m_is_vask;
    radio_unit &m_unit;
    const int m_version_of_set = firmware_version(); // of a mouse without a cable twin
    QByteArray m_answer;
    QByteArray m_last_call; // before the link is lost
    bool m_is_status_asked = false;
    bool m_is_announced = false; // the library knows of it
    std::atomic<int> m_refusals = 0;
};
