#pragma once

#include "products/base/product_state.h"
#include "products/keyboards/keyboard_records.h"

// A keyboard that keeps its keys in tables, as its pages know it.
class keyboard_state final : public product_state, public common_keyboard_state, public keyboard_records
{
public:
    explicit keyboard_state(const keyboard_model &model);

    const keyboard_model &model() const { return m_model; }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override;
    bool has_macros() const override { return true; }
    void join_macros(int profile, QVector<macro_group_t> &list) override;
    void settle_profile(int profile) override;

private:
    void add_keys();
    void add_settings();
    void add_sounds();
    void add_bluetooth();
    void add_pressure_keys();
    void take_light(const QByteArray &data, keyboard_state &known);
    void take_colors(keyboard_state &known);
    void take_recording(const QByteArray &data, keyboard_state &known);

    const keyboard_model &m_model;
};
