#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "keys/keyboard_layout.h"
#include "persistence/settings.h"
#include "products/base/key_access.h"
#include "products/keyboards/keyboard_keys.h"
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

    void older_devices_know_functions_by_these_bytes()
    {
        constexpr struct {
            quint16 code;
            int count; // the following functions have the following bytes
            quint8 keyboard_byte, mouse_byte; // 0: none of them
        } runs[] = {{0x0101, 3, 0, 1}, {0x0105, 4, 0, 7}, {0x0109, 2, 0, 13}, {0x0201, 1, 0, 20},
            {0x0202, 2, 112, 21}, {0x0301, 1, 203, 0}, {0x0302, 1, 206, 33}, {0x0303, 1, 205, 34},
            {0x0304, 1, 204, 35}, {0x0305, 1, 207, 36}, {0x0306, 1, 210, 37}, {0x0307, 2, 208, 38},
            {0x0309, 1, 195, 126}, {0x030A, 1, 0, 127}, {0x030B, 1, 196, 128}, {0x030C, 2, 200, 130},
            {0x030E, 2, 0, 132}, {0x0310, 1, 194, 134}, {0x0311, 1, 193, 135}, {0x0312, 1, 192, 136},
            {0x0313, 1, 197, 129}, {0x0314, 2, 198, 0}, {0x0401, 3, 0, 23}, {0x0501, 3, 129, 188},
            {0x0600, 1, 184, 5}, {0x0700, 1, 190, 48}, {0x0801, 3, 0, 16}, {0x0804, 5, 0, 191},
            {0x0809, 1, 164, 0}, {0x080A, 1, 142, 0}, {0x080B, 1, 252, 0}, {0x080C, 1, 254, 0},
            {0x080D, 1, 253, 0}, {0x080E, 2, 176, 0}, {0x08A0, 1, 156, 0}, {0x08A2, 1, 178, 0},
            {0x0A02, 2, 245, 84}, {0x0A04, 1, 140, 81}, {0x0A05, 1, 141, 83}, {0x0A06, 5, 247, 86},
            {0x0A0B, 1, 255, 65}, {0x0B01, 1, 185, 15}, {0x0B02, 1, 221, 27}, {0x0B03, 2, 188, 49},
            {0x0B05, 3, 242, 137}, {0x0B08, 11, 115, 140}, {0x0B23, 4, 159, 167}, {0x0B27, 8, 168, 171},
            {0x0B2F, 9, 232, 179}, {0x0C39, 1, 57, 111}, {0x0C4A, 1, 74, 98}, {0x0C4B, 1, 75, 100},
            {0x0C4D, 1, 77, 99}, {0x0C4E, 1, 78, 101}, {0x0CE7, 1, 231, 0}, {0x0E01, 16, 0, 236},
            {0x0F01, 1, 127, 0}, {0x0F02, 1, 241, 0}, {0x0F03, 1, 167, 0}, {0x0F04, 1, 163, 0},
            {0x0F05, 1, 143, 0}, {0x0F11, 5, 211, 0}, {0x0F21, 5, 216, 0}, {0xFE00, 1, 2, 0},
            {0xFE01, 1, 1, 0}, {0xFE02, 1, 3, 0}, {0xFE03, 1, 227, 0}};
        int known = 0;
        for (const auto &[code, count, keyboard_byte, mouse_byte] : runs)
            for (int at = 0; at < count; ++at, ++known) {
                QCOMPARE(int(to_keyboard_byte(quint16(code + at))), keyboard_byte ? keyboard_byte + at : 0);
                QCOMPARE(int(to_mouse_byte(quint16(code + at))), mouse_byte ? mouse_byte + at : 0);
            }
        QCOMPARE(std::ranges::count_if(function_rows(),
                     [](const function_row &row) { return row.keyboard_byte || row.mouse_byte; }),
            known);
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
                if (!key && drawn.id == key_id::fn) // it stays what it is
                    continue;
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

    void a_new_keyboard_has_these_functions()
    {
        constexpr int f1 = 2, first_macro_key = 21, last_macro_key = 105;
        const struct {
            int type, first_key;
            quint8 layer;
            QVector<quint16> codes; // of this key and the next ones
        } cases[] = {
            {product::vambo, f1, key_layer::second,
                {0x0B02, 0x0F04, 0x0F03, 0, 0x0302, 0x0304, 0x0303, 0x0305, 0x08A2, 0x080F, 0x080E, 0x080B,
                    0x0306, 0x0308, 0x0307}},
            {product::vambo, first_macro_key, key_layer::primary, {0x0F11}},
            {product::vambo, last_macro_key, key_layer::primary, {0x0F15}},
            {product::vambo, first_macro_key, key_layer::second, {0x0F21}},
            {product::vambo, key_id::dial, key_layer::primary, {0x0F01}},
            {product::vambo, key_id::dial, key_layer::second, {0x080A}},
            {product::vambo, key_id::caps_lock, key_layer::primary, {0x0A0B}},
            {product::vambo, key_id::fn, key_layer::primary, {0x0F02}},
            {product::fenk_mk_fx, key_id::first_thumb_key, key_layer::primary, {0x0F21, 0x0F22, 0x0F23}},
            {product::kaldor_orva, key_id::mute, key_layer::primary, {0x0306}},
            {product::kaldor_orva, key_id::volume_knob, key_layer::primary, {0x0F01}},
            {product::kaldor_orva, key_id::light_knob, key_layer::primary, {0x080A}},
        };
        for (const auto &[type, first_key, layer, codes] : cases) {
            const key_table keys = keyboard_key_table(*find_keyboard_model(type));
            for (int key = first_key; const quint16 code : codes)
                QCOMPARE(keys.find(key++)->entry(layer)->factory.code, code);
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
