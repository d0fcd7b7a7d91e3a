#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/ui_text.h"
#include "products/all/product_states.h"
#include "products/base/preset_light.h"
#include "products/base/product_light.h"
#include "products/headsets/qir_records.h"
#include "products/mice/command_mouse_model.h"
#include "products/mice/dpi_stages.h"
#include "products/mice/radio_records.h"

#include <QtTest>

using namespace product;

namespace
{
// Firmware and drivers know these numbers, too. A product that is missing here leaves them to the suite.
const struct {
    QVector<int> types;
    int lowest, highest, step;
} dpi_ranges[] = {
    {{melo_100, rt100}, 200, 8500, 100},
    {{melo_120, rt200, vask_nuvo_ultra, vask_pro}, 50, 16000, 50},
    {{vask_nuvo_ultra_icafe, melo_200, melo_200_dongle}, 100, 16000, 100},
    {{vask_nuvo_se, vask_nuvo_sel}, 200, 5000, 100},
    {{vask_xp, vask_pro_air, vask_pro_dongle, zinth_pro_air, zinth_pro_air_dongle, vask_xp_air,
         vask_xp_air_dongle},
        50, 19000, 50},
};

// What the reset of its control brings back.
const struct {
    QVector<int> types;
    QMap<QByteArray, int> values;
} first_values[] = {
    {{zinth_pro_air, zinth_pro_air_dongle, vask_xp_air, vask_xp_air_dongle},
        {{value::polling_rate, 3}, {value::angle_snapping, 0}, {value::sleep_effect, 0},
            {value::sleep_time, 15}, {"energy_saving", 1}, {"popup_on", 0}, {"icon_on", 0}}},
    {{vask_pro_air, vask_pro_dongle, nuvo_air, nuvo_air_dongle}, {{value::sleep_effect, 255}}},
    {{melo_200, melo_200_dongle}, {{value::debounce, 1}}},
    {{pelto_fx}, {{"reaction_time", 4}}},
    {{kaldor2_mini_air, kaldor2_mini_air_dongle},
        {{"proximity_level", 3}, {"proximity_on", 1}, {"sleep_on", 1}, {"sleep_after", 15},
            {"hibernate_on", 1}, {"hibernate_after", 5}, {"warning_level", 20}, {"popup_on", 0},
            {"icon_on", 0}}},
    {{qir_max_air_dock, qir_pro_air_dongle},
        {{"popup_on", 1}, {"icon_on", 1}, {"standby_on", 1}, {"sidetone", 90}, {"dial_on", 1},
            {"dial_target", 0}, {"tone_volume", 5}}},
    {{tobu_orva, ixu_usb}, {{"mic_volume", 60}}},
    {{ixu_air_headset, ixu_air_dongle}, {{"shutdown_time", 1800}}},
};

const struct {
    QVector<int> types;
    int effect, speed, brightness;
} first_lights[] = {
    {{zinth_pro_air, vask_xp_air, qir_max_air_dock, qir_pro_air_dongle}, page_effect::color_wave, 6, 255},
    {{ixu_air_dongle}, page_effect::fully_lit, 6, 255},
    {{vask_xp_air_dock}, page_effect::orva, 18, 250},
};

// The bytes of new settings that are not 0, behind the head of the record.
const struct {
    QVector<int> types;
    QMap<int, int> bytes;
} new_settings[] = {
    {{melo_100, melo_120}, {{36, 255}, {37, 255}, {41, 255}, {42, 255}, {46, 255}, {47, 255}}},
    {{vask_xp}, {{36, 255}, {37, 255}, {42, 255}, {43, 255}, {48, 255}, {49, 255}}},
    {{halm_orva_black, halm_orva_gray, halm_orva_white}, {{14, 51}}},
    {{melo_200}, {{17, 255}, {18, 255}, {22, 255}, {23, 255}}},
    {{vask_pro_air}, {{19, 255}, {20, 255}, {24, 255}, {25, 255}}},
    {{nuvo_air}, {{19, 255}, {20, 255}}},
};

class numbered_texts final : public text_provider_i
{
public:
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    QString get_text(int id, int) override { return QString::number(id); }
    QString get_text_by_key(const QString &key) override { return key; }
};
} // namespace

