// A Pelto, as its pages know it.

#include "contracts/preset_effects.h"
#include "products/base/key_access.h"
#include "products/base/preset_light.h"
#include "products/keyboards/pelto_records.h"

namespace
{
using namespace pelto_light;

key_table key_table_of(const pelto_model &model)
{
    key_table table = {.coding = key_table::matrix_bytes};
    table.functions = functions_where([&](const function_row &row) {
        const bool is_a_click = model.is_fx && row.keyboard_byte >= 129 && row.keyboard_byte <= 131;
        return row.code == function_code::hotkey
            || (model.functions.contains(row.keyboard_byte) && !is_a_click);
    });
    for (auto key = model.position_of_key.begin(); key != model.position_of_key.end(); ++key)
        if (!model.fixed.contains(*key))
            table.keys.push_back({.id = key.key(),
                .primary = key_entry{.at = 3 * *key,
                    .slot = *key,
                    .factory = table.read(model.first_matrix, {.at = 3 * *key}),
                    .takes_macro = true}});
    return table;
}

// A value that the record counts in larger numbers.
product_value in_steps(const product_value &held, int step, int first = 0)
{
    return {.get = [=](int profile) { return (held.get(profile) - first + step / 2) / step; },
        .set = [=](int profile, int value) { held.set(profile, first + value * step); }};
}

class pelto_state final : public product_state, public pelto_records
{
public:
    explicit pelto_state(const pelto_model &model)
        : product_state(model.type)
        , pelto_records(model)
        , m_model(model)
    {
        add_fields(m_fields, *this);
        add_ability<key_access>(*this, key_table_of(model),
            key_access::sources{.layout = [this] { return m_model.layout(m_region); },
                .record = [this](int, int profile) -> QByteArray & { return m_matrices[profile]; },
                .macro = [this](int profile, int position) { return &m_macros[profile][position]; }});
        add_light();
        add_settings();
    }

    bool has_macros() const override { return true; }
    void settle_profile(int) override { number_macros(); }

    void join_macros(int profile, QVector<macro_group_t> &list) override { join_macro_list(profile, list); }

private:
    void add_settings()
    {
        using namespace component;
        constexpr int text_reaction_time = 4000, text_about_it = 4001;
        add_value(value::typing_sound, value_in(m_sound_enables, {.at = sound_theme_at}));
        add_panels({keyboard_sound_feedback_control});
        if (m_model.is_fx) {
            add_value("reaction_time", value_in(m_reaction_times, {.at = 2, .factory = 4}));
            m_panels.push_back({.box = {text_reaction_time, text_about_it, "Debounce-Time_Icon.png",
                                    {{.kind = plain_row::slider,
                                        .name = "reaction_time",
                                        .lowest = 1,
                                        .highest = 20,
                                        .unit = "ms"}}}});
        }
        add_panels({character_repeat_control, windows_settings_control, device_reset_control});
    }

    void add_light()
    {
        using namespace preset_effect;
        const QVector<int> effects = m_model.is_fx
            ? QVector<int>{off, fully_lit, breathing, wave, fade, ripple}
            : QVector<int>{fully_lit, breathing};
        const product_value number = value_in(m_lights, {.at = m_model.is_fx ? fx_effect_at : effect_at});
        auto light = std::make_unique<preset_light>();
        light->layout = [this] { return m_model.layout(m_region); };
        light->effects = effects;
        light->effect = {.get = [=](int profile) { return effects.value(number.get(profile), fully_lit); },
            .set = [=](int profile, int effect) { number.set(profile, effects.indexOf(effect)); }};
        light->brightness = in_steps(value_in(m_lights, {.at = level_at}), m_model.is_fx ? 10 : 2);
        light->speed = m_model.is_fx ? in_steps(value_in(m_lights, {.at = fx_speed_at}), 3, -1)
                                     : value_in(m_lights, {.at = speed_at});
        if (m_model.is_fx) {
            light->has_rainbow_wave = true;
            light->colors = [this](int profile) { return colors(profile); };
            light->set_colors = [this](int profile, const auto &changed) { set_colors(profile, changed); };
        }
        adopt_ability(std::move(light));
    }

    QMap<int, QColor> colors(int profile) const
    {
        QMap<int, QColor> colors;
        for (auto key = m_model.position_of_key.begin(); key != m_model.position_of_key.end(); ++key) {
            const QByteArray parts = m_pictures[profile].mid(picture_at + 3 * *key, 3);
            colors[key.key()] = m_lights[profile][fx_color_at] != char(own_picture)
                ? QColor(0, 161, 255)
                : QColor(quint8(parts[0]), quint8(parts[1]), quint8(parts[2]));
        }
        return colors;
    }

    void set_colors(int profile, const QMap<int, QColor> &changed)
    {
        QMap<int, QColor> all = colors(profile);
        all.insert(changed);
        m_lights[profile][fx_color_at] = own_picture;
        for (auto key = all.begin(); key != all.end(); ++key)
            if (const int position = m_model.position_of_key.value(key.key(), -1); position >= 0)
                m_pictures[profile].replace(picture_at + 3 * position, 3,
                    QByteArray(1, char(key->red())) + char(key->green()) + char(key->blue()));
    }

    const pelto_model &m_model;
};
} // namespace

std::unique_ptr<product_state> make_pelto_state(int type)
{
    const pelto_model *model = find_pelto_model(type);
    return model ? std::make_unique<pelto_state>(*model) : nullptr;
}
