#pragma once

#include "products/keyboards/pro_keyboard_model.h"
#include "simulated/behaviour.h"
#include "simulated/devices/keyboard_firmware.h"
#include "simulated/simulated_device.h"

#include <map>

// In what the newer keyboards differ on the cable. A row outlives its twins.
struct pro_keyboard_row {
    struct table {
        quint8 selector;
        quint8 report;
        int size;
        bool has_sum = true;
    };

    const char *name;
    int type;
    quint8 region;
    std::vector<table> tables;
    int frame_size;
    int macro_layers = 1;
    decltype(simulated_collection::reports) more_reports = {};
    QVector<int> smart_keys = {}; // by the place of their second LEDs, 0 for one beside no key

    simulated_model plain_model() const;
    template <class Twin> simulated_model model() const
    {
        simulated_model made = plain_model();
        made.make = [this](const simulated_model &model) { return std::make_unique<Twin>(model, *this); };
        return made;
    }
};

// A Kaldor Pro, large or small. Report 4 {4, profile, selector, 0} selects the record that the next read
// gives, {4, profile, wire, layer} a macro. A record with a wrong length or sum is refused.
class pro_keyboard : public simulated_device, public behaving_twin, protected keyboard_firmware
{
public:
    pro_keyboard(const simulated_model &model, const pro_keyboard_row &row);
    ~pro_keyboard() override { unplug(); }

    QByteArray record(
        quint8 report, int profile = 0, int wire = 0, int layer = 1) const; // the last two of a macro
    behaviour behaviour_in(int profile) const override; // its light, as the keyboard numbers it
    QMap<int, QColor> lit_keys() const { return lit_of(lights()); } // those that are not dark, by id
    void tell(const QVector<int> &function_and_values);

    void press_key(int id, bool down) override;
    QStringList buttons() const override;
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;
    bool on_output(int interface, const QByteArray &report) override;
    QByteArray key_record(int record) const override;
    own_macro macro_at(int slot) const override;
    void carry_out_own(quint16 code, int slot, bool down) override;

    static QByteArray sealed(QByteArray record, int profile);
    void reset();
    void select_profile(int profile);
    bool shows_frames() const;
    QMap<int, QColor> lit_of(const QVector<QColor> &lights) const;
    bool take(const QByteArray &record);
    enum class light_value { effect = 1, speed, level }; // in the backlight record, behind the profile
    int light(light_value value, int profile) const;
    void change_light(light_value value, int number);
    int profile() const { return feature(5).at(2); }

    const pro_keyboard_model &m_model; // for where its keys and LEDs stand in the records
    const pro_keyboard_row &m_row;
    std::map<std::tuple<int, int, int>, QByteArray> m_records; // by report, profile, and layer with wire
    QByteArray m_request = QByteArray(4, 0);
    QByteArray m_colors; // of the last frame
    QByteArray m_pieces; // of the next one, without their heads
    bool m_is_done = true;
    bool m_has_fn = false;
    char m_color = 1; // that the user has chosen, on those that offer some
};
