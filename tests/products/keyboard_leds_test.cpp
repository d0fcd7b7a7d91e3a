#include "foundation/product_types.h"
#include "keys/led_wiring.h"
#include "products/base/preset_light.h"
#include "products/keyboards/keyboard_state.h"
#include "products/keyboards/mini_air_model.h"
#include "products/keyboards/pro_keyboard_records.h"

#include <QtTest>

// The simulated keyboards take these places from the suite, so no other test would miss a wrong one.
class keyboard_leds_test : public QObject
{
    Q_OBJECT
private slots:
    void every_led_has_bytes_of_its_own_in_a_frame()
    {
        using lights = QMap<int, QColor>; // by key
        const auto of_kaldor = [](keyboard_size size) {
            return [size](const lights &keys) { return kaldor_leds::make_frame(keys, size); };
        };
        const auto of_pro = [](int type) {
            return [&model = *find_pro_keyboard_model(type)](
                       const lights &keys) { return model.frame_of(model.led_colors(keys)); };
        };
        const struct {
            std::function<QByteArray(const lights &)> frame;
            int leds, first, last; // byte
            QMap<int, int> red = {}; // of some keys
        } keyboards[] = {
            {of_kaldor(keyboard_size::full), 113, 4, 425, {{1, 4}, {2, 15}, {123, 372}}},
            {of_kaldor(keyboard_size::tenkeyless), 93, 4, 291},
            {of_pro(product::kaldor_pro), 113, 4, 381},
            {of_pro(product::kaldor_tkl_pro), 93, 4, 307},
            {of_pro(product::teskor), 113, 4, 377},
            {of_pro(product::kaldor2_mk), 117, 4, 393, {{1, 10}}},
            {of_pro(product::kaldor2_max), 133, 4, 557, {{1, 10}, {22, 13}, {163, 473}}},
            {of_pro(product::kaldor2_mini), 77, 4, 246},
        };
        for (const auto &keyboard : keyboards) {
            const QByteArray dark = keyboard.frame({});
            QMap<int, int> red;
            QSet<int> taken;
            for (int key = 1; key <= 163; ++key) {
                const QByteArray lit = keyboard.frame({{key, Qt::white}});
                for (int at = lit.size() - 1; at >= 0; --at)
                    if (lit[at] != dark[at]) {
                        red[key] = at;
                        taken.insert(at);
                    }
            }
            QCOMPARE(red.size(), keyboard.leds);
            QCOMPARE(taken.size(), 3 * keyboard.leds);
            QCOMPARE(*std::ranges::min_element(taken), keyboard.first);
            QCOMPARE(*std::ranges::max_element(taken), keyboard.last);
            for (auto known = keyboard.red.begin(); known != keyboard.red.end(); ++known)
                QCOMPARE(red[known.key()], *known);
        }
    }

    void the_record_of_the_light_ends_with_the_last_led()
    {
        const QMap<int, int> last_bytes = {{product::kaldor_pro, 366}, {product::kaldor_tkl_pro, 296},
            {product::teskor, 362}, {product::solen, 23}};
        for (const auto &[type, last] : last_bytes.toStdMap()) {
            const pro_keyboard_model &model = *find_pro_keyboard_model(type);
            QCOMPARE(model.color_at(model.leds.size() - 1) + 2 * model.channel_step(), last);
        }
    }

    void a_kaldor_pro_maps_the_keys_of_all_countries()
    {
        constexpr int keys = 113; // FN cannot be mapped
        QSet<int> places;
        for (const key_row &key : find_pro_keyboard_model(product::kaldor_pro)->keys.keys)
            if (key.usage_at)
                places.insert(key.usage_at);
        QCOMPARE(places.size(), keys - 1);
    }

    void each_profile_of_a_newer_keyboard_begins_with_another_theme()
    {
        color_theme_list themes;
        for (int number = 0; number < 8; ++number)
            themes.append({QColor(number, 0, 0)});
        const QMap<int, QVector<int>> first_themes = {
            {product::kaldor_pro, {0, 3, 7, 1, 2}}, {product::solen, {0, 1, 2, 3, 4}}};
        for (const auto &[type, numbers] : first_themes.toStdMap()) {
            pro_keyboard_records records(*find_pro_keyboard_model(type));
            records.paint_themes(themes);
            for (int profile = 0; profile < profile_count; ++profile)
                QCOMPARE(records.listed_colors(profile).first(), QColor(numbers[profile], 0, 0));
        }
    }

