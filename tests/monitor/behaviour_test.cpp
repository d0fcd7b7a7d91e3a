#include "contracts/preset_effects.h"
#include "products/base/preset_light.h"
#include "products/mice/dpi_stages.h"
#include "simulated/behaviour.h"
#include "simulated/devices/mini_air_keyboard.h"
#include "simulated/system.h"
#include "tests/monitor/page_values.h"

namespace
{
constexpr struct {
    const char *name;
    int one, other; // that its page offers
} plain_values[] = {{value::sensitivity, 1, 0}, {value::sensitivity_y, 1, 0}, {value::angle_snapping, 1, 0},
    {value::debounce, 1, 0}, {value::lift_off, 1, 0}, {value::caps_lock, 57, 255}, {value::fn_key, 231, 241},
    {"reaction_time", 7, 4}, {"bluetooth", 1, 0}, {"pressure_Q", 1, 2}, {"pressure_W", 1, 2},
    {"pressure_E", 1, 2}, {"pressure_A", 1, 2}, {"pressure_S", 1, 2}, {"pressure_D", 1, 2},
    {"sleep_on", 1, 0}, {"sleep_after", 30, 120}, {"hibernate_on", 1, 0}, {"hibernate_after", 10, 15},
    {"proximity_on", 1, 0}, {"proximity_level", 1, 2}};

struct set_device : page_values {
    explicit set_device(const char *name)
        : page_values(name)
        , twin(make_simulated<simulated_device>(name))
    {
        twin->plug();
    }
    ~set_device()
    {
        twin->unplug();
        (void)soon([this] { return !gui.connected.contains(type); });
    }

    bool is_there()
    {
        return soon([this] {
            return gui.connected.contains(type) && gui.states.contains(type) && state->read(gui.states[type])
                && !state->is_away();
        });
    }

    bool apply()
    {
        if (!gui.apply(type, state->write_answer()))
            return false;
        for (const panel_row &panel : state->panels()) // a Brel is told its lift-off distance apart
            if (panel.calibration && panel.calibration->distances)
                gui.send(
                    type, CSC_LMZ_HRX_PROCESS, write_all(panel.calibration->distances[get(value::lift_off)]));
        return true;
    }

    // Some tell a part of it a moment later.
    void look_until_it_shows_what_it_does()
    {
        (void)soon([this] {
            if (is_shown_to_do() == does())
                return true;
            gui.send(type, CSC_GET_ALL_DATA, {});
            return state->read(gui.states[type]) && false;
        });
    }

    behaviour does() const
    {
        return dynamic_cast<const behaving_twin &>(*twin).behaviour_in(state->profile());
    }

    behaviour is_shown_to_do() const
    {
        const int profile = state->profile();
        behaviour all;
        if (const dpi_stages *stages = state->ability<dpi_stages>())
            add_dpi(all, *stages, profile);
        if (has(value::polling_rate))
            all["polling_rate"] = {125 << get(value::polling_rate)};
        for (const auto &[name, one, other] : plain_values)
            if (has(name))
                all[name] = {get(name)};
        if (const product_light *light = state->ability<product_light>()) {
            add_light(all, light->traits, light->get(profile));
            if (light->traits.is_keyboard && does().contains("colors"))
                all["colors"] = behaving_twin::palette(light->get(profile).colors.values().toVector());
        }
        if (const preset_light *light = state->ability<preset_light>())
            add_presets(all, *light, profile);
        return all;
    }

    void change_everything()
    {
        const int profile = state->profile();
        if (dpi_stages *stages = state->ability<dpi_stages>()) {
            stages->set_x(profile, 2, stages->stage(profile, 2).x == 2000 ? 1600 : 2000);
            stages->set_y(profile, 2, 2400);
            stages->set_on(profile, 4, false);
            stages->set_automatic(profile, 1, true);
            stages->set_current(profile, stages->current(profile) == 3 ? 1 : 3);
        }
        if (has(value::polling_rate))
            set(value::polling_rate, get(value::polling_rate) == 1 ? 2 : 1);
        for (const auto &[name, one, other] : plain_values)
            if (has(name))
                set(name, get(name) == one ? other : one);
        if (has(value::sensitivity_y))
            set(value::sensitivity_y, 3 - get(value::sensitivity));
        if (product_light *light = state->ability<product_light>())
            light->set(profile, changed(light->traits, light->get(profile)));
        if (preset_light *light = state->ability<preset_light>())
            change_presets(*light, profile);
    }

    const std::unique_ptr<simulated_device> twin;
    gui_client gui;

private:
    bool has(const char *name) const
    {
        const bool is_vask_xp_air = type == product::vask_xp_air || type == product::vask_xp_air_dongle;
        if (is_vask_xp_air && name == value::lift_off) // only a calibration changes it
            return false;
        const product_value *value = state->find_value(name);
        return value && value->set;
    }

    void add_dpi(behaviour &all, const dpi_stages &stages, int profile) const
    {
        const bool knows_automatic = does().contains("automatic_dpi"); // otherwise only the suite does
        all["dpi_stage"] = {stages.current(profile)};
        for (int number = 0; number < dpi_stage_count; ++number) {
            const dpi_stage stage = stages.stage(profile, number);
            all["dpi"] += stage.is_on ? stage.x : 0;
            if (knows_automatic)
                all["automatic_dpi"] += stage.is_automatic;
            if (stages.layout().y_at != dpi_layout::nowhere)
                all["dpi_y"] += stage.is_on ? stage.y : 0;
        }
    }

