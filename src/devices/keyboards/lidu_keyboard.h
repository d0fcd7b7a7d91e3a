#pragma once

#include "devices/keyboards/preset_keyboard.h"

// The Lidu keyboards shine white: the mechanical one in each of 96 keys, the other one as a whole. A frame is
//
//     18 A1 <15 bytes: a bit for each light that is on> <a byte for each: how brightly> ... <sum>
class lidu_keyboard_c final : public preset_keyboard_c
{
public:
    explicit lidu_keyboard_c(const keyboard_model &model);

protected:
    QByteArray frame() const override;
    void on_light_input(const function_report &report) override;
    void prepare_keys() override;
    void tell_light_news(int command) override;

private:
    bool has_single_light() const { return m_presets.lights == 1; }
    key_rows usual_rows() const;
    void dim_keys();
};
