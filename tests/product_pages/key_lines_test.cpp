#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "keys/keyboard_layout.h"
#include "modules/product_pages/key_provider.h"
#include "products/all/product_states.h"
#include "products/mice/button_plate.h"
#include "products/mice/mouse_state.h"
#include "utility/key_assignment/key_rules.h"

#include <QtTest>

// The page decides by its own rules which lines a key shows; the product's table has to have their records.
class key_lines_test : public QObject
{
    Q_OBJECT

    static QSet<int> layers_on_page(key_provider &keys, int type, quint16 key)
    {
        const key_facts facts = {.is_remappable = keys.is_remappable(key),
            .is_caps_lock = keys.is_caps_lock_key(key),
            .is_fn = keys.is_fn_key(key),
            .takes_second = keys.remappable_has_second(key),
            .is_flip_shift = keys.has_second_function(key),
            .has_alt_second = keys.has_alt_second_function(key),
            .lacks_primary = !keys.function_record(0, key_layer::primary, key, 0),
            .lacks_second = !keys.function_record(0, key_layer::second, key, 0)};
        QSet<int> layers;
        for (const key_line &line : look_of_key(type, key, facts).lines)
            if (line.is_shown && line.layer)
                layers += *line.layer;
        return layers;
    }

private slots:
    void initTestCase() { global_func_c::init(); }

    void no_line_leads_nowhere_and_every_key_can_be_changed()
    {
        QStringList wrong;
        int products = 0;
        for (int index = 0; index < global_func_c::get_product_count(); ++index) {
            const int type = global_func_c::get_product_type_at(index);
            const auto state = make_product_state(type);
            key_access *keys = state ? state->ability<key_access>() : nullptr;
            if (!keys)
                continue;
            ++products;
            key_provider provider(*state, *keys, [](auto) {});
            for (const layout_key &key : keys->layout().keys) {
                const key_row *row = keys->table().find(key.id);
                const QSet<int> layers = layers_on_page(provider, type, quint16(key.id));
                const auto has_record = [row](int layer) {
                    return row && (layer == key_layer::remap ? row->is_remappable() : !!row->entry(layer));
                };
                const int first = has_record(key_layer::remap) ? key_layer::remap : key_layer::primary;
                if (!std::ranges::all_of(layers, has_record) || has_record(first) != layers.contains(first))
                    wrong += QString("%1:%2").arg(type).arg(key.id);
            }
        }
        QVERIFY(products > 40);
        QVERIFY2(wrong.isEmpty(), qPrintable(wrong.join(' ')));
    }

    void only_functions_that_some_key_takes_are_offered()
    {
        constexpr quint16 volume_up = 0x0307;
        const auto offers = [](int type, quint16 code) {
            return make_product_state(type)->ability<key_access>()->table().is_of_use(code);
        };
        QVERIFY(offers(product::vambo, function_code::volume_knob));
        QVERIFY(!offers(product::marqen, function_code::volume_knob)); // it has no knob
        QVERIFY(offers(product::marqen, volume_up) && offers(product::marqen, function_code::remap));
        QVERIFY(offers(product::vask_orva, function_code::edit_timers));
    }

    void keys_for_the_thumb_have_pictures_of_their_own()
    {
        const auto state = make_product_state(product::fenk_mk_fx);
        key_provider keys(*state, *state->ability<key_access>(), [](auto) {});
        const auto picture = [&](quint16 key) {
            const key_facts facts{.is_thumb = keys.is_thumb_key(key), .thumb = keys.thumb_index(key)};
            return look_of_key(product::fenk_mk_fx, key, facts).tile.section('/', -2);
        };
        QCOMPARE(picture(key_id::first_thumb_key + 1), "FENK_MK_FX/thumb_t2.png");
        QCOMPARE(picture(key_id::caps_lock), "key_back/normal.png");
    }

    // Its usage is the number of a function, too.
    void the_default_of_a_pelto_gives_the_super_key_back()
    {
        const auto state = make_product_state(product::pelto);
        key_access &keys = *state->ability<key_access>();
        const QByteArray delivered = state->write();
        keys.restore_all(0);
        QVERIFY(state->write() == delivered);
    }

    void a_brel_shows_the_buttons_of_its_plate()
    {
        mouse_state brel(*find_mouse_model(product::brel_black));
        const auto layout = [&] { return brel.ability<key_access>()->layout(); };
        QCOMPARE(layout().keys.size(), 8 + 12);
        brel.m_side_buttons[0].replace(27, 3, QByteArray::fromHex("0f0f02"));
        QStringList labels;
        for (const layout_key &key : layout().keys.mid(8))
            labels += key.label;
        QCOMPARE(labels.join(' '), "1 2 3 4 9 10 11 12");
        const auto gap_behind = [&](int id) {
            return layout().find(id + 1)->place.left() - layout().find(id)->place.right();
        };
        QVERIFY(gap_behind(9) > 0.05 && qAbs(gap_behind(11)) < 0.001);

        brel.m_side_buttons[0].replace(27, 3, QByteArray::fromHex("0f0e32")); // one pair lacks its half
        QString kinds;
        for (int button = 0; button < 40; ++button)
            kinds += ". 12"[button_plate::kind_of_entry(brel.m_side_buttons[0], button) + 1];
        QCOMPARE(kinds, QString("........1122.....122........1122.....122"));
    }
};

QTEST_MAIN(key_lines_test)
#include "key_lines_test.moc"