    void every_key_of_a_solen_belongs_to_a_stripe()
    {
        const pro_keyboard_model &solen = *find_pro_keyboard_model(product::solen);
        int keys = 0;
        for (int wire = 0; wire < 144; ++wire)
            keys += solen.stripe_of(solen.key_on(wire)) >= 0;
        QCOMPARE(keys, 113);
    }

    void whatever_users_select_has_a_light_of_its_own()
    {
        const QMap<int, int> lights = {{product::fenk_mk_fx, 104 + 5}, {product::lidu_mechanical, 87},
            {product::marqen, 5}, {product::tavo_plus_force, 1}};
        for (const auto &[type, count] : lights.toStdMap()) {
            keyboard_state state(*find_keyboard_model(type));
            const preset_light &light = *state.ability<preset_light>();
            QSet<const key_chain *> chains;
            int selectable = 0;
            for (const layout_key &key : light.layout().keys)
                if (!key.is_fixed) {
                    ++selectable;
                    if (light.chain)
                        chains.insert(light.chain(0, key.id));
                }
            QCOMPARE(selectable, count);
            QCOMPARE(chains.size(), light.chain ? count : 0);
            QVERIFY(!chains.contains(nullptr));
        }
    }

    void the_mini_air_has_each_key_where_its_firmware_looks_for_it()
    {
        const QMap<int, int> by_wire = {
            {0, 88}, {1, 89}, {2, 90}, {3, 23}, {4, 45}, {5, 67}, {8, 86}, {47, 111}};
        for (const auto &[wire, key] : by_wire.toStdMap())
            QCOMPARE(mini_air::key_of_wire(wire), key);

        const QMap<int, int> by_scan_index = {{1, 22}, {17, key_id::caps_lock}, {26, 88}, {32, 100},
            {36, 111}, {40, 120}, {41, 23}, {78, key_id::fn}, {79, 119}, {80, 121}};
        for (const auto &[index, key] : by_scan_index.toStdMap())
            QCOMPARE(mini_air::scan_index(key, 0), index);
        QCOMPARE(mini_air::scan_index(key_id::fn, mini_air::japan), 38);
        QCOMPARE(mini_air::color_places()[1], 10);
    }

    void small_keyboards_have_functions_where_their_firmware_looks_for_them()
    {
        constexpr int tab = 45, function_keys = 32;
        const struct {
            const key_table &keys;
            QMap<int, int> with_flip_shift; // by word of the record
            QVector<int> with_fn;
            bool is_tab_free;
        } keyboards[] = {
            {mini_air::keys(),
                {{10, 46}, {11, 47}, {12, 68}, {13, 87}, {20, 48}, {21, 69}, {27, 49}, {28, 70}, {35, 50},
                    {36, 72}, {37, 71}, {38, 91}, {43, 51}, {44, 52}, {45, 73}, {47, 111}, {51, 53}, {52, 74},
                    {53, 75}, {61, 76}, {69, 77}, {77, 78}, {84, 79}},
                {23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 59, tab, 54, 55, 56, 38, 39, 92, 93, 94, 95,
                    96, -1, 61, -1, -1, 88, 89, 90},
                false},
            {find_pro_keyboard_model(product::kaldor2_mini)->keys,
                {{10, 46}, {11, 47}, {12, 68}, {20, 48}, {21, 69}, {27, 49}, {28, 70}, {31, 109}, {35, 50},
                    {36, 72}, {37, 71}, {38, 91}, {43, 51}, {44, 52}, {45, 73}, {46, 92}, {47, 111}, {51, 53},
                    {52, 74}, {53, 75}, {55, 93}, {61, 76}, {69, 77}, {77, 78}, {83, 58}},
                {1, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 59, 38, 39, 61, tab, 54, 55, 56, 88, 89,
                    90, 94, 95, 96, 107, 118, 57, 87, 97},
                true},
        };
        for (const auto &[keys, with_flip_shift, with_fn, is_tab_free] : keyboards) {
            for (const auto &[word, key] : with_flip_shift.toStdMap())
                QCOMPARE(keys.find(key)->second->at, 4 + 4 * word);
            for (int at = 4; const int key : with_fn) {
                if (key > 0) {
                    QCOMPARE(keys.find(key)->second->at, at + 4 * function_keys);
                    QCOMPARE(keys.find(key)->primary.has_value(), is_tab_free || key != tab);
                    QCOMPARE(keys.find(key)->primary.value_or(key_entry{.at = at}).at, at);
                }
                at += 4;
            }
        }
    }

