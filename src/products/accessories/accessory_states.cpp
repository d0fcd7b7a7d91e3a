#include "contracts/ipc.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "products/accessories/dock_records.h"
#include "products/accessories/microphone_records.h"
#include "products/accessories/pad_records.h"
#include "products/base/led_outline.h"
#include "products/base/product_light.h"

using namespace page_effect;

namespace
{
// Both zones run the same effect, each in its own colour; in the custom mode each may have its own.
class pad_light final : public product_light
{
public:
    pad_light(led_outline outline, pad_records &records)
        : product_light(
            {.effects = {orva, fully_lit, breathing, heartbeat, color_wave, custom}, .has_intensity = true},
            leds_on(outline, pad_profile::zones),
            {zone(records.m_memory.profiles, 1), zone(records.m_memory.profiles, 0)})
        , m_records(records)
    {
    }

    light_setting get(int profile) const override
    {
        light_setting setting = product_light::get(profile);
        setting.speed = std::min(pad_profile::speed_level(setting.speed), traits.speed.highest);
        const QMap<int, key_gradient_t> &gradients = m_records.m_gradients.at(profile);
        for (const kaldor_led_setting_t led : m_records.m_leds.at(profile))
            if (const int group = led.zone; gradients.contains(group)) {
                setting.groups[group].keys.append(led.key + 1);
                setting.groups[group].gradient = gradients[group];
            }
        return setting;
    }

    void set(int profile, const light_setting &setting) override
    {
        light_setting held = setting;
        held.speed =
            setting.speed == get(profile).speed ? product_light::get(profile).speed : 13 - setting.speed;
        product_light::set(profile, held);
        if (setting.effect != custom)
            return;
        m_records.m_gradients[profile].clear();
        for (const auto &[number, group] : setting.groups.toStdMap()) {
            m_records.m_gradients[profile][number] = group.gradient;
            for (kaldor_led_setting_t &led : m_records.m_leds[profile])
                if (group.keys.contains(led.key + 1)) {
                    led.zone = number;
                    led.effect = quint8(group.gradient.effect);
                    led.speed = quint8(group.gradient.speed);
                    led.brightness = quint8(group.gradient.brightness);
                }
        }
    }

private:
    static light_places zone(QVector<QByteArray> &profiles, int number)
    {
        using namespace pad_profile;
        const int at = number * zone_step;
        return {.records = &profiles,
            .effect_at = at + mode,
            .speed_at = at + speed,
            .brightness_at = at + brightness,
            .colors = {{number + 1, {.red_at = at + red, .alpha_at = at + alpha}}}};
    }

    pad_records &m_records;
};

class pad_state final : public product_state, private pad_records
{
public:
    explicit pad_state(int type)
        : product_state(type)
    {
        add_fields(m_fields, *this);
        add_ability<pad_light>(
            is_like(type, {product::orva_pad_wide}) ? led_outline::wide_pad : led_outline::pad,
            static_cast<pad_records &>(*this));
        add_panels({component::device_reset_control});
    }

    // The user has pressed the pad's own button.
    void take_news(quint32 command, const QByteArray &data, product_state &known) override
    {
        auto &before = static_cast<pad_state &>(known);
        const int profile = before.profile();
        QByteArray record;
        QVector<kaldor_led_setting_t> leds;
        bool is_on = true;
        QMap<int, key_gradient_t> gradients;
        if (command != MSC_GET_BACK_LIGHT || !read_all(data, record, leds, is_on, gradients))
            return;
        take_over_changes(record, before.m_memory.profiles[profile], m_memory.profiles[profile]);
        take_over_changes(leds, before.m_leds[profile], m_leds[profile]);
        // The button changes all groups alike, also one that the pad does not have yet.
        for (auto group = m_gradients[profile].begin(); group != m_gradients[profile].end(); ++group) {
            const int like = gradients.contains(group.key()) ? group.key() : gradients.keys().value(0);
            key_gradient_t on_pad = before.m_gradients[profile].value(like);
            take_over_changes(gradients.value(like), on_pad, *group);
        }
        before.m_gradients[profile] = gradients;
        m_is_switched_on = before.m_is_switched_on = is_on;
    }
};

class microphone_state final : public product_state, private microphone_records
{
public:
    explicit microphone_state(int type)
        : product_state(type)
    {
        add_fields(m_fields, *this);
        add_ability<product_light>(
            light_traits{.effects = {orva, off, fully_lit, blinking, breathing, heartbeat, color_wave}},
            leds_on(led_outline::microphone, 1),
            QVector<light_places>{{.records = &m_lights,
                .effect_at = effect_at,
                .speed_at = speed_at,
                .brightness_at = brightness_at,
                .colors = {{1, {red_at}}}}});
        add_panels({component::device_reset_control});
    }
};

// The dock's LEDs run the same effect, each in its own colour.
class dock_state final : public product_state, private dock_records
{
public:
    explicit dock_state(int type)
        : product_state(type)
    {
        using namespace dock_setting;
        add_fields(m_fields, *this);
        QVector<light_places> places;
        for (int led = 0, at = 0; led < leds; ++led, at += led_step)
            places.prepend({.records = &m_settings,
                .effect_at = at + effect,
                .speed_at = at + speed,
                .brightness_at = at + brightness,
                .colors = {{led + 1, {.red_at = at + red, .alpha_at = at + alpha}}}});
        add_ability<product_light>(
            light_traits{.effects = {orva, off, fully_lit, blinking, breathing, heartbeat, color_wave},
                .speed = {1, 25},
                .has_intensity = true},
            leds_on(led_outline::dock, leds), places);
        add_panels({component::device_reset_control});
    }
};
} // namespace

std::unique_ptr<product_state> make_accessory_state(int type)
{
    if (is_like(type, {product::vask_xp_air_dock}))
        return std::make_unique<dock_state>(type);
    if (is_like(type, {product::orva_pad}))
        return std::make_unique<pad_state>(type);
    return is_like(type, {product::wicka_microphone}) ? std::make_unique<microphone_state>(type) : nullptr;
}
