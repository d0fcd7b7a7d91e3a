#pragma once

#include "devices/keyboards/preset_keyboard.h"

// The Fenk: a coloured light in each of 120 keys. A frame is
//
//     18 E8 <a bit for each key that is lit> <a colour block> <sum>
//
// and report 19 tells in byte 6 when it was taken. The digit keys can show the volume for a second.
class fenk_keyboard_c final : public preset_keyboard_c, public device_face<master_volume_listener_i>
{
public:
    explicit fenk_keyboard_c(const keyboard_model &model);

    void on_recviving_flipshift(char key_state) override;
    void on_master_volume_changed(int volume, int previous) override;
    void on_microphone_volume_changed(int, int) override { }

protected:
    QByteArray frame() const override;
    void on_light_input(const function_report &report) override;
    void prepare_keys() override;
    void prepare_effect(key_effect_settings &effect) override;

private:
    int color_mode();
    QVector<QColor> wave_colors(bool for_rows) const;
    void end_volume_bar();

    QTimer m_volume_bar; // runs while it is shown
};
