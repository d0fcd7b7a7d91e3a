#pragma once

#include "products/base/key_access.h"
#include "products/mice/battery_records.h"
#include "products/mice/mouse_records.h"

// A mouse that keeps its settings in blocks, as its pages know it.
class mouse_state : public product_state, public mouse_records
{
public:
    explicit mouse_state(const mouse_model &model);

    const mouse_model &model() const { return m_model; }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override;
    bool has_macros() const override { return m_model.button.count; }
    void join_macros(int profile, QVector<macro_group_t> &list) override;
    void settle_profile(int profile) override;
    void complete_profile(int profile) override;

    QVector<mouse_common_data_ex_t> m_common_data_ex = QVector<mouse_common_data_ex_t>(profile_count);
    battery_records m_battery; // where the model has one

protected:
    // For a mouse with buttons of its own kind. The type may be that of its receiver.
    mouse_state(const mouse_model &model, int type, key_table keys, std::function<key_layout()> layout);

private:
    key_layout layout_with_plate() const;
    void add_keys(key_table keys, std::function<key_layout()> layout);
    void add_settings();
    void add_lift_off();

    const mouse_model &m_model;
};

constexpr std::pair<const char *, sound_switch> mouse_sounds[] = {{value::dpi_sound, dpi_sound},
    {value::profile_sound, profile_sound}, {value::sensitivity_sound, sensitivity_sound},
    {value::volume_sound, volume_sound}};

// The last panels of every mouse: its sounds, a mask of sound_switch; the desktop's settings; the reset.
void add_usual_mouse_panels(product_state &state, int sounds);
