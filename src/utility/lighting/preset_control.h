#pragma once

#include "contracts/preset_effects.h"
#include "kit/place.h"
#include "utility/function_controls/control.h"
#include "utility/function_controls/control_table.h"

// A function control whose panel has no box around it, and holds the values itself.
template <class Interface, class Panel, const control_row &row>
class preset_control : public control_with<Interface>
{
public:
    preset_control()
        : control_with<Interface>(row)
    {
    }
    ~preset_control() override { delete m_panel; }

    void create_panel(QWidget *host) override
    {
        if (!host)
            return;
        if (!m_panel)
            m_panel = make_panel();
        fill_place(host, m_panel);
    }
    void destroy_panel() override { delete m_panel; }

protected:
    virtual Panel *make_panel() = 0;
    void build(control_panel &) override { }

    template <class Change> void on_panel(const Change &change)
    {
        if (m_panel)
            change(*m_panel);
    }

private:
    QPointer<Panel> m_panel;
};

struct preset_look {
    preset_effect::id effect;
    const char *button; // object name
    int text;
    const char *tile; // how the pictures' names begin
    const char *icon;
};

// In the order of the buttons.
inline constexpr preset_look preset_looks[] = {
    {preset_effect::fully_lit, "btn_fully_lit", 63, "Fully-lit", "None-effect"},
    {preset_effect::blinking, "btn_blinking", 239, "Blinking-effect", "Blinking-effect"},
    {preset_effect::breathing, "btn_breathing", 64, "Breathing-effect", "Breathing-effect"},
    {preset_effect::heartbeat, "btn_hreartbeat", 65, "Heartbeat-effect", "Heartbeat-effect"},
    {preset_effect::equalizer, "btn_equalizer", 326, "Equalizer-effect", "Equalizer-effect"},
    {preset_effect::ripple, "btn_ripplefx", 420, "Ripple-effect", "Ripple-effect"},
    {preset_effect::wave, "btn_wave", 422, "Wave-effect", "Wave-effect"},
    {preset_effect::heat_map, "btn_heatmap", 424, "Heatmap", "Heatmap"},
    {preset_effect::game, "btn_gamepreset", 423, "Game-Preset", "Game-effect"},
    {preset_effect::fade, "btn_fadefx", 421, "Fade-effect", "Fade-effect"},
    {preset_effect::impulse, "btn_impulse", 425, "Impulse-effect", "Impulse-effect"},
    {preset_effect::off, "btn_no_effect", 426, "None-effect", "Off"},
};

interface_i *make_preset_buttons_control();
interface_i *make_preset_settings_control();