class page_values_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void mice_offer_the_dpi_of_their_sensors()
    {
        for (const auto &[types, lowest, highest, step] : dpi_ranges)
            for (const int type : types) {
                const auto state = make_product_state(type);
                const dpi_layout &dpi = state->ability<dpi_stages>()->layout();
                const QVector offered{type, dpi.least(), dpi.highest, dpi.spacing()};
                QCOMPARE(offered, (QVector{type, lowest, highest, step}));
            }
    }

    void a_reset_brings_back_what_the_product_came_with()
    {
        for (const auto &[types, values] : first_values)
            for (const int type : types) {
                const auto state = make_product_state(type);
                for (const auto &[name, first] : values.toStdMap())
                    if (const product_value *value = state->find_value(name);
                        !value || value->factory != first)
                        QFAIL(qPrintable(QString("%1 of %2: %3 instead of %4")
                                             .arg(QString(name), global_func_c::get_alias_name(type))
                                             .arg(value ? value->factory : -1)
                                             .arg(first)));
            }
    }

    void heat_maps_begin_with_the_rate_of_their_keyboard()
    {
        for (const auto &[type, rate] : std::map<int, int>{{fenk_mk_fx, 60}, {lidu_membrane, 20},
                 {lidu_mechanical, 20}, {marqen, 20}, {tavo_plus_force, 20}})
            QCOMPARE(make_product_state(type)->ability<preset_light>()->heat_rate.get(0), rate);
        const auto fenk = make_product_state(fenk_mk_fx);
        QCOMPARE(fenk->ability<preset_light>()->heats_all_keys.get(0), 1);
        QCOMPARE(fenk->ability<preset_light>()->sound_colors.get(0), 3);
    }

    void lights_begin_as_delivered()
    {
        for (const auto &[types, effect, speed, brightness] : first_lights)
            for (const int type : types) {
                const auto state = make_product_state(type);
                const light_setting light = state->ability<product_light>()->get(0);
                QCOMPARE((QVector{type, light.effect, light.speed, light.brightness}),
                    (QVector{type, effect, speed, brightness}));
            }
    }

    void new_settings_have_the_bytes_that_the_mouse_expects()
    {
        for (const auto &[types, bytes] : new_settings)
            for (const int type : types) {
                const QByteArray settings =
                    make_product_state(type)->fields().write_parts(0)["settings"].mid(4);
                QMap<int, int> found;
                for (int at = 2; at < settings.size(); ++at)
                    if (settings[at])
                        found[at] = quint8(settings[at]);
                QCOMPARE(found, bytes);
            }
    }

    void a_new_radio_mouse_saves_power_in_silence()
    {
        for (const int type : {zinth_pro_air, vask_xp_air})
            QCOMPARE(
                radio_records(*find_radio_model(type)).m_wireless.toHex(), "0103000000000101010100000100");
    }

    void the_nuvo_air_announces_its_stages_in_colors_of_its_own()
    {
        QCOMPARE(find_command_mouse_model(nuvo_air)->mouse.light.stage_colors,
            (std::array<QRgb, 5>{0xFF0000, 0x00FF00, 0x006464, 0x0000FF, 0xE320CA}));
    }

    void the_effects_of_a_resting_mouse_have_the_names_of_the_lighting_page()
    {
        numbered_texts texts;
        set_text_source([&texts] { return &texts; });
        const auto state = make_product_state(vask_pro_air);
        QMap<int, QString> names;
        for (const panel_row &panel : state->panels())
            if (panel.sleep_effects)
                for (const sleep_effect_entry_t &entry : panel.sleep_effects())
                    names[entry.id] = entry.text;
        set_text_source(nullptr);
        using namespace page_effect;
        QCOMPARE(names.value(fully_lit), "63");
        QCOMPARE(names.value(blinking), "239");
        QCOMPARE(names.value(breathing), "64");
        QCOMPARE(names.value(heartbeat), "65");
    }

    void presets_of_the_pressure_keys_show_the_names_of_their_games()
    {
        const auto state = make_product_state(tavo_plus_force);
        QStringList names;
        for (const panel_row &panel : state->panels())
            for (const plain_row &row : panel.box.rows)
                if (row.name == "pressure_preset")
                    for (const plain_row::option &option : row.options)
                        names += option.text ? "translated" : option.suffix;
        QCOMPARE(names.join(", "),
            "translated, translated, Battlefield, BrainBread 2, CS:GO, DARK SOULS II, DARK SOULS III, "
            "GTA V Driving, Overwatch, Resident Evil 5, Resident Evil 6, Rocket League, Team Fortress 2, "
            "Watch Dog");
    }

    void every_option_can_be_chosen()
    {
        for (int index = 0; index < global_func_c::get_product_count(); ++index) {
            const auto state = make_product_state(global_func_c::get_product_type_at(index));
            if (!state)
                continue;
            for (const panel_row &panel : state->panels())
                for (const plain_row &row : panel.box.rows)
                    for (const plain_row::option &option : row.options) {
                        const product_value &value = *state->find_value(row.name);
                        value.set(0, option.value);
                        QCOMPARE(value.get(0), option.value);
                        QCOMPARE(std::ranges::count(row.options, option.value, &plain_row::option::value), 1);
                    }
        }
    }

    void a_qir_offers_what_its_driver_takes()
    {
        QMap<int, QPair<int, int>> ranges; // by the driver's parameter
        for (const qir::knob &knob : qir::knobs())
            ranges[int(knob.parameter)] = {knob.lowest, knob.highest};
        QCOMPARE(ranges,
            (QMap<int, QPair<int, int>>{{4, {0, 40}}, {7, {0, 40}}, {151, {10, 90}}, {1122, {-140, -30}},
                {2772, {-100, 100}}, {2785, {0, 100}}}));
    }

    void a_new_headset_sounds_as_delivered()
    {
        const QByteArray settings = make_product_state(tobu_orva)->fields().write_parts(0)["settings"].mid(4);
        const std::map<int, int> numbers = {{43, 96000}, {47, 24}, {51, 44100}, {65, 0}, {73, 10}, {77, 0},
            {81, 2}, {85, 1}, {89, 0}, {93, -1}, {97, -1}, {101, -1}, {105, -1}, {109, 0}, {113, 0}, {137, 6},
            {142, 0}, {146, 0}, {152, 2}};
        for (const auto &[at, number] : numbers)
            QCOMPARE(qFromLittleEndian<qint32>(settings.constData() + at), number);
    }
};

QTEST_MAIN(page_values_test)
#include "page_values_test.moc"
