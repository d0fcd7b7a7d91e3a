#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "keys/keyboard_layout.h"
#include "persistence/settings.h"
#include "products/base/key_access.h"
#include "products/keyboards/keyboard_state.h"
#include "products/mice/mouse_state.h"

#include <QtTest>

namespace
{
macro_record_t typing(const QString &name, quint8 usage, qint16 type = MT_EXECUTE_ON_PRESS)
{
    macro_record_t macro;
    macro.set_name(name);
    macro.type = type;
    macro.keys = {{usage, macro_key_info_t::press, 0, 20}, {usage, macro_key_info_t::release, 0, 20}};
    return macro;
}

key_access &restored(product_state &state)
{
    key_access &keys = *state.ability<key_access>();
    for (int profile = 0; profile < profile_count; ++profile)
        keys.restore_all(profile);
    return keys;
}

std::vector<std::unique_ptr<product_state>> products_with_keys()
{
    std::vector<std::unique_ptr<product_state>> states;
    for (int index = 0; index < global_func_c::get_product_count(); ++index) {
        const int type = global_func_c::get_product_type_at(index);
        if (const mouse_model *mouse = find_mouse_model(type); mouse && mouse->button.count)
            states.push_back(std::make_unique<mouse_state>(*mouse));
        if (const keyboard_model *keyboard = find_keyboard_model(type))
            states.push_back(std::make_unique<keyboard_state>(*keyboard));
    }
    return states;
}
} // namespace

class key_table_test : public QObject
{
    Q_OBJECT
private slots:
    void initTestCase() { global_func_c::init(); }

    void no_two_functions_share_a_code_or_a_byte()
    {
        for (const function_row &row : function_rows()) {
            QCOMPARE(std::ranges::count(function_rows(), row.code, &function_row::code), 1);
            if (row.keyboard_byte)
                QCOMPARE(from_keyboard_byte(row.keyboard_byte), row.code);
            if (row.mouse_byte)
                QCOMPARE(from_mouse_byte(row.mouse_byte), row.code);
        }
        QCOMPARE(to_mouse_byte(from_mouse_byte(70)), 70); // one that the page does not offer
        QCOMPARE(function_word::unpack(0x06910400), (function_word{0x0600, 4 | 16, 4}));
        QCOMPARE((function_word{0x0600, 2 | 8, 4}).pack(), 0x06060400u);
    }

    // Each gets a hotkey of its own, so two that lie on each other show.
    void every_layer_of_every_drawn_key_has_its_own_place()
    {
        const auto states = products_with_keys();
        QVERIFY(states.size() >= 20);
        for (const auto &state : states) {
            key_access &keys = restored(*state);
            const int size = state->write().size();
            QVector<key_entry> entries;
            for (const layout_key &drawn : keys.layout().keys) {
                const key_row *key = keys.table().find(drawn.id);
                QVERIFY2(key, qPrintable(QString("key %1 of %2").arg(drawn.id).arg(state->type())));
                QVERIFY(!key->is_remappable() || keys.usage(1, *key) == drawn.usage);
                for (const auto &entry : {key->primary, key->second})
                    if (entry && !entry->is_code_only)
                        entries.append(*entry);
            }
            for (const key_entry &entry : entries) {
                QCOMPARE(keys.function(1, entry), entry.factory);
                keys.set_function(1, entry, {function_code::hotkey, 4, quint8(entry.slot)});
            }
            for (const key_entry &entry : entries) {
                QCOMPARE(std::ranges::count(entries, entry.slot, &key_entry::slot), 1);
                QCOMPARE(
                    keys.function(1, entry), (function_word{function_code::hotkey, 4, quint8(entry.slot)}));
                QCOMPARE(keys.function(2, entry), entry.factory);
            }
            for (const quint16 code : keys.table().functions)
                if (code < function_code::edit_timers) {
                    keys.set_function(0, entries[0], {code});
                    QCOMPARE(keys.function(0, entries[0]).code, code);
                }
            QCOMPARE(state->write().size(), size);
        }
    }

    void default_is_what_a_mouse_is_delivered_with()
    {
        const struct {
            int type;
            const char *file;
            const char *setting;
            int size;
        } mice[] = {{product::ostra, "ostra/OSTRA", "btn_setting", 96},
            {product::rt200, "zinth/Zinth_default_profile.dat", "m_btn_setting", 64}};
        for (const auto &mouse : mice) {
            mouse_state state(*find_mouse_model(mouse.type));
            restored(state);
            QVector<QByteArray> delivered;
            QVERIFY(read_setting(get_default_file(mouse.file), mouse.setting, delivered));
            QCOMPARE(state.m_buttons[0].mid(3, mouse.size).toHex(), delivered[0].mid(3, mouse.size).toHex());
        }
    }

    void a_keyboard_finds_the_macro_of_a_key_under_its_number()
    {
        const struct {
            int type, key, layer, number;
        } cases[] = {{product::vambo, 21, 1, 0}, {product::vambo, 105, 2, 9}, {product::vambo, 23, 2, 10},
            {product::kaldor_orva, 92, 2, 19}, {product::kaldor_orva, key_id::mute, 1, 20},
            {product::kaldor_orva, 61, 1, 29}, {product::kaldor_tkl, 46, 2, 5}};
        for (const auto &one : cases) {
            keyboard_state state(*find_keyboard_model(one.type));
            key_access &keys = restored(state);
            keys.set_macro(3, *keys.table().find(one.key)->entry(quint8(one.layer)), "Set", typing("Hi", 4));
            QVERIFY(state.plays_macro(3, one.number));
            QCOMPARE(state.m_macros[3][one.number].member_name, "Hi");
            QCOMPARE(state.m_macros[3][one.number].key_index, one.number);
        }
    }

