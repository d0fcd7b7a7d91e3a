#include "foundation/product_types.h"
#include "keys/led_wiring.h"
#include "products/base/preset_light.h"
#include "products/keyboards/keyboard_state.h"
#include "products/keyboards/mini_air_model.h"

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
            {of_pro(product::kaldor_pro), 113, 4, 380},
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
        const key_table &keys = mini_air::keys();
        const QMap<int, int> by_wire = {
            {0, 88}, {1, 89}, {2, 90}, {3, 23}, {4, 45}, {5, 67}, {8, 86}, {47, 111}};
        for (const auto &[wire, key] : by_wire.toStdMap())
            QCOMPARE(mini_air::key_of_wire(wire), key);

        const QMap<int, int> with_flip_shift = {{10, 46}, {11, 47}, {12, 68}, {13, 87}, {20, 48}, {21, 69},
            {27, 49}, {28, 70}, {35, 50}, {36, 72}, {37, 71}, {38, 91}, {43, 51}, {44, 52}, {45, 73},
            {47, 111}, {51, 53}, {52, 74}, {53, 75}, {61, 76}, {69, 77}, {77, 78}, {84, 79}};
        for (const auto &[word, key] : with_flip_shift.toStdMap())
            QCOMPARE(keys.find(key)->second->at, 4 + 4 * word);

        constexpr int with_fn[] = {23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34, 59, 45, 54, 55, 56, 38, 39,
            92, 93, 94, 95, 96, -1, 61, -1, -1, 88, 89, 90};
        for (int at = 4; const int key : with_fn) {
            if (key > 0) {
                QCOMPARE(keys.find(key)->second->at, at + 4 * 32);
                QCOMPARE(keys.find(key)->primary.has_value(), key != 45);
                QVERIFY(key == 45 || keys.find(key)->primary->at == at);
            }
            at += 4;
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