    void the_mini_air_has_second_leds_beside_these()
    {
        const QMap<int, int> neighbours = {{1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 5}, {6, 6}, {7, 7}, {8, 8},
            {9, 9}, {10, 10}, {11, 11}, {12, 12}, {13, 15}, {19, 50}, {20, 51}, {21, 52}, {22, 53}, {23, 54},
            {24, 55}, {25, 47}, {26, 48}, {27, 49}};
        QMap<int, int> found;
        for (const auto &[second, key] : mini_air::keys_of_strip().toStdMap())
            found[second] = mini_air::led_of_key(key, 0);
        QCOMPARE(found, neighbours);
    }

    void the_mini_air_is_told_functions_by_the_codes_of_its_firmware()
    {
        const struct {
            int first; // function
            const char *codes;
        } groups[] = {
            {0x0202, "101 102"},
            {0x0301, "0 b1 b0 b3 b2 b5 b9 ba c1 137 c0 c4 c5 1017 1011 cf c7 bf c1 c2 c3"},
            {0x0501, "a8 a9 aa"},
            {0x0801, "e9 e9 f5 fa fb fc fd fe ed ee f1 0 0 f6 f7"},
            {0x0A02, "0 0 0 0 0 0 0 0 0 0"},
            {0x0B01, "0 131 150 151 133 134 135 130 136 0 138 139 13a 13b 13c 13d 13e 13f 0"},
            {0x0B23, "110 111 112 113 117 118 119 11a 11b 11c 11d 11e 11f 120 121 122 123 124 125 126 127 0"},
            {0x0C39, "39"},
            {0x0D01, "fa fb fc fd fe e9 131 130 b5 b0 b1 b3 b9 ba ed ee"},
            {0x0D11, "153 154 0 155 156 0 157 158 159 15a 156 0 157"},
        };
        for (const auto &[first, codes] : groups) {
            QByteArrayList told;
            for (int at = 0; at < QByteArray(codes).split(' ').size(); ++at)
                told += QByteArray::number(mini_air::firmware_code(quint16(first + at)), 16);
            QCOMPARE(told.join(' '), QByteArray(codes));
        }
    }

    void the_mini_air_counts_its_leds_row_by_row()
    {
        constexpr struct {
            int first_key, last_key, first_led;
        } runs[] = {{1, 1, 0}, {23, 34, 1}, {35, 35, 64}, {36, 36, 13}, {38, 38, 29}, {39, 39, 44},
            {45, 58, 15}, {59, 59, 14}, {61, 61, 59}, {67, 80, 30}, {86, 97, 45}, {98, 98, 63}, {99, 100, 57},
            {106, 108, 60}, {109, 109, 65}, {111, 112, 66}, {114, 114, 69}, {116, 116, 70}, {118, 121, 71}};
        QMap<int, int> leds;
        for (const auto &[first, last, led] : runs)
            for (int key = first; key <= last; ++key)
                leds[key] = led + key - first;
        for (const int region : {0, 1, mini_air::japan}) {
            if (region == mini_air::japan)
                leds.insert({{115, 68}, {116, 69}, {117, 70}});
            for (int key = 1; key <= key_id::last_numbered; ++key)
                QCOMPARE(mini_air::led_of_key(key, region), leds.value(key, -1));
        }
    }
};

QTEST_GUILESS_MAIN(keyboard_leds_test)
#include "keyboard_leds_test.moc"