    void keys_take_only_what_they_can_do()
    {
        using namespace function_code;
        using namespace key_layer;
        constexpr quint16 play = 0x0304, pad_a = 0x0E01;
        const struct {
            int type, key;
            quint8 layer;
            quint16 code;
            bool is_taken;
        } cases[] = {{product::kaldor_orva, 68, second, play, true},
            {product::kaldor_orva, 68, primary, play, false},
            {product::kaldor_orva, 68, second, flip_shift, false},
            {product::kaldor_orva, 68, key_layer::remap, function_code::remap, true},
            {product::kaldor_orva, 2, primary, record_macro, false},
            {product::kaldor_orva, 2, primary, volume_knob, false},
            {product::kaldor_orva, key_id::light_knob, second, volume_knob, true},
            {product::kaldor_orva, key_id::light_knob, primary, play, false},
            {product::kaldor_orva, key_id::caps_lock, primary, hotkey, false},
            {product::ostra, 8, primary, pad_a, true}, {product::vask_emp, 8, primary, pad_a, false},
            {product::vask_emp, 4, primary, flip_shift, false},
            {product::brel_black, 1, primary, macro, false}};
        const auto states = products_with_keys();
        for (const auto &one : cases) {
            const auto state = std::ranges::find(states, one.type, &product_state::type);
            QVERIFY2(
                (*state)->ability<key_access>()->table().takes(one.key, one.layer, one.code) == one.is_taken,
                qPrintable(QString::number(&one - cases)));
        }
    }

    void a_key_that_plays_macros_takes_one_that_is_recorded_for_it()
    {
        for (const auto &state : products_with_keys()) {
            const key_table &table = state->ability<key_access>()->table();
            for (const key_row &key : table.keys)
                for (const quint8 layer : {key_layer::primary, key_layer::second})
                    QVERIFY2(table.takes(key.id, layer, function_code::record_macro)
                            == table.takes(key.id, layer, function_code::macro),
                        qPrintable(QString("%1: %2").arg(state->type()).arg(key.id)));
        }
    }

    void keys_follow_their_macro_and_not_its_namesake()
    {
        for (const int type : {product::vask_emp, product::melo_100, product::rt200}) {
            mouse_state state(*find_mouse_model(type));
            key_access &keys = restored(state);
            const key_entry wheel = *keys.table().find(3)->primary;
            const macro_record_t first = typing("Hi", 4, MT_EXECUTE_INFINITE);
            const macro_record_t second = typing("Ho", 5, MT_EXECUTE_WHILE_PRESSING);
            keys.set_macro(2, wheel, "Set", first);
            QVERIFY(!keys.follow_macro({true, "Other", first}));
            QVERIFY(keys.follow_macro({false, "Set", first, "Set", second}));

            QVector<macro_group_t> seen; // as the monitor reads the records
            state.join_macros(2, seen);
            QCOMPARE(seen.size(), 1);
            QCOMPARE(seen[0].macros[0].name(), "Ho");
            QCOMPARE(seen[0].macros[0].type, MT_EXECUTE_WHILE_PRESSING);
            QCOMPARE(seen[0].macros[0].keys[0].key_map, 5);

            QVERIFY(keys.follow_macro({true, "Set", second}));
            QCOMPARE(keys.function(2, wheel), wheel.factory);
        }
    }

    void a_deleted_timer_leaves_its_keys()
    {
        mouse_state state(*find_mouse_model(product::vask_emp));
        key_access &keys = restored(state);
        for (const int id : {6, 7}) {
            const key_entry entry = *keys.table().find(id)->second;
            state.m_button_timers[4][entry.slot].timer_id = id;
            keys.set_function(4, entry, {function_code::timer});
        }
        QVERIFY(keys.forget_timer(6));
        QCOMPARE(state.m_button_timers[4].keys(), QList<int>{17});
        QCOMPARE(state.m_buttons[4].mid(3 + 3 * 16, 4).toHex(), "00000031");
    }

    void a_key_without_the_program_it_started_is_as_new()
    {
        for (const auto &state : products_with_keys()) {
            key_access &keys = restored(*state);
            QVector<key_entry> entries;
            for (const key_row &key : keys.table().keys)
                if (key.primary && !key.primary->is_code_only)
                    entries.append(*key.primary);
            const key_entry &kept = entries[0], &lost = entries[1];
            for (const key_entry &entry : {kept, lost})
                keys.set_function(2, entry, {function_code::program});
            keys.launches(2, kept)[kept.slot] = "/usr/games/chess";
            keys.drop_empty_launches(2);
            QCOMPARE(keys.function(2, kept).code, function_code::program);
            QCOMPARE(keys.function(2, lost), lost.factory);
        }
    }
};

QTEST_MAIN(key_table_test)
#include "key_table_test.moc"
