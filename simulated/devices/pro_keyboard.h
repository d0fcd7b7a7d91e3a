#pragma once

#include "products/keyboards/pro_keyboard_model.h"
#include "simulated/devices/keyboard_firmware.h"
#include "simulated/simulated_device.h"

#include <map>

// A Kaldor Pro, large or small. Report 4 {4, profile, selector, 0} selects the record that the next read
// gives, {4, profile, wire, 1} a macro. A record with a wrong length or sum is refused.
class pro_keyboard : public simulated_device, protected keyboard_firmware
{
public:
    pro_keyboard(const simulated_model &model, quint8 region);
    ~pro_keyboard() override { unplug(); }

    QByteArray record(quint8 report, int profile = 0, int wire = 0) const; // the wire is that of a macro
    QMap<int, QColor> lit_keys() const; // those that are not dark, by id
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

    void reset();
    bool take(const QByteArray &record);
    void change_light(int at, int value);
    int profile() const { return feature(5).at(2); }

    const pro_keyboard_model &m_model; // for where its keys and LEDs stand in the records
    const quint8 m_region;
    std::map<std::tuple<int, int, int>, QByteArray> m_records; // by report, profile and wire
    QByteArray m_request = QByteArray(4, 0);
    QByteArray m_colors; // of the last frame
    QByteArray m_pieces; // of the next one, without their heads
    bool m_is_done = true;
    bool m_has_fn = false;
};
