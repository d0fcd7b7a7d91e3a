#include "contracts/ipc.h"
#include "persistence/macro_sync.h"
#include "products/base/key_access.h"
#include "products/keyboards/keyboard_light.h"
#include "products/keyboards/pro_keyboard_records.h"

namespace
{
// The suite's effects take the colours of the stripes from a list of their own.
class striped_light final : public product_light
{
public:
    striped_light(const light_traits &traits, const light_places &places, pro_keyboard_records &records)
        : product_light(traits,
            [&records, count = places.colors.size()] {
                return striped_layout(records.m_model.layout(records.m_region), count);
            },
            {places})
        , m_records(records)
    {
    }

    void set(int profile, const light_setting &setting) override
    {
        product_light::set(profile, setting);
        m_records.list_colors(profile, -1, setting.colors);
    }

private:
    pro_keyboard_records &m_records;
};

// A newer keyboard as its pages know it.
class pro_keyboard_state final : public product_state, common_keyboard_state, pro_keyboard_records
{
public:
    explicit pro_keyboard_state(const pro_keyboard_model &model)
        : product_state(model.type)
        , pro_keyboard_records(model)
    {
        add_common_fields(m_fields);
        add_fields(m_fields, *this);
        add_keys();
        if (!model.smart_keys.isEmpty())
            add_ability<smart_key_ability>();
        add_light();
        add_settings();
    }

    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        auto &same = static_cast<pro_keyboard_state &>(known);
        if (kaldor_macro_t macro; command == MSC_MACRO_LIVE_RECORD && read_all(data, macro))
            if (const key_entry *entry = m_model.macro_key(macro.key_index, macro.device_byte))
                for (pro_keyboard_state *state : {this, &same})
                    state->take_recording(macro.profile % profile_count, *entry, macro);

        QByteArray &before = same.lights()[known.profile()];
        if (QByteArray now; (command == MSC_GET_BACK_LIGHT || command == MSC_GET_BACK_EFFECT)
            && read_all(data, now) && now.size() == before.size())
            take_over_changes(now, before, lights()[known.profile()]);
        if (command == MSC_GET_BACK_COLOR && read_all(data, m_color_state))
            static_cast<pro_keyboard_state &>(known).m_color_state = m_color_state;
    }

    bool has_macros() const override { return m_model.macro_count > 0; }

    void join_macros(int profile, QVector<macro_group_t> &list) override
    {
        join_played_macros(profile, list);
        visit_macros(profile, [&list](const key_entry &, kaldor_macro_t &macro, char mode) {
            if (macro.member_name[0])
                sync_kb_macro_to_database(list, macro, mode);
        });
    }

    void settle_profile(int profile) override
    {
        for (size_t record = 0; record < m_tables.size(); ++record)
            if (QVector<QByteArray> &records = m_tables[record]; !records.isEmpty())
                records[profile] = m_model.tables[record].block.sealed(records[profile], profile);
        for (macro_data_t &macro : m_played_macros[profile])
            macro.profile = quint8(profile);
    }

private:
    QVector<QByteArray> &lights() { return m_tables[pro_keyboard_model::backlight]; }

    void add_keys()
    {
        add_ability<key_access>(*this, m_model.keys,
            key_access::sources{.layout = [this] { return m_model.layout(m_region); },
                .record = [this](
                              int record, int profile) -> QByteArray & { return m_tables[record][profile]; },
                .macro = [this](int profile, int slot) -> void * {
                    if (m_model.on_computer)
                        return &m_played_macros[profile][slot];
                    return &m_macros[profile][slot];
                },
                .macros = m_model.on_computer ? &macro_data_layout : &kb_macro_layout,
                .groups = this});
    }

    void add_light()
    {
        using namespace page_effect;
        light_places places = {.records = &lights(),
            .effect_at = m_model.effect_at,
            .speed_at = m_model.speed_at,
            .brightness_at = m_model.level_at,
            .selection_at = m_model.selection_at};
        for (int led = 0; led < m_model.leds.size(); ++led)
            if (const int key = m_model.leds[led])
                places.colors[key] = {m_model.color_at(led), m_model.channel_step()};
        if (m_model.is_striped)
            return add_ability<striped_light>(
                light_traits{.effects = {orva, color_wave, fully_lit, color_heartbeat, color_breathing, fade},
                    .brightness = {0, 69},
                    .is_keyboard = true},
                places, static_cast<pro_keyboard_records &>(*this));
        add_ability<grouped_key_light>(
            light_traits{.effects = {orva, color_wave, snake, fully_lit, color_heartbeat, color_breathing,
                             fade, ripple, custom},
                .brightness = {0, 69},
                .is_keyboard = true},
            [this] { return m_model.lit_layout(m_region); }, places, m_key_colors, m_key_gradients);
    }

    void add_settings()
    {
        using namespace component;
        add_sound_values(m_sound_feedback);
        add_panels({keyboard_sound_feedback_control, character_repeat_control, windows_settings_control,
            device_reset_control});
    }
};
} // namespace

std::unique_ptr<product_state> make_pro_keyboard_state(int type)
{
    const pro_keyboard_model *model = find_pro_keyboard_model(type);
    return model ? std::make_unique<pro_keyboard_state>(*model) : nullptr;
}
