#pragma once

#include "simulated/devices/pro_keyboard.h"

// A Kaldor2. The second LED of a smart key shows its place in the frames, or under an effect of the
// keyboard's own what report 20 (Max) or 19 (Mini) has told.
class kaldor2_keyboard final : public pro_keyboard
{
public:
    using pro_keyboard::pro_keyboard;
    ~kaldor2_keyboard() override { unplug(); }

    const QVector<int> &smart_keys() const { return m_row.smart_keys; }
    QColor smart_light(int key) const; // invalid when it has none, or the keyboard lets it follow the key
    QMap<int, QColor> lit_keys() const { return lit_of(pro_keyboard::lights()); } // by their first LEDs
    void record_macro(int key, int layer, const QByteArray &usages); // on a macro key of the Max

    void press_key(int id, bool down) override;
    QStringList buttons() const override;
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

private:
    bool on_set_feature(int interface, const QByteArray &report) override;
    void carry_out_own(quint16 code, int slot, bool down) override;

    bool is_max() const;

    QByteArray m_smart_lights;
};