    static void add_light(behaviour &all, const light_traits &traits, const light_setting &light)
    {
        if (traits.is_keyboard) {
            all["effect"] = {light.effect};
            all["speed"] = {light.speed};
            all["brightness"] = {light.brightness, traits.brightness.highest};
            return;
        }
        if (!traits.is_plain) {
            all["effect"] = {own_effect::of_mode(light.effect)};
            all["speed"] = {qRound(100.0 * light.speed / traits.speed.highest)};
        }
        const double brightness = traits.is_plain ? 1 : double(light.brightness) / traits.brightness.highest;
        for (const QColor &color : light.colors) {
            const own_effect shown = {.brightness = brightness * color.alphaF()};
            all["colors"] += int(own_led{shown, color}.dimmed().rgb() & RGB_MASK);
        }
    }

    static void add_presets(behaviour &all, const preset_light &light, int profile)
    {
        all["effect"] = {light.effect.get(profile)};
        all["speed"] = {light.speed.get(profile)};
        all["brightness"] = {light.brightness.get(profile)};
        if (light.flow.get)
            all["flow"] = {light.flow.get(profile)};
        if (light.is_custom.get)
            all["custom"] = {light.is_custom.get(profile)};
        if (light.colors)
            all["colors"] = behaving_twin::palette(light.colors(profile).values().toVector());
    }

    static void change_presets(preset_light &light, int profile)
    {
        light.effect.set(profile, preset_effect::breathing);
        light.speed.set(profile, 1);
        light.brightness.set(profile, 2);
        if (light.flow.set)
            light.flow.set(profile, 3);
        if (light.is_custom.set)
            light.is_custom.set(profile, 1);
        if (!light.colors)
            return;
        QMap<int, QColor> colors = light.colors(profile);
        for (QColor &color : colors)
            color = QColor(10, 60, 240);
        light.set_colors(profile, colors);
    }

    static light_setting changed(const light_traits &traits, light_setting light)
    {
        using namespace page_effect;
        if (traits.is_keyboard)
            light.effect = light.effect == fully_lit ? color_heartbeat : fully_lit;
        else if (!traits.is_plain)
            light.effect = light.effect == breathing ? heartbeat : breathing;
        light.speed = light.speed == 1 ? 2 : 1;
        const int highest = traits.brightness.highest, dimmed = highest * 2 / 5;
        light.brightness = light.brightness == dimmed ? highest : dimmed;
        if (traits.is_keyboard) {
            for (QColor &color : light.colors)
                color = QColor(10, 60, 240);
            return light;
        }
        const int green = light.colors.first().green() == 60 ? 90 : 60;
        for (int part = 0; QColor & color : light.colors) {
            color = QColor(part, green, 240 - part); // parts that no dimming rounds
            part = (part + 15) % 240;
        }
        return light;
    }
};

const QByteArray waits_for_its_layout = "kaldor_tkl_without_layout";

QByteArray text_of(const behaviour &all)
{
    QByteArray text;
    for (const auto &[name, numbers] : all.toStdMap()) {
        text += name;
        for (const int number : numbers)
            text += ' ' + QByteArray::number(number, name == "colors" ? 16 : 10);
        text += ", ";
    }
    return text;
}
} // namespace

// Each device is asked what it does: that is what its page shows, also after the page has changed everything.
class behaviour_test : public QObject
{
    Q_OBJECT

    std::unique_ptr<running_monitor> m_monitor;

    // Nobody can ask it for its settings: behind its receiver it must still have those that its cable
    // brought.
    const std::shared_ptr<wireless_unit> m_mini_air =
        wireless_twin::unit_named<mini_air_unit>("kaldor2_mini_air");

private slots:
    void initTestCase()
    {
        global_func_c::init();
        simulated_system::instance();
        m_monitor = std::make_unique<running_monitor>(25);
    }
    void cleanupTestCase() { QVERIFY(m_monitor->end()); }

    void each_does_what_its_page_says_data()
    {
        QTest::addColumn<QByteArray>("name");
        for (const simulated_model &model : simulated_models())
            if (const auto device = model.make ? model.make(model) : nullptr)
                if (const auto *twin = dynamic_cast<const behaving_twin *>(device.get());
                    twin && !twin->behaviour_in(0).isEmpty() && model.name != waits_for_its_layout)
                    QTest::newRow(model.name) << QByteArray(model.name);
    }

    void each_does_what_its_page_says()
    {
        QFETCH(QByteArray, name);
        set_device device(name);
        QVERIFY(device.is_there());
        device.look_until_it_shows_what_it_does();
        const behaviour before = device.does();
        QCOMPARE(text_of(device.is_shown_to_do()), text_of(before));

        device.change_everything();
        QVERIFY(device.apply());
        QTRY_COMPARE(text_of(device.does()), text_of(device.is_shown_to_do()));
        const behaviour now = device.does();
        for (const QByteArray &what : now.keys())
            QVERIFY2(now[what] != before[what], what);

        if (preset_light *light = device.state->ability<preset_light>())
            for (const int effect : light->effects) {
                light->effect.set(device.state->profile(), effect);
                QVERIFY(device.apply());
                QTRY_COMPARE(device.does()["effect"].value(0), effect);
            }
        if (const product_light *light = device.state->ability<product_light>();
            light && light->traits.is_keyboard) {
            const int brightest = light->traits.brightness.highest;
            device.light(page_effect::fully_lit, Qt::blue, brightest);
            QVERIFY(device.apply());
            QTRY_COMPARE(device.does()["brightness"].value(0), brightest);
        }
    }
};

QTEST_MAIN(behaviour_test)
#include "behaviour_test.moc"
